import type { StringTable } from './table';

export const sceneStrings = {
  '3d': { en: '3D', de: '3D', es: '3D' },
  show_3d_view: { en: 'Show 3D View', de: '3D-Ansicht anzeigen', es: 'Mostrar vista 3D' },
  no_3d_view: {
    en: 'This browser can’t show the 3D view here. The diagram is back.',
    de: 'Dieser Browser kann die 3D-Ansicht hier nicht zeigen. Das Diagramm ist wieder da.',
    es: 'Este navegador no puede mostrar aquí la vista 3D. El diagrama está de vuelta.',
  },
} satisfies StringTable;

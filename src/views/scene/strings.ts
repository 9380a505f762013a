/*
 * Holds the words of the 3D view in English, German and Spanish: names of its layouts, the choices
 * for how texts are turned, the export as a 3D model, and virtual reality. Nothing runs here; each
 * entry is looked up by its key, and the language picks one of the three texts.
 */
import type { StringTable } from '../../core';

/**
 * With `satisfies` the compiler checks the shape of the table and still knows the exact keys,
 * which an annotation as StringTable could widen. A key that starts with a digit, such as '3d',
 * has to be quoted. The last two messages describe a state: no_immersive_view asks about glasses
 * and permission, while no_3d_view says that the diagram is back, so it is only true once the view
 * has been switched back.
 */
export const strings = {
  '3d': { en: '3D', de: '3D', es: '3D' },
  vr: { en: 'VR', de: 'VR', es: 'RV' },
  tt_vr: {
    en: 'Show the diagram in virtual reality',
    de: 'Das Diagramm in der virtuellen Realität zeigen',
    es: 'Mostrar el diagrama en realidad virtual',
  },
  show_3d_view: { en: 'Show 3D View', de: '3D-Ansicht anzeigen', es: 'Mostrar vista 3D' },
  mm_3d_radial: { en: 'Mind Map (radial)', de: 'Mindmap (radial)', es: 'Mapa mental (radial)' },
  tree_3d_levelwise: { en: 'Tree (levelwise)', de: 'Baum (ebenenweise)', es: 'Árbol (por niveles)' },
  tree_3d_both_sides: { en: 'Tree (both sides)', de: 'Baum (beidseitig)', es: 'Árbol (ambos lados)' },
  tree_3d_relation_direction: {
    en: 'Tree (relation direction)',
    de: 'Baum (nach Richtung der Beziehungen)',
    es: 'Árbol (según la dirección de las relaciones)',
  },
  spherical_3d: { en: 'Spherical', de: 'Kugelförmig', es: 'Esférica' },
  to_viewer: { en: 'To viewer', de: 'Zum Betrachter', es: 'Hacia quien mira' },
  static: { en: 'Static', de: 'Fest', es: 'Fija' },
  radial: { en: 'Radial', de: 'Radial', es: 'Radial' },
  export_3d_model: {
    en: 'Export as 3D Model',
    de: 'Als 3D-Modell exportieren',
    es: 'Exportar como modelo 3D',
  },
  e3_resolution: { en: 'Resolution', de: 'Auflösung', es: 'Resolución' },
  e3_code_snippet: {
    en: 'Embed 3D Model into your own website',
    de: 'Das 3D-Modell in die eigene Website einbetten',
    es: 'Insertar el modelo 3D en tu propio sitio web',
  },
  e3_failed: {
    en: 'The 3D model could not be made. A lower resolution may help.',
    de: 'Das 3D-Modell konnte nicht erzeugt werden. Vielleicht hilft eine niedrigere Auflösung.',
    es: 'No se ha podido crear el modelo 3D. Prueba con una resolución menor.',
  },
  no_immersive_view: {
    en: 'Virtual reality could not be started. Are the glasses on, and is this page allowed to use them?',
    de: 'Die virtuelle Realität ließ sich nicht starten. Ist die Brille an, und darf diese Seite sie benutzen?',
    es: 'No se pudo iniciar la realidad virtual. ¿Están encendidas las gafas y puede usarlas esta página?',
  },
  no_3d_view: {
    en: 'This browser can’t show the 3D view here. The diagram is back.',
    de: 'Dieser Browser kann die 3D-Ansicht hier nicht zeigen. Das Diagramm ist wieder da.',
    es: 'Este navegador no puede mostrar aquí la vista 3D. El diagrama está de vuelta.',
  },
} satisfies StringTable;

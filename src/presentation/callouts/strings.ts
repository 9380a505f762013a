import type { StringTable } from '../../core';

export const strings = {
  callout_legend_headline: {
    en: 'What you see here',
    de: 'Erklärungen zu dieser Ansicht',
    es: 'Qué se ve aquí',
  },
  callout_hide_all: { en: 'Hide all', de: 'Alle ausblenden', es: 'Ocultar todo' },
} satisfies StringTable;

import type { StringTable } from './table';

export const viewsStrings = {
  layout: { en: 'Layout', de: 'Anordnung', es: 'Disposición' },
  hide_item: { en: 'Hide item', de: 'Element ausblenden', es: 'Ocultar elemento' },
} satisfies StringTable;

/*
 * Holds the words that the views share, in English, German and Spanish: switches for what cards
 * and labels show, limits on items and levels, and a notice for boards with too many cards. It is
 * plain data without any logic; code reaches a text by its key and the language in use.
 */
import type { StringTable } from '../core';

/**
 * Two texts carry a placeholder in double braces, {{level}} in child_limit_per_level and {{count}}
 * in more_cards. The name between the braces has to be spelled the same in all three languages, or
 * the number would be missing in one of them; with 2 for the level, the English text reads "Max.
 * Child Items in Level 2". Where the placeholder stands in the sentence is up to each language.
 * The keys are part of the contract with the code that asks for them, so renaming one means
 * changing its callers too, while the texts may be reworded freely. `satisfies` has the compiler
 * check the entries against StringTable without losing the literal keys.
 */
export const strings = {
  show_user_data: { en: 'Show Data Fields', de: 'Datenfelder zeigen', es: 'Mostrar campos de datos' },

  user_data_chips: {
    en: 'Data fields as chips',
    de: 'Datenfelder als Chips',
    es: 'Campos de datos como fichas',
  },
  light_cards: { en: 'Light cards', de: 'Helle Karten', es: 'Tarjetas claras' },

  decrease_child_items: {
    en: 'Decrease Child Items',
    de: 'Unterelemente verkleinern',
    es: 'Reducir elementos hijos',
  },
  expand_items: { en: 'Expand Items', de: 'Elemente aufklappen', es: 'Desplegar elementos' },
  mark_root_item: { en: 'Mark Root Item', de: 'Wurzelelement hervorheben', es: 'Resaltar el elemento raíz' },
  show_cross_links: {
    en: 'Show Cross Connections',
    de: 'Querverbindungen anzeigen',
    es: 'Mostrar conexiones cruzadas',
  },
  show_table_relations: {
    en: 'Show Table Relations',
    de: 'Tabellenbeziehungen anzeigen',
    es: 'Mostrar relaciones de tabla',
  },
  collapse_duplicate_relations: {
    en: 'Collapse duplicate Relations',
    de: 'Doppelte Beziehungen zusammenfassen',
    es: 'Agrupar relaciones duplicadas',
  },
  animate_transitions: {
    en: 'Animate Transitions',
    de: 'Übergänge animieren',
    es: 'Animar las transiciones',
  },
  show_note_tag: { en: 'Show Note Labels', de: 'Notizen markieren', es: 'Mostrar marcas de notas' },
  show_description_tag: {
    en: 'Show Description Labels',
    de: 'Beschreibungen markieren',
    es: 'Mostrar marcas de descripción',
  },
  show_more_relation_count: {
    en: 'Show More Item Count',
    de: 'Anzahl weiterer Elemente anzeigen',
    es: 'Mostrar el número de elementos adicionales',
  },
  show_hidden_relation_count: {
    en: 'Show Hidden Item Count',
    de: 'Anzahl ausgeblendeter Elemente anzeigen',
    es: 'Mostrar el número de elementos ocultos',
  },
  show_item_shift: {
    en: 'Show Item Shift',
    de: 'Verschobene Elemente anzeigen',
    es: 'Mostrar elementos desplazados',
  },
  max_visible_items: {
    en: 'Max. Number of visible Items',
    de: 'Höchstzahl sichtbarer Elemente',
    es: 'Número máx. de elementos visibles',
  },
  max_visible_levels: {
    en: 'Max. Number of visible Levels',
    de: 'Höchstzahl sichtbarer Ebenen',
    es: 'Número máx. de niveles visibles',
  },
  child_limit_per_level: {
    en: 'Max. Child Items in Level {{level}}',
    de: 'Höchstzahl Unterelemente in Ebene {{level}}',
    es: 'Número máx. de hijos en el nivel {{level}}',
  },

  text_orientation: { en: 'Text Orientation', de: 'Ausrichtung der Texte', es: 'Orientación del texto' },
  depth_fog_3d: { en: 'Depth fog', de: 'Tiefennebel', es: 'Niebla de profundidad' },

  more_cards: {
    en: 'This board has more cards than it can show. You see the first {{count}}.',
    de: 'Dieses Board hat mehr Karten, als es zeigen kann. Zu sehen sind die ersten {{count}}.',
    es: 'Este tablero tiene más tarjetas de las que puede mostrar. Se ven las primeras {{count}}.',
  },

  layout: { en: 'Layout', de: 'Anordnung', es: 'Disposición' },
  hide_item: { en: 'Hide item', de: 'Element ausblenden', es: 'Ocultar elemento' },
} satisfies StringTable;

/*
 * Holds the texts of the whiteboard's buttons, labels and hint in English, German and Spanish,
 * each under a key. Other code passes such a key to translate, so a renamed key has to be changed
 * there too. Some texts also name undo steps, and one becomes the stored name of a new board.
 */
import type { StringTable } from '../../core';

/**
 * With satisfies, the compiler checks each entry against StringTable but keeps the exact keys in
 * the type. The name in whiteboard_item_name gets a number once boards exist: with two listed, the
 * next is "Whiteboard 3".
 */
export const strings = {
  whiteboard_item_name: { en: 'Whiteboard', de: 'Whiteboard', es: 'Pizarra' },
  enter_whiteboard: { en: 'Whiteboard', de: 'Whiteboard', es: 'Pizarra' },
  leave_whiteboard: { en: 'Show as diagram', de: 'Als Diagramm zeigen', es: 'Mostrar como diagrama' },
  pin_item: { en: 'Keep position', de: 'Platz behalten', es: 'Conservar la posición' },
  wb_toolbar_label: { en: 'Whiteboard', de: 'Whiteboard', es: 'Pizarra' },
  wb_empty_hint: {
    en: 'Double-click anywhere on the whiteboard to create a card. Enter works too.',
    de: 'Doppelklicke irgendwo auf das Whiteboard, um eine Karte anzulegen. Die Eingabetaste geht auch.',
    es: 'Haz doble clic en cualquier lugar de la pizarra para crear una tarjeta. También sirve Intro.',
  },
  wb_rename_board: {
    en: 'Rename whiteboard',
    de: 'Whiteboard umbenennen',
    es: 'Cambiar nombre de la pizarra',
  },
  wb_new_card: { en: 'New card (Enter)', de: 'Neue Karte (Eingabe)', es: 'Nueva tarjeta (Intro)' },
  wb_back_to_diagram: {
    en: 'Back to the previous diagram',
    de: 'Zurück zum vorigen Diagramm',
    es: 'Volver al diagrama anterior',
  },
  wb_show_as_board: { en: 'Show as whiteboard', de: 'Als Whiteboard zeigen', es: 'Mostrar como pizarra' },
  wb_boards: { en: 'Whiteboards', de: 'Whiteboards', es: 'Pizarras' },
  wb_new_board: { en: 'New whiteboard', de: 'Neues Whiteboard', es: 'Nueva pizarra' },
  wb_dissolve_board: {
    en: 'Dissolve this whiteboard',
    de: 'Dieses Whiteboard auflösen',
    es: 'Disolver esta pizarra',
  },
  wb_convert_to_board: {
    en: 'Turn this diagram into a whiteboard',
    de: 'Dieses Diagramm in ein Whiteboard verwandeln',
    es: 'Convertir este diagrama en una pizarra',
  },
} satisfies StringTable;

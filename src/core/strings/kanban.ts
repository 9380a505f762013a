import type { StringTable } from './table';

export const kanbanStrings = {
  kb_kanban: { en: 'Kanban / Matrix', de: 'Kanban / Matrix', es: 'Kanban / matriz' },
  kb_cards: { en: 'Cards', de: 'Karten', es: 'Tarjetas' },
  kb_columns: { en: 'Columns', de: 'Spalten', es: 'Columnas' },
  kb_lanes: { en: 'Swimlanes', de: 'Bahnen', es: 'Carriles' },
  kb_no_value: { en: '(none)', de: '(ohne)', es: '(ninguno)' },
  kb_show_rank: { en: 'Show Rank', de: 'Rang anzeigen', es: 'Mostrar orden' },
  kb_move_card: { en: 'Move card', de: 'Karte verschieben', es: 'Mover tarjeta' },
  kb_axis_move: { en: 'Drag to move', de: 'Zum Verschieben ziehen', es: 'Arrastrar para mover' },
  kb_axis_rename_column: { en: 'Rename Column', de: 'Spalte umbenennen', es: 'Cambiar nombre de la columna' },
  kb_axis_rename_lane: { en: 'Rename Swimlane', de: 'Bahn umbenennen', es: 'Cambiar nombre del carril' },
  kb_axis_add_column: { en: 'New column', de: 'Neue Spalte', es: 'Nueva columna' },
  kb_axis_add_lane: { en: 'New swimlane', de: 'Neue Bahn', es: 'Nuevo carril' },
  kb_axis_remove_column: { en: 'Remove column', de: 'Spalte entfernen', es: 'Quitar columna' },
  kb_axis_remove_lane: { en: 'Remove swimlane', de: 'Bahn entfernen', es: 'Quitar carril' },
  kb_axis_rename_hint: {
    en: 'This renames the category or the tag itself. The new name then applies everywhere in your database.',
    de: 'Damit wird die Kategorie oder das Schlagwort selbst umbenannt. Der neue Name gilt dann überall in deiner Wissensdatenbank.',
    es: 'Esto cambia el nombre de la categoría o de la etiqueta. El nuevo nombre vale después en toda la base de datos.',
  },
  kb_axis_name: { en: 'Name:', de: 'Name:', es: 'Nombre:' },
  kb_axis_category: { en: 'Category:', de: 'Kategorie:', es: 'Categoría:' },
  kb_axis_reserved: {
    en: 'Names that begin with “#” are reserved. Choose another name.',
    de: 'Namen, die mit „#“ beginnen, sind reserviert. Wähle einen anderen Namen.',
    es: 'Los nombres que empiezan por «#» están reservados. Elige otro nombre.',
  },
  kb_axis_on_board: {
    en: '“{{name}}” is already there.',
    de: '„{{name}}“ ist schon da.',
    es: '«{{name}}» ya está ahí.',
  },
  kb_axis_is_category: {
    en: 'Cards have “{{name}}” as their category. Choose another tag.',
    de: '„{{name}}“ ist hier die Kategorie von Karten. Wähle ein anderes Schlagwort.',
    es: '«{{name}}» es aquí la categoría de tarjetas. Elige otra etiqueta.',
  },
  kb_axis_or: { en: 'or', de: 'oder', es: 'o' },
  kb_axis_tag_label: { en: 'Tag:', de: 'Schlagwort:', es: 'Etiqueta:' },
  kb_axis_tag_hint: { en: 'Select Tag', de: 'Schlagwort auswählen', es: 'Seleccionar etiqueta' },
  kb_axis_category_by_columns: {
    en: 'An element can belong to only one category. Here that category already decides the column. For a new swimlane, please pick a tag.',
    de: 'Ein Element kann nur zu einer Kategorie gehören. Hier bestimmt sie schon die Spalte. Wähle für eine neue Bahn bitte ein Schlagwort.',
    es: 'Un elemento solo puede pertenecer a una categoría. Aquí ya decide la columna. Para un nuevo carril, elige una etiqueta.',
  },
  kb_axis_category_by_lanes: {
    en: 'An element can belong to only one category. Here that category already decides the swimlane. For a new column, please pick a tag.',
    de: 'Ein Element kann nur zu einer Kategorie gehören. Hier bestimmt sie schon die Bahn. Wähle für eine neue Spalte bitte ein Schlagwort.',
    es: 'Un elemento solo puede pertenecer a una categoría. Aquí ya decide el carril. Para una nueva columna, elige una etiqueta.',
  },
  kb_axis_none_column: {
    en: 'Collecting column {{name}} for the remaining cards',
    de: 'Sammelspalte {{name}} für die übrigen Karten',
    es: 'Columna {{name}} para las tarjetas restantes',
  },
  kb_axis_none_lane: {
    en: 'Collecting swimlane {{name}} for the remaining cards',
    de: 'Sammelbahn {{name}} für die übrigen Karten',
    es: 'Carril {{name}} para las tarjetas restantes',
  },
} satisfies StringTable;

import type { StringTable } from '../../core';

export const strings = {
  item_template: { en: 'Item Templates', de: 'Elementvorlagen', es: 'Plantillas de elementos' },
  relation_template: { en: 'Relation Templates', de: 'Beziehungsvorlagen', es: 'Plantillas de relaciones' },
  update: { en: 'Update', de: 'Aktualisieren', es: 'Actualizar' },
  rename: { en: 'Rename', de: 'Umbenennen', es: 'Cambiar nombre' },
  apply_to_item: { en: 'Apply to Item', de: 'Auf Element anwenden', es: 'Aplicar al elemento' },
  apply_to_relation: { en: 'Apply to Relation', de: 'Auf Beziehung anwenden', es: 'Aplicar a la relación' },
  new_item_template_dialog_title: {
    en: 'New Item Template',
    de: 'Neue Elementvorlage',
    es: 'Nueva plantilla de elemento',
  },
  new_relation_template_dialog_title: {
    en: 'New Relation Template',
    de: 'Neue Beziehungsvorlage',
    es: 'Nueva plantilla de relación',
  },
  apply_item_template: {
    en: 'Apply Item Template',
    de: 'Elementvorlage anwenden',
    es: 'Aplicar plantilla de elemento',
  },
  apply_relation_template: {
    en: 'Apply Relation Template',
    de: 'Beziehungsvorlage anwenden',
    es: 'Aplicar plantilla de relación',
  },
  item_template_fills: {
    en: 'New items begin with what “{{name}}” holds. Click it again to begin empty.',
    de: 'Neue Elemente beginnen mit dem Inhalt von „{{name}}“. Klicke die Vorlage noch einmal an, um leer zu beginnen.',
    es: 'Los elementos nuevos empiezan con el contenido de «{{name}}». Vuelve a hacer clic en ella para empezar en blanco.',
  },
  relation_template_fills: {
    en: 'New relations begin with what “{{name}}” holds. Click it again to begin empty.',
    de: 'Neue Beziehungen beginnen mit dem Inhalt von „{{name}}“. Klicke die Vorlage noch einmal an, um leer zu beginnen.',
    es: 'Las relaciones nuevas empiezan con el contenido de «{{name}}». Vuelve a hacer clic en ella para empezar en blanco.',
  },
  template_updated: {
    en: 'The template “{{name}}” has new content.',
    de: 'Die Vorlage „{{name}}“ hat einen neuen Inhalt.',
    es: 'La plantilla «{{name}}» tiene contenido nuevo.',
  },
  template_deleted: {
    en: 'The template “{{name}}” is deleted.',
    de: 'Die Vorlage „{{name}}“ ist gelöscht.',
    es: 'La plantilla «{{name}}» se ha eliminado.',
  },
  template_not_saved: {
    en: 'Your browser could not store the template. Its storage may be full.',
    de: 'Dein Browser konnte die Vorlage nicht speichern. Vielleicht ist sein Speicher voll.',
    es: 'El navegador no pudo guardar la plantilla. Puede que su almacenamiento esté lleno.',
  },
} satisfies StringTable;

import type { StringTable } from '../core';

/** AI assistants that work in the knowledge base. */
export const strings = {
  agent_undo_prefix: { en: 'AI: ', de: 'KI: ', es: 'IA: ' },
  agent_undo_diagram_format: { en: 'Format diagram', de: 'Diagramm formatieren', es: 'Formato del diagrama' },
  agent_undo_view_options: { en: 'Change view', de: 'Ansicht ändern', es: 'Cambiar la vista' },
  agent_undo_view: { en: 'Switch view', de: 'Ansicht wechseln', es: 'Cambiar de vista' },
  agent_undo_subgraph: {
    en: 'New items: {{count}}',
    de: 'Neue Elemente: {{count}}',
    es: 'Elementos nuevos: {{count}}',
  },
  agent_undo_item_changed: { en: 'Edit item', de: 'Element bearbeiten', es: 'Editar elemento' },
  agent_undo_relation: { en: 'New relation', de: 'Neue Beziehung', es: 'Nueva relación' },
  agent_undo_relation_changed: { en: 'Edit relation', de: 'Beziehung bearbeiten', es: 'Editar relación' },
  agent_undo_delete: { en: 'Delete', de: 'Löschen', es: 'Eliminar' },
  agent_undo_format: { en: 'Format', de: 'Formatieren', es: 'Formato' },
  agent_undo_card_position: { en: 'Move item', de: 'Element verschieben', es: 'Mover elemento' },
  agent_undo_batch: { en: 'Steps: {{count}}', de: 'Schritte: {{count}}', es: 'Pasos: {{count}}' },

  agent_undo_template_create: { en: 'Create category', de: 'Vorlage anlegen', es: 'Crear categoría' },
  agent_undo_template_update: { en: 'Change category', de: 'Vorlage aktualisieren', es: 'Cambiar categoría' },
  agent_undo_attach: { en: 'Attach file', de: 'Anlage anhängen', es: 'Adjuntar archivo' },
  agent_undo_import_attachment: { en: 'Import file', de: 'Anlage importiert', es: 'Importar archivo' },
  agent_undo_detach: { en: 'Detach file', de: 'Anlage lösen', es: 'Separar archivo' },
  agent_undo_attachment_delete: { en: 'Delete file', de: 'Anlage löschen', es: 'Eliminar archivo' },
  agent_undo_import_database: { en: 'Import data', de: 'Datenbank importieren', es: 'Importar datos' },
  agent_undo_import_pseudocode: {
    en: 'Import indented text',
    de: 'Pseudocode-Import',
    es: 'Importar texto con sangría',
  },

  agent_section: { en: 'AI control', de: 'KI-Steuerung', es: 'Control por IA' },
  agent_allow: { en: 'Allow AI control', de: 'KI-Steuerung erlauben', es: 'Permitir el control por IA' },
  agent_relay_address: { en: 'Relay address', de: 'Adresse des Relays', es: 'Dirección del relay' },
  agent_unpair: { en: 'Undo pairing', de: 'Kopplung aufheben', es: 'Deshacer la vinculación' },
  agent_state_off: { en: 'Switched off', de: 'Ausgeschaltet', es: 'Desactivado' },
  agent_state_waiting: {
    en: 'Waiting for the relay ...',
    de: 'Warte auf das Relay …',
    es: 'Esperando al relay…',
  },
  agent_state_connected: { en: 'Connected to', de: 'Verbunden mit', es: 'Conectado con' },

  agent_pairing_title: {
    en: 'Allow AI control',
    de: 'KI-Steuerung erlauben',
    es: 'Permitir el control por IA',
  },
  agent_pairing_prompt: {
    en: 'An AI assistant would like to work with this knowledge base. Ask it for the pairing code and type it in here.',
    de: 'Ein KI-Assistent möchte diese Wissensdatenbank steuern. Frage den Assistenten nach dem Kopplungscode und gib ihn hier ein.',
    es: 'Un asistente de IA quiere trabajar con esta base de conocimiento. Pídele el código de vinculación y escríbelo aquí.',
  },
  agent_pairing_wrong: {
    en: 'That wasn’t the right code. Ask the assistant for it once more.',
    de: 'Das war nicht der richtige Code. Frage den Assistenten noch einmal danach.',
    es: 'Ese no era el código correcto. Pídeselo otra vez al asistente.',
  },
  collab_comment_badge: {
    en: 'Open comments: {{count}}',
    de: 'Offene Kommentare: {{count}}',
    es: 'Comentarios abiertos: {{count}}',
  },
  collab_comment_badge_done: {
    en: 'All comments are settled',
    de: 'Alle Kommentare sind erledigt',
    es: 'Todos los comentarios están resueltos',
  },

  agent_pairing_code: { en: 'Pairing code:', de: 'Kopplungscode:', es: 'Código de vinculación:' },
} satisfies StringTable;

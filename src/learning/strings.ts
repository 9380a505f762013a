import type { StringTable } from '../core';
import type { CardFamily } from './cards/cardTypes';

export const strings = {
  mi_date_locale: { en: 'en-US', de: 'de-DE', es: 'es-ES' },
  mi_rel_unlabeled: { en: 'connected to', de: 'verbunden mit', es: 'conectado con' },
  mi_rel_question_forward: {
    en: '{{from}} — {{label}} → ?',
    de: '{{from}} — {{label}} → ?',
    es: '{{from}} — {{label}} → ?',
  },
  mi_rel_question_backward: {
    en: '? — {{label}} → {{to}}',
    de: '? — {{label}} → {{to}}',
    es: '? — {{label}} → {{to}}',
  },
  mi_rel_question_label: {
    en: '{{from}} — ? → {{to}}',
    de: '{{from}} — ? → {{to}}',
    es: '{{from}} — ? → {{to}}',
  },
  mi_flow_question_next: {
    en: 'What comes after “{{step}}”?',
    de: 'Was kommt nach „{{step}}“?',
    es: '¿Qué viene después de «{{step}}»?',
  },
  mi_flow_question_previous: {
    en: 'What comes before “{{step}}”?',
    de: 'Was kommt vor „{{step}}“?',
    es: '¿Qué viene antes de «{{step}}»?',
  },
  mi_parts_question: {
    en: 'What belongs to “{{name}}”?',
    de: 'Was gehört zu „{{name}}“?',
    es: '¿Qué pertenece a «{{name}}»?',
  },
  mi_date_question: {
    en: 'When was “{{name}}”?',
    de: 'Wann war „{{name}}“?',
    es: '¿Cuándo fue «{{name}}»?',
  },
  mi_date_question_life: {
    en: 'When did “{{name}}” live?',
    de: 'Wann lebte „{{name}}“?',
    es: '¿Cuándo vivió «{{name}}»?',
  },
  mi_date_question_birth: {
    en: 'When was “{{name}}” born?',
    de: 'Wann wurde „{{name}}“ geboren?',
    es: '¿Cuándo nació «{{name}}»?',
  },
  mi_cat_question: {
    en: 'Which category does “{{name}}” belong to?',
    de: 'Zu welcher Kategorie gehört „{{name}}“?',
    es: '¿A qué categoría pertenece «{{name}}»?',
  },
  mi_card_items: {
    en: 'Names and descriptions',
    de: 'Namen und Beschreibungen',
    es: 'Nombres y descripciones',
  },
  mi_card_relations: { en: 'Relations', de: 'Beziehungen', es: 'Relaciones' },
  mi_card_parts: { en: 'What belongs together', de: 'Was zusammengehört', es: 'Lo que va junto' },
  mi_card_dates: { en: 'Dates', de: 'Termine und Jahreszahlen', es: 'Fechas' },
  mi_card_gaps: { en: 'Gaps in texts', de: 'Lücken in Texten', es: 'Huecos en textos' },
  mi_card_categories: { en: 'Categories', de: 'Kategorien', es: 'Categorías' },
  mi_card_unlabeled: {
    en: 'Relations without a name',
    de: 'Beziehungen ohne Namen',
    es: 'Relaciones sin nombre',
  },
  mi_interval_soon: { en: 'soon', de: 'bald', es: 'pronto' },
  mi_interval_day: { en: '1 day', de: '1 Tag', es: '1 día' },
  mi_interval_days: { en: '{{count}} days', de: '{{count}} Tage', es: '{{count}} días' },
  mi_interval_month: { en: '1 month', de: '1 Monat', es: '1 mes' },
  mi_interval_months: { en: '{{count}} months', de: '{{count}} Monate', es: '{{count}} meses' },
  mi_interval_year: { en: '1 year', de: '1 Jahr', es: '1 año' },
  mi_interval_years: { en: '{{count}} years', de: '{{count}} Jahre', es: '{{count}} años' },
  learn_answers_wait: {
    en: 'What you have just learned could not be saved yet. It is kept in this browser and will be sent again by itself.',
    de: 'Was du gerade gelernt hast, konnte noch nicht gespeichert werden. Dieser Browser bewahrt es auf und schickt es von selbst wieder.',
    es: 'Lo que acabas de aprender todavía no se ha podido guardar. Este navegador lo conserva y lo volverá a enviar solo.',
  },
  item_learned: {
    en: 'Item "{{item}}" learned',
    de: 'Element „{{item}}“ gelernt',
    es: 'Elemento «{{item}}» aprendido',
  },
  mi_undo_learn_session_one: {
    en: 'Learning session: 1 item learned',
    de: 'Lernen: 1 Element gelernt',
    es: 'Sesión de aprendizaje: 1 elemento aprendido',
  },
  mi_undo_learn_session: {
    en: 'Learning session: {{count}} items learned',
    de: 'Lernen: {{count}} Elemente gelernt',
    es: 'Sesión de aprendizaje: {{count}} elementos aprendidos',
  },
} satisfies StringTable & Record<`mi_card_${CardFamily}`, unknown>;

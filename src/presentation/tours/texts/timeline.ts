/*
 * Holds the wording of a guided tour through the timeline, told as one story: a school is to open
 * in eight weeks, and its plan is opened, read, dated and then delayed by rain. Each entry carries
 * the same message in English, German and Spanish under one key. Nothing runs here; a tour step
 * names its title and its text by key in `ti` and `as`, and the words are looked up from there.
 * The entries stand in the order of the story, and later ones lean on earlier ones, so moving a
 * step in the tour can make its text refer to something not yet told.
 */
import type { StringTable } from '../../../core';

/**
 * A title and its text share an ending: `ha_t_tl_drag` heads `ha_tl_drag`, and the short lines for
 * the same step begin with `ha_h_tl_drag`. Numbers in the words must match what the tour plays, in
 * all three languages: the bar moves five days, then its end is pulled four more, so the work ends
 * nine days later than planned. Pronouns follow the noun of each language: the foundation is "es"
 * in German but plural in Spanish, hence "Aquí están". The typographic apostrophe is part of the
 * text; a straight one would end the single-quoted string.
 */
export const timelineTexts = {
  ha_t_tl_setup: { en: 'A plan with dates', de: 'Ein Plan mit Terminen', es: 'Un plan con fechas' },
  ha_tl_setup: {
    en: 'A new school should open in eight weeks. Is there enough time? We bring in its plan, dates included.',
    de: 'In acht Wochen soll eine neue Schule eröffnen. Reicht die Zeit? Wir holen uns den Plan, mit allen Terminen.',
    es: 'Una escuela nueva debe abrir dentro de ocho semanas. ¿Da tiempo? Traemos su plan, con todas las fechas.',
  },
  ha_t_tl_open: { en: 'Open the timeline', de: 'Die Zeitleiste öffnen', es: 'Abrir la línea de tiempo' },
  ha_tl_open: {
    en: 'The diagram shows what belongs together, but not what comes first. For that there’s the timeline, right below it.',
    de: 'Das Diagramm zeigt, was zusammengehört, aber nicht, was zuerst kommt. Dafür gibt es die Zeitleiste gleich darunter.',
    es: 'El diagrama muestra qué va unido, pero no qué va antes. Para eso está la línea de tiempo, justo debajo.',
  },
  ha_h_tl_open: { en: 'Here it opens.', de: 'Hier geht sie auf.', es: 'Aquí se abre.' },
  ha_h_tl_count: {
    en: 'Everything with a date is on it.',
    de: 'Hier steht alles, was ein Datum hat.',
    es: 'Aquí está todo lo que tiene fecha.',
  },
  ha_t_tl_bars: { en: 'Long and short', de: 'Lang und kurz', es: 'Largo y corto' },
  ha_tl_bars: {
    en: 'What takes time is a bar, what happens on a single day a small diamond. Point at an entry, and you see its dates.',
    de: 'Was dauert, ist ein Balken. Was an einem einzigen Tag passiert, eine kleine Raute. Zeig auf einen Eintrag, und du siehst, wann er dran ist.',
    es: 'Lo que dura es una barra; lo que pasa en un solo día, un pequeño rombo. Señala una entrada y verás sus fechas.',
  },
  ha_h_tl_bars: {
    en: 'The construction takes weeks, the opening a single day.',
    de: 'Gebaut wird wochenlang, eröffnet an einem Tag.',
    es: 'La construcción dura semanas; la inauguración, un día.',
  },
  ha_t_tl_overflow: { en: 'When it gets crowded', de: 'Wenn es eng wird', es: 'Cuando no cabe todo' },
  ha_tl_overflow: {
    en: 'Not everything fits into a small timeline. It says what’s missing, and one click makes room.',
    de: 'In eine kleine Zeitleiste passt nicht alles. Sie sagt dir, was fehlt, und ein Klick schafft Platz.',
    es: 'En una línea de tiempo pequeña no cabe todo. Te dice qué falta, y con un clic hace sitio.',
  },
  ha_h_tl_overflow: {
    en: 'Small numbers at the bottom count what has no room.',
    de: 'Kleine Zahlen am unteren Rand zählen, was keinen Platz hat.',
    es: 'Unos numeritos abajo cuentan lo que no cabe.',
  },
  ha_t_tl_zoom: {
    en: 'A closer look',
    de: 'Genauer hinsehen',
    es: 'Más de cerca',
  },
  ha_tl_zoom: {
    en: 'What’s on this week? Zoom in, and weeks become days. If you lose your way, “Today” takes you back.',
    de: 'Was steht diese Woche an? Zoom hinein, und aus Wochen werden Tage. Hast du dich verirrt, bringt dich „Heute“ zurück.',
    es: '¿Qué hay esta semana? Acércate, y las semanas se vuelven días. Si te pierdes, «Hoy» te trae de vuelta.',
  },
  ha_h_tl_zoom: {
    en: 'The mouse wheel does it, too, or two fingers.',
    de: 'Mit dem Mausrad geht es auch, oder mit zwei Fingern.',
    es: 'También vale la rueda del ratón, o dos dedos.',
  },
  ha_t_tl_sync: {
    en: 'Two views, one selection',
    de: 'Zwei Ansichten, eine Auswahl',
    es: 'Dos vistas, una selección',
  },
  ha_tl_sync: {
    en: 'When is the grand opening again? Select it in the diagram, and the timeline marks it as well.',
    de: 'Wann war noch mal die Eröffnung? Wähl sie im Diagramm aus, und auch die Zeitleiste hebt sie hervor.',
    es: '¿Cuándo era la inauguración? Elígela en el diagrama y la línea de tiempo también la marcará.',
  },
  ha_h_tl_sync: { en: 'There it is.', de: 'Da ist sie.', es: 'Ahí está.' },
  ha_t_tl_jump: { en: 'From the date to the thing', de: 'Vom Termin zur Sache', es: 'De la fecha a la cosa' },
  ha_tl_jump: {
    en: 'It works the other way round, too. Click on an entry in the timeline, and the diagram takes you there.',
    de: 'Andersherum geht es auch: Klick in der Zeitleiste auf einen Eintrag, und das Diagramm bringt dich hin.',
    es: 'Al revés también funciona. Haz clic en una entrada de la línea de tiempo y el diagrama te lleva allí.',
  },
  ha_h_tl_jump: {
    en: 'We click on the foundation.',
    de: 'Wir klicken auf das Fundament.',
    es: 'Hacemos clic en los cimientos.',
  },
  ha_h_tl_jump_root: {
    en: 'Here it is, with all that belongs to it.',
    de: 'Hier ist es, mit allem, was dazugehört.',
    es: 'Aquí están, con todo lo suyo.',
  },
  ha_t_tl_fields: {
    en: 'Dates right in the diagram',
    de: 'Termine direkt im Diagramm',
    es: 'Fechas en el propio diagrama',
  },
  ha_tl_fields: {
    en: 'Want to have the dates in front of you while you think? Then let every item show its own.',
    de: 'Willst du die Termine beim Nachdenken vor Augen haben? Dann lass sie dir gleich an den Elementen zeigen.',
    es: '¿Quieres tener las fechas delante mientras piensas? Haz que cada elemento muestre las suyas.',
  },
  ha_h_tl_fields_switch: {
    en: 'This shows dates and status.',
    de: 'Das zeigt Termine und Stand.',
    es: 'Esto muestra fechas y estado.',
  },
  ha_h_tl_fields: {
    en: 'From when to when, and how far along it is',
    de: 'Von wann bis wann, und wie weit es ist',
    es: 'De cuándo a cuándo, y cómo va',
  },
  ha_t_tl_dates: { en: 'Set a date', de: 'Einen Termin setzen', es: 'Poner una fecha' },
  ha_tl_dates: {
    en: 'The posters must be up in a month, or nobody will come. That’s a deadline, and an important one.',
    de: 'In einem Monat müssen die Plakate hängen, sonst kommt keiner. Das ist ein Termin, und zwar ein wichtiger.',
    es: 'Los carteles tienen que estar colgados dentro de un mes, o no vendrá nadie. Es un plazo, y de los importantes.',
  },
  ha_h_tl_dates: {
    en: 'When it’s due, and how much it matters',
    de: 'Wann es fällig ist und wie wichtig',
    es: 'Cuándo vence y cuánto importa',
  },
  ha_h_tl_dates_marks: {
    en: 'The new deadline shows here at once.',
    de: 'Der neue Termin ist hier sofort zu sehen.',
    es: 'El nuevo plazo aparece aquí enseguida.',
  },
  ha_t_tl_drag: {
    en: 'Rain on the building site',
    de: 'Regen auf der Baustelle',
    es: 'Lluvia en la obra',
  },
  ha_tl_drag: {
    en: 'It’s been raining for days, and the foundation has to wait. Drag its bar to the right. If it takes longer as well, drag its end.',
    de: 'Es regnet seit Tagen, das Fundament muss warten. Zieh seinen Balken nach rechts. Dauert es auch noch länger, zieh an seinem Ende.',
    es: 'Lleva días lloviendo y los cimientos tienen que esperar. Arrastra su barra a la derecha. Si además van a tardar más, tira del extremo.',
  },
  ha_h_tl_drag: {
    en: 'Held in the middle: it starts five days later.',
    de: 'In der Mitte angefasst: Es beginnt fünf Tage später.',
    es: 'Agarrada por el centro: empieza cinco días después.',
  },
  ha_h_tl_drag_edge: {
    en: 'Held at its end: it takes four days more.',
    de: 'Am Ende angefasst: Es dauert vier Tage länger.',
    es: 'Agarrada por el extremo: dura cuatro días más.',
  },
  ha_t_tl_try: { en: 'Your turn', de: 'Jetzt du', es: 'Te toca' },
  ha_tl_try: {
    en: 'Can the opening still be saved? Click on a bar, then drag it, and see whether it works out.',
    de: 'Ist die Eröffnung noch zu retten? Klick einen Balken an, verschieb ihn und schau, ob es aufgeht.',
    es: '¿Se puede salvar la inauguración? Haz clic en una barra, muévela y mira si salen las cuentas.',
  },
  ha_t_tl_end: { en: 'Time on your side', de: 'Die Zeit im Griff', es: 'El tiempo, de tu lado' },
  ha_tl_end: {
    en: 'This isn’t only for projects: birthdays, trips, kings and wars, everything with a date finds its place here.',
    de: 'Das taugt nicht nur für Projekte: Geburtstage, Reisen, Könige und Kriege, alles mit einem Datum findet hier seinen Platz.',
    es: 'No sirve solo para proyectos: cumpleaños, viajes, reyes y guerras; todo lo que tiene fecha encuentra aquí su sitio.',
  },
} satisfies StringTable;

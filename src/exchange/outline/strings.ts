/*
 * Holds the texts shown around the import of outlined text, in English, German and Spanish,
 * together with sample inputs for its plain text, Markdown and HTML notations. Each entry maps a
 * key to its three translations, and nothing is computed here. The samples are data in the very
 * notation that they illustrate: tabs nest the items of the plain text, two spaces nest those of
 * the Markdown, and inner lists nest those of the HTML. Links inside a sample repeat the name or
 * identifier of another item in the same sample, so such texts have to be changed together.
 */
import type { StringTable } from '../../core';

/**
 * Line breaks and leading blanks inside the template strings are part of the samples, so
 * reindenting them changes the nesting. In ot_example "needs >> Lawyers:: 📜 Building Permit"
 * repeats category and name of an earlier item; in ot_markdown_example "((paperwork))" repeats the
 * value of "id::". Field names and values such as "status: inprogress" stay English in every
 * language, while names, notes and link words are translated. The fields in braces are separated
 * by commas, so a value must hold none. "satisfies" checks the table against StringTable but keeps
 * the exact keys in the type of the constant.
 */
export const strings = {
  outlined_text: { en: 'Outlined Text', de: 'Gegliederter Text', es: 'Texto esquematizado' },

  insert_outlined_text: {
    en: 'Insert Outlined Text',
    de: 'Gegliederten Text einfügen',
    es: 'Insertar texto esquematizado',
  },
  ot_open_file: {
    en: 'Open Outlined Text File',
    de: 'Datei mit gegliedertem Text öffnen',
    es: 'Abrir un archivo con un esquema',
  },
  ot_drop_file: {
    en: 'Drop Outlined Text File here',
    de: 'Datei mit gegliedertem Text hier ablegen',
    es: 'Suelta aquí un archivo con un esquema',
  },
  ot_enter_data_direct: {
    en: 'or enter Outlined Text directly',
    de: 'oder den gegliederten Text direkt eingeben',
    es: 'o escribe el esquema directamente',
  },
  ot_mode: {
    en: 'Notation: click to change',
    de: 'Schreibweise: zum Ändern klicken',
    es: 'Notación: haz clic para cambiarla',
  },
  ot_nothing_found: {
    en: 'No items were found in this text.',
    de: 'In diesem Text wurden keine Elemente gefunden.',
    es: 'No se han encontrado elementos en este texto.',
  },
  ot_text: { en: 'Text', de: 'Text', es: 'Texto' },
  ot_markdown: { en: 'Markdown', de: 'Markdown', es: 'Markdown' },
  ot_html: { en: 'HTML', de: 'HTML', es: 'HTML' },
  ot_example: {
    en: `🏢 Riverside Campus (a new school, kept warm by its own data center) {type: event, start: 2026-01-30, end: 2026-04-30, status: inprogress}
Lawyers::
	⚖️ Paperwork (everything that needs a stamp) {type: task, start: 2026-01-30, end: 2026-02-19, status: done}
		📜 Building Permit (until it comes, no digger moves) {type: milestone, due: 2026-02-19, status: done}
Builders::
	🏗️ Construction (from the first hole to the roof) {type: task, start: 2026-02-21, end: 2026-04-05, status: inprogress}
		🧱 Foundation (it carries everything else) {type: task, start: 2026-02-21, end: 2026-03-11, status: inprogress}
			needs >> Lawyers:: 📜 Building Permit
		🖥️ Data Center (its waste heat warms the classrooms) {type: task, start: 2026-03-13, end: 2026-04-05, status: open}
Electricians::
	📡 Smart Controls (so that nobody heats an empty room) {type: task, start: 2026-02-24, end: 2026-04-15, status: inprogress}
		🌡️ Sensors (warmth, light and air in every room) {type: task, start: 2026-02-24, end: 2026-03-16, status: inprogress}
			report to >> Builders:: 🖥️ Data Center
Press Office::
	🎉 Grand Opening (with cake on the roof terrace) {type: milestone, due: 2026-04-25, status: open}`,
    de: `🏢 Campus am Fluss (eine neue Schule, geheizt vom eigenen Rechenzentrum) {type: event, start: 2026-01-30, end: 2026-04-30, status: inprogress}
Rechtsabteilung::
	⚖️ Papierkram (alles, was einen Stempel braucht) {type: task, start: 2026-01-30, end: 2026-02-19, status: done}
		📜 Baugenehmigung (vorher rollt kein Bagger) {type: milestone, due: 2026-02-19, status: done}
Bauleute::
	🏗️ Baustelle (vom ersten Loch bis zum Dach) {type: task, start: 2026-02-21, end: 2026-04-05, status: inprogress}
		🧱 Fundament (es trägt alles andere) {type: task, start: 2026-02-21, end: 2026-03-11, status: inprogress}
			braucht >> Rechtsabteilung:: 📜 Baugenehmigung
		🖥️ Rechenzentrum (seine Abwärme heizt die Klassenzimmer) {type: task, start: 2026-03-13, end: 2026-04-05, status: open}
Elektriker::
	📡 Haustechnik (damit niemand leere Räume heizt) {type: task, start: 2026-02-24, end: 2026-04-15, status: inprogress}
		🌡️ Sensoren (Wärme, Licht und Luft in jedem Raum) {type: task, start: 2026-02-24, end: 2026-03-16, status: inprogress}
			melden an >> Bauleute:: 🖥️ Rechenzentrum
Pressestelle::
	🎉 Eröffnung (mit Kuchen auf der Dachterrasse) {type: milestone, due: 2026-04-25, status: open}`,
    es: `🏢 Campus Ribera (una escuela nueva que se calienta con su propio centro de datos) {type: event, start: 2026-01-30, end: 2026-04-30, status: inprogress}
Abogados::
	⚖️ Papeleo (todo lo que necesita un sello) {type: task, start: 2026-01-30, end: 2026-02-19, status: done}
		📜 Licencia de obra (sin ella no se mueve ni una excavadora) {type: milestone, due: 2026-02-19, status: done}
Albañiles::
	🏗️ Construcción (del primer hoyo al tejado) {type: task, start: 2026-02-21, end: 2026-04-05, status: inprogress}
		🧱 Cimientos (sostienen todo lo demás) {type: task, start: 2026-02-21, end: 2026-03-11, status: inprogress}
			necesitan >> Abogados:: 📜 Licencia de obra
		🖥️ Centro de datos (su calor sobrante calienta las aulas) {type: task, start: 2026-03-13, end: 2026-04-05, status: open}
Electricistas::
	📡 Domótica (para que nadie caliente aulas vacías) {type: task, start: 2026-02-24, end: 2026-04-15, status: inprogress}
		🌡️ Sensores (calor, luz y aire en cada sala) {type: task, start: 2026-02-24, end: 2026-03-16, status: inprogress}
			informan al >> Albañiles:: 🖥️ Centro de datos
Comunicación::
	🎉 Inauguración (con tarta en la azotea) {type: milestone, due: 2026-04-25, status: open}`,
  },
  ot_markdown_example: {
    en: `- 🏢 Riverside Campus (a new school, kept warm by its own data center)
  - ⚖️ Paperwork
    category:: Phase
    type:: task
    start:: 2026-01-30
    due:: 2026-02-19
    status:: done
    priority:: A
    id:: paperwork
  - 🏗️ Construction
    category:: Phase
    type:: task
    start:: 2026-02-21
    due:: 2026-04-05
    status:: inprogress
    priority:: B
    after >> ((paperwork))
    The stamped plans from the [[Paperwork]] hang in the site hut.
  - 🎉 Grand Opening
    category:: Phase
    type:: event
    start:: 2026-04-25
    status:: open`,
    de: `- 🏢 Campus am Fluss (eine neue Schule, geheizt vom eigenen Rechenzentrum)
  - ⚖️ Papierkram
    category:: Phase
    type:: task
    start:: 2026-01-30
    due:: 2026-02-19
    status:: done
    priority:: A
    id:: papierkram
  - 🏗️ Baustelle
    category:: Phase
    type:: task
    start:: 2026-02-21
    due:: 2026-04-05
    status:: inprogress
    priority:: B
    nach >> ((papierkram))
    Die gestempelten Pläne aus dem [[Papierkram]] hängen im Baucontainer.
  - 🎉 Eröffnung
    category:: Phase
    type:: event
    start:: 2026-04-25
    status:: open`,
    es: `- 🏢 Campus Ribera (una escuela nueva que se calienta con su propio centro de datos)
  - ⚖️ Papeleo
    category:: Fase
    type:: task
    start:: 2026-01-30
    due:: 2026-02-19
    status:: done
    priority:: A
    id:: papeleo
  - 🏗️ Construcción
    category:: Fase
    type:: task
    start:: 2026-02-21
    due:: 2026-04-05
    status:: inprogress
    priority:: B
    después de >> ((papeleo))
    Los planos sellados del [[Papeleo]] cuelgan en la caseta de obra.
  - 🎉 Inauguración
    category:: Fase
    type:: event
    start:: 2026-04-25
    status:: open`,
  },
  ot_html_example: {
    en: `<ul><li><a href="https://en.wikipedia.org/wiki/Forest">🌳 Forest</a><ul>
<li>🐾 Animals<ul>
<li><a href="https://en.wikipedia.org/wiki/Red_fox">🦊 Fox</a></li>
<li><a href="https://en.wikipedia.org/wiki/Owl">🦉 Owl</a></li>
<li><a href="https://en.wikipedia.org/wiki/Deer">🦌 Deer</a></li></ul></li>
<li>🌱 Plants<ul>
<li><a href="https://en.wikipedia.org/wiki/Oak">🌰 Oak</a></li>
<li><a href="https://en.wikipedia.org/wiki/Fern">🌿 Fern</a></li></ul></li>
<li><a href="https://en.wikipedia.org/wiki/Mushroom">🍄 Mushrooms</a></li>
<li><a href="https://en.wikipedia.org/wiki/Stream">💧 Stream</a></li></ul></li></ul>`,
    de: `<ul><li><a href="https://de.wikipedia.org/wiki/Wald">🌳 Wald</a><ul>
<li>🐾 Tiere<ul>
<li><a href="https://de.wikipedia.org/wiki/Rotfuchs">🦊 Fuchs</a></li>
<li><a href="https://de.wikipedia.org/wiki/Eulen">🦉 Eule</a></li>
<li><a href="https://de.wikipedia.org/wiki/Hirsche">🦌 Hirsch</a></li></ul></li>
<li>🌱 Pflanzen<ul>
<li><a href="https://de.wikipedia.org/wiki/Eichen">🌰 Eiche</a></li>
<li><a href="https://de.wikipedia.org/wiki/Farne">🌿 Farn</a></li></ul></li>
<li><a href="https://de.wikipedia.org/wiki/Pilze">🍄 Pilze</a></li>
<li><a href="https://de.wikipedia.org/wiki/Bach">💧 Bach</a></li></ul></li></ul>`,
    es: `<ul><li><a href="https://es.wikipedia.org/wiki/Bosque">🌳 Bosque</a><ul>
<li>🐾 Animales<ul>
<li><a href="https://es.wikipedia.org/wiki/Vulpes_vulpes">🦊 Zorro</a></li>
<li><a href="https://es.wikipedia.org/wiki/Strigiformes">🦉 Búho</a></li>
<li><a href="https://es.wikipedia.org/wiki/Cervidae">🦌 Ciervo</a></li></ul></li>
<li>🌱 Plantas<ul>
<li><a href="https://es.wikipedia.org/wiki/Quercus">🌰 Roble</a></li>
<li><a href="https://es.wikipedia.org/wiki/Helecho">🌿 Helecho</a></li></ul></li>
<li><a href="https://es.wikipedia.org/wiki/Seta">🍄 Setas</a></li>
<li><a href="https://es.wikipedia.org/wiki/Arroyo">💧 Arroyo</a></li></ul></li></ul>`,
  },
} satisfies StringTable;

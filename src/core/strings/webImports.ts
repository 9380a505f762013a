import type { StringTable } from './table';

/** Texts, outlines, pseudocode and web sources that are imported, and the text document. */
export const webImportStrings = {
  insert: { en: 'Insert', de: 'Einfügen', es: 'Insertar' },
  pseudocode: { en: 'Pseudocode', de: 'Pseudocode', es: 'Pseudocódigo' },
  outlined_text: { en: 'Outlined Text', de: 'Gegliederter Text', es: 'Texto esquematizado' },
  textanalysis: { en: 'Textanalysis', de: 'Textanalyse', es: 'Análisis de texto' },

  analyze_text: { en: 'Analyze Text', de: 'Text analysieren', es: 'Analizar texto' },
  at_open_file: {
    en: 'Open text file for analysis',
    de: 'Textdatei zur Analyse öffnen',
    es: 'Abrir un archivo de texto para analizarlo',
  },
  at_drop_file_here: {
    en: 'Drop text file for analysis here',
    de: 'Textdatei zur Analyse hier ablegen',
    es: 'Suelta aquí un archivo de texto para analizarlo',
  },
  at_enter_data_direct: {
    en: 'or enter text for analysis directly',
    de: 'oder den Text direkt eingeben',
    es: 'o escribe el texto directamente',
  },
  at_insert_notes: { en: 'Insert Item Notes', de: 'Notizen der Elemente einfügen', es: 'Insertar las notas' },
  at_select_language: {
    en: 'Language in which the text is written',
    de: 'Sprache, in der der Text geschrieben ist',
    es: 'Idioma en que está escrito el texto',
  },
  at_stop_words: {
    en: 'Additional stop words (separated by blanks)',
    de: 'Weitere Stoppwörter (durch Leerzeichen getrennt)',
    es: 'Otras palabras vacías (separadas por espacios)',
  },
  at_word_endings: {
    en: 'Additional word endings (separated by blanks)',
    de: 'Weitere Wortendungen (durch Leerzeichen getrennt)',
    es: 'Otras terminaciones (separadas por espacios)',
  },
  at_abbreviations: {
    en: 'Additional abbreviations (separated by blanks)',
    de: 'Weitere Abkürzungen (durch Leerzeichen getrennt)',
    es: 'Otras abreviaturas (separadas por espacios)',
  },
  at_analyzing: {
    en: 'Analyzing the text, please wait',
    de: 'Der Text wird analysiert, bitte warten',
    es: 'Analizando el texto, espera un momento',
  },
  at_nothing_found: {
    en: 'No terms that belong together were found. Longer texts with whole sentences work best.',
    de: 'Es wurden keine zusammengehörigen Begriffe gefunden. Am besten gehen längere Texte mit ganzen Sätzen.',
    es: 'No se han encontrado términos relacionados. Los textos largos con frases completas dan mejor resultado.',
  },
  at_list_missing: {
    en: 'The word list of this language could not be loaded. Please try again.',
    de: 'Die Wortliste dieser Sprache konnte nicht geladen werden. Bitte versuche es noch einmal.',
    es: 'No se ha podido cargar la lista de palabras de este idioma. Inténtalo de nuevo.',
  },
  loading_note: {
    en: 'Loading note {{current}} of {{total}}',
    de: 'Notiz {{current}} von {{total}} wird geladen',
    es: 'Cargando la nota {{current}} de {{total}}',
  },
  german: { en: 'German', de: 'Deutsch', es: 'Alemán' },
  english: { en: 'English', de: 'Englisch', es: 'Inglés' },
  french: { en: 'French', de: 'Französisch', es: 'Francés' },
  spanish: { en: 'Spanish', de: 'Spanisch', es: 'Español' },
  italian: { en: 'Italian', de: 'Italienisch', es: 'Italiano' },
  user_defined: { en: 'User defined', de: 'Benutzerdefiniert', es: 'Definido por el usuario' },

  example: { en: 'Example', de: 'Beispiel', es: 'Ejemplo' },
  insert_pseudocode: { en: 'Insert Pseudocode', de: 'Pseudocode einfügen', es: 'Insertar pseudocódigo' },
  pc_open_file: {
    en: 'Open Pseudocode file',
    de: 'Datei mit Pseudocode öffnen',
    es: 'Abrir un archivo de pseudocódigo',
  },
  pc_drop_file: {
    en: 'Drop Pseudocode file here',
    de: 'Datei mit Pseudocode hier ablegen',
    es: 'Suelta aquí un archivo de pseudocódigo',
  },
  pc_enter_data_direct: {
    en: 'or enter Pseudocode directly',
    de: 'oder den Pseudocode direkt eingeben',
    es: 'o escribe el pseudocódigo directamente',
  },
  pc_nothing_found: {
    en: 'This text holds no statement.',
    de: 'Dieser Text enthält keine Anweisung.',
    es: 'Este texto no contiene ninguna instrucción.',
  },
  pc_if_command: { en: '❓ If', de: '❓ Wenn', es: '❓ Si' },
  pc_switch_command: { en: '🔀 Switch', de: '🔀 Auswahl', es: '🔀 Según' },
  pc_while_command: { en: '⏰ While', de: '⏰ Solange', es: '⏰ Mientras' },
  pc_do_command: { en: '⏳ Do', de: '⏳ Wiederhole', es: '⏳ Hacer' },
  pc_for_command: { en: '⏱ For', de: '⏱ Für', es: '⏱ Para' },
  pc_function: { en: '🧩 Function', de: '🧩 Funktion', es: '🧩 Función' },
  pc_call_command: { en: '🚀 Call', de: '🚀 Aufruf', es: '🚀 Llamada' },
  pc_return: { en: '🔼 Return', de: '🔼 Rückkehr', es: '🔼 Retorno' },
  pc_function_list: { en: '🧮 Functions', de: '🧮 Funktionen', es: '🧮 Funciones' },
  pc_yes: { en: 'Yes ✅', de: 'Ja ✅', es: 'Sí ✅' },
  pc_no: { en: 'No ❌', de: 'Nein ❌', es: 'No ❌' },
  pc_default: { en: '⭐ Default', de: '⭐ Sonst', es: '⭐ Por defecto' },
  pc_loop: { en: 'Loop ⭕', de: 'Schleife ⭕', es: 'Bucle ⭕' },
  pc_continue: { en: 'Continue ⏪', de: 'Weiter ⏪', es: 'Continuar ⏪' },
  pc_end: { en: 'End ⛔', de: 'Ende ⛔', es: 'Fin ⛔' },
  pc_call: { en: 'Call ▶', de: 'Aufruf ▶', es: 'Llamar ▶' },
  pc_example: {
    en: `function water(garden) {
    // Nothing to do after rain
    if (rained today) {
        return
    } else {
        open the tap
    }
    while (beds are left) {
        go to the next bed
        if (soil is moist) {
            continue
        }
        amount = litres(bed)
        pour the water
    }
    do {
        wait a minute    // let it sink in
        feel the soil
    } while (soil is dry)
    for (each can) {
        if (can is empty) {
            break
        }
        empty the can
    }
    close the tap
}

function litres(bed) {
    switch (plants) {
        case tomatoes:
            need = 10
            break
        case lettuce:
            need = 5
            break
        case herbs:
            need = 2
            break
    }
    return need
}`,
    de: `function gießen(Garten) {
    // Nach Regen ist nichts zu tun
    if (heute hat es geregnet) {
        return
    } else {
        Hahn aufdrehen
    }
    while (es sind noch Beete übrig) {
        zum nächsten Beet gehen
        if (Erde ist feucht) {
            continue
        }
        Menge = liter(Beet)
        Wasser ausgießen
    }
    do {
        eine Minute warten    // es soll einsickern
        Erde fühlen
    } while (Erde ist trocken)
    for (jede Kanne) {
        if (Kanne ist leer) {
            break
        }
        Kanne ausleeren
    }
    Hahn zudrehen
}

function liter(Beet) {
    switch (Pflanzen) {
        case Tomaten:
            Bedarf = 10
            break
        case Salat:
            Bedarf = 5
            break
        case Kräuter:
            Bedarf = 2
            break
    }
    return Bedarf
}`,
    es: `function regar(jardín) {
    // Después de la lluvia no hay nada que hacer
    if (hoy ha llovido) {
        return
    } else {
        abrir el grifo
    }
    while (quedan bancales) {
        ir al siguiente bancal
        if (la tierra está húmeda) {
            continue
        }
        cantidad = litros(bancal)
        echar el agua
    }
    do {
        esperar un minuto    // para que se filtre
        tocar la tierra
    } while (la tierra está seca)
    for (cada regadera) {
        if (la regadera está vacía) {
            break
        }
        vaciar la regadera
    }
    cerrar el grifo
}

function litros(bancal) {
    switch (plantas) {
        case tomates:
            necesidad = 10
            break
        case lechuga:
            necesidad = 5
            break
        case hierbas:
            necesidad = 2
            break
    }
    return necesidad
}`,
  },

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

  import_webpage: { en: 'Import Webpage', de: 'Webseite importieren', es: 'Importar página web' },
  import_webpage_on_click: {
    en: 'Import Webpage when link is clicked',
    de: 'Webseite importieren, wenn ein Link angeklickt wird',
    es: 'Importar la página web al hacer clic en un enlace',
  },
  relation_name: { en: 'Relation Name', de: 'Name der Beziehung', es: 'Nombre de la relación' },
  import_webpage_error: {
    en: 'The requested URL was not found.',
    de: 'Diese Adresse wurde nicht gefunden.',
    es: 'No se ha encontrado esta dirección.',
  },
  record_without_preview: {
    en: 'The repository entry {{record}} has no preview file.',
    de: 'Der Repository-Eintrag {{record}} liefert keine Vorschaudatei.',
    es: 'La entrada {{record}} del repositorio no tiene vista previa.',
  },
  record_no_picture: {
    en: 'The repository entry {{record}} is no picture.',
    de: 'Der Repository-Eintrag {{record}} liefert kein Bild.',
    es: 'La entrada {{record}} del repositorio no es una imagen.',
  },
  loading_file: {
    en: 'Loading file {{current}} of {{total}}',
    de: 'Datei {{current}} von {{total}} wird geladen',
    es: 'Cargando el archivo {{current}} de {{total}}',
  },
  loading_image: {
    en: 'Loading image {{current}} of {{total}}',
    de: 'Bild {{current}} von {{total}} wird geladen',
    es: 'Cargando la imagen {{current}} de {{total}}',
  },
  importing_image: {
    en: 'Importing image {{current}} of {{total}}',
    de: 'Bild {{current}} von {{total}} wird importiert',
    es: 'Importando la imagen {{current}} de {{total}}',
  },
  import_images_as_attachments: {
    en: 'Import images as attachments',
    de: 'Bilder als Anhänge importieren',
    es: 'Importar las imágenes como adjuntos',
  },

  add_wikidata_images_to_items: {
    en: 'Add Wikidata Images to Items',
    de: 'Elemente mit Wikidata bebildern',
    es: 'Añadir imágenes de Wikidata',
  },
  no_item_images_found: {
    en: 'No pictures were found for these items.',
    de: 'Zu diesen Elementen wurden keine Bilder gefunden.',
    es: 'No se encontraron imágenes para estos elementos.',
  },
  wikidata_import: { en: 'Wikidata Import', de: 'Wikidata-Import', es: 'Importar de Wikidata' },
  enter_sparql_query: {
    en: 'Enter SPARQL query',
    de: 'SPARQL-Abfrage eingeben',
    es: 'Escribe la consulta SPARQL',
  },
  create_and_test_it_here: {
    en: 'create and test it here',
    de: 'hier erstellen und testen',
    es: 'créala y pruébala aquí',
  },
  wikidata_query_running: {
    en: 'Wikidata query is running, please wait',
    de: 'Die Wikidata-Abfrage läuft, bitte warten',
    es: 'La consulta a Wikidata está en marcha, espera un momento',
  },
  wikidata_no_answer: {
    en: 'Wikidata gave no result for this query. Test the query there, or try again later.',
    de: 'Wikidata hat auf diese Abfrage kein Ergebnis geliefert. Teste die Abfrage dort oder versuche es später noch einmal.',
    es: 'Wikidata no ha dado ningún resultado. Prueba la consulta allí o vuelve a intentarlo más tarde.',
  },
  wikidata_query_failed: {
    en: 'Query {{current}} of {{total}} gave no result, so the import ended there. What came before it was imported.',
    de: 'Abfrage {{current}} von {{total}} hat kein Ergebnis geliefert, deshalb endete der Import dort. Was davor kam, ist importiert.',
    es: 'La consulta {{current}} de {{total}} no ha dado resultado y la importación ha terminado ahí. Lo anterior está importado.',
  },
  wikidata_skipped_values: {
    en: 'Values not imported',
    de: 'Nicht importierte Werte',
    es: 'Valores no importados',
  },
  wikidata_skipped_bc: {
    en: '{{count}} date(s) before Christ were not stored as user data. A negative year cannot be compared as text.',
    de: '{{count}} Daten vor Christus wurden nicht als Datenfelder gespeichert: Negative Jahre lassen sich nicht als Text vergleichen.',
    es: '{{count}} fechas antes de Cristo no se han guardado como datos: un año negativo no se puede comparar como texto.',
  },
  wikidata_skipped_uri: {
    en: '{{count}} user data value(s) pointed to another entity. Such references belong in the diagram as a relation and were not stored.',
    de: '{{count}} Werte von Datenfeldern verwiesen auf ein anderes Objekt. Solche Verweise gehören als Beziehung ins Diagramm und wurden nicht gespeichert.',
    es: '{{count}} valores remitían a otra entidad. Esas referencias van en el diagrama como relación y no se han guardado.',
  },
  wikidata_example: {
    en: `The following prefixes must be used for SPARQL variables in the SELECT statement:
i_ : item
ic_ : item category, the column values are ignored, only the column header is relevant
in_ or i_XXXLabel or ic_XXXLabel: item name
id_ or i_XXXDescription or ic_XXXDescription: item description
iu_ : item url
ii_ : item image
idi_ : item description image
ud_ : user data field of the item, stored in its properties and shown in the timeline
udp_ : precision of a user data date field (Wikidata wikibase:timePrecision)
rn_ : relation name
rn_t_ : relation name for a table relation
rc_ : relation category
The columns in the SELECT statement must have the following order (the values in round brackets are optional)
?i_item1 (?ic_item1) (?in_item1) (?id_item1) (?iu_item1) (?ii_item1) (?ud_field1 ?udp_field1 ...) (?rn_relation1) (?rc_relation1) ?i_item2 (?ic_item2) ... (?rn_relation2) (?i_item3) ...
This SELECT statement connects item1 through relation1 with item2 and through relation 2 with item3
One result row can connect item1 with any number of other items
A literal value belongs into a user data field, a reference to another entity into a relation
A line starting with the comment #query can be used to separate many queries`,
    de: `Die Variablen in der SELECT-Anweisung müssen mit einem dieser Kürzel beginnen:
i_ : Element
ic_ : Elementkategorie, es zählt nur der Name der Spalte, nicht ihre Werte
in_ oder i_XXXLabel oder ic_XXXLabel: Name des Elements
id_ oder i_XXXDescription oder ic_XXXDescription: Beschreibung des Elements
iu_ : Link des Elements
ii_ : Bild des Elements
idi_ : Bild in der Beschreibung des Elements
ud_ : Datenfeld des Elements, wird auf der Zeitleiste gezeigt
udp_ : Genauigkeit eines Datums (wikibase:timePrecision)
rn_ : Name der Beziehung
rn_t_ : Name einer Beziehung, die als Tabellenzeile gezeigt wird
rc_ : Kategorie der Beziehung
Die Spalten müssen in dieser Reihenfolge stehen (was in Klammern steht, kann fehlen):
?i_item1 (?ic_item1) (?in_item1) (?id_item1) (?iu_item1) (?ii_item1) (?ud_field1 ?udp_field1 ...) (?rn_relation1) (?rc_relation1) ?i_item2 (?ic_item2) ... (?rn_relation2) (?i_item3) ...
Diese SELECT-Anweisung verbindet item1 durch relation1 mit item2 und durch relation2 mit item3
Eine Ergebniszeile kann item1 mit beliebig vielen Elementen verbinden
Ein einfacher Wert gehört in ein Datenfeld, ein Verweis auf ein anderes Objekt in eine Beziehung
Eine Zeile, die mit #query beginnt, trennt mehrere Abfragen`,
    es: `Las variables de la instrucción SELECT deben empezar por uno de estos prefijos:
i_ : elemento
ic_ : categoría del elemento, solo cuenta el nombre de la columna, no sus valores
in_ o i_XXXLabel o ic_XXXLabel: nombre del elemento
id_ o i_XXXDescription o ic_XXXDescription: descripción del elemento
iu_ : enlace del elemento
ii_ : imagen del elemento
idi_ : imagen en la descripción del elemento
ud_ : campo de datos del elemento, se muestra en la línea de tiempo
udp_ : precisión de una fecha (wikibase:timePrecision)
rn_ : nombre de la relación
rn_t_ : nombre de una relación que se muestra como fila de tabla
rc_ : categoría de la relación
Las columnas deben seguir este orden (lo que está entre paréntesis puede faltar):
?i_item1 (?ic_item1) (?in_item1) (?id_item1) (?iu_item1) (?ii_item1) (?ud_field1 ?udp_field1 ...) (?rn_relation1) (?rc_relation1) ?i_item2 (?ic_item2) ... (?rn_relation2) (?i_item3) ...
Esta instrucción SELECT une item1 mediante relation1 con item2 y mediante relation2 con item3
Una fila del resultado puede unir item1 con cualquier número de elementos
Un valor simple va en un campo de datos, una referencia a otra entidad en una relación
Una línea que empieza por #query separa varias consultas`,
  },

  import_wikipedia_articles: {
    en: 'Import Wikipedia articles',
    de: 'Wikipedia-Artikel importieren',
    es: 'Importar artículos de Wikipedia',
  },
  insert_wikipedia_articles_btn: {
    en: 'Wikipedia Articles',
    de: 'Wikipedia-Artikel',
    es: 'Artículos de Wikipedia',
  },
  complete_items_with_wikipedia: {
    en: 'Complete Items with Wikipedia',
    de: 'Elemente mit Wikipedia ergänzen',
    es: 'Completar elementos con Wikipedia',
  },
  wiki_project: { en: 'Project', de: 'Projekt', es: 'Proyecto' },
  results: { en: 'Results', de: 'Ergebnisse', es: 'Resultados' },
  language_code: { en: 'Language Code', de: 'Sprachkürzel', es: 'Código de idioma' },
  language_code_description: {
    en: 'en (English), de (German), fr (France)...',
    de: 'de (Deutsch), en (Englisch), fr (Französisch)...',
    es: 'es (español), en (inglés), fr (francés)...',
  },
  import_wikipedia_download_images: {
    en: 'Download images for offline mode / printing',
    de: 'Bilder herunterladen, um sie offline zu sehen und zu drucken',
    es: 'Descargar las imágenes para verlas sin conexión e imprimirlas',
  },
  loading_article: {
    en: 'Loading article {{current}} of {{total}}',
    de: 'Artikel {{current}} von {{total}} wird geladen',
    es: 'Cargando el artículo {{current}} de {{total}}',
  },
  wiki_enter_text: {
    en: 'Type what you are looking for.',
    de: 'Gib ein, wonach du suchst.',
    es: 'Escribe lo que buscas.',
  },
  wiki_searching: { en: 'Searching ...', de: 'Suche läuft ...', es: 'Buscando...' },
  wiki_nothing_found: {
    en: 'No articles were found.',
    de: 'Es wurden keine Artikel gefunden.',
    es: 'No se han encontrado artículos.',
  },
  wiki_search_failed: {
    en: 'There is no answer at the moment. Check the language code and your connection, or try again later.',
    de: 'Im Moment kommt keine Antwort. Prüfe das Sprachkürzel und deine Verbindung oder versuche es später noch einmal.',
    es: 'Ahora mismo no hay respuesta. Comprueba el código de idioma y tu conexión, o inténtalo más tarde.',
  },
  wiki_choose_articles: {
    en: 'Tick at least one article.',
    de: 'Wähle mindestens einen Artikel aus.',
    es: 'Marca al menos un artículo.',
  },
  wiki_no_article: {
    en: 'None of the articles could be loaded, so nothing was changed. Please try again later.',
    de: 'Keiner der Artikel konnte geladen werden, es wurde nichts geändert. Bitte versuche es später noch einmal.',
    es: 'No se ha podido cargar ningún artículo y no ha cambiado nada. Inténtalo de nuevo más tarde.',
  },
  wiki_some_articles: {
    en: 'Articles were found for {{current}} of {{total}}.',
    de: 'Für {{current}} von {{total}} wurden Artikel gefunden.',
    es: 'Se han encontrado artículos para {{current}} de {{total}}.',
  },

  export_as_text_document: {
    en: 'Export as Text Document',
    de: 'Als Textdokument exportieren',
    es: 'Exportar como documento de texto',
  },
  export_text_document: {
    en: 'Export as HTML Text Document',
    de: 'Als HTML-Textdokument exportieren',
    es: 'Exportar como documento de texto HTML',
  },
  create_table_of_contents: {
    en: 'Create Table of Contents',
    de: 'Inhaltsverzeichnis erstellen',
    es: 'Crear un índice',
  },
  highlight_items: { en: 'Highlight Items', de: 'Elemente hervorheben', es: 'Resaltar los elementos' },
  formatted_with_images: {
    en: 'Formatted with Images',
    de: 'Formatiert mit Bildern',
    es: 'Con formato e imágenes',
  },
  numbered: { en: 'Numbered', de: 'Nummeriert', es: 'Numerado' },
} satisfies StringTable;

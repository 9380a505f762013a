import type { StringTable } from './table';

/** Texts, outlines, pseudocode and web sources that are imported, and the text document. */
export const webImportStrings = {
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
    en: `🏡 Tree House (for the children)
Phase::
	📐 Planning (on paper first) {type: task, start: 2026-03-02, end: 2026-03-08, status: done}
		Task::
		Measure the tree {type: task, start: 2026-03-02, end: 2026-03-03, status: done}
		Draw the platform {type: task, start: 2026-03-04, end: 2026-03-08, status: done}
	Phase::
	🪵 Building (two weekends) {type: task, start: 2026-03-14, end: 2026-03-22, status: inprogress}
		Task::
		Buy wood and screws (twelve beams) {type: task, start: 2026-03-14, end: 2026-03-14, status: done}
		Set up the platform {type: task, start: 2026-03-15, end: 2026-03-21, status: open}
	Phase::
	🎉 Opening (with cake) {type: event, start: 2026-03-28, status: open}`,
    de: `🏡 Baumhaus (für die Kinder)
Phase::
	📐 Planung (erst auf Papier) {type: task, start: 2026-03-02, end: 2026-03-08, status: done}
		Aufgabe::
		Baum ausmessen {type: task, start: 2026-03-02, end: 2026-03-03, status: done}
		Plattform zeichnen {type: task, start: 2026-03-04, end: 2026-03-08, status: done}
	Phase::
	🪵 Bau (zwei Wochenenden) {type: task, start: 2026-03-14, end: 2026-03-22, status: inprogress}
		Aufgabe::
		Holz und Schrauben kaufen (zwölf Balken) {type: task, start: 2026-03-14, end: 2026-03-14, status: done}
		Plattform aufbauen {type: task, start: 2026-03-15, end: 2026-03-21, status: open}
	Phase::
	🎉 Einweihung (mit Kuchen) {type: event, start: 2026-03-28, status: open}`,
    es: `🏡 Casa del árbol (para los niños)
Fase::
	📐 Planificación (primero en papel) {type: task, start: 2026-03-02, end: 2026-03-08, status: done}
		Tarea::
		Medir el árbol {type: task, start: 2026-03-02, end: 2026-03-03, status: done}
		Dibujar la plataforma {type: task, start: 2026-03-04, end: 2026-03-08, status: done}
	Fase::
	🪵 Construcción (dos fines de semana) {type: task, start: 2026-03-14, end: 2026-03-22, status: inprogress}
		Tarea::
		Comprar madera y tornillos (doce vigas) {type: task, start: 2026-03-14, end: 2026-03-14, status: done}
		Montar la plataforma {type: task, start: 2026-03-15, end: 2026-03-21, status: open}
	Fase::
	🎉 Inauguración (con tarta) {type: event, start: 2026-03-28, status: open}`,
  },
  ot_markdown_example: {
    en: `- 🏡 Tree House (for the children)
  - 📐 Planning
    category:: Phase
    type:: task
    start:: 2026-03-02
    due:: 2026-03-08
    status:: done
    priority:: A
    id:: planning
  - 🪵 Building
    category:: Phase
    type:: task
    start:: 2026-03-14
    due:: 2026-03-22
    status:: inprogress
    priority:: B
    after >> ((planning))
    The sketch from [[Planning]] lies in the shed.
  - 🎉 Opening
    category:: Phase
    type:: event
    start:: 2026-03-28
    status:: open`,
    de: `- 🏡 Baumhaus (für die Kinder)
  - 📐 Planung
    category:: Phase
    type:: task
    start:: 2026-03-02
    due:: 2026-03-08
    status:: done
    priority:: A
    id:: planung
  - 🪵 Bau
    category:: Phase
    type:: task
    start:: 2026-03-14
    due:: 2026-03-22
    status:: inprogress
    priority:: B
    nach >> ((planung))
    Die Skizze aus der [[Planung]] liegt im Schuppen.
  - 🎉 Einweihung
    category:: Phase
    type:: event
    start:: 2026-03-28
    status:: open`,
    es: `- 🏡 Casa del árbol (para los niños)
  - 📐 Planificación
    category:: Fase
    type:: task
    start:: 2026-03-02
    due:: 2026-03-08
    status:: done
    priority:: A
    id:: planificacion
  - 🪵 Construcción
    category:: Fase
    type:: task
    start:: 2026-03-14
    due:: 2026-03-22
    status:: inprogress
    priority:: B
    después de >> ((planificacion))
    El boceto de la [[Planificación]] está en el cobertizo.
  - 🎉 Inauguración
    category:: Fase
    type:: event
    start:: 2026-03-28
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

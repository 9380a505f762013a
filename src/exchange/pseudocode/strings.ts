/*
 * Holds the texts of the pseudocode import in English, German and Spanish: those of its dialog,
 * the labels that nodes and arrows of a flowchart show, and a sample program for each language.
 * The sample is more than display text, as the dialog's example button puts it into the input,
 * where it is parsed like anything a user types. The tests read it in each language and compare
 * the English labels without their pictographs, so rewording "Yes ✅" or "❓ If" means changing the
 * expected arrows there as well.
 */
import type { StringTable } from '../../core';

/**
 * In pc_example the keywords stay English in each language, because the parser knows no others;
 * only names, conditions and commands are translated. A translated command must not begin with one
 * of those keywords, or it would be read as such: "open the tap" is a plain command, "return the
 * can" would be a return. The function that is called, such as litres, needs the same spelling in
 * its definition. The tests expect 24 nodes, 33 arrows and 2 functions from each version, so a
 * statement added to one language has to be added to the others, and the numbers adjusted.
 */
export const strings = {
  pseudocode: { en: 'Pseudocode', de: 'Pseudocode', es: 'Pseudocódigo' },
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
} satisfies StringTable;

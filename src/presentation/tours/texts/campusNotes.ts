import type { StringTable } from '../../../core';

const cells = (tag: string, texts: string[]) =>
  `<tr>${texts.map((text) => `<${tag}>${text}</${tag}>`).join('')}</tr>`;

function table(head: string[], ...rows: string[][]): string {
  const first = cells('th', head).replace('<tr>', '<tr style="background:#f0f4f8;">');
  return (
    '<table border="1" cellpadding="5" cellspacing="0" style="border-collapse:collapse; width:100%;">' +
    `${first}${rows.map((row) => cells('td', row)).join('')}</table>`
  );
}

const list = (...entries: string[]): string =>
  `<ul>${entries.map((entry) => `<li>${entry}</li>`).join('')}</ul>`;

/** Notes about items of the campus, as HTML. The names of the items are put in. */
export const campusNoteTexts = {
  ha_note_campus: {
    en:
      '<h3>{{campus}}</h3><p>Computers get hot, classrooms get cold. <b>{{campus}}</b> brings the two together.</p>' +
      `<h4>What there is to do</h4>${list(
        '<b>{{construction}}:</b> a school for 400 children',
        '<b>{{iot}}:</b> so that nobody heats an empty room',
        '<b>{{legal}}:</b> more than anyone had expected',
      )}<h4>Who pays for what</h4>${table(
        ['Phase', 'In charge', 'Budget', 'Status'],
        ['{{legal}}', 'Town hall', '€80,000', 'done'],
        ['{{construction}}', 'Contractor', '€9 million', 'under way'],
        ['{{iot}}', 'Electricians', '€600,000', 'under way'],
      )}`,
    de:
      '<h3>{{campus}}</h3><p>Computer werden heiß, Klassenzimmer kalt. Der <b>{{campus}}</b> bringt beide zusammen.</p>' +
      `<h4>Was zu tun ist</h4>${list(
        '<b>{{construction}}:</b> eine Schule für 400 Kinder',
        '<b>{{iot}}:</b> damit niemand leere Räume heizt',
        '<b>{{legal}}:</b> mehr, als alle gedacht hatten',
      )}<h4>Wer was bezahlt</h4>${table(
        ['Phase', 'Zuständig', 'Budget', 'Stand'],
        ['{{legal}}', 'Rathaus', '80.000 €', 'erledigt'],
        ['{{construction}}', 'Baufirma', '9 Mio. €', 'läuft'],
        ['{{iot}}', 'Elektriker', '600.000 €', 'läuft'],
      )}`,
    es:
      '<h3>{{campus}}</h3><p>Los ordenadores se calientan y las aulas se enfrían. El <b>{{campus}}</b> junta las dos cosas.</p>' +
      `<h4>Qué hay que hacer</h4>${list(
        '<b>{{construction}}:</b> una escuela para 400 niños',
        '<b>{{iot}}:</b> para que nadie caliente salas vacías',
        '<b>{{legal}}:</b> más de lo que nadie esperaba',
      )}<h4>Quién paga qué</h4>${table(
        ['Fase', 'Responsable', 'Presupuesto', 'Estado'],
        ['{{legal}}', 'Ayuntamiento', '80 000 €', 'terminado'],
        ['{{construction}}', 'Constructora', '9 millones de €', 'en marcha'],
        ['{{iot}}', 'Electricistas', '600 000 €', 'en marcha'],
      )}`,
  },
  ha_note_construction: {
    en:
      '<h3>{{construction}}</h3><p>Everyone wants to begin at once, but there’s an order to it.</p>' +
      `<h4>First things first</h4>${list(
        '{{permit}}: it hangs on the fence, for all to see',
        '{{foundation}}: then four weeks of patience',
        '{{datacenter}}: last, because dust is bad for it',
      )}<p><i>The whole street gets a letter before it gets loud.</i></p>`,
    de:
      '<h3>{{construction}}</h3><p>Alle wollen sofort loslegen, aber es gibt eine Reihenfolge.</p>' +
      `<h4>Eins nach dem anderen</h4>${list(
        '{{permit}}: hängt am Zaun, für alle zu sehen',
        '{{foundation}}: danach vier Wochen Geduld',
        '{{datacenter}}: zuletzt, denn Staub verträgt es nicht',
      )}<p><i>Bevor es laut wird, bekommen die Nachbarn einen Brief.</i></p>`,
    es:
      '<h3>{{construction}}</h3><p>Todo el mundo quiere empezar ya, pero hay un orden.</p>' +
      `<h4>Cada cosa a su tiempo</h4>${list(
        '{{permit}}: cuelga de la valla, a la vista de todos',
        '{{foundation}}: después, cuatro semanas de paciencia',
        '{{datacenter}}: al final, porque no soporta el polvo',
      )}<p><i>Antes de que haya ruido, los vecinos reciben una carta.</i></p>`,
  },
  ha_note_datacenter: {
    en:
      '<h3>🖥️ {{datacenter}}</h3><p>Nearly all the power a computer uses ends up as heat. Here it warms the classrooms.</p>' +
      `<h4>What goes in</h4>${table(
        ['Part', 'What we need', 'Status'],
        ['Power supply', 'two separate lines, and batteries', 'ordered'],
        ['Cooling', 'water pipes to the school’s heating', 'planned'],
        ['Room for racks', '12 cabinets', 'planned'],
      )}<p><i>The European standard EN 50600 tells you how to plan such rooms.</i></p>`,
    de:
      '<h3>🖥️ {{datacenter}}</h3><p>Fast der ganze Strom, den ein Computer braucht, wird am Ende zu Wärme. Hier heizt sie die Klassenzimmer.</p>' +
      `<h4>Was hineinkommt</h4>${table(
        ['Teil', 'Was wir brauchen', 'Stand'],
        ['Stromversorgung', 'zwei getrennte Leitungen und Batterien', 'bestellt'],
        ['Kühlung', 'Wasserrohre zur Schulheizung', 'geplant'],
        ['Platz für Racks', '12 Schränke', 'geplant'],
      )}<p><i>Wie man solche Räume plant, steht in der europäischen Norm EN 50600.</i></p>`,
    es:
      '<h3>🖥️ {{datacenter}}</h3><p>Casi toda la electricidad que gasta un ordenador acaba convertida en calor. Aquí calienta las aulas.</p>' +
      `<h4>Qué lleva dentro</h4>${table(
        ['Parte', 'Qué necesitamos', 'Estado'],
        ['Suministro eléctrico', 'dos líneas separadas y baterías', 'pedido'],
        ['Refrigeración', 'tuberías de agua hasta la calefacción', 'previsto'],
        ['Sitio para racks', '12 armarios', 'previsto'],
      )}<p><i>La norma europea EN 50600 explica cómo planificar estas salas.</i></p>`,
  },
  ha_note_iot: {
    en:
      '<h3>{{iot}}</h3><p>Who turns the heating down when everybody has gone home? The building does.</p>' +
      `<h4>Two parts</h4>${list(
        '{{sensors}}: notice how warm it is, and whether someone’s there',
        '{{cloud}}: shows it to the caretaker, even on holiday',
      )}`,
    de:
      '<h3>{{iot}}</h3><p>Wer dreht die Heizung herunter, wenn alle nach Hause gegangen sind? Das Haus selbst.</p>' +
      `<h4>Zwei Teile</h4>${list(
        '{{sensors}}: merken, wie warm es ist und ob jemand da ist',
        '{{cloud}}: zeigt es dem Hausmeister, sogar im Urlaub',
      )}`,
    es:
      '<h3>{{iot}}</h3><p>¿Quién baja la calefacción cuando todos se han ido a casa? El propio edificio.</p>' +
      `<h4>Dos partes</h4>${list(
        '{{sensors}}: notan cuánto calor hace y si hay alguien',
        '{{cloud}}: se lo enseña al conserje, incluso de vacaciones',
      )}`,
  },
} satisfies StringTable;

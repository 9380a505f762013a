import type { StringTable } from '../../../core';

export const relationsTexts = {
  ha_t_rel_setup: { en: 'More than a tree', de: 'Mehr als ein Baum', es: 'Más que un árbol' },
  ha_rel_setup: {
    en: 'We bring in the plan for a new school. Its branches are neat, but things in different branches depend on each other, too.',
    de: 'Wir holen uns den Plan für eine neue Schule. Er ist schön nach Ästen sortiert, aber vieles hängt auch quer zusammen.',
    es: 'Traemos el plan de una escuela nueva. Sus ramas están muy ordenadas, pero hay cosas de una que dependen de otra.',
  },
  ha_t_rel_create: { en: 'Draw a line', de: 'Eine Linie ziehen', es: 'Traza una línea' },
  ha_rel_create: {
    en: 'Nobody may pour the foundation without a permit. To remember that, we draw a line from one to the other.',
    de: 'Ohne Genehmigung darf niemand das Fundament gießen. Damit das keiner vergisst, verbinden wir die beiden mit einer Linie.',
    es: 'Sin licencia nadie puede echar los cimientos. Para que no se olvide, unimos las dos cosas con una línea.',
  },
  ha_h_rel_create: {
    en: 'We click on the permit and drag a line to here.',
    de: 'Wir klicken auf die Genehmigung und ziehen eine Linie bis hierher.',
    es: 'Hacemos clic en la licencia y arrastramos una línea hasta aquí.',
  },
  ha_t_rel_label: { en: 'Say what it means', de: 'Sag, was sie bedeutet', es: 'Di qué significa' },
  ha_rel_label: {
    en: 'A line on its own doesn’t say much. Give it a name, and you’ll still understand it next year. It can have two: one for each direction.',
    de: 'Eine Linie allein verrät wenig. Gib ihr einen Namen, dann verstehst du sie auch in einem Jahr noch. Sie kann zwei haben: einen für jede Richtung.',
    es: 'Una línea sola dice poco. Ponle un nombre y dentro de un año la seguirás entendiendo. Puede tener dos: uno para cada dirección.',
  },
  ha_h_rel_toolbar: {
    en: 'Click on a line, and its buttons appear.',
    de: 'Klick auf eine Linie, dann erscheinen ihre Knöpfe.',
    es: 'Haz clic en una línea y aparecerán sus botones.',
  },
  ha_h_rel_label: {
    en: 'Forward it has one name, backward another.',
    de: 'Vorwärts heißt sie so, rückwärts anders.',
    es: 'De ida tiene un nombre y de vuelta, otro.',
  },
  ha_t_rel_iot: { en: 'Another one', de: 'Gleich noch eine', es: 'Otra más' },
  ha_rel_iot: {
    en: 'The sensors measure, the data center does the sums. That’s a connection, too, and it gets its name right away.',
    de: 'Die Sensoren messen, das Rechenzentrum rechnet. Auch das gehört zusammen, und diesmal bekommt die Linie gleich ihren Namen.',
    es: 'Los sensores miden y el centro de datos calcula. Eso también va unido, y esta vez le ponemos nombre enseguida.',
  },
  ha_h_rel_iot: {
    en: 'All readings arrive here.',
    de: 'Hier kommen alle Messwerte an.',
    es: 'Aquí llegan todas las mediciones.',
  },
  ha_t_rel_style: { en: 'Make it stand out', de: 'Damit sie auffällt', es: 'Que se note' },
  ha_rel_style: {
    en: 'Data isn’t concrete, so its line may look different: another color, dotted, and a little thicker.',
    de: 'Daten sind kein Beton, also darf auch ihre Linie anders aussehen: neue Farbe, gepunktet und etwas dicker.',
    es: 'Los datos no son hormigón, así que su línea puede ser distinta: de otro color, punteada y un poco más gruesa.',
  },
  ha_h_rel_style: {
    en: 'Here you choose how the line looks.',
    de: 'Hier wählst du, wie die Linie aussieht.',
    es: 'Aquí eliges cómo se ve la línea.',
  },
  ha_t_rel_toggle: { en: 'Too many lines?', de: 'Zu viele Linien?', es: '¿Demasiadas líneas?' },
  ha_rel_toggle: {
    en: 'Sometimes you just want to see the branches. Switch the cross connections off, and on again when you need them. They’re only hidden.',
    de: 'Manchmal willst du nur die Äste sehen. Schalte die Querverbindungen aus und bei Bedarf wieder ein. Sie sind nur versteckt.',
    es: 'A veces solo quieres ver las ramas. Oculta las conexiones cruzadas y vuelve a mostrarlas cuando las necesites. No se borran.',
  },
  ha_h_rel_toggle: {
    en: 'One click hides them, another one brings them back.',
    de: 'Ein Klick versteckt sie, der nächste holt sie zurück.',
    es: 'Un clic las oculta y otro las recupera.',
  },
  ha_t_rel_focus: {
    en: 'Walk along the lines',
    de: 'An den Linien entlang',
    es: 'Siguiendo las líneas',
  },
  ha_rel_focus: {
    en: 'Lines are shortcuts, too. Put something in the middle, and everything that’s connected to it moves close, from whichever branch.',
    de: 'Linien sind auch Abkürzungen. Hol etwas in die Mitte, und alles rückt heran, was damit verbunden ist, egal von welchem Ast.',
    es: 'Las líneas también son atajos. Pon algo en el centro y se acercará todo lo que está unido a ello, sea de la rama que sea.',
  },
  ha_h_rel_focus: {
    en: 'A double-click puts an item in the middle.',
    de: 'Ein Doppelklick holt ein Element in die Mitte.',
    es: 'Un doble clic pone un elemento en el centro.',
  },
  ha_h_rel_focus_label: {
    en: 'This is our line. The permit now stands right beside the foundation.',
    de: 'Das ist unsere Linie. Die Genehmigung steht jetzt direkt neben dem Fundament.',
    es: 'Esta es nuestra línea. Ahora la licencia está justo al lado de los cimientos.',
  },
  ha_h_rel_focus_label2: {
    en: 'From the other end, it works just as well.',
    de: 'Vom anderen Ende aus geht es genauso gut.',
    es: 'Desde el otro extremo funciona igual de bien.',
  },
  ha_t_rel_nav: { en: 'The way back', de: 'Der Rückweg', es: 'El camino de vuelta' },
  ha_rel_nav: {
    en: 'Three steps took us here, and three clicks on the arrow take us back.',
    de: 'Drei Schritte haben uns hergeführt, drei Klicks auf den Pfeil bringen uns zurück.',
    es: 'Hemos llegado en tres pasos, y con tres clics en la flecha volvemos.',
  },
  ha_h_rel_nav: {
    en: 'One click for each step',
    de: 'Ein Klick für jeden Schritt',
    es: 'Un clic por cada paso',
  },
  ha_t_rel_try: { en: 'Your turn', de: 'Jetzt du', es: 'Te toca' },
  ha_rel_try: {
    en: 'What else belongs together? Maybe the grand opening and the publicity. Click on one, and drag a line from it to the other.',
    de: 'Was gehört noch zusammen? Vielleicht die Eröffnung und die Werbung. Klick auf das eine und zieh von dort eine Linie zum anderen.',
    es: '¿Qué más va unido? Quizá la inauguración y la difusión. Haz clic en una y arrastra una línea hasta la otra.',
  },
  ha_t_rel_end: { en: 'It all hangs together', de: 'Alles hängt zusammen', es: 'Todo está conectado' },
  ha_rel_end: {
    en: 'Lists only tell you what there is. Lines tell you why it matters. Add one whenever you think: “That reminds me of …”',
    de: 'Listen sagen nur, was es gibt. Linien sagen, warum es wichtig ist. Zieh eine, sobald du denkst: „Das erinnert mich an …“',
    es: 'Las listas solo dicen qué hay. Las líneas dicen por qué importa. Traza una cada vez que pienses: «Esto me recuerda a…»',
  },
} satisfies StringTable;

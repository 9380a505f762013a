/*
 * Holds the wording of a guided tour about whiteboards, told as the planning of a party for a new
 * school. A list becomes a first whiteboard, a second one is started empty and named, and cards
 * for music and food are added, moved together and joined by an arrow. Then the same ideas are
 * seen as a diagram, and the tour returns to the first board, where the speeches are. Each entry
 * gives one message in English, German and Spanish, and tour steps pick it by key. Because the
 * texts build on two boards and two cards, the steps can't be reordered without rewriting them.
 */
import type { StringTable } from '../../../core';

/**
 * Several lines only make sense in the state the step before has left. `ha_h_wb_dblclick` says
 * "Just as it says here" and so relies on the hint that `ha_h_wb_new_hint` describes, which is
 * there only while the board is empty: no card may be added before it. `ha_h_wb_leave` and
 * `ha_h_wb_enter` are two halves of one sentence, joined by the ellipsis at the end of one and the
 * start of the other; Spanish sets the first without a space. The setup, try and end steps have a
 * title and a text but no `ha_h_` line, so a step can do without one.
 */
export const whiteboardTourTexts = {
  ha_t_wb_setup: {
    en: 'There’s a party to plan',
    de: 'Eine Feier steht an',
    es: 'Hay una fiesta que preparar',
  },
  ha_wb_setup: {
    en: 'A new school opens soon. We fetch the list that somebody has made: speeches, guests, newspaper. Not much of a party yet.',
    de: 'Bald wird eine neue Schule eröffnet. Wir holen uns die Liste, die es schon gibt: Reden, Gäste, Zeitung. Nach Feier klingt das noch nicht.',
    es: 'Pronto se inaugura una escuela. Traemos la lista que ya hay: discursos, invitados, periódico. A fiesta todavía no suena.',
  },
  ha_t_wb_convert: {
    en: 'Loosen things up',
    de: 'Wir lockern das auf',
    es: 'Soltemos las ideas',
  },
  ha_wb_convert: {
    en: 'In a diagram everything has its fixed place. New ideas would rather lie around and be pushed about. So we turn it into a whiteboard.',
    de: 'Im Diagramm hat alles seinen festen Platz. Neue Ideen liegen lieber lose herum und lassen sich schieben. Also machen wir ein Whiteboard daraus.',
    es: 'En un diagrama todo tiene su sitio fijo. Las ideas nuevas prefieren andar sueltas y cambiar de lugar. Así que lo convertimos en una pizarra.',
  },
  ha_h_wb_convert: {
    en: 'One click is enough.',
    de: 'Ein Klick genügt.',
    es: 'Basta con un clic.',
  },
  ha_h_wb_convert_done: {
    en: 'Now every card lies where you put it.',
    de: 'Jetzt liegt jede Karte da, wo du sie hinlegst.',
    es: 'Ahora cada tarjeta se queda donde la pones.',
  },
  ha_h_wb_bar: {
    en: 'The buttons for it are down here.',
    de: 'Die Knöpfe dafür sind hier unten.',
    es: 'Los botones están aquí abajo.',
  },
  ha_t_wb_new: { en: 'A blank sheet', de: 'Ein leeres Blatt', es: 'Una hoja en blanco' },
  ha_wb_new: {
    en: 'Sometimes you want to start from scratch. A new whiteboard is empty and has as much room as you need.',
    de: 'Manchmal fängt man am besten ganz von vorn an. Ein neues Whiteboard ist leer und hat so viel Platz, wie du brauchst.',
    es: 'A veces lo mejor es empezar de cero. Una pizarra nueva está vacía y tiene todo el sitio que necesites.',
  },
  ha_h_wb_new: {
    en: 'Another one, please.',
    de: 'Noch eins, bitte.',
    es: 'Otra más, por favor.',
  },
  ha_h_wb_new_hint: {
    en: 'While it’s empty, it tells you how to begin.',
    de: 'Solange es leer ist, steht hier, wie du anfängst.',
    es: 'Mientras está vacía, aquí te dice cómo empezar.',
  },
  ha_t_wb_rename: { en: 'Give it a name', de: 'Gib ihm einen Namen', es: 'Ponle nombre' },
  ha_wb_rename: {
    en: 'So far it only has a number, and who remembers numbers? So what is this one about? The party, of course.',
    de: 'Bisher hat es nur eine Nummer, und wer merkt sich schon Nummern? Worum geht es hier? Um die Feier natürlich.',
    es: 'De momento solo tiene un número, ¿y quién se acuerda de los números? ¿De qué va esta? De la fiesta, claro.',
  },
  ha_h_wb_rename: {
    en: 'Change the name here.',
    de: 'Hier änderst du den Namen.',
    es: 'Aquí cambias el nombre.',
  },
  ha_h_wb_rename_label: {
    en: 'Now you know where you are.',
    de: 'Jetzt weißt du, wo du bist.',
    es: 'Ahora sabes dónde estás.',
  },
  ha_t_wb_dblclick: {
    en: 'Catch the first idea',
    de: 'Die erste Idee festhalten',
    es: 'Atrapa la primera idea',
  },
  ha_wb_dblclick: {
    en: 'Music! Ideas don’t wait until you’ve found a button. Double-click, type, done: the card lies where you clicked.',
    de: 'Musik! Ideen warten nicht, bis du einen Knopf gefunden hast. Doppelklick, tippen, fertig: Die Karte liegt da, wo du geklickt hast.',
    es: '¡Música! Las ideas no esperan a que encuentres un botón. Doble clic, escribes y listo: la tarjeta queda donde has hecho clic.',
  },
  ha_h_wb_dblclick: {
    en: 'Just as it says here.',
    de: 'Genau so, wie es hier steht.',
    es: 'Tal como pone aquí.',
  },
  ha_h_wb_dblclick_card: {
    en: 'The first idea is safe.',
    de: 'Die erste Idee ist gerettet.',
    es: 'La primera idea está a salvo.',
  },
  ha_t_wb_newcard: {
    en: 'And the next one',
    de: 'Und gleich die nächste',
    es: 'Y enseguida, otra',
  },
  ha_wb_newcard: {
    en: 'Dancing makes you hungry. If you don’t mind where the next card goes, this button finds a free spot for it.',
    de: 'Tanzen macht hungrig. Wenn dir egal ist, wo die nächste Karte landet, sucht dieser Knopf ihr einen freien Platz.',
    es: 'Bailar da hambre. Si te da igual dónde quede la siguiente tarjeta, este botón le busca un hueco.',
  },
  ha_h_wb_newcard: {
    en: 'The Enter key does the same.',
    de: 'Die Eingabetaste macht dasselbe.',
    es: 'La tecla Intro hace lo mismo.',
  },
  ha_h_wb_newcard_card: {
    en: 'That’s the food taken care of.',
    de: 'Für Essen ist gesorgt.',
    es: 'La comida ya está resuelta.',
  },
  ha_t_wb_move: {
    en: 'Side by side',
    de: 'Zusammenrücken',
    es: 'Una al lado de otra',
  },
  ha_wb_move: {
    en: 'Music and food go together, so let them lie together. Take hold of a card and drag it: it stays where you let go.',
    de: 'Musik und Essen gehören zusammen, also rücken wir sie zusammen. Zieh eine Karte, wohin du willst: Sie bleibt da, wo du sie loslässt.',
    es: 'Música y comida van juntas, así que las ponemos juntas. Arrastra una tarjeta: se queda donde la sueltes.',
  },
  ha_h_wb_move: { en: 'This card moves over.', de: 'Diese Karte zieht um.', es: 'Esta tarjeta se muda.' },
  ha_h_wb_move_done: {
    en: 'It stays here, tomorrow too.',
    de: 'Hier bleibt sie liegen, auch morgen noch.',
    es: 'Aquí se queda, mañana también.',
  },
  ha_t_wb_link: { en: 'Connect two ideas', de: 'Zwei Ideen verbinden', es: 'Conecta dos ideas' },
  ha_wb_link: {
    en: 'First the band plays, then there’s food. An arrow from one card to the other says it at a glance.',
    de: 'Erst spielt die Band, dann gibt es Essen. Ein Pfeil von Karte zu Karte sagt das auf einen Blick.',
    es: 'Primero toca la banda y luego se come. Una flecha de una tarjeta a otra lo dice de un vistazo.',
  },
  ha_h_wb_link: {
    en: 'Point at it, then pull on the little blue arrow.',
    de: 'Zeig darauf und zieh am kleinen blauen Pfeil.',
    es: 'Señálala y tira de la flechita azul.',
  },
  ha_h_wb_link_done: {
    en: 'Move a card, and the arrow comes along.',
    de: 'Verschiebst du eine Karte, kommt der Pfeil mit.',
    es: 'Si mueves una tarjeta, la flecha la sigue.',
  },
  ha_t_wb_switch: {
    en: 'Now let’s tidy up',
    de: 'Aufräumen lassen',
    es: 'Que se ordene solo',
  },
  ha_wb_switch: {
    en: 'Enough chaos? Look at the same ideas as a tidy diagram. Your whiteboard stays just as you left it.',
    de: 'Genug Durcheinander? Sieh dir dieselben Ideen als ordentliches Diagramm an. Am Whiteboard ändert sich dadurch nichts.',
    es: '¿Demasiado caos? Mira las mismas ideas como un diagrama ordenado. Tu pizarra se queda como la dejaste.',
  },
  ha_h_wb_leave: { en: 'To the diagram …', de: 'Zum Diagramm …', es: 'Al diagrama…' },
  ha_h_wb_tree: {
    en: 'The same cards, arranged for you',
    de: 'Dieselben Karten, von selbst geordnet',
    es: 'Las mismas tarjetas, ordenadas solas',
  },
  ha_h_wb_enter: { en: '… and back again.', de: '… und wieder zurück.', es: '… y de vuelta.' },
  ha_h_wb_same: {
    en: 'And it’s all as it was.',
    de: 'Und alles liegt wie vorher.',
    es: 'Y todo sigue como estaba.',
  },
  ha_t_wb_boards: { en: 'From board to board', de: 'Von Board zu Board', es: 'De pizarra en pizarra' },
  ha_wb_boards: {
    en: 'And the speeches? They’re still on our first whiteboard. No need to search for it: there’s a list.',
    de: 'Und die Reden? Die liegen noch auf unserem ersten Whiteboard. Suchen müssen wir es nicht, es gibt ja eine Liste.',
    es: '¿Y los discursos? Siguen en nuestra primera pizarra. No hace falta buscarla: hay una lista.',
  },
  ha_h_wb_boards: {
    en: 'All your whiteboards',
    de: 'Alle deine Whiteboards',
    es: 'Todas tus pizarras',
  },
  ha_h_wb_boards_label: {
    en: 'Back on the first one',
    de: 'Wieder auf dem ersten',
    es: 'Otra vez en la primera',
  },
  ha_t_wb_try: { en: 'Your turn', de: 'Jetzt du', es: 'Te toca' },
  ha_wb_try: {
    en: 'What else makes a good party? Put it on the board, push it around, connect it. Nobody’s going to grade it.',
    de: 'Was gehört noch zu einer guten Feier? Leg es aufs Board, schieb es herum, verbinde es. Noten gibt es keine.',
    es: '¿Qué más hace falta en una buena fiesta? Ponlo en la pizarra, muévelo, conéctalo. Aquí no se pone nota.',
  },
  ha_t_wb_end: {
    en: 'First wild, then tidy',
    de: 'Erst wild, dann geordnet',
    es: 'Primero el caos, luego el orden',
  },
  ha_wb_end: {
    en: 'Begin on a whiteboard when you don’t know yet where things are going. The order comes later, and you never type anything twice.',
    de: 'Fang auf einem Whiteboard an, wenn du noch nicht weißt, wohin es geht. Die Ordnung kommt später, und nichts musst du zweimal tippen.',
    es: 'Empieza en una pizarra cuando aún no sepas adónde va la cosa. El orden llega después, y no tienes que escribir nada dos veces.',
  },
} satisfies StringTable;

/*
 * Holds the wording of a guided tour that takes the plan of a school from the flat diagram into
 * space and back again. The texts go from switching over, through turning, zooming and sliding the
 * view, to arrangements, flying to an item and the return to the flat sheet. Each entry has the
 * same message in English, German and Spanish, and steps refer to it by key only. The order
 * matters to the words: the last exercise asks the user to switch to 3D because the step before it
 * has gone back to the flat view.
 */
import type { StringTable } from '../../../core';

/**
 * `satisfies` checks the entries against `StringTable` yet keeps the exact key names in the type,
 * which an annotation with a general table type could lose. Some steps need several short lines in
 * a fixed order: `ha_h_3d_rotate` starts the turning before `ha_h_3d_stop` ends it, and
 * `ha_h_3d_click` speaks of the first click, `ha_h_3d_click_root` of the second. The zoom step
 * covers two gestures, so its title names both and `ha_h_3d_pan` explains the second. Campus,
 * sensors and opening are named as things in the plan; if the plan changes, these texts must
 * change with it in every language.
 */
export const view3dTexts = {
  ha_t_3d_setup: {
    en: 'A plan to fly through',
    de: 'Ein Plan zum Durchfliegen',
    es: 'Un plan para volar por él',
  },
  ha_3d_setup: {
    en: 'On a flat sheet, lines soon get in each other’s way. In space there’s more room. We bring in the plan for a new school and take off.',
    de: 'Auf einem flachen Blatt kommen sich Linien schnell in die Quere. Im Raum ist mehr Platz. Wir holen uns den Plan für eine Schule und heben ab.',
    es: 'En una hoja plana, las líneas enseguida se estorban. En el espacio hay más sitio. Traemos el plan de una escuela y despegamos.',
  },
  ha_t_3d_switch: { en: 'Take off', de: 'Abheben', es: 'Despegar' },
  ha_3d_switch: {
    en: 'One click, and the flat plan becomes a scene that you can walk around. It’s the same items and the same lines.',
    de: 'Ein Klick, und aus dem flachen Plan wird eine Szene, um die du herumgehen kannst. Es sind dieselben Elemente und Linien.',
    es: 'Un clic y el plan plano se vuelve una escena que puedes rodear. Son los mismos elementos y las mismas líneas.',
  },
  ha_h_3d_switch: { en: 'Into space', de: 'Ab in den Raum', es: 'Al espacio' },
  ha_h_3d_switch_root: {
    en: 'The campus is still in the middle.',
    de: 'Der Campus steht immer noch in der Mitte.',
    es: 'El campus sigue en el centro.',
  },
  ha_t_3d_nav: { en: 'Walk around it', de: 'Einmal drumherum', es: 'Una vuelta alrededor' },
  ha_3d_nav: {
    en: 'Something in the way? Look at it from behind. Hold an empty spot and drag, and the whole plan turns.',
    de: 'Was von vorn verdeckt ist, siehst du von hinten. Halte eine freie Stelle fest und zieh, dann dreht sich der ganze Plan.',
    es: 'Lo que queda tapado por delante se ve desde atrás. Mantén pulsado un espacio vacío y arrastra: gira todo el plan.',
  },
  ha_h_3d_nav: {
    en: 'Press, hold and drag. With a finger it works just the same.',
    de: 'Drücken, halten, ziehen. Mit dem Finger geht es genauso.',
    es: 'Pulsa, mantén y arrastra. Con el dedo funciona igual.',
  },
  ha_t_3d_zoom: { en: 'Closer, and aside', de: 'Näher heran und zur Seite', es: 'Más cerca y a un lado' },
  ha_3d_zoom: {
    en: 'Something small caught your eye? Fly up to it, then slide the view aside to see its neighbors.',
    de: 'Ist dir etwas Kleines aufgefallen? Flieg hin und schieb dann den Blick zur Seite, um die Nachbarn zu sehen.',
    es: '¿Algo pequeño te ha llamado la atención? Vuela hasta ahí y desliza la vista para ver a sus vecinos.',
  },
  ha_h_3d_zoom: {
    en: 'Turn the mouse wheel, or spread two fingers.',
    de: 'Dreh am Mausrad oder zieh zwei Finger auseinander.',
    es: 'Gira la rueda del ratón o separa dos dedos.',
  },
  ha_h_3d_pan: {
    en: 'Drag with the right mouse button, or with two fingers.',
    de: 'Zieh mit der rechten Maustaste oder mit zwei Fingern.',
    es: 'Arrastra con el botón derecho o con dos dedos.',
  },
  ha_t_3d_layout: { en: 'Floor by floor', de: 'Stockwerk für Stockwerk', es: 'Piso a piso' },
  ha_3d_layout: {
    en: 'Which things are equally important? Stack the plan like a building: one floor for each level, the campus on top.',
    de: 'Was ist gleich wichtig? Stapel den Plan wie ein Haus: für jede Ebene ein Stockwerk, ganz oben der Campus.',
    es: '¿Qué cosas son igual de importantes? Apila el plan como un edificio: un piso por nivel y el campus arriba.',
  },
  ha_h_3d_layout: {
    en: 'Space has its own arrangements.',
    de: 'Für den Raum gibt es eigene Anordnungen.',
    es: 'El espacio tiene sus propias disposiciones.',
  },
  ha_h_3d_layout_tree: { en: 'The top floor', de: 'Das oberste Stockwerk', es: 'El piso de arriba' },
  ha_t_3d_rotate: { en: 'Let it turn', de: 'Von selbst im Kreis', es: 'Déjalo girar' },
  ha_3d_rotate: {
    en: 'When you show your plan to others, you have your hands free: it turns by itself until you stop it.',
    de: 'Zeigst du anderen deinen Plan, hast du die Hände frei: Er dreht sich von selbst, bis du ihn anhältst.',
    es: 'Cuando enseñas tu plan a otras personas, tienes las manos libres: gira solo hasta que lo pares.',
  },
  ha_h_3d_rotate: {
    en: 'This sets it turning.',
    de: 'Damit beginnt die Drehung.',
    es: 'Con esto empieza a girar.',
  },
  ha_h_3d_stop: { en: 'And this stops it.', de: 'Und damit hält sie an.', es: 'Y con esto se para.' },
  ha_t_3d_center: { en: 'Lost in space?', de: 'Im All verirrt?', es: '¿Perdido en el espacio?' },
  ha_3d_center: {
    en: 'It happens to everyone: suddenly there’s only emptiness. One button brings the plan back into view.',
    de: 'Das passiert jedem: Plötzlich ist da nur noch Leere. Ein Knopf holt den Plan zurück ins Bild.',
    es: 'Le pasa a cualquiera: de pronto solo hay vacío. Un botón devuelve el plan a la vista.',
  },
  ha_h_3d_center: { en: 'Your way home', de: 'Dein Weg nach Hause', es: 'Tu camino a casa' },
  ha_t_3d_click: { en: 'Look, then go there', de: 'Erst schauen, dann hin', es: 'Primero mira, luego ve' },
  ha_3d_click: {
    en: 'What’s that over there? One click tells you. One more and you fly over, and the rest gathers around it.',
    de: 'Was ist das da drüben? Ein Klick verrät es dir. Beim nächsten fliegst du hin, und alles andere ordnet sich drumherum an.',
    es: '¿Qué es eso de allí? Un clic te lo dice. Con otro vuelas hasta ahí, y todo lo demás se coloca alrededor.',
  },
  ha_h_3d_click: {
    en: 'The first click: what is it?',
    de: 'Der erste Klick: Was ist das?',
    es: 'El primer clic: ¿qué es?',
  },
  ha_h_3d_click_root: {
    en: 'The second click: here we are.',
    de: 'Der zweite Klick: Da sind wir.',
    es: 'El segundo clic: ya estamos aquí.',
  },
  ha_t_3d_search: { en: 'Fly by name', de: 'Flug auf Zuruf', es: 'Vuela por su nombre' },
  ha_3d_search: {
    en: 'You know what it’s called, but not where it is? Type the beginning, and the camera finds the way.',
    de: 'Du weißt, wie es heißt, aber nicht, wo es ist? Tipp den Anfang, und die Kamera findet den Weg.',
    es: '¿Sabes cómo se llama, pero no dónde está? Escribe el principio y la cámara encuentra el camino.',
  },
  ha_h_3d_search: {
    en: 'We’re looking for the opening.',
    de: 'Wir suchen die Eröffnung.',
    es: 'Buscamos la inauguración.',
  },
  ha_h_3d_search_fly: { en: 'A soft landing', de: 'Sanft gelandet', es: 'Un aterrizaje suave' },
  ha_t_3d_return: { en: 'Back to earth', de: 'Zurück auf die Erde', es: 'De vuelta a la Tierra' },
  ha_3d_return: {
    en: 'For writing, a flat sheet is handier. You come back exactly where you’ve just been.',
    de: 'Zum Schreiben ist ein flaches Blatt praktischer. Du kommst genau dort heraus, wo du eben warst.',
    es: 'Para escribir, una hoja plana es más cómoda. Vuelves justo a donde estabas.',
  },
  ha_h_3d_return: { en: 'Flat again', de: 'Wieder flach', es: 'Otra vez plano' },
  ha_h_3d_return_root: {
    en: 'Still the center of it all',
    de: 'Immer noch der Mittelpunkt',
    es: 'Sigue siendo el centro de todo',
  },
  ha_t_3d_try: { en: 'Your turn', de: 'Jetzt du', es: 'Te toca' },
  ha_3d_try: {
    en: 'Switch to 3D and fly a round of your own. Find the sensors, and look at the campus from there.',
    de: 'Schalte auf 3D und flieg deine eigene Runde. Such die Sensoren und schau von dort auf den Campus.',
    es: 'Cambia a 3D y vuela a tu aire. Busca los sensores y mira el campus desde allí.',
  },
  ha_t_3d_end: { en: 'Well flown', de: 'Gut geflogen', es: 'Buen vuelo' },
  ha_3d_end: {
    en: 'Come up here when a diagram gets too full, or when you want to amaze someone.',
    de: 'Komm wieder hier hoch, wenn ein Diagramm zu voll wird oder du jemanden zum Staunen bringen willst.',
    es: 'Vuelve aquí arriba cuando un diagrama esté demasiado lleno o quieras dejar a alguien con la boca abierta.',
  },
} satisfies StringTable;

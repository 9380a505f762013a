import type { StringTable } from '../../../core';

export const kanbanTourTexts = {
  ha_t_kb_setup: {
    en: 'A week full of work',
    de: 'Eine Woche voller Arbeit',
    es: 'Una semana llena de trabajo',
  },
  ha_kb_setup: {
    en: 'Three teams build a school, and every Monday they ask: who does what? Here are this week’s tasks, each with its status and its team.',
    de: 'Drei Teams bauen eine Schule, und jeden Montag heißt es: Wer macht was? Hier sind die Aufgaben der Woche, jede mit Stand und Team.',
    es: 'Tres equipos levantan una escuela y cada lunes se preguntan: ¿quién hace qué? Estas son las tareas de la semana, con su estado y su equipo.',
  },
  ha_t_kb_switch: {
    en: 'From diagram to board',
    de: 'Vom Diagramm zum Board',
    es: 'Del diagrama al tablero',
  },
  ha_kb_switch: {
    en: 'How far have we come? The circle doesn’t show it. So we lay the same items out as cards on a board.',
    de: 'Wie weit sind wir? Im Kreis sieht man das nicht. Darum legen wir dieselben Elemente als Karten auf ein Board.',
    es: '¿Cuánto hemos avanzado? En el círculo no se ve. Por eso ponemos los mismos elementos como tarjetas en un tablero.',
  },
  ha_h_kb_switch: {
    en: 'This turns the diagram into a board, and back again.',
    de: 'Das macht aus dem Diagramm ein Board und umgekehrt.',
    es: 'Esto convierte el diagrama en tablero, y al revés.',
  },
  ha_t_kb_board: { en: 'From left to right', de: 'Von links nach rechts', es: 'De izquierda a derecha' },
  ha_kb_board: {
    en: 'Every column is a step: to do, in progress, done. The cards move on with the work, and at a glance you see where things pile up.',
    de: 'Jede Spalte ist ein Schritt: zu tun, in Arbeit, fertig. Die Karten wandern mit der Arbeit weiter, und auf einen Blick siehst du, wo es sich staut.',
    es: 'Cada columna es un paso: por hacer, en marcha, listo. Las tarjetas avanzan con el trabajo, y de un vistazo ves dónde hay atasco.',
  },
  ha_h_kb_board_root: {
    en: 'This is the board: all cards belong to it.',
    de: 'Das ist das Board: Alle Karten gehören dazu.',
    es: 'Este es el tablero: todas las tarjetas son suyas.',
  },
  ha_h_kb_board_columns: {
    en: 'What nobody has started yet waits here.',
    de: 'Hier wartet, was noch niemand angefangen hat.',
    es: 'Aquí espera lo que nadie ha empezado.',
  },
  ha_t_kb_columns: {
    en: 'One more column',
    de: 'Noch eine Spalte',
    es: 'Una columna más',
  },
  ha_kb_columns: {
    en: 'Done is only done once somebody else has checked it. So the board gets a column for that, and loses the empty one.',
    de: 'Fertig ist erst fertig, wenn noch jemand draufgeschaut hat. Dafür bekommt das Board eine eigene Spalte, und die leere verschwindet.',
    es: 'Algo está listo cuando otra persona lo ha revisado. Para eso el tablero gana una columna, y pierde la vacía.',
  },
  ha_h_kb_columns: {
    en: 'Switch on the columns that you need.',
    de: 'Schalte ein, welche Spalten du brauchst.',
    es: 'Activa las columnas que necesites.',
  },
  ha_t_kb_order: { en: 'In the right order', de: 'In der richtigen Reihenfolge', es: 'En el orden correcto' },
  ha_kb_order: {
    en: 'First check, then done. Columns stand where you want them: click on one and drag it to its place.',
    de: 'Erst prüfen, dann fertig. Spalten stehen, wo du sie haben willst: Klick eine an und zieh sie an ihren Platz.',
    es: 'Primero revisar, luego listo. Las columnas van donde tú quieras: haz clic en una y arrástrala a su sitio.',
  },
  ha_h_kb_order: {
    en: 'Take hold of it here.',
    de: 'Hier kannst du sie anfassen.',
    es: 'Agárrala por aquí.',
  },
  ha_t_kb_lanes: {
    en: 'A lane for each team',
    de: 'Eine Bahn für jedes Team',
    es: 'Un carril para cada equipo',
  },
  ha_kb_lanes: {
    en: 'Who has too much to do? Give every team its own lane, and you see it straight away.',
    de: 'Wer hat zu viel zu tun? Gib jedem Team eine eigene Bahn, und du siehst es sofort.',
    es: '¿Quién tiene demasiado trabajo? Dale a cada equipo su carril y lo verás al momento.',
  },
  ha_h_kb_lanes: {
    en: 'We switch on the three teams, one after the other.',
    de: 'Wir schalten die drei Teams ein, eins nach dem anderen.',
    es: 'Activamos los tres equipos, uno tras otro.',
  },
  ha_h_kb_lanes_board: {
    en: 'This lane shows the builders’ work.',
    de: 'In dieser Bahn steht die Arbeit des Bauteams.',
    es: 'En este carril está el trabajo del equipo de obra.',
  },
  ha_t_kb_drag: { en: 'Move the card', de: 'Die Karte weiterschieben', es: 'Mueve la tarjeta' },
  ha_kb_drag: {
    en: 'The foundation is poured! Drag its card one column on, and everyone knows. To hand work to another team, drag it into their lane.',
    de: 'Das Fundament ist gegossen! Zieh die Karte eine Spalte weiter, und alle wissen Bescheid. Soll ein anderes Team ran, zieh sie in dessen Bahn.',
    es: '¡Los cimientos están echados! Arrastra la tarjeta una columna más allá y todos lo sabrán. Para pasar trabajo a otro equipo, llévala a su carril.',
  },
  ha_h_kb_drag: { en: 'This one moves on.', de: 'Diese hier wandert weiter.', es: 'Esta avanza.' },
  ha_h_kb_drag_done: {
    en: 'Now someone can check it.',
    de: 'Jetzt kann es jemand prüfen.',
    es: 'Ahora alguien puede revisarlo.',
  },
  ha_h_kb_drag_matrix: {
    en: 'New column, new team, one single move',
    de: 'Neue Spalte, neues Team, ein einziger Handgriff',
    es: 'Otra columna, otro equipo y un solo gesto',
  },
  ha_t_kb_rank: { en: 'What comes first?', de: 'Was kommt zuerst?', es: '¿Qué va primero?' },
  ha_kb_rank: {
    en: 'The most urgent card goes to the top. Numbers show the order, and you change it by dragging.',
    de: 'Was am dringendsten ist, kommt nach oben. Zahlen zeigen die Reihenfolge, und du änderst sie durch Ziehen.',
    es: 'Lo más urgente va arriba. Los números muestran el orden, y lo cambias arrastrando.',
  },
  ha_h_kb_rank_switch: {
    en: 'This shows the numbers.',
    de: 'Das zeigt die Zahlen.',
    es: 'Esto muestra los números.',
  },
  ha_h_kb_rank: {
    en: 'For the press team, the party now comes first.',
    de: 'Beim Presseteam steht die Feier jetzt ganz oben.',
    es: 'Para el equipo de prensa, lo primero es ahora la fiesta.',
  },
  ha_t_kb_new: { en: 'A new task', de: 'Eine neue Aufgabe', es: 'Una tarea nueva' },
  ha_kb_new: {
    en: 'Somebody calls: is the Wi-Fi working yet? Double-click where the new task belongs, and it has its team and its column from the start.',
    de: 'Jemand ruft an: Geht das WLAN schon? Doppelklick dorthin, wo die neue Aufgabe hingehört, und sie hat gleich ihr Team und ihre Spalte.',
    es: 'Alguien llama: ¿funciona ya el wifi? Haz doble clic donde va la nueva tarea y tendrá equipo y columna desde el principio.',
  },
  ha_h_kb_new: {
    en: 'Only the name is missing.',
    de: 'Nur der Name fehlt noch.',
    es: 'Solo falta el nombre.',
  },
  ha_h_kb_new_card: {
    en: 'Right where we clicked',
    de: 'Genau da, wo wir geklickt haben',
    es: 'Justo donde hicimos clic',
  },
  ha_t_kb_handover: { en: 'Friday evening', de: 'Freitagabend', es: 'Viernes por la tarde' },
  ha_kb_handover: {
    en: 'The week is over, the work isn’t. What’s done stays here, everything else moves to next week’s board.',
    de: 'Die Woche ist um, die Arbeit nicht. Was fertig ist, bleibt hier, alles andere zieht auf das Board der nächsten Woche um.',
    es: 'La semana se acaba; el trabajo, no. Lo terminado se queda aquí y lo demás pasa al tablero de la semana siguiente.',
  },
  ha_h_kb_handover: {
    en: 'The new board already has a name.',
    de: 'Das neue Board hat schon einen Namen.',
    es: 'El tablero nuevo ya tiene nombre.',
  },
  ha_h_kb_handover_done: {
    en: 'Monday can come.',
    de: 'Der Montag kann kommen.',
    es: 'Ya puede llegar el lunes.',
  },
  ha_t_kb_try: { en: 'Your turn', de: 'Jetzt du', es: 'Te toca' },
  ha_kb_try: {
    en: 'Drag a card, invent a task, put the lanes in another order. The teams won’t notice.',
    de: 'Zieh eine Karte weiter, erfinde eine Aufgabe, ordne die Bahnen um. Die Teams merken nichts davon.',
    es: 'Arrastra una tarjeta, inventa una tarea, cambia el orden de los carriles. Los equipos no se enterarán.',
  },
  ha_t_kb_end: { en: 'One plan, two views', de: 'Ein Plan, zwei Ansichten', es: 'Un plan, dos vistas' },
  ha_kb_end: {
    en: 'Board and diagram show the same knowledge. Think in the diagram, work on the board, and never copy anything across.',
    de: 'Board und Diagramm zeigen dasselbe. Denk im Diagramm, arbeite am Board, und übertrag nie etwas von Hand.',
    es: 'El tablero y el diagrama muestran lo mismo. Piensa en el diagrama, trabaja en el tablero y no copies nada a mano.',
  },
} satisfies StringTable;

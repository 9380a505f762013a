import type { StringTable } from '../../../core';

export const notesTexts = {
  ha_t_nt_setup: { en: 'A plan with notes', de: 'Ein Plan mit Notizen', es: 'Un plan con notas' },
  ha_nt_setup: {
    en: 'A diagram shows how things fit together. What you know about each of them goes into its notes. Here’s a plan where somebody has already written a few.',
    de: 'Ein Diagramm zeigt, wie alles zusammenhängt. Was du über die Dinge weißt, steht in ihren Notizen. In diesem Plan hat schon jemand ein paar geschrieben.',
    es: 'Un diagrama muestra cómo se relacionan las cosas. Lo que sabes de cada una está en sus notas. En este plan alguien ya ha escrito algunas.',
  },
  ha_t_nt_panel: {
    en: 'Notes beside the diagram',
    de: 'Notizen neben dem Diagramm',
    es: 'Notas junto al diagrama',
  },
  ha_nt_panel: {
    en: 'Read here, look there. With SYNC on, the notes follow you: select an item, and you read what’s written about it.',
    de: 'Hier lesen, dort hinsehen. Ist SYNC an, folgen dir die Notizen: Wähl ein Element aus, und du liest, was dazu geschrieben steht.',
    es: 'Lee aquí y mira allí. Con SYNC las notas te siguen: elige un elemento y leerás lo que hay escrito sobre él.',
  },
  ha_h_nt_panel: {
    en: 'Up here you see which item the notes are about.',
    de: 'Hier oben steht, zu welchem Element die Notizen gehören.',
    es: 'Aquí arriba ves de qué elemento son las notas.',
  },
  ha_t_nt_rich: { en: 'More than plain text', de: 'Mehr als nur Text', es: 'Más que texto' },
  ha_nt_rich: {
    en: 'A list for what there is to do, a table for the money, a picture when words aren’t enough: notes have room for it all.',
    de: 'Eine Liste für das, was zu tun ist, eine Tabelle fürs Geld, ein Bild, wo Worte fehlen: In Notizen hat alles Platz.',
    es: 'Una lista para lo pendiente, una tabla para el dinero, una imagen cuando faltan palabras: en las notas cabe todo.',
  },
  ha_h_nt_rich: {
    en: 'A small table says more than a long sentence.',
    de: 'Eine kleine Tabelle sagt mehr als ein langer Satz.',
    es: 'Una tabla pequeña dice más que una frase larga.',
  },
  ha_t_nt_hilite: {
    en: 'The text knows your items',
    de: 'Der Text kennt deine Elemente',
    es: 'El texto conoce tus elementos',
  },
  ha_nt_hilite: {
    en: 'When a note mentions one of your items, its name lights up. You don’t have to link anything: point at it and see what’s behind it.',
    de: 'Erwähnt eine Notiz eines deiner Elemente, leuchtet sein Name auf. Du musst nichts verlinken: Zeig darauf und sieh, was dahintersteckt.',
    es: 'Cuando una nota menciona uno de tus elementos, su nombre se resalta. No hay que enlazar nada: señálalo y mira qué hay detrás.',
  },
  ha_h_nt_hilite: {
    en: 'See the names that stand out?',
    de: 'Siehst du die hervorgehobenen Namen?',
    es: '¿Ves los nombres resaltados?',
  },
  ha_h_nt_hilite_tip: {
    en: 'A quick look, without leaving the page',
    de: 'Ein kurzer Blick, ohne die Seite zu verlassen',
    es: 'Un vistazo sin salir de la página',
  },
  ha_t_nt_sync: { en: 'The notes come along', de: 'Die Notizen kommen mit', es: 'Las notas te acompañan' },
  ha_nt_sync: {
    en: 'Now we select something else in the diagram, and the notes turn to the right page by themselves.',
    de: 'Jetzt wählen wir im Diagramm etwas anderes aus. Die Notizen blättern von selbst zur richtigen Seite.',
    es: 'Ahora elegimos otra cosa en el diagrama, y las notas pasan solas a la página correcta.',
  },
  ha_h_nt_sync: {
    en: 'This switch does it. Turn it off, and the note stays put.',
    de: 'Dieser Schalter macht das. Ist er aus, bleibt die Notiz stehen.',
    es: 'Lo hace este interruptor. Si lo apagas, la nota se queda donde está.',
  },
  ha_t_nt_write: { en: 'Just write', de: 'Einfach losschreiben', es: 'Escribe, sin más' },
  ha_nt_write: {
    en: 'The foundation has no notes yet, and the foreman has just called. Better write it down before it’s forgotten.',
    de: 'Zum Fundament gibt es noch keine Notizen, und eben hat der Polier angerufen. Also aufschreiben, bevor es vergessen ist.',
    es: 'Los cimientos aún no tienen notas, y el capataz acaba de llamar. Mejor apuntarlo antes de que se olvide.',
  },
  ha_h_nt_write: {
    en: 'An empty note is waiting for you.',
    de: 'Eine leere Notiz wartet schon auf dich.',
    es: 'Una nota vacía ya te está esperando.',
  },
  ha_nt_write_text: {
    en: 'Concrete test after 28 days. No heavy racks before that!',
    de: 'Betonprüfung nach 28 Tagen. Vorher keine schweren Racks!',
    es: 'Prueba del hormigón a los 28 días. Antes, ¡nada de racks pesados!',
  },
  ha_nt_link_word: { en: 'racks', de: 'Racks', es: 'racks' },
  ha_nt_link_term: { en: 'Data', de: 'Rechen', es: 'Centro' },
  ha_nt_extract_term: { en: 'Concrete test', de: 'Betonprüfung', es: 'Prueba del hormigón' },
  ha_t_nt_links: { en: 'Point to something else', de: 'Auf anderes verweisen', es: 'Enlazar con otra cosa' },
  ha_nt_links: {
    en: 'Racks? They go into the data center. A link on the word saves the next reader from searching.',
    de: 'Racks? Die gehören ins Rechenzentrum. Ein Link auf dem Wort erspart dem nächsten Leser das Suchen.',
    es: '¿Racks? Van en el centro de datos. Un enlace en la palabra le ahorra la búsqueda a quien lo lea después.',
  },
  ha_h_nt_links: {
    en: 'Links can lead to web pages or to your own items.',
    de: 'Links führen zu Webseiten oder zu deinen eigenen Elementen.',
    es: 'Los enlaces llevan a páginas web o a tus propios elementos.',
  },
  ha_t_nt_save: { en: 'Done writing', de: 'Fertig geschrieben', es: 'Listo' },
  ha_nt_save: {
    en: 'Switch Edit Mode off, and the note is saved. Now it’s there to be read, and links react to a click.',
    de: 'Schalte den Bearbeitungsmodus aus, und die Notiz ist gespeichert. Jetzt ist sie zum Lesen da, und Links reagieren auf einen Klick.',
    es: 'Sal del modo de edición y la nota queda guardada. Ahora es una página para leer, y los enlaces responden al clic.',
  },
  ha_h_nt_save: {
    en: 'Saved, and now the link works.',
    de: 'Gespeichert, und jetzt geht auch der Link.',
    es: 'Guardada, y ahora el enlace funciona.',
  },
  ha_t_nt_extract: {
    en: 'A word becomes an item',
    de: 'Ein Wort wird zum Element',
    es: 'Una palabra se hace elemento',
  },
  ha_nt_extract: {
    en: 'That test is important enough for a place of its own in the plan. Select the words and turn them into an item.',
    de: 'Diese Prüfung ist wichtig genug für einen eigenen Platz im Plan. Markier das Wort und mach ein Element daraus.',
    es: 'Esa prueba merece un sitio propio en el plan. Selecciona las palabras y conviértelas en un elemento.',
  },
  ha_h_nt_extract: {
    en: 'This menu knows what to do with selected words.',
    de: 'Dieses Menü weiß, was man mit markierten Wörtern machen kann.',
    es: 'Este menú sabe qué hacer con las palabras seleccionadas.',
  },
  ha_h_nt_extract_item: {
    en: 'There it is, already connected.',
    de: 'Da ist es, und schon verbunden.',
    es: 'Ahí está, y ya conectado.',
  },
  ha_t_nt_navigate: { en: 'Follow the link', de: 'Dem Link folgen', es: 'Sigue el enlace' },
  ha_nt_navigate: {
    en: 'Remember the racks? A click on the word takes you to the data center, in the diagram and in the notes. The arrow takes you back.',
    de: 'Erinnerst du dich an die Racks? Ein Klick auf das Wort führt zum Rechenzentrum, im Diagramm und in den Notizen. Der Pfeil führt zurück.',
    es: '¿Te acuerdas de los racks? Un clic en la palabra te lleva al centro de datos, en el diagrama y en las notas. La flecha te trae de vuelta.',
  },
  ha_h_nt_navigate: { en: 'Here’s our link.', de: 'Hier ist unser Link.', es: 'Este es nuestro enlace.' },
  ha_h_nt_navigate_root: {
    en: 'And here’s where it leads.',
    de: 'Und hierher führt er.',
    es: 'Y hasta aquí te lleva.',
  },
  ha_t_nt_try: { en: 'Your turn', de: 'Jetzt du', es: 'Te toca' },
  ha_nt_try: {
    en: 'The grand opening has no notes yet. Select it and write down what it needs: as a list, with a word in bold, whatever you like.',
    de: 'Zur Eröffnung gibt es noch keine Notizen. Wähl sie aus und schreib auf, was dazugehört: als Liste, mit einem fetten Wort, wie du magst.',
    es: 'La inauguración aún no tiene notas. Elígela y apunta qué hace falta: en una lista, con una palabra en negrita, como quieras.',
  },
  ha_t_nt_end: { en: 'Nothing gets forgotten', de: 'Nichts wird vergessen', es: 'Nada se olvida' },
  ha_nt_end: {
    en: 'Short names in the diagram, the whole story in the notes. That’s how it stays clear, even after years.',
    de: 'Kurze Namen im Diagramm, die ganze Geschichte in den Notizen. So bleibt es übersichtlich, auch nach Jahren.',
    es: 'Nombres cortos en el diagrama y la historia completa en las notas. Así todo sigue claro, incluso después de años.',
  },
} satisfies StringTable;

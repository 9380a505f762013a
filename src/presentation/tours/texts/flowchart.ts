import type { StringTable } from '../../../core';

export const flowchartTexts = {
  ha_t_fc_setup: {
    en: 'Write it down step by step',
    de: 'Schritt für Schritt aufschreiben',
    es: 'Escríbelo paso a paso',
  },
  ha_fc_setup: {
    en: 'How do you start the heating in a new school? Somebody wrote it down like a recipe. We paste it, and it becomes a picture.',
    de: 'Wie bringt man die Heizung einer neuen Schule zum Laufen? Jemand hat es aufgeschrieben wie ein Rezept. Wir fügen es ein, und es wird zum Bild.',
    es: '¿Cómo se pone en marcha la calefacción de una escuela nueva? Alguien lo apuntó como una receta. La pegamos y se convierte en un dibujo.',
  },
  ha_h_fc_menu: {
    en: 'For texts that tell you how to do something',
    de: 'Für Texte, die einen Ablauf beschreiben',
    es: 'Para textos que cuentan cómo se hace algo',
  },
  ha_h_fc_text: {
    en: 'Plain sentences, and a few words like “if” and “while”',
    de: 'Gewöhnliche Sätze und ein paar Wörter wie „if“ und „while“',
    es: 'Frases normales y unas pocas palabras, como «if» y «while»',
  },
  ha_t_fc_result: { en: 'Follow the arrows', de: 'Folge den Pfeilen', es: 'Sigue las flechas' },
  ha_fc_result: {
    en: 'Every line is now a box, and the arrows show what comes next. That way anyone can follow.',
    de: 'Jede Zeile ist jetzt ein Kasten, und die Pfeile zeigen, was als Nächstes kommt. So versteht es jeder.',
    es: 'Cada línea es ahora una caja, y las flechas muestran qué viene después. Así lo entiende cualquiera.',
  },
  ha_h_fc_result: { en: 'Here it begins.', de: 'Hier geht es los.', es: 'Aquí empieza.' },
  ha_h_fc_result_line: {
    en: 'The second line is the second box.',
    de: 'Die zweite Zeile ist der zweite Kasten.',
    es: 'La segunda línea es la segunda caja.',
  },
  ha_t_fc_shapes: {
    en: 'Shapes tell what’s what',
    de: 'Die Form verrät es',
    es: 'Las formas hablan',
  },
  ha_fc_shapes: {
    en: 'The important spots catch your eye. Look at the shape under a box: it tells you what happens there.',
    de: 'Die wichtigen Stellen fallen gleich auf. Achte auf die Form unter einem Kasten: Sie verrät, was dort passiert.',
    es: 'Lo importante salta a la vista. Fíjate en la forma que hay bajo una caja: te dice qué pasa ahí.',
  },
  ha_h_fc_shapes_while: {
    en: 'Six corners: this can happen again and again.',
    de: 'Sechs Ecken: Das kann sich wiederholen.',
    es: 'Seis esquinas: esto puede repetirse.',
  },
  ha_h_fc_shapes_if: {
    en: 'A diamond: here the way splits.',
    de: 'Eine Raute: Hier teilt sich der Weg.',
    es: 'Un rombo: aquí el camino se divide.',
  },
  ha_t_fc_decision: { en: 'Yes or no?', de: 'Ja oder nein?', es: '¿Sí o no?' },
  ha_fc_decision: {
    en: 'Does every room report? If so, the record gets signed. If not, there’s a list of faults. Then both ways meet again.',
    de: 'Melden sich alle Räume? Wenn ja, wird das Protokoll unterschrieben. Wenn nein, gibt es eine Mängelliste. Danach treffen sich beide Wege.',
    es: '¿Responden todas las salas? Si es así, se firma el acta. Si no, se apuntan los fallos. Después, los dos caminos se juntan.',
  },
  ha_h_fc_decision_yes: { en: 'Yes: all is well.', de: 'Ja: Alles gut.', es: 'Sí: todo en orden.' },
  ha_h_fc_decision_no: {
    en: 'No: there’s work left.',
    de: 'Nein: Es gibt noch Arbeit.',
    es: 'No: queda trabajo.',
  },
  ha_h_fc_decision_merge: {
    en: 'And here everyone gets warm.',
    de: 'Und hier wird es für alle warm.',
    es: 'Y aquí todos entran en calor.',
  },
  ha_t_fc_loop: {
    en: 'Again, until it’s right',
    de: 'Noch mal, bis es stimmt',
    es: 'Otra vez, hasta que salga bien',
  },
  ha_fc_loop: {
    en: 'New sensors are often a little off. So they’re adjusted until every value is right: the arrow leads back, and round it goes again.',
    de: 'Neue Sensoren messen oft falsch. Also wird justiert, bis alle Werte stimmen: Der Pfeil führt zurück, und es geht von vorn los.',
    es: 'Los sensores nuevos suelen medir mal. Así que se ajustan hasta que todo cuadre: la flecha vuelve atrás y se repite.',
  },
  ha_h_fc_loop: {
    en: 'This is done in every round.',
    de: 'Das passiert in jeder Runde.',
    es: 'Esto se hace en cada vuelta.',
  },
  ha_h_fc_loop_end: {
    en: 'Once all values are right, it goes on here.',
    de: 'Stimmen alle Werte, geht es hier weiter.',
    es: 'Cuando todos están bien, se sigue por aquí.',
  },
  ha_t_fc_function: {
    en: 'Explained once, used often',
    de: 'Einmal erklärt, oft gebraucht',
    es: 'Se explica una vez y sirve siempre',
  },
  ha_fc_function: {
    en: 'How do you adjust a sensor? That would only be in the way here. So it has a little chart of its own, and a dotted arrow leads there.',
    de: 'Wie justiert man einen Sensor? Das würde hier nur stören. Darum hat es einen eigenen kleinen Plan, und ein gepunkteter Pfeil führt hin.',
    es: '¿Cómo se ajusta un sensor? Explicarlo aquí solo estorbaría. Por eso tiene su propio esquema, y una flecha de puntos lleva hasta él.',
  },
  ha_h_fc_function: {
    en: 'Here the instructions begin …',
    de: 'Hier beginnt die Anleitung …',
    es: 'Aquí empiezan las instrucciones…',
  },
  ha_h_fc_function_return: {
    en: '… and here you go back to where you came from.',
    de: '… und hier geht es zurück zum Ausgangspunkt.',
    es: '… y aquí se vuelve al punto de partida.',
  },
  ha_t_fc_expand: { en: 'Read the small print', de: 'Das Kleingedruckte', es: 'La letra pequeña' },
  ha_fc_expand: {
    en: 'Short boxes are quick to read, but sometimes you want to know more. What stood behind “//” in the text now unfolds below them.',
    de: 'Kurze Kästen liest man schnell, aber manchmal willst du mehr wissen. Was im Text hinter „//“ stand, klappt jetzt darunter auf.',
    es: 'Las cajas cortas se leen rápido, pero a veces quieres saber más. Lo que en el texto iba detrás de «//» se despliega ahora debajo.',
  },
  ha_h_fc_expand: {
    en: 'This unfolds the items.',
    de: 'Das klappt die Elemente auf.',
    es: 'Esto despliega los elementos.',
  },
  ha_h_fc_expand_desc: {
    en: 'Now you know how to check them.',
    de: 'Jetzt weißt du, wie man sie prüft.',
    es: 'Ahora sabes cómo comprobarlos.',
  },
  ha_t_fc_source: { en: 'The text is still there', de: 'Der Text ist noch da', es: 'El texto sigue ahí' },
  ha_fc_source: {
    en: 'One day you’ll want to change the recipe. Nobody has to search for it: the first box keeps it in its notes, word for word.',
    de: 'Irgendwann willst du das Rezept ändern. Suchen muss es niemand: Der erste Kasten hat es in seinen Notizen, Wort für Wort.',
    es: 'Algún día querrás cambiar la receta. Nadie tendrá que buscarla: la primera caja la guarda en sus notas, palabra por palabra.',
  },
  ha_h_fc_source: {
    en: 'These are its notes.',
    de: 'Das sind seine Notizen.',
    es: 'Estas son sus notas.',
  },
  ha_t_fc_extend: { en: 'One more step', de: 'Noch ein Schritt', es: 'Un paso más' },
  ha_fc_extend: {
    en: 'Finally, someone has to put the papers away. You don’t need the text for that: just add a box to the picture.',
    de: 'Am Ende muss noch jemand die Unterlagen wegräumen. Dafür brauchst du den Text nicht: Häng einfach einen Kasten ans Bild.',
    es: 'Al final, alguien tiene que guardar los papeles. Para eso no necesitas el texto: añade una caja al dibujo, y ya está.',
  },
  ha_h_fc_extend: {
    en: 'Like any other new item',
    de: 'Wie jedes andere neue Element',
    es: 'Como cualquier otro elemento nuevo',
  },
  ha_h_fc_extend_done: {
    en: 'The new last step',
    de: 'Der neue letzte Schritt',
    es: 'El nuevo último paso',
  },
  ha_t_fc_direction: { en: 'From top to bottom', de: 'Von oben nach unten', es: 'De arriba abajo' },
  ha_fc_direction: {
    en: 'Will it go on a sheet of paper, or on a phone? Then we fold the small print away and let it run from top to bottom.',
    de: 'Soll es auf ein Blatt Papier oder aufs Handy? Dann klappen wir das Kleingedruckte zu und lassen es von oben nach unten laufen.',
    es: '¿Va a ir en una hoja o en el móvil? Entonces plegamos la letra pequeña y lo ponemos de arriba abajo.',
  },
  ha_h_fc_direction: {
    en: 'Here you choose the direction.',
    de: 'Hier wählst du die Richtung.',
    es: 'Aquí eliges la dirección.',
  },
  ha_h_fc_direction_done: {
    en: 'The same steps, just turned',
    de: 'Dieselben Schritte, nur gedreht',
    es: 'Los mismos pasos, pero girados',
  },
  ha_t_fc_try: { en: 'Your turn', de: 'Jetzt du', es: 'Te toca' },
  ha_fc_try: {
    en: 'Add a step that was forgotten. Or follow the arrows with your finger: do you always get to the end?',
    de: 'Ergänze einen Schritt, der vergessen wurde. Oder folge den Pfeilen mit dem Finger: Kommst du immer ans Ziel?',
    es: 'Añade un paso que se haya olvidado. O sigue las flechas con el dedo: ¿llegas siempre al final?',
  },
  ha_t_fc_end: {
    en: 'Works for pancakes, too',
    de: 'Geht auch mit Pfannkuchen',
    es: 'También vale para tortitas',
  },
  ha_fc_end: {
    en: 'Recipes, first aid, the morning routine: whatever has an order can be written down and looked at like this.',
    de: 'Rezepte, erste Hilfe, der Morgen vor der Schule: Was eine Reihenfolge hat, kannst du so aufschreiben und ansehen.',
    es: 'Recetas, primeros auxilios, la rutina de la mañana: todo lo que tiene un orden se puede escribir y ver así.',
  },
} satisfies StringTable;

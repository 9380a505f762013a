const lists = {
  de: `der die das ein eine einer eines einem einen ich du er sie es wir ihr was wer wen wem wessen wo warum wie
    wann dies diese dieser dieses jenes jene aber und oder denn wenn weil obwohl da dann also jedoch doch ist sind
    war waren sein gewesen werden wird nicht mit von zu bei für auf aus hier dort jetzt schon auch können kann`,
  en: `the a an i you he she it we they what who whom whose where why how when which this that these those but and
    or if because although then so however therefore is are was were be been will do does did not with from to at
    for on in here there now already also too can`,
  fr: `le la les un une des je tu il elle nous vous ils elles on ce cet cette ces qui que quoi où pourquoi comment
    quand mais ou et donc or ni car si parce puisque est sont était étaient être été pas avec de à pour sur dans
    ici là maintenant déjà aussi`,
  es: `el la los las un una unos unas yo tú él ella nosotros nosotras vosotros vosotras ellos ellas qué quién
    quiénes dónde cómo cuándo por este esta estos estas ese esa esos esas pero y o si porque aunque entonces
    mientras es son era eran ser sido estar no con de a para en aquí allí ahora ya también`,
  it: `il lo la i gli le un uno una io tu lui lei noi voi loro chi che cosa dove perché come quando questo questa
    questi queste quello quella ma e o se sebbene quindi dunque mentre è sono era erano essere stato non con da a
    per su in qui lì ora già anche`,
};

const words = new Set(Object.values(lists).flatMap((list) => list.split(/\s+/)));

/** Words so common, in lower case, that a name is also found without them. */
export const isStopWord = (word: string): boolean => words.has(word);

// Writes src/widgets/emoji/emojiTable.ts: which emoji are offered, in which order, and the words that find
// them. Run it with `npx tsx scripts/makeEmojiTable.ts` after changing the choice below.
import { readFileSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = join(fileURLToPath(import.meta.url), '..', '..');

const chosen: Record<string, { size: number; emoji: string }> = {
  emoji_group_smileys: {
    size: 99,
    emoji:
      '😀😃😄😁😆😅🤣😂🙂🙃😉😊😇🥰😍🤩😘😗😚😙🥲😋😛😜🤪😝🤑🤗🤭🤫🤔🤐🤨😐😑😶😏😒🙄😬😌😔😪🤤😴😷🤒🤕🤢🤮🤧🥵🥶🥴😵🤯🤠🥳😎🤓🧐😕😟🙁😮😯😲😳🥺😦😨😰😥😢😭😱😣😞😓😩😫🥱😤😡😠🤬💀👻🤖🙈❤🧡💛💚💙💜🖤💔💖',
  },
  emoji_group_people: {
    size: 47,
    emoji: '👋🤚🖐✋👌🤏✌🤞🤘🤙👈👉👆👇☝👍👎✊👊👏🙌👐🤲🤝🙏✍💪👂👃🧠👀👄👶👦👧👨👩👴👵👮👷🤷🙋🏃🚶👥👪',
  },
  emoji_group_nature: {
    size: 68,
    emoji:
      '🐶🐱🐭🐹🐰🦊🐻🐼🐨🐯🦁🐮🐷🐸🐵🐔🐧🐦🐤🦆🦅🦉🦇🐺🐴🦄🐝🐛🦋🐌🐞🐜🕷🐢🐍🦎🐙🦀🐠🐬🐳🦈🐊🐘🦒🐪🐑🦌🐿🦔🌵🎄🌲🌳🌴🌱🌿🍀🍁🍂🍄💐🌷🌹🌸🌻🌞🌊',
  },
  emoji_group_food: {
    size: 47,
    emoji: '🍎🍐🍊🍋🍌🍉🍇🍓🫐🍒🍑🥭🍍🥥🥝🍅🥑🥦🥬🥒🌶🌽🥕🧄🧅🥔🍞🥐🥨🧀🥚🍳🥩🍗🍔🍟🍕🥗🍝🍣🍦🎂🍪🍫☕🍵🍷',
  },
  emoji_group_travel: {
    size: 47,
    emoji: '🚗🚕🚌🚑🚒🚓🚚🚜🏎🏍🛵🚲🛴🚂🚆🚇🚋🚁✈🚀🛰⛵🚢⚓⛽🚦🗺🧭🗽🗼🏰🏠🏡🏢🏥🏦🏨🏫🏭⛪🏛🏔🌋🏖🏝⛺🌍',
  },
  emoji_group_activities: {
    size: 43,
    emoji: '⚽🏀🏈⚾🎾🏐🏉🎱🏓🏸🏒🥅⛳🏹🎣🥊🥋🛹⛸🎿🏂🏋🤸🏊🚴🧗🧘🏆🥇🥈🥉🏅🎫🎭🎨🎬🎤🎧🎹🎸🎲🧩🎮',
  },
  emoji_group_objects: {
    size: 103,
    emoji:
      '💡🔦🕯⌚📱💻⌨🖥🖨🖱💾💿📷🎥📞📺📻🎙⏱⏰🕰⏳📡🔋🔌🧯🗑🛢💸💵💶💰💳💎⚖🧰🔧🔨⛏🔩⚙🧱⛓🧲💣🛡🔮🔭🔬🩹💊💉🩸🧬🦠🧪🌡🧹🧺🧻🛁🧼🔑🗝🚪🛋🛏🧸🖼🛒🎁🎈🎉✉📧📦📜📄📊📈📉📅📋📁📰📓📕📗📘📙📚📖🔖🔗📎📐📏📌✂✏📝🔍🔒',
  },
  emoji_group_symbols: {
    size: 75,
    emoji:
      '✅☑✔❌❎➕➖➗✖❓❗‼⁉⚠🚫⛔🛑🔞♻⚜🔰⭕💯💢💬💭🗯💤🔔🔕📣📢⬆↗➡↘⬇↙⬅↖↕↔🔄🔙🔚🔜🔝▶⏸⏹⏩⏪🔀🔁🔴🟠🟡🟢🔵🟣🟤⚫⚪🟥🟧🟨🟩🟦♥♾☮☯⚛♿⭐',
  },
};

/** Words that people type for the best-known emoji, in place of the ones from the Unicode names. */
const ownWords: Record<string, string> = {
  '😀': 'grinsen lachen froh grinning face sonrisa reír feliz',
  '🐶': 'hund dog face perro',
  '⚽': 'fußball soccer ball fútbol',
  '💡': 'idee glühbirne electric light bulb idea bombilla',
  '✅': 'erledigt haken ok white heavy check mark hecho marca',
};

const empty = new Set(
  (
    'mit und der die das den dem ein eine einen einer im in am an auf aus von zu zum zur für ist als oder nach ' +
    'with and the a an of on in to for or at by from is ' +
    'con y de del la el los las un una en por para al o que a se'
  ).split(' '),
);

interface Fact {
  hexcode: string;
  label: string;
  tags?: string[];
  /** 1 when the character is shown as an emoji without a variation selector. */
  type?: number;
}

function facts(language: string): Map<string, Fact> {
  const file = join(root, 'node_modules/emojibase-data', language, 'data.json');
  const list = JSON.parse(readFileSync(file, 'utf8')) as Fact[];
  return new Map(list.map((fact) => [fact.hexcode.replace(/-FE0F$/, ''), fact]));
}

const german = facts('de');
const english = facts('en');
const spanish = facts('es');

function wordsOf(fact: Fact, tags: number): string[] {
  const words = (text: string) =>
    text
      .toLowerCase()
      .split(/[^\p{L}\p{N}]+/u)
      .filter((word) => word.length > 1 && !empty.has(word));
  return [...words(fact.label), ...(fact.tags ?? []).flatMap(words).slice(0, tags)];
}

function searchWords(character: string, hexcode: string): string {
  const own = ownWords[character];
  if (own) return own;
  const words = [
    ...wordsOf(german.get(hexcode)!, 6),
    ...wordsOf(english.get(hexcode)!, 3),
    ...wordsOf(spanish.get(hexcode)!, 4),
  ];
  // The search looks at beginnings: a word that begins another one adds nothing.
  return words
    .filter(
      (word, index) =>
        !words.some((other, at) => (other === word ? at < index : other.startsWith(word) && at !== index)),
    )
    .join(' ');
}

const seen = new Set<string>();
const groups = Object.entries(chosen).map(([title, { size, emoji }]) => {
  const characters = [...emoji];
  if (characters.length !== size) console.error(`${title}: ${characters.length} in place of ${size}`);
  const rows = characters.map((character) => {
    const hexcode = character.codePointAt(0)!.toString(16).toUpperCase().padStart(4, '0');
    const fact = english.get(hexcode);
    if (!fact) throw new Error(`Unknown emoji ${character} (${hexcode})`);
    if (seen.has(character)) console.error(`${character} occurs twice`);
    seen.add(character);
    return `${character}${fact.type === 1 ? '' : '\uFE0F'} ${searchWords(character, hexcode)}`;
  });
  return `  ${title}: \`\n${rows.join('\n')}\`,\n`;
});

writeFileSync(
  join(root, 'src/widgets/emoji/emojiTable.ts'),
  `/**
 * The emoji of each group, one a line with its German, English and Spanish search words.
 * Made by scripts/makeEmojiTable.ts.
 */
export const emojiTable = {
${groups.join('')}};
`,
);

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
      '🐶🐱🐭🔥🐰🦊🐻🐼🐨🐯🦁🐮🐷🐸🐵🐔🐧🐦🐤🦆🦅🦉🦇🐺🐴🦄🐝🐛🦋🐌🐞🐜🕷🐢🐍🦎🐙🦀🐠🐬🐳🦈⚡🐘🦒❄🐑🌈☀🦔🌵🎄🌲🌳🌴🌱🌿🍀🍁🍂🍄💐🌷🌹🌸🌻🌞🌊',
  },
  emoji_group_food: {
    size: 47,
    emoji: '🍎🍐🍊🍋🍌🍉🍇🍓🫐🍒🍑🥭🍍🥥🥝🍅🥑🥦🥬🥒🌶🌽🥕🧄🧅🍺🍞🥐🥨🧀🥚🍳🥩🍗🍔🍟🍕🥗🍝🍣🍦🎂🍪🍫☕🍵🍷',
  },
  emoji_group_travel: {
    size: 47,
    emoji: '🚗🚕🚌🚑🚒🚓🚚🚜🏎🏍🛵🚲🛴🚂🚆🚇🚋🚁✈🚀🛰⛵🚢⚓⛽🚦🗺🧭🗽🗼🏰🏠🏡🏢🏥🏦🏨🏫🏭⛪🏛🏔🌋🏖🏝⛺🌍',
  },
  emoji_group_activities: {
    size: 43,
    emoji: '⚽🏀🏈⚾🎾🏐🏉🎵🏓🏸🏒🎯⛳🏹🎣🥊🥋🛹⛸🎿🏂🏋🤸🏊🚴🧗🧘🏆🥇🥈🥉🏅🎫🎭🎨🎬🎤🎧🎹🎸🎲🧩🎮',
  },
  emoji_group_objects: {
    size: 103,
    emoji:
      '💡🔦🕯⌚📱💻⌨🖥🖨🖱💾💿📷🎥📞📺📻🎙⏱⏰🕰⏳📡🔋🔌🧯🗑🎓💸💵💶💰💳💎⚖🧰🔧🔨👑🔩⚙🧱⛓🧲💣🛡🔮🔭🔬🩹💊💉🩸🧬🦠🧪🌡🧹🧺🧻🛁🧼🔑🗝🚪🛋🛏🧸🖼🛒🎁🎈🎉✉📧📦📜📄📊📈📉📅📋📁📰📓📕📗📘📙📚📖🔖🔗📎📐📏📌✂✏📝🔍🔒',
  },
  emoji_group_symbols: {
    size: 75,
    emoji:
      '✅☑✔❌❎➕➖➗✖❓❗‼⁉⚠🚫⛔🛑🔞♻⚜✨⭕💯💢💬💭🗯💤🔔🔕📣📢⬆↗➡↘⬇↙⬅↖↕↔🔄🔙🔚🔜🔝▶⏸⏹⏩⏪🔀🔁🔴🟠🟡🟢🔵🟣🟤⚫⚪🟥🟧🟨🟩🟦♥♾☮☯⚛♿⭐',
  },
};

/** German, English and Spanish words for the best-known emoji, in place of the ones from the Unicode names. */
const ownWords: Record<string, string> = {
  '😀': 'grinsen, lachen froh/grinning, face/sonrisa, reír feliz',
  '🐶': 'hund/dog, face/perro',
  '❤': 'herz, rot liebe/heart, red love/corazón, rojo amor',
  '⚽': 'fußball/soccer, ball/fútbol',
  '💡': 'idee, glühbirne/electric light bulb, idea/bombilla',
  '✅': 'erledigt, haken ok/white heavy check mark/hecho, marca',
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

const read = (file: string): unknown =>
  JSON.parse(readFileSync(join(root, 'node_modules/emojibase-data', file), 'utf8'));
const plain = (hexcode: string) => hexcode.replace(/-FE0F$/, '');
const facts = (language: string) =>
  new Map((read(`${language}/data.json`) as Fact[]).map((fact) => [plain(fact.hexcode), fact]));

const languages = [facts('de'), facts('en'), facts('es')];
const [, english] = languages as [unknown, Map<string, Fact>, unknown];
/** What people type between colons: "car", where the Unicode name is "automobile". */
const shortNames = new Map(
  Object.entries(read('en/shortcodes/github.json') as Record<string, string | string[]>).map(
    ([hexcode, names]) => [plain(hexcode), [names].flat()[0]!.replaceAll('_', ' ')],
  ),
);

const split = (text: string) =>
  text
    .toLowerCase()
    .split(/[^\p{L}\p{N}]+/u)
    .filter((word) => word.length > 1 && !empty.has(word));

/** The name, and behind a comma the other words. */
function describe({ label, tags = [] }: Fact, shortName = ''): string {
  const name = split(shortName).length > 0 ? split(shortName) : split(label);
  const others = new Set([label, ...tags].flatMap(split));
  for (const word of name) others.delete(word);
  return [name.join(' '), [...others].slice(0, 10).join(' ')].filter(Boolean).join(', ');
}

const searchWords = (character: string, hexcode: string): string =>
  ownWords[character] ??
  languages
    .map((facts) => describe(facts.get(hexcode)!, facts === english ? shortNames.get(hexcode) : ''))
    .join('/');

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
 * The emoji of each group, one a line with its German, English and Spanish search words; the name comes first.
 * Made by scripts/makeEmojiTable.ts.
 */
export const emojiTable = {
${groups.join('')}};
`,
);

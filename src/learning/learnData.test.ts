import { describe, expect, it, test } from 'vitest';
import type { LearnCard } from './cards/learnCard';
import { LearnData } from './learnData';
import { type ItemToLearn, makeReply } from './testing/makeReply';

const read = ({ cardType, front, back }: LearnCard) => `${cardType}: ${front.text} = ${back.text}`;

async function makeCards(...parameters: Parameters<typeof makeReply>): Promise<readonly LearnCard[]> {
  return (await LearnData.prepare(makeReply(...parameters), new Map())).cards;
}
const find = (cards: readonly LearnCard[], start: string) =>
  cards.find((card) => read(card).startsWith(start))!;

const planets: ItemToLearn[] = [
  { name: 'Space' },
  { name: 'Mars', category: 'Planet', relation: 'contains', description: 'Red.' },
  { name: 'Phobos', parent: 1, category: 'Moon', relation: 'has', tags: ['Tiny'] },
  { name: 'Deimos', parent: 1, category: 'Moon', relation: 'has' },
  { name: 'Saturn', category: 'Planet', relation: 'contains' },
  { name: 'Titan', parent: 4, category: 'Moon', relation: 'has' },
  { name: 'Huygens', category: 'Tiny', relation: 'shows' },
];

describe('cards', () => {
  it('come from items, relations, children and categories', async () => {
    const cards = await makeCards(planets);
    const texts = cards.map(read);
    expect(texts).toContain('description: Mars = Red.');
    expect(texts).toContain('connection: Mars — has → ? = Phobos');
    expect(texts).toContain('connection: ? — has → Titan = Saturn');
    expect(texts).toContain('label: Space — ? → Huygens = shows');
    expect(texts).toContain('parts: What belongs to “Mars”? = Phobos, Deimos');
    expect(texts).toContain('category: Which category does “Titan” belong to? = Moon');
    // An only child is no list of parts.
    expect(texts.filter((text) => text.startsWith('parts'))).toHaveLength(1);
  });

  it('have no wrong answers that are right, too', async () => {
    const cards = await makeCards(planets, [[3, 6, 'has']]);
    const wrong = (start: string) => [...find(cards, start).wrongAnswers].sort();
    // Neither the other moon and what that one has, nor what stands above or below.
    expect(wrong('connection: Mars — has → ?')).toEqual(['Saturn', 'Titan']);
    expect(find(cards, 'connection: Mars — has → ?').acceptedAnswers).toEqual(['Phobos', 'Deimos']);
    expect(wrong('label: Mars — ? → Phobos')).toEqual(['contains', 'shows']);
    expect(wrong('parts: What belongs to “Mars”?')).toEqual(['Huygens', 'Saturn', 'Titan']);
    // A tag is as right as the category.
    expect(wrong('category: Which category does “Phobos” belong to?')).toEqual(['Planet']);
  });

  it('ask for everything that belongs to an item, also what is drawn elsewhere', async () => {
    const cards = await makeCards(
      [
        { name: 'Computing' },
        { name: 'Pioneers' },
        { name: 'Turing', parent: 1 },
        { name: 'Machines' },
        { name: 'Colossus', parent: 3 },
        { name: 'Flowers', parent: 4 },
        { name: 'Tube', parent: 5 },
        { name: 'Bletchley' },
        { name: 'Vacuum', parent: 3 },
        { name: 'Zuse', parent: 1 },
      ],
      [
        [1, 5, ''],
        [1, 7, 'met at'],
        [7, 1, ''],
        [5, 4, ''],
      ],
    );
    const { back, wrongAnswers } = find(cards, 'parts: What belongs to “Pioneers”?');
    expect(back.text).toBe('Turing, Zuse, Flowers');
    // Neither what stands above nor what stands below one of them.
    expect(wrongAnswers).toEqual(['Vacuum']);
    // An only child is no list, wherever else relations lead.
    expect(find(cards, 'parts: What belongs to “Flowers”?')).toBeUndefined();
  });

  it('have no wrong name for a relation that holds for a part, too', async () => {
    const cards = await makeCards(planets, [
      [6, 1, 'looks at'],
      [6, 2, 'explores'],
    ]);
    for (const moonOrPlanet of ['Mars', 'Phobos']) {
      const { wrongAnswers } = find(cards, `label: Huygens — ? → ${moonOrPlanet}`);
      expect([...wrongAnswers].sort()).toEqual(['contains', 'has', 'shows']);
    }
  });

  it('have nothing as a wrong answer that follows from a chain, but in a ring', async () => {
    const names = 'Start,Loom,Engine,Computer,Phone,Shop,Spring,Summer,Autumn,Winter'.split(',');
    const cards = await makeCards(
      names.map((name) => ({ name })),
      [
        [1, 2, 'led to', 'came from'],
        [2, 3, 'led to'],
        [3, 4, 'led to'],
        [1, 4, 'sold'],
        [5, 4, 'sold'],
        [6, 7, 'turns into'],
        [7, 8, 'turns into'],
        [8, 9, 'turns into'],
        [9, 6, 'turns into'],
      ],
    );
    const wrong = (start: string) => find(cards, `connection: ${start}`).wrongAnswers;
    expect(wrong('Loom — led to → ?')).not.toContain('Computer');
    expect(wrong('Loom — led to → ?')).toContain('Shop');
    expect(wrong('? — led to → Phone')).not.toContain('Engine');
    expect(wrong('Engine — led to → ?')).not.toContain('Phone');
    expect(find(cards, 'connection: Loom — led to → ?').notWrong).toEqual(['Engine', 'Computer', 'Phone']);
    expect(wrong('Spring — turns into → ?')).toContain('Autumn');
    expect(find(cards, 'connection: Spring — turns into → ?').notWrong).toEqual([]);
    expect(find(cards, 'label: Loom — ? → Phone').wrongAnswers).toEqual(['came from', 'turns into']);
  });

  it('read relations in their own direction, wherever the diagram begins', async () => {
    const moon = { name: 'The Moon' };
    const cards = await makeCards(
      [{ name: 'Space' }, { name: 'Earth' }, moon, { name: 'Mars' }, { name: 'Rover', parent: 3 }],
      [
        [2, 1, 'orbits', 'is orbited by'],
        [4, 3, 'explores'],
      ],
    );
    expect(find(cards, 'connection: The Moon — orbits → ?').back.text).toBe('Earth');
    expect(find(cards, 'connection: Earth — orbits')).toBeUndefined();
  });

  test.each([
    [
      'connection: ? — shows → Moons of Mars',
      [
        { name: 'A' },
        { name: 'Mars' },
        { name: 'Moons of Mars', parent: 1, relation: 'shows' },
        { name: 'B' },
      ],
    ],
    [
      'connection: ? — schuf → Turingmaschine',
      [
        { name: 'A' },
        { name: 'Alan Turing', category: 'Person' },
        { name: 'Turingmaschine', parent: 1, relation: 'schuf' },
        { name: 'Turingtest' },
        { name: 'Ada Lovelace', category: 'Person' },
      ],
    ],
    [
      'connection: 2 Read — then',
      [
        { name: 'Steps' },
        { name: '1 Copy' },
        { name: '2 Read', parent: 1, relation: 'then' },
        { name: '3 Fold', parent: 2, relation: 'then' },
        { name: '7 Send' },
      ],
    ],
    [
      'category: Which category does “Rocky planet”',
      [
        { name: 'A', category: 'Star' },
        { name: 'Rocky planet', category: 'Planet' },
      ],
    ],
    ['date: When was “Cup of 1954”', [{ name: 'Cup of 1954', data: { start: '1954-06-16' } }]],
    ['date: When was “Euro 96”', [{ name: 'Euro 96', data: { start: '1996' } }]],
    ['description: Mars', [{ name: 'Mars', description: '<html><b>mars</b></html>' }]],
    ['description: Secret', [{ name: 'Secret', description: 'Not this one.', tags: ['#NoLearn'] }]],
    [
      'category: Which category does “Secret”',
      [
        { name: 'Secret', category: ' nolearn ' },
        { name: 'A', category: 'B' },
      ],
    ],
  ] as [string, ItemToLearn[]][])('leave out %s', async (start, items) => {
    expect(find(await makeCards(items), start)).toBeUndefined();
  });

  it('ask for no name that another item of the sort does not share', async () => {
    const people = ['Caroline Herschel', 'Wilhelm Herschel', 'John Herschel', 'Tycho Brahe'];
    const cards = await makeCards(
      ['Stars', ...people, "Brahe's Castle"].map((name, index) => ({
        name,
        category: index % 5 ? 'Person' : 'Thing',
      })),
      [
        [1, 2, 'worked with'],
        [4, 5, 'built'],
      ],
    );
    expect(find(cards, 'connection: Caroline Herschel — worked').wrongAnswers).toEqual(['John Herschel']);
    expect(find(cards, "connection: ? — built → Brahe's Castle")).toBeUndefined();
    expect(find(cards, 'label: Tycho Brahe — ? →').back.text).toBe('built');
  });

  it('know the numbers of steps from years', async () => {
    const items = ['Way', 'Books', 'Mill', 'Inn', 'Beach'].map((name) => ({ name }));
    const across = [
      [1, 2, '1'],
      [2, 3, '1605'],
      [3, 4, 'leads to'],
    ] as [number, number, string][];
    const cards = await makeCards(items, across);
    const texts = cards.filter(({ kind }) => kind === 1).map(read);
    expect(texts.filter((text) => /\b1\b/.test(text))).toEqual([]);
    expect(texts).toContain('connection: Books — connected to → ? = Mill');
    expect(texts).toContain('label: Mill — ? → Inn = 1605');
    expect(find(cards, 'label: Mill — ? → Inn').wrongAnswers).toEqual(['leads to']);
    // Who has learned a number goes on with it.
    const rows = [1, 3].map((type) => [`1:5:${type}:0`, [1, 5, type, 0, 2, 3, 5, 1, 1, 1, 0, 3]]);
    const learned = (await LearnData.prepare(makeReply(items, across), new Map(rows as never))).cards.map(
      read,
    );
    expect(learned).toContain('connection: Books — 1 → ? = Mill');
    expect(learned).toContain('label: Books — ? → Mill = 1');
  });

  it('ask for steps in a flowchart', async () => {
    const steps = makeReply([
      { name: 'Wash' },
      { name: 'Cook' },
      { name: 'Eat', parent: 1 },
      { name: 'Sleep' },
    ]);
    const { cards } = await LearnData.prepare(steps, new Map(), true);
    expect(find(cards, 'connection: What comes after “Cook”?').back.text).toBe('Eat');
    expect(find(cards, 'connection: What comes before “Eat”?').back.text).toBe('Cook');
  });

  it('have dates near the right one as wrong answers, as exact as it is', async () => {
    const dates = ['1914-07-28', '1914', '1915-05', '1918-11-11', '-0043-03-15'];
    const cards = await makeCards(
      dates.map((start, index) => ({ name: `Event ${'abcde'[index]}`, data: { start } })),
    );
    const wrong = (name: string) => find(cards, `date: When was “Event ${name}”`).wrongAnswers;
    expect(wrong('b')).toEqual(['1915', '1918', '1913', '1916', '1911', '1919']);
    expect(wrong('a')).toEqual([
      'November 11, 1918',
      'July 29, 1914',
      'July 26, 1914',
      'July 31, 1914',
      'July 23, 1914',
      'August 4, 1914',
    ]);
    expect(wrong('e').every((text) => text.endsWith('-43'))).toBe(true);
  });

  it('have the years of lives among lives, and of what lasts about as long', async () => {
    const cards = await makeCards(
      Object.entries({
        Mozart: { birth: '1756', death: '1791' },
        Beethoven: { birth: '1770', death: '1827' },
        Cleopatra: { birth: '-69', death: '-30' },
        'Crimean War': { start: '1853', end: '1856' },
        'Cold War': { start: '1947', end: '1991' },
        'Korean War': { start: '1950', end: '1953' },
      }).map(([name, data]) => ({ name, data })),
    );
    const wrong = (question: string) => find(cards, `date: ${question}`).wrongAnswers;
    expect(wrong('When did “Mozart” live?')).toEqual([
      '1770–1827',
      '1757–1792',
      '1755–1790',
      '1758–1793',
      '1753–1788',
      '1761–1796',
    ]);
    expect(wrong('When was “Korean War”?').slice(0, 2)).toEqual(['1853–1856', '1951–1954']);
    expect(find(cards, 'date: When did “Cleopatra”').back.text).toBe('-69 – -30');
  });

  it('leave out the category that nearly everything has', async () => {
    const word = (name: string) => ({ name, description: name, category: 'German' });
    const list = [{ name: 'German', category: 'Language' }, ...[...'abcdefghijkl'].map(word)];
    expect(find(await makeCards(list), 'category')).toBeUndefined();
    const verbs = [...'mnop'].map((name) => ({ name, category: 'Verb' }));
    expect(find(await makeCards([...list, ...verbs]), 'category: Which category does “m”')).toBeDefined();
  });

  test.each([
    ['It has *four* chambers.', ['five', 'three', 'six', 'two', 'seven', 'one']],
    ['It beats *70* times.', ['80', '60', '90', '50', '100', '40']],
    ['Water boils at *100 °C*.', ['150 °C', '50 °C', '200 °C', '250 °C', '300 °C', '350 °C']],
    [
      'It costs *1,500 euros*.',
      ['2,000 euros', '1,000 euros', '2,500 euros', '3,000 euros', '3,500 euros', '4,000 euros'],
    ],
    ['Pi is *3.14*.', ['4.14', '2.14', '5.14', '1.14', '6.14', '0.14']],
    ['It is *blue*.', ['mass', 'atria', 'Heart', 'years']],
  ])('have numbers where a number is asked, and words where a word is: %s', async (text, wrong) => {
    const mark = (marked: string) => `<html>${marked.replace(/\*(.+?)\*/g, '<mark>$1</mark>')}</html>`;
    const cards = await makeCards([
      { name: 'Text', description: mark(text) },
      { name: 'Heart', description: mark('*atria* *1769* *0.5 °F* *12 years* *mass*') },
    ]);
    expect(find(cards, 'gap').wrongAnswers).toEqual(wrong);
  });

  it('have words like the right one as wrong answers for a gap', async () => {
    const cards = await makeCards([
      {
        name: 'War',
        description:
          '<html>From <mark>1914</mark> to <mark>1918</mark>, begun in <mark>Sarajevo</mark>.</html>',
      },
      { name: 'Versailles', description: 'A palace near Paris.' },
      { name: 'Law', description: `<html><mark>Act as if everybody did the same.</mark></html>` },
    ]);
    const [first, , third] = cards.filter(({ cardType }) => cardType === 'gap');
    expect(first!.wrongAnswers.every((text) => /^19\d\d$/.test(text) && text !== '1918')).toBe(true);
    expect(third!.wrongAnswers).toEqual(['Versailles', 'Law', 'Paris', 'everybody', 'palace']);
    expect(find(cards, 'gap: Law').alwaysFlashcard).toBe(true);
  });
});

it('keeps cards that were learned when no new ones would be made any more', async () => {
  const children = [...'abcdefghij'].map((letter) => ({ name: `Part ${letter}`, relation: 'has' }));
  const reply = makeReply([{ name: 'Whole', category: 'Thing' }, ...children]);
  const make = async (keys: string[]) => {
    const rows = keys.map((key) => [key, [...key.split(':').map(Number), 2, 3, 5, 1, 1, 1, 0, 3]]);
    return (await LearnData.prepare(reply, new Map(rows as never))).cards.map(
      (card) => [read(card), card] as const,
    );
  };
  expect(await make([])).toEqual([]);
  const learned = await make(['0:1:4:0', '0:1:2:0', '1:1:1:0', '1:1:3:0']);
  expect(learned.map(([text]) => text)).toEqual([
    'connection: Whole — has → ? = Part a',
    'label: Whole — ? → Part a = has',
    expect.stringMatching(/^parts: What belongs to “Whole”\? = Part a, .*Part j$/),
    'category: Which category does “Whole” belong to? = Thing',
  ]);
  expect(learned.map(([, { wrongAnswers }]) => wrongAnswers)).toEqual([[], [], [], []]);
});

it('takes over the state of a card, also an old one that knows only when it is due', async () => {
  const reply = makeReply([
    { name: 'Mars', description: 'Red.' },
    { name: 'Venus', description: 'Hot.' },
  ]);
  const due = 1_700_000_000_000;
  const { cards } = await LearnData.prepare(
    reply,
    new Map([
      ['0:1:0:0', [0, 1, 0, 0, 3, 4.5, 6, due, due - 1000, 7, 2, 0]],
      ['0:2:0:0', [0, 2, 0, 0, 2, -1, 0, due, 0, 1, 0, 10]],
    ]),
  );
  const states = cards
    .filter(({ cardType }) => cardType === 'description')
    .map((card) => card.toRow().slice(4));
  expect(states[0]).toEqual([3, 4.5, 6, due, due - 1000, 7, 2, 0]);
  expect(states[1]).toEqual([2, 10, expect.closeTo(5.2824, 4), due, due - 10 * 86_400_000, 1, 0, 10]);
});

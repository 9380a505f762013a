import { itemKind } from './categories';
import { userData } from './dates';
import { plainText } from './plainText';
import type { Store } from './store';

interface StoredCard {
  row: string;
  type: number;
  dir: number;
  /**
   * What the card asks for: the item of the description, the category, the number of children, name and properties, or a
   * label.
   */
  asked: string | number | null;
}

/** By item, what its description has to ask for. */
type Descriptions = Map<number, { hasText: boolean; highlights: number }>;

const hasText = (label: string): boolean => plainText(label).trim() !== '' || /<img\b/i.test(label);

const noColor =
  /^(?:transparent|initial|inherit|none|unset|white|#fff(?:fff)?|rgba?\(255,255,255(?:,1)?\))$/i;

/** How many passages of a description are highlighted; those that are asked together count once. */
function countHighlights(description: string): number {
  const groups = new Set<string>();
  // Behind the last ">" no tag ends: looking for its end from every "<" would take for ever.
  const tagged = description.slice(0, description.lastIndexOf('>') + 1);
  for (const [tag] of tagged.matchAll(/<[a-z][^>]*>/gi)) {
    const color = /background(?:-color)?\s*:\s*([^;"']+)/i.exec(tag)?.[1]?.replace(/\s+/g, '');
    if (!/^<mark\b/i.test(tag) && (!color || noColor.test(color))) continue;
    groups.add(/data-cloze="([^"]*)"/i.exec(tag)?.[1] ?? `own ${groups.size}`);
  }
  return groups.size;
}

/** What each type of card needs, by its number in `src/learning/cards/cardTypes.ts`; others need only what they are about. */
const needs: Record<number, (asked: StoredCard['asked'], dir: number, texts: Descriptions) => boolean> = {
  0: (item, _, descriptions) => descriptions.get(Number(item))?.hasText === true,
  2: (category) => Number(category) >= 0,
  3: (name) => String(name ?? '').trim() !== '',
  4: (children) => Number(children) > 1,
  5: (asked) => {
    const [name, properties] = JSON.parse(String(asked)) as [string, string];
    const { start, birth } = userData(properties);
    // "Cup of 1954" is no question.
    const [, year] = /^0*(\d+)/.exec(String(start || birth || '')) ?? [];
    return Boolean(start || birth) && !(year && name.match(/\d+/g)?.includes(year));
  },
  6: (item, dir, descriptions) => dir < (descriptions.get(Number(item))?.highlights ?? 0),
};

/** Reads each description once, however many cards ask for it. */
function readDescriptions(store: Store): Descriptions {
  const items = store.all<{ id: number; descr: string }>(
    'SELECT id, descr FROM item WHERE id IN (SELECT target FROM progress WHERE kind=0 AND type IN (0,6))',
  );
  return new Map(
    items.map(({ id, descr }) => [id, { hasText: hasText(descr), highlights: countHighlights(descr) }]),
  );
}

/**
 * The stored states of all cards that can be asked now. The others are kept: they come back when a deletion is undone,
 * say, or a description is written again.
 */
export function readAskableCards(store: Store): string[] {
  const excluded = `SELECT owner FROM member WHERE cat IN
    (SELECT id FROM category WHERE kind=${itemKind} AND key IN ('nolearn','#nolearn'))`;
  const cards = store.all<StoredCard>(
    `SELECT p.row, p.type, p.dir,
       CASE WHEN p.type IN (0,6) THEN i.id WHEN p.type=2 THEN i.cat WHEN p.type=5 THEN json_array(i.plain, i.props)
         WHEN p.type=4 THEN (SELECT count(*) FROM relation WHERE f=i.id) END asked
     FROM progress p JOIN item i ON i.id=p.target WHERE p.kind=0 AND i.id NOT IN (${excluded})
     UNION ALL SELECT p.row, p.type, p.dir, r.name
     FROM progress p JOIN relation r ON r.id=p.target
     WHERE p.kind=1 AND r.f NOT IN (${excluded}) AND r.t NOT IN (${excluded})`,
  );
  const descriptions = readDescriptions(store);
  return cards
    .filter(({ type, dir, asked }) => needs[type]?.(asked, dir, descriptions) ?? true)
    .map(({ row }) => row);
}

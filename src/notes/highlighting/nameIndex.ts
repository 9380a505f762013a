import type { Rgb } from '../../core';
import { foldText } from '../foldText';
import { PairTable } from './pairTable';
import { isStopWord } from './stopWords';
import { endOfWord, mayEndAt, wordStarts } from './words';

/** A name to look for. */
export interface HighlightTerm {
  /** In lower case. */
  t: string;
  c: Rgb;
  /** Item that it names, -1 for none. */
  i: number;
}

export interface FoundName {
  start: number;
  end: number;
  term: HighlightTerm;
  /** Side on which words of the name are missing. */
  lacks: Side;
}

type Side = 'start' | 'end' | undefined;

/** Parts of a longer name are looked for only up to so many words. */
const mostWords = 8;
const mostTokens = 50_000;

/**
 * Finds many names in texts at once. Made once for a list of names, it serves every text.
 *
 * The texts that stand for a name, itself and its parts, are paths of words through one tree. Everything is kept
 * in lists of numbers, because tens of thousands of small records would take longer to make than a text to search.
 */
export class NameIndex {
  readonly #exact: boolean;
  readonly #words = new Map<string, number>();
  /** By number of a word: names are also found without it. */
  readonly #isCommon: boolean[] = [];
  /** The next node of the tree by node and word. */
  readonly #next = new PairTable();

  /** By node: its first and last use, where it was last found, and in which search. */
  readonly #firstUse = [-1];
  readonly #lastUse = [-1];
  readonly #place = [-1];
  readonly #searched = [0];

  /** By use of a node for a name; those of one name follow each other, the best text first. */
  readonly #useNode: number[] = [];
  readonly #useName: number[] = [];
  readonly #useLacks: Side[] = [];
  /** The next use of the same node. */
  readonly #useNext: number[] = [];

  readonly #names: HighlightTerm[];
  /** By name: its first use. */
  readonly #uses: number[] = [];

  /** What words of texts begin with: lengths and numbers of known words in turn. */
  #tokens = new Map<string, number[] | undefined>();
  #search = 0;

  /** `exact`: common words count, and a name doesn't stand for words that go on behind it. */
  constructor(terms: readonly HighlightTerm[], exact: boolean) {
    this.#exact = exact;
    this.#names = [...terms].sort((a, b) => b.t.length - a.t.length);
    const texts = foldText(this.#names.map(({ t }) => t).join('\0')).split('\0');
    for (const text of texts) {
      this.#uses.push(this.#useNode.length);
      this.#addName(text.split(' ').flatMap((word) => (word ? this.#numberOf(word) : [])));
    }
  }

  #numberOf(word: string): number {
    let number = this.#words.get(word);
    if (number === undefined) {
      number = this.#words.size;
      this.#words.set(word, number);
      this.#isCommon.push(!this.#exact && isStopWord(word));
    }
    return number;
  }

  /** The whole name, then its beginnings and its ends, each time the longer first. */
  #addName(words: number[]): void {
    const isCommon = this.#isCommon;
    let first = 0;
    let last = words.length;
    while (first < last && isCommon[words[first]!]) first++;
    while (first < last && isCommon[words[last - 1]!]) last--;
    if (first === last) return;
    this.#addPart(words, first, last, undefined);
    for (let end = Math.min(last - 1, first + mostWords); end > first; end--) {
      if (!isCommon[words[end - 1]!]) this.#addPart(words, first, end, 'end');
    }
    for (let start = Math.max(first + 1, last - mostWords); start < last; start++) {
      if (!isCommon[words[start]!]) this.#addPart(words, start, last, 'start');
    }
  }

  /** Sentences may have the common words between the others, or not. */
  #addPart(words: number[], from: number, to: number, lacks: Side): void {
    let whole = 0;
    let short = 0;
    for (let at = from; at < to; at++) {
      const word = words[at]!;
      const together = whole === short;
      whole = this.#step(whole, word);
      if (!this.#isCommon[word]) short = together ? whole : this.#step(short, word);
    }
    this.#addUse(whole, lacks);
    if (short !== whole) this.#addUse(short, lacks);
  }

  #step(node: number, word: number): number {
    let next = this.#next.get(node, word);
    if (next === 0) {
      next = this.#firstUse.length;
      this.#next.set(node, word, next);
      this.#firstUse.push(-1);
      this.#lastUse.push(-1);
      this.#place.push(-1);
      this.#searched.push(0);
    }
    return next;
  }

  #addUse(node: number, lacks: Side): void {
    const use = this.#useNode.length;
    const name = this.#uses.length - 1;
    const before = this.#lastUse[node]!;
    if (before < 0) this.#firstUse[node] = use;
    else if (this.#useName[before] === name) return;
    else this.#useNext[before] = use;
    this.#lastUse[node] = use;
    this.#useNode.push(node);
    this.#useName.push(name);
    this.#useLacks.push(lacks);
    this.#useNext.push(-1);
  }

  /** The names in a text from left to right. Where several begin, the longest one counts. */
  find(text: string): FoundName[] {
    if (this.#names.length === 0) return [];
    const folded = foldText(text);
    this.#search++;
    if (this.#tokens.size > mostTokens) this.#tokens = new Map();
    const places: { at: number; hits: [node: number, end: number][] }[] = [];
    for (const at of wordStarts(text)) {
      const hits = this.#findAt(text, folded, at);
      if (hits) places.push({ at, hits });
    }
    const found: FoundName[] = [];
    let free = 0;
    for (const { at, hits } of places) {
      const best = at < free ? undefined : this.#choose(at, hits);
      if (!best) continue;
      if (!this.#exact) best.end = endOfWord(text, best.end);
      free = best.end;
      found.push(best);
    }
    return found;
  }

  /** What begins at a place and stands for a name, the shortest first. Dashes end words, which hyphens join. */
  #findAt(text: string, folded: string, at: number): [node: number, end: number][] | undefined {
    let hits: [number, number][] | undefined;
    let from = at;
    let node: number | undefined = 0;
    while (node !== undefined) {
      const blank = folded.indexOf(' ', from);
      const wordEnd = blank < 0 ? folded.length : blank;
      const known = this.#beginningsOf(folded.slice(from, wordEnd));
      if (!known) return hits;
      let next: number | undefined;
      for (let i = 0; i < known.length; i += 2) {
        const end = from + known[i]!;
        const reached = this.#next.get(node, known[i + 1]!);
        if (reached === 0) continue;
        if (end === blank) next = reached;
        if (this.#firstUse[reached]! < 0 || !mayEndAt(text, at, end)) continue;
        this.#place[reached] = at;
        this.#searched[reached] = this.#search;
        hits ??= [];
        hits.push([reached, end]);
      }
      node = next;
      from = blank + 1;
    }
    return hits;
  }

  #beginningsOf(token: string): number[] | undefined {
    if (this.#tokens.has(token)) return this.#tokens.get(token);
    let known: number[] | undefined;
    for (let length = 1; length <= token.length && length < 100; length++) {
      const word = this.#words.get(token.slice(0, length));
      if (word === undefined) continue;
      known ??= [];
      known.push(length, word);
    }
    this.#tokens.set(token, known);
    return known;
  }

  /** A part of a name stands for it only where the text doesn't go on to give more of the name. */
  #choose(at: number, hits: [node: number, end: number][]): FoundName | undefined {
    for (const [node, end] of hits.reverse()) {
      for (let use = this.#firstUse[node]!; use >= 0; use = this.#useNext[use]!) {
        const name = this.#useName[use]!;
        if (this.#isAhead(this.#uses[name]!, use, at)) continue;
        return { start: at, end, term: this.#names[name]!, lacks: this.#useLacks[use]! };
      }
    }
    return undefined;
  }

  /** Whether one of the uses from the first up to the last one was found at the place or behind it. */
  #isAhead(first: number, last: number, at: number): boolean {
    for (let use = first; use < last; use++) {
      const node = this.#useNode[use]!;
      if (this.#searched[node] === this.#search && this.#place[node]! >= at) return true;
    }
    return false;
  }
}

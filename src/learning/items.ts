import type { ItemProperties, MapItemRecord, MapRelationRecord, MapResponse } from '../../protocol';
import { htmlToText, parseProperties } from '../core';
import { readingKey } from './texts/answerTexts';
import { readLabel } from './texts/markup';

export interface LearnItemRecord extends MapItemRecord {
  /** 1: it was added to show due cards: it gives no new ones. */
  lx?: number;
}

export interface LearnRelationRecord extends MapRelationRecord {
  /** 1: the diagram leaves it out: it gives no new cards, but is as true as the others. */
  lx?: number;
}

/** The part of a map reply that is learned. */
export interface LearnReply extends Pick<MapResponse, 'it'> {
  i: LearnItemRecord[];
  r: LearnRelationRecord[];
}

/** An item as learning sees it. */
export interface LearnItem {
  readonly id: number;
  readonly record: LearnItemRecord;
  /** Name as plain text in one line, and as what it reads like beside others. */
  readonly name: string;
  readonly key: string;
  /** May be asked, and may be a wrong answer. */
  readonly usable: boolean;
  /** A list of only this item. */
  readonly alone: readonly LearnItem[];
  parent: LearnItem | undefined;
  readonly children: LearnItem[];
  /** Its place when one walks through the tree, branch by branch, and that of the last item below it. */
  order: number;
  lastBelow: number;
}

const isNoLearn = (name: string): boolean => /^#?nolearn$/i.test(htmlToText(name.trim()).trim());

/** Ids of the items that are never learned: their category, or a tag, is called "nolearn". */
export function getNoLearnItems({ i, it }: Pick<LearnReply, 'i' | 'it'>): Set<number> {
  const categories = new Set(it.filter(({ tn }) => isNoLearn(tn)).map(({ ti }) => ti));
  const isExcluded = ({ ti, tg }: LearnItemRecord) =>
    categories.has(ti) || (tg ?? []).some((tag) => categories.has(tag));
  return new Set(categories.size ? i.filter(isExcluded).map((record) => record.i) : []);
}

/** Whether an item is another one, or stands below it in the tree. */
export const isWithin = (item: LearnItem, whole: LearnItem): boolean =>
  whole.order <= item.order && item.order <= whole.lastBelow;

/** One is the other, or stands above it in the tree. */
export const areInLine = (one: LearnItem, other: LearnItem): boolean =>
  isWithin(one, other) || isWithin(other, one);

/** The properties of an item, unless they were read already. */
export const readItemProperties = (
  record: LearnItemRecord & { properties?: ItemProperties | null },
): ItemProperties | null => record.properties ?? parseProperties<ItemProperties>(record.o);

/** The items of a map reply in their order, as a tree. */
export class LearnItems {
  readonly all: LearnItem[] = [];
  readonly usable: LearnItem[] = [];
  readonly #byId = new Map<number, LearnItem>();

  /** Reads a reply item by item, so that others can work in between. */
  *read(reply: LearnReply): Generator<void> {
    const excluded = getNoLearnItems(reply);
    for (const record of reply.i) {
      yield;
      const name = readLabel(record.n).text;
      const alone: LearnItem[] = [];
      const item: LearnItem = {
        id: record.i,
        record,
        name,
        key: readingKey(name),
        usable: name !== '' && !excluded.has(record.i),
        alone,
        parent: undefined,
        children: [],
        order: 0,
        lastBelow: 0,
      };
      alone.push(item);
      this.all.push(item);
      if (item.usable) this.usable.push(item);
      this.#byId.set(item.id, item);
    }
    for (const item of this.all) {
      const parent = this.all[item.record.p];
      if (!parent || parent === item) continue;
      item.parent = parent;
      parent.children.push(item);
    }
    this.#walk();
  }

  get(id: number): LearnItem | undefined {
    return this.#byId.get(id);
  }

  /** Whether anything is neither above nor below an item. */
  hasOutside(item: LearnItem): boolean {
    let inLine = item.lastBelow - item.order + 1;
    for (let above = item.parent; above && inLine < this.all.length; above = above.parent) inLine++;
    return inLine < this.all.length;
  }

  #walk(): void {
    let order = 0;
    const open = this.all.filter(({ parent }) => !parent).reverse();
    const left: LearnItem[] = [];
    while (open.length) {
      const item = open.pop()!;
      item.order = order++;
      left.push(item);
      const children = [...item.children].sort((a, b) => (a.record.sn ?? 0) - (b.record.sn ?? 0));
      for (const child of children.reverse()) open.push(child);
    }
    // From the end: what stands below an item is known before it.
    for (const item of left.reverse()) {
      item.lastBelow = item.children.reduce((last, child) => Math.max(last, child.lastBelow), item.order);
    }
    // Parents in a ring hang on no root.
    if (order < this.all.length) {
      const reached = new Set(left);
      for (const item of this.all) if (!reached.has(item)) item.order = item.lastBelow = order++;
    }
  }
}

import type { Grix } from '../../component';
import { boxInWindow } from '../../core';
import type { Sight } from '../../diagram';
import type { Place } from '../../views';
import { itemByName, spoken } from '../screenplay/items';
import { frameOf } from '../screenplay/targets';
import { findElements, isVisible } from '../selectors';
import { type CalloutOptions, type CalloutTarget, readNumber } from './calloutOptions';
import type { Box, Target } from './placement';

/** Of a column or lane only the head is pointed at. */
const headHeight = 56;
const headWidth = 160;
/** What is written on a line reaches so far from its middle, in every direction. */
const lineLabelReach = 52;

const isPresent = (value: unknown): boolean => value !== undefined && value !== null && value !== '';

/** Matches inside the application, or in the whole page where that has none. */
export function findAround({ element }: Grix, selector: string): HTMLElement[] {
  const inside = findElements(selector, element);
  return inside.length ? inside : findElements(selector);
}

/** What the selector of a target matches, which may be in a frame. */
export function findTargets(grix: Grix, { selector = '', iifs }: CalloutTarget): HTMLElement[] {
  if (!iifs) return findAround(grix, selector);
  const page = frameOf({ iifs })?.contentDocument;
  return page ? findElements(selector, page) : [];
}

/** Finds what callouts point at, in every view, as it is seen at this moment. */
export class CalloutTargets {
  readonly #grix: Grix;
  /** Ids by name in the present diagram: callouts ask in every frame. */
  #named = new Map<string, number>();
  #namedIn: unknown[] = [];

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  /** Undefined while there is nothing to point at. */
  screenplayResolveCalloutTarget(
    { target }: CalloutOptions,
    look: () => Sight = () => this.#grix.views.shown.look(),
  ): Target | undefined {
    const rect = target && this.#findBox(target, look);
    if (!rect) return undefined;
    const { left, top, width, height } = rect;
    const place = target.selector ? undefined : this.getCalloutTargetPlace(target);
    const foot = place && 'item' in place ? look().itemWithShape?.(place.item)?.bottom : undefined;
    return { x: left + width / 2, y: top + height / 2, rect: { left, top, width, height }, foot };
  }

  /** The item, column or lane that is meant, for whoever brings it into sight before. */
  getCalloutTargetPlace(target: CalloutTarget): Place | undefined {
    const { kanban, line } = target;
    if (line) {
      const relation = this.#findLine(line);
      return relation === undefined ? undefined : { relation };
    }
    if (isPresent(target.itemId) || target.itemName) {
      const item = this.#findItem(target);
      return item === undefined ? undefined : { item };
    }
    if (isPresent(kanban?.lane)) return { lane: spoken(kanban!.lane) };
    return isPresent(kanban?.col) ? { column: spoken(kanban!.col) } : undefined;
  }

  #findBox(target: CalloutTarget, look: () => Sight): Box | undefined {
    const { selector, itemId, itemName, kanban, line } = target;
    if (selector) {
      const element = findTargets(this.#grix, target).find(isVisible);
      return element && boxInWindow(element);
    }
    if (isPresent(itemId) || itemName) return this.getItemTargetRect(target, look());
    if (line) return this.#getLineRect(line, look());
    if (kanban) return this.getKanbanTargetRect(kanban, look());
    const left = readNumber(target.x);
    return left === undefined ? undefined : { left, top: readNumber(target.y) ?? 0, width: 0, height: 0 };
  }

  getItemTargetRect(target: CalloutTarget, sight: Sight): Box | undefined {
    const item = this.#findItem(target);
    return item === undefined ? undefined : sight.item(item);
  }

  #findLine({ from, to }: NonNullable<CalloutTarget['line']>): number | undefined {
    const [start, end] = [from, to].map((itemName) => this.#findItem({ itemName }));
    const { drawn } = this.#grix.diagram.view;
    return drawn?.relations.find(
      ({ fromItem, toItem }) => drawn.items[fromItem].id === start && drawn.items[toItem].id === end,
    )?.id;
  }

  #getLineRect(line: NonNullable<CalloutTarget['line']>, sight: Sight): Box | undefined {
    const relation = this.#findLine(line);
    const at = relation === undefined ? undefined : sight.relation(relation);
    const size = 2 * lineLabelReach;
    return at && { left: at.x - lineLabelReach, top: at.y - lineLabelReach, width: size, height: size };
  }

  getKanbanTargetRect({ col, lane }: { col?: string; lane?: string }, sight: Sight): Box | undefined {
    const isLane = isPresent(lane);
    const band = sight.band?.(spoken(isLane ? lane : col), isLane);
    if (!band) return undefined;
    const { left, top, width, height } = band;
    return isLane
      ? { left, top, width: Math.min(width, headWidth), height }
      : { left, top, width, height: Math.min(height, headHeight) };
  }

  #findItem({ itemId, itemName, hitIndex = 0 }: CalloutTarget): number | undefined {
    if (isPresent(itemId)) return Math.trunc(readNumber(itemId) ?? -1);
    const { drawn } = this.#grix.diagram.view;
    if (this.#namedIn[0] !== drawn || this.#namedIn[1] !== drawn?.revision) {
      this.#namedIn = [drawn, drawn?.revision];
      this.#named.clear();
    }
    const key = `${hitIndex} ${itemName}`;
    const known = this.#named.get(key);
    if (known !== undefined) return known < 0 ? undefined : known;
    const id = itemByName(this.#grix, itemName, hitIndex)?.id;
    this.#named.set(key, id ?? -1);
    return id;
  }
}

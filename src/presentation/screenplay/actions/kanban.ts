import type { Grix } from '../../../component';
import type { Point } from '../../../core';
import type { Place, ScreenArea } from '../../../views';
import { type Aim, middleOf } from '../../hand/hand';
import { findElements } from '../../selectors';
import { type Act, isGiven, type ScreenplayAction } from '../action';
import { itemByName, spoken } from '../items';
import { isInside, unionRect } from './areas';

/** Free points are looked for in steps of so many pixels. */
const step = 8;
const headMargin = 10;
const cellMargin = 16;
/** A shorter way is none. */
const leastWay = 16;
/** A column or lane has to come past the middle of the other. */
const overshoot = 24;
/** How far a card is put beyond the first or last one. */
const beyond = 8;

type NamedBand = Extract<Place, { column: string } | { lane: string }>;

/** The column or lane that a step names: the lane counts first. */
function bandOf({ col, lane }: ScreenplayAction): NamedBand | undefined {
  if (isGiven(lane)) return { lane: spoken(lane) };
  return isGiven(col) ? { column: spoken(col) } : undefined;
}

/** Brings what a step is about into sight, and gives it as it lies then. */
async function show(grix: Grix, ...wanted: (Place | undefined)[]): Promise<ScreenArea | undefined> {
  const { places } = grix.views;
  const all = () => unionRect(wanted.map((place) => place && places.find(place)));
  const area = all();
  if (area) await places.show({ area });
  return all();
}

/** A free spot on the head of a column or lane: a click there means it alone. */
function findHeadPoint({ diagram, views }: Grix, place: NamedBand): Point | undefined {
  const sight = views.shown.look();
  const area = views.places.find(place);
  if (!area) return undefined;
  const isLane = 'lane' in place;
  const others = (diagram.view.drawn?.groups ?? []).flatMap(({ axis, label }) =>
    axis === Number(!isLane) ? [sight.band?.(label, !isLane)] : [],
  );
  const length = isLane ? area.width : area.height;
  const middle = middleOf(area);
  for (let way = headMargin; way < length - headMargin; way += step) {
    const point = isLane ? { x: area.left + way, y: middle.y } : { x: middle.x, y: area.top + way };
    if (sight.isFree(point) && !others.some((other) => other && isInside(point, other))) return point;
  }
  return undefined;
}

/** A free spot in a cell, as far down as there is one: new cards come last. */
function findCellPoint({ views }: Grix, place: Place): Point | undefined {
  const sight = views.shown.look();
  const cell = views.places.find(place);
  if (!cell) return undefined;
  const middle = (cell.left + cell.right) / 2;
  for (let y = cell.bottom - cellMargin; y > cell.top + cellMargin; y -= step)
    for (let way = 0; way < cell.width / 2 - cellMargin; way += 2 * step)
      for (const x of [middle + way, middle - way]) if (sight.isFree({ x, y })) return { x, y };
  return undefined;
}

async function clickBand(grix: Grix, place: NamedBand | undefined): Promise<boolean> {
  const point = place && (await show(grix, place)) && findHeadPoint(grix, place);
  return point ? grix.presentation.hand.click(point) : false;
}

/** The grip of a column or lane shows once that was clicked. */
async function findGrip(grix: Grix, place: NamedBand): Promise<HTMLElement | undefined> {
  const find = () => {
    const area = grix.views.places.find(place);
    const grips = findElements('.tvl-kanban-axisgrip:visible', grix.element);
    return grips.find((grip) => area && isInside(middleOf(grip.getBoundingClientRect()), area));
  };
  const grip = find();
  if (grip) return grip;
  await clickBand(grix, place);
  return find();
}

/** Its place among the bands of the board, whose labels may end in the number of their cards. */
function findIndex(bands: readonly { name: string }[], name: unknown): number {
  const wanted = spoken(name).trim().toLowerCase();
  const names = bands.map((band) => band.name.trim().toLowerCase());
  return names.findIndex((own) => own === wanted || own.startsWith(`${wanted} (`));
}

/** Where a card has to be let go, by its middle, to come into a cell at the place that is meant. */
function findCardTarget(grix: Grix, step: ScreenplayAction, card: number): Aim | undefined {
  const { views } = grix;
  const grid = views.kanban?.grid;
  if (!grid) return undefined;
  const { columns, lanes, layout } = grid;
  const present = { column: layout.cells.findIndex((column) => column.flat().includes(card)), lane: 0 };
  present.lane = layout.cells[present.column]?.findIndex((ids) => ids.includes(card)) ?? -1;
  const column = isGiven(step.col) ? findIndex(columns, step.col) : present.column;
  const lane = isGiven(step.lane) ? findIndex(lanes, step.lane) : present.lane;
  const cards = layout.cells[column]?.[lane]?.filter((id) => id !== card);
  if (!cards) return undefined;
  const mode = step.pos === 'start' || step.pos === 'end' ? step.pos : lane !== present.lane ? 'end' : 'keep';
  const { name } = columns[column]!;
  const start = middleOf(views.places.find({ item: card })!);
  const bandTop = views.places.find({ column: name })?.top ?? 0;
  // The page may scroll on the way.
  return () => {
    const sight = views.shown.look();
    const [own, band] = [sight.item(card), sight.band?.(name, false)];
    const cell = lanes.length ? sight.band?.(lanes[lane]!.name, true) : band;
    if (!own || !band || !cell) return undefined;
    const half = own.height / 2;
    const [first, last] = [sight.item(cards[0] ?? -1), sight.item(cards.at(-1) ?? -1)];
    let y = start.y + band.top - bandTop;
    if (mode === 'end' && last) y = last.bottom + half + beyond;
    else if (mode === 'start' && first) y = first.top + half - beyond;
    else if (mode !== 'keep') y = (cell.top + cell.bottom) / 2;
    const x = (band.left + band.right) / 2;
    return { x, y: lanes.length ? Math.max(cell.top + 1, Math.min(cell.bottom - 1, y)) : y };
  };
}

export const kanbanActions: Record<string, Act> = {
  /** Clicks on the head of a column or lane. */
  kbc: (step, grix) => clickBand(grix, bandOf(step)),

  /** Makes a card in a cell, by a double click. */
  async kbdc(step, grix) {
    if (!isGiven(step.col)) return false;
    const lane = isGiven(step.lane) ? { lane: spoken(step.lane) } : {};
    const place = { column: spoken(step.col), ...lane };
    const point = (await show(grix, place)) && findCellPoint(grix, place);
    const { hand } = grix.presentation;
    if (!point || !(await hand.reach(point))) return false;
    // On the way it may have opened the bar of a card.
    grix.shell.besides.hideNow();
    return hand.clickHere({ type: 'dblclick' });
  },

  /** Drags a column or lane to where another one is. */
  async kbad(step, grix) {
    const { hand } = grix.presentation;
    const own = bandOf(step);
    const other = own && bandOf('lane' in own ? { lane: step.to } : { col: step.to });
    if (!own || !other || !(await show(grix, own, other))) return false;
    const grip = await findGrip(grix, own);
    const { places } = grix.views;
    const side = 'lane' in own ? 'y' : 'x';
    const middle = (place: NamedBand) => middleOf(places.find(place)!)[side];
    if (!grip || !places.find(own) || !places.find(other) || !(await hand.reach(grip))) return false;
    const { place } = hand;
    const beside = place[side] - middle(own);
    const sign = Math.sign(middle(other) - middle(own));
    // The page scrolls while one drags along its edge.
    const target = () => ({ ...place, [side]: middle(other) + beside + sign * overshoot });
    return hand.drag(target, { on: grip, pace: 0.6 });
  },

  /** Drags a card into another column or lane, or to another place in its cell. */
  async kbm(step, grix) {
    const { diagram, presentation, views } = grix;
    const card = itemByName(grix, step.in, step.hi);
    if (!card || !diagram.view.hasOnlyCards() || !diagram.view.editMode) return false;
    const cell = isGiven(step.col)
      ? { column: spoken(step.col), ...(isGiven(step.lane) ? { lane: spoken(step.lane) } : {}) }
      : bandOf(step);
    await show(grix, { item: card.id }, cell);
    const aim = () => {
      const place = views.places.find({ item: card.id });
      return place && middleOf(place);
    };
    const target = findCardTarget(grix, step, card.id);
    const [from, to] = [aim(), typeof target === 'function' ? target() : undefined];
    if (!from || !to || Math.hypot(to.x - from.x, to.y - from.y) < leastWay) return false;
    diagram.selection.select(card.id);
    if (!(await presentation.hand.reach(aim))) return false;
    return presentation.hand.drag(target!, { pace: 1 });
  },
};

import type { Grix } from '../../../component';
import { type Aim, type DragOptions, isElement, middleOf } from '../../hand/hand';
import { findDialog, typeInDialog } from '../../hand/newItemDialog';
import { showInMiddle } from '../../hand/scrolling';
import { showItem } from '../../hand/spots';
import { findElement } from '../../selectors';
import { type Act, numberOf, type ScreenplayAction, textOf } from '../action';
import { findItem, itemByName, source, spoken, target } from '../items';
import { elementOf } from '../targets';
import { clickItem, tableCell } from './clicks';

const settleTime = 250;
const holdTime = 500;
const loadTime = 5000;
const edge = 4;

/** Where a drag ends, and how that comes into sight. */
interface Goal extends Pick<DragOptions, 'reveal'> {
  aim: Aim;
}

const elementFor = (selector: unknown): HTMLElement | undefined =>
  textOf(selector) ? findElement(textOf(selector)) : undefined;

/** Takes hold of something and leads it elsewhere. */
async function drag(
  grix: Grix,
  from: Aim | undefined,
  to: Goal | undefined,
  on = from && isElement(from) ? from : undefined,
): Promise<boolean> {
  const { hand } = grix.presentation;
  if (!from || !to) return false;
  grix.diagram.focus();
  if (!(await hand.reach(from))) return false;
  const { aim, reveal } = to;
  return hand.drag(aim, { on, hold: holdTime, reveal });
}

/** Where a drag out of an item begins, from which relations are drawn. */
async function reachItem(grix: Grix, id: number, hovers = false): Promise<DragOptions | undefined> {
  const { diagram, presentation, views } = grix;
  const item = diagram.view.drawn?.getItem(id);
  if (!hovers && !(await clickItem(grix, item))) return undefined;
  const spot = await showItem(grix, id);
  if (!spot || !(await presentation.hand.moveTo(spot.aim))) return undefined;
  await presentation.run.rest(settleTime);
  if (!views.shown.traits.flat) return {};
  const frame = findElement('.itemselector:visible', diagram.surface);
  // On boards the frame moves the card, and its button draws.
  const button = diagram.view.movesByCard() && frame ? findElement('.tvl-selector-button', frame) : undefined;
  if (button) await presentation.hand.moveTo(button);
  if (!frame) console.warn('dift: kein sichtbarer .itemselector - es wurde KEINE Verbindung angelegt.');
  return frame && { on: button ?? frame };
}

async function dragFromItem(
  grix: Grix,
  id: number | undefined,
  to: Goal | undefined,
  hovers?: boolean,
): Promise<boolean> {
  const start = id === undefined || !to ? undefined : await reachItem(grix, id, hovers);
  if (!start || !to) return false;
  return grix.presentation.hand.drag(to.aim, { ...start, reveal: to.reveal });
}

const toItem = ({ views }: Grix, item: number): Goal => ({
  aim: () => {
    const box = views.places.find({ item });
    return box && middleOf(box);
  },
  reveal: () => views.places.show({ item }),
});

const toElement = (selector: unknown): Goal | undefined => {
  const aim = elementFor(selector);
  return aim && { aim };
};

const within = (value: number, least: number, most: number) => Math.max(least, Math.min(value, most));

/** A place in a cell, so far down and where no panel covers it. */
const inCell =
  ({ views }: Grix, cell: HTMLElement, share: number): Aim =>
  () => {
    const { left, top, width, height, right } = cell.getBoundingClientRect();
    const free = views.places.getFreeViewportRect();
    const x = within(left + 0.6 * width, free.left + edge, free.right - edge);
    return { x: within(x, left + edge, right - edge), y: top + share * height };
  };

/** What is dropped at the lower edge of a cell comes below it. */
const belowCell = (grix: Grix, column: unknown, row: unknown): Goal | undefined => {
  const cell = tableCell(grix, column, row);
  return cell && { aim: inCell(grix, cell, 0.9), reveal: () => showInMiddle(grix, cell) };
};

async function dragCell(
  grix: Grix,
  { colf, rowf }: ScreenplayAction,
  to: Goal | undefined,
): Promise<boolean> {
  const cell = tableCell(grix, colf, rowf);
  if (!cell || !to) return false;
  await showInMiddle(grix, cell);
  return drag(grix, inCell(grix, cell, 0.5), to, cell);
}

export const dragActions: Record<string, Act> = {
  /** Draws a relation from an item to another. */
  dift(step, grix) {
    const [from, to] = [findItem(grix, step, source), findItem(grix, step, target)];
    return dragFromItem(grix, from?.id, to && toItem(grix, to.id), step.hov === true);
  },

  /** Leads the start of the selected relation to an item, or its end. */
  async drft(step, grix) {
    const [from, to] = [findItem(grix, step, source), findItem(grix, step, target)];
    const item = from ?? to;
    if (!item) return false;
    const { diagram, presentation, views } = grix;
    await presentation.run.within(3000, views.whenStill());
    const ends = views.scene?.relationEnds(diagram.selection.relation);
    const name = from ? 'from' : 'to';
    const end = ends ? ends[name] : findElement(`.id-relation-${name}-selector:visible`, grix.element);
    return drag(grix, end, toItem(grix, item.id));
  },

  /** Drags an entry of a list to an item, and the other way round. */
  difctd(step, grix) {
    const item = findItem(grix, step, ['bit', 'iit', 'int']);
    return drag(grix, elementFor(step.if), item && toItem(grix, item.id));
  },
  async difdtc(step, grix) {
    // A timeline that was opened just before takes items only with its dates.
    await grix.presentation.run.within(loadTime, grix.views.timeline.whenReady());
    return dragFromItem(grix, findItem(grix, step, source)?.id, toElement(step.it));
  },

  difcttv: ({ if: from, colt, rowt }, grix) => drag(grix, elementFor(from), belowCell(grix, colt, rowt)),
  diftvtc: (step, grix) => dragCell(grix, step, toElement(step.it)),
  dtvcft: (step, grix) => dragCell(grix, step, belowCell(grix, step.colt, step.rowt)),

  /** Drags an element by so many pixels, such as the handle of a slider. */
  async dib(step, { presentation: { hand } }) {
    const element = elementOf(step);
    if (!element || !(await hand.reach(element))) return false;
    const { x, y } = hand.place;
    return hand.drag({ x: x + numberOf(step.dx), y: y + numberOf(step.dy) }, { on: element, pace: 1 });
  },
  /** The same with the frame of a selected item, which moves on boards. */
  async diab(step, { element, presentation: { hand } }) {
    const handle = '.id-item-selector:visible';
    const around = elementOf(step);
    const frame = (around && findElement(handle, around)) ?? findElement(handle, element);
    if (!frame || !(await hand.reach(frame))) return false;
    const { x, y } = hand.place;
    return hand.drag({ x: x + numberOf(step.dx), y: y + numberOf(step.dy) }, { on: frame, pace: 1 });
  },

  /** Draws a line out of an item that ends in a new one, and names that. */
  async dnc(step, grix) {
    const { hand } = grix.presentation;
    const parent = itemByName(grix, step.in);
    const start = parent && (await reachItem(grix, parent.id));
    if (!start) return false;
    const { x, y } = hand.place;
    const end = { x: x + numberOf(step.dx, -150), y: y + numberOf(step.dy, 110) };
    await hand.drag(end, { ...start, pace: 1 });
    const name = spoken(step.cn);
    if (await findDialog(grix)) return typeInDialog(grix, name);
    const parameters = [false, parent.text, name];
    await grix.presentation.player.runScreenplayMacro('newItemNameByParentName', [parameters]);
    return true;
  },
};

import type { Grix } from '../../../component';
import { nextFrame, pause } from '../../../core';
import { type Diagram, display } from '../../../diagram';
import { ItemCard } from '../../cards/itemCards';
import type { QuizQuestion } from '../../questions/question';
import { blankOutWords, blankWordsInHtml, collectTellingWords, showsName } from '../../texts/blanks';

/** Pixels of the picture, whatever the zoom: at least, around what is asked, and at most. */
const least = 560;
const around = { width: 320, height: 220 };
const most = 1400;
/** All pictures have this form: the place where one will stand is known before it is drawn. */
const ratio = 7 / 4;

interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

const clamp = (value: number, low: number, high: number): number => Math.max(low, Math.min(high, value));

function joinBoxes(boxes: readonly Box[]): Box {
  const left = Math.min(...boxes.map((box) => box.left));
  const top = Math.min(...boxes.map((box) => box.top));
  const right = Math.max(...boxes.map((box) => box.left + box.width));
  const bottom = Math.max(...boxes.map((box) => box.top + box.height));
  return { left, top, width: right - left, height: bottom - top };
}

/** The part of the diagram around a box, and the scale at which it is drawn. */
function findPart(region: Box, page: { width: number; height: number }, zoom: number) {
  const scale = clamp(1 / zoom, 0.5, 4);
  const wished = Math.max(
    region.width * scale + around.width,
    (region.height * scale + around.height) * ratio,
  );
  const width = clamp(wished, least, most) / scale;
  const height = width / ratio;
  const left = clamp(region.left + (region.width - width) / 2, 0, Math.max(0, page.width - width));
  const top = clamp(region.top + (region.height - height) / 2, 0, Math.max(0, page.height - height));
  return { left, top, width, height, scale };
}

interface Asked {
  /** They have a question mark in place of their name; the others hint at wrong answers, and have none. */
  items: readonly number[];
  relation: number;
  others: ReadonlySet<string>;
}

/** What a question hides; undefined when it has no place in the diagram. */
function findAsked({
  card,
  askName,
  kind,
  options,
  optionCards,
  multiOptions,
  accepted,
}: QuizQuestion): Asked | undefined {
  const names = optionCards.length
    ? optionCards.map(({ front }) => front.text)
    : [...options, ...multiOptions].map(({ text }) => text);
  const others = new Set([...names, ...accepted].map((name) => name.trim().toLowerCase()));
  // A claim could be checked by what is shown around it.
  if (kind === 'memorize' || kind === 'browse' || kind === 'statement') return undefined;
  if (card.relationId >= 0) return { items: [], relation: card.relationId, others: new Set() };
  if (card.parts.length) return { items: card.parts.map(({ id }) => id), relation: -1, others };
  // Who is asked for the description reads the name.
  if (card.focusItemId < 0 || (card instanceof ItemCard && askName)) return undefined;
  return { items: [card.focusItemId], relation: -1, others };
}

/** `unit` is one pixel of the picture on the copy of a label. */
const makeTag = (isAsked: boolean, unit: number): HTMLElement => {
  const tag = document.createElement('div');
  const [width, height, font] = isAsked ? [68, 28, 15] : [48, 22, 14];
  const [ground, text, border] = isAsked ? ['#ffc400', '#000', '#b38600'] : ['#64748b', '#fff', '#475569'];
  tag.textContent = isAsked ? '?' : '···';
  tag.style.cssText = `position:absolute;left:50%;bottom:0;box-sizing:border-box;translate:-50%;width:${width * unit}px;height:${height * unit}px;
    border:${2 * unit}px solid ${border};border-radius:${7 * unit}px;background:${ground};color:${text};
    font:700 ${font * unit}px/${(height - 4) * unit}px sans-serif;text-align:center`;
  return tag;
};

/** Puts a tag in place of a name on the copy of a label. */
function maskLabel(copy: HTMLElement, isAsked: boolean, unit: number): void {
  for (const part of copy.children) (part as HTMLElement).style.visibility = 'hidden';
  copy.classList.remove('tvl-soft-card');
  Object.assign(copy.style, { background: 'none', borderColor: 'transparent', boxShadow: 'none' });
  copy.append(makeTag(isAsked, unit));
}

/** Leaves blanks where the copy of a label tells the answer, as the question does; a name that it tells stays whole. */
function blankLabel(copy: HTMLElement, words: readonly string[], isNamed: boolean): void {
  for (const part of copy.querySelectorAll(isNamed ? '.itembody' : '.itemheader, .itembody')) {
    if (!showsName(part.textContent, words)) continue;
    part.innerHTML = blankWordsInHtml(part.innerHTML, words);
    copy.dataset.tvlRecenterW = '';
  }
}

/** Lets the answer stand out; its bold name may need more room. */
function markLabel(copy: HTMLElement, unit: number): void {
  copy.dataset.tvlRecenterW = '';
  copy.style.zIndex = '20000';
  copy.style.borderRadius = '10px';
  copy.style.boxShadow = `0 0 0 ${3 * unit}px #ffc400, 0 0 0 ${5 * unit}px #d97706`;
  const header = copy.querySelector<HTMLElement>('.itemheader');
  if (header) header.style.cssText += ';background:#fef08a;color:#000;font-weight:700';
}

/**
 * The item in the middle of the picture's own layout, so that what belongs together stands together. Undefined where
 * places say something, and next to the root, where they are right already.
 */
function findCentre({ diagram }: Grix, id: number | undefined): number | undefined {
  const { view } = diagram;
  const { drawn } = view;
  if (view.isFlowchart() || view.skipsForceLayout() || view.usesGroups() || view.movesByCard())
    return undefined;
  const parent = drawn?.getItem(id ?? -1)?.parentId ?? -1;
  return parent >= 0 && parent !== drawn!.rootId ? parent : undefined;
}

/** What is drawn, laid out around one of its items. */
interface Around {
  drawn: Diagram;
  revision: number;
  centre: number;
  work: AbortController;
  diagram: Promise<Diagram | undefined>;
}

/** Shows where in the diagram the answers of a quiz stand. */
export class ContextPictures {
  readonly #grix: Grix;
  /** The last layout: a question and its answer share it. */
  #around: Around | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  /**
   * Draws the surroundings of an answer, with its name hidden, or marked once it was given. Undefined where the diagram
   * doesn't show it. The picture takes its time; none comes when it isn't wanted any more.
   */
  plan(
    question: QuizQuestion,
    isRevealed: boolean,
    isWanted: () => boolean,
  ): (() => Promise<HTMLCanvasElement | undefined>) | undefined {
    const { drawing, view } = this.#grix.diagram;
    const { shownItemIds } = question.card;
    const asked = isRevealed
      ? { items: shownItemIds.slice(0, 1), relation: -1, others: new Set<string>() }
      : findAsked(question);
    if (!asked || !view.drawn || view.displayMode !== display.diagram) return undefined;
    const shown = [...new Set([...asked.items, ...shownItemIds])];
    const labels = shown.flatMap((id) => drawing.labels.get(id) ?? []).filter(({ width }) => width > 0);
    const isThere = asked.items.length
      ? labels.some(({ id }) => asked.items.includes(id))
      : labels.length === shown.length;
    return isThere ? () => this.#draw(asked, shown, isRevealed, isWanted) : undefined;
  }

  async #draw(
    asked: Asked,
    shown: readonly number[],
    isRevealed: boolean,
    isWanted: () => boolean,
  ): Promise<HTMLCanvasElement | undefined> {
    // The question is seen first.
    await nextFrame();
    await pause();
    if (!isWanted()) return undefined;
    const { diagram: room, views } = this.#grix;
    const centre = findCentre(this.#grix, shown[0]);
    const diagram = centre === undefined ? undefined : await this.#layOut(centre);
    const { drawn, zoom } = room.view;
    if (!isWanted() || !drawn) return undefined;
    const boxes = [...shown, ...(diagram ? [centre!] : [])].flatMap((id) => {
      const label = room.drawing.labels.get(id);
      if (!label?.width) return [];
      const [from, to] = [drawn.getItem(id)?.after, diagram?.getItem(id)?.after];
      const { left, top, width, height } = label;
      return from && to ? { left: left + to.x - from.x, top: top + to.y - from.y, width, height } : label;
    });
    if (!boxes.length) return undefined;
    const part = findPart(joinBoxes(boxes), diagram ?? drawn, zoom);
    const unit = 1 / (part.scale * zoom);
    const masks = isRevealed ? undefined : findMasks(this.#grix, asked, shown);
    const answers = new Set<Element | undefined>(shown.map((id) => room.drawing.labels.get(id)?.element));
    // On dark ground names that fade can soon not be read.
    const faded = document.body.classList.contains('tvl-ui-darkmode') ? '0.85' : '0.55';
    return views.shown.takePicture({
      ...part,
      ...(diagram && { diagram }),
      fast: false,
      marks: masks,
      filter: (label, copy) => {
        const isAnswer = answers.has(label);
        const isAsked = masks?.tags.get(label);
        if (isAsked !== undefined) maskLabel(copy, isAsked, unit);
        else if (masks) blankLabel(copy, masks.words, isAnswer);
        else if (isAnswer) markLabel(copy, unit);
        else copy.style.opacity = faded;
      },
    });
  }

  #layOut(centre: number): Promise<Diagram | undefined> {
    const { diagram } = this.#grix;
    const drawn = diagram.view.drawn!;
    const { revision } = drawn;
    const known = this.#around;
    if (known?.drawn === drawn && known.revision === revision && known.centre === centre)
      return known.diagram;
    known?.work.abort();
    const work = new AbortController();
    // Without it the picture shows what is on the screen.
    const made = diagram.makeDiagramAround(centre, work.signal).catch(() => undefined);
    this.#around = { drawn, revision, centre, work, diagram: made };
    return made;
  }
}

/** What must not be read while the question stands. */
function findMasks({ diagram }: Grix, asked: Asked, shown: readonly number[]) {
  const { drawing, view } = diagram;
  const drawn = view.drawn!;
  const askedItems = new Set(asked.items);
  const mutedItems = new Set(askedItems);
  for (const { id, text } of drawn.items) {
    if (asked.others.has(text.trim().toLowerCase())) mutedItems.add(id);
  }
  const words = asked.items.flatMap((id) => collectTellingWords(drawn.getItem(id)?.text ?? ''));
  const relationLabels = new Map<number, string>();
  for (const { id, fromItem, toItem, label } of drawn.relations) {
    const ends = [fromItem, toItem].map((index) => drawn.items[index]?.id ?? -1);
    const isAsked = ends.every((end) => shown.includes(end));
    if (isAsked) continue;
    if (ends.some((end) => mutedItems.has(end))) relationLabels.set(id, '');
    else if (showsName(label, words)) relationLabels.set(id, blankOutWords(label, words));
  }
  if (asked.relation >= 0) relationLabels.set(asked.relation, '?');
  const tags = new Map<Element, boolean>();
  for (const id of mutedItems) {
    const label = drawing.labels.get(id);
    if (label) tags.set(label.element, askedItems.has(id));
  }
  return { mutedItems, relationLabels, tags, words };
}

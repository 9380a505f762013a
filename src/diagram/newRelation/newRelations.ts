import {
  callDesktop,
  defaultAnimationTime,
  dropFocusIn,
  isSmallScreen,
  keepAboveOnScreenKeyboard,
  listen,
  touchInputActive,
  translate,
  withWaitScreen,
} from '../../core';
import type { OpenCover } from '../../shell';
import { fade, Toolbar } from '../../widgets';
import type { Workspace } from '../../workspace';
import { isFullyVisible } from '../interaction/pointerPlace';
import { createSelectRelatedItemControl, resetRelatedItem } from './relatedItemField';

interface NewRelation {
  from: number;
  /** The item at the other end, or the name of a new one. */
  to?: number;
  name?: string;
  /** Place among the relations of the start item; missing or -1: the last. */
  sequence?: number;
}

const fadeTime = 300;

/** Makes relations, and keeps the bar in which one names or finds the item at the other end. */
export class NewRelations {
  readonly #grix: Workspace;
  #bar: HTMLElement | undefined;
  #cover: OpenCover | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** Called once, when the interface is built. */
  buildBar(): void {
    const { diagram, element } = this.#grix;
    const bar = document.createElement('div');
    this.#bar = bar;
    bar.className = 'newrelationbar tvl-modern-toolbar';
    bar.style.display = 'none';
    element.append(bar);
    const buttons = new Toolbar(bar);
    const text = translate('drag_to_endpoint_btn');
    const hint = text.replace('<br>', ' ');
    const drag = buttons.addtoolbarbutton('id-drag-to-endpoint', text, hint, 57, 57, true, true, -1, false);
    diagram.relationDrag.bind(drag.element);
    createSelectRelatedItemControl(this.#grix, buttons.addemptycell());
    const cancel = translate('cancel');
    buttons.addtoolbarbutton('id-cancel-new-relation', '', cancel, 55, 55, true, true, -1, false, () =>
      this.hideBar(),
    );
    const field = bar.querySelector<HTMLElement>('.selectrelateditem');
    if (field) this.#keepInSight(bar, field);
  }

  /** The on-screen keyboard must not cover the field that it types into. */
  #keepInSight(bar: HTMLElement, field: HTMLElement): void {
    const { visualViewport } = window;
    if (visualViewport) {
      listen(visualViewport, 'resize.newRelationBar', () => {
        if (document.activeElement === field && this.isBarOpen) keepAboveOnScreenKeyboard(bar, field, 150);
      });
    } else {
      listen(field, 'focus.newRelationBar', () => {
        if (isSmallScreen && touchInputActive) Object.assign(bar.style, { left: '10px', top: '10px' });
      });
    }
  }

  get isBarOpen(): boolean {
    return this.#bar?.checkVisibility() ?? false;
  }

  /** Opens the bar above an item from which a new relation is to start. */
  showBar(id: number, sequence: number): void {
    const { diagram, shell, views } = this.#grix;
    const { page, selection } = diagram;
    // In a table it starts at the root of a column, and is to lead to where one works.
    const { columns } = views.shown;
    const place = views.shown.placeOf(columns && selection.primary >= 0 ? selection.primary : id);
    const bar = this.#bar;
    if (!place || !bar) return;
    shell.besides.hideNow();
    callDesktop({ action: 'seteditmode', editmode: 1 });
    this.#cover?.remove();
    const close = () => this.hideBar();
    this.#cover = shell.covers.open({ name: 'new-relation', blocks: 'everything', close });
    bar.dataset.pid = String(id);
    bar.dataset.sn = String(sequence);
    // Its whole width is known only at the edge of the page.
    Object.assign(bar.style, { opacity: '0', left: '0', top: '0' });
    bar.classList.toggle('tvl-without-drag', !views.shown.traits.flat);
    const outer = page.getBoundingClientRect();
    const left = place.left - outer.left + page.scrollLeft;
    shell.besides.placeAt(bar, left, place.top - outer.top + page.scrollTop, false);
    fade(bar, true, fadeTime);
    resetRelatedItem(bar);
  }

  hideBar(): void {
    if (!this.#bar || !this.isBarOpen) return;
    dropFocusIn(this.#bar);
    this.#bar.style.display = 'none';
    this.#cover?.remove();
    callDesktop({ action: 'seteditmode', editmode: 0 });
  }

  /** While a line is drawn the bar and its list would hide the items that it is to reach. */
  clearView(clear: boolean): void {
    this.#bar?.classList.toggle('tvl-see-through', clear);
    if (clear && this.#bar) dropFocusIn(this.#bar);
  }

  /** Joins two items, or an item and a new one, and shows the diagram with the new relation selected. */
  async create({ from, to = -1, name = '', sequence = -1 }: NewRelation): Promise<void> {
    const grix = this.#grix;
    const { diagram, editing, knowledge, session } = grix;
    this.hideBar();
    if (from < 0 || from === to || (to < 0 && name === '')) return;
    await withWaitScreen(async () => {
      const { relationTemplates } = editing;
      const isFilled = !session.presenting.ignoresPresets && relationTemplates.store.hasSelectedTemplate();
      const template = isFilled ? await relationTemplates.getNewRelation() : undefined;
      const relation = { from, to, toName: name, sequence, ...template };
      const { relationId, itemId } = await knowledge.relations.create(relation, translate('new_relation'));
      const root = isAtEdge(grix, from, to) ? from : -1;
      if (grix.views.shown.columns) diagram.selection.prepare([itemId]);
      else diagram.selection.prepare([], relationId);
      // What can be seen already stays where it is.
      const scroll = root >= 0 || !isFullyVisible(diagram.page, diagram.drawing.labels.get(to)?.element);
      await diagram.load({ root, select: itemId, duration: defaultAnimationTime, scroll });
      await editing.creation.tellIfLeftOut([itemId], from);
      if (root >= 0) {
        callDesktop({
          action: 'onitemselected',
          i: from,
          r: relationId,
          search: '',
          setasroot: 1,
          redraw: 0,
        });
      }
      callDesktop({ action: 'onrelationmodified', r: relationId });
      callDesktop({ action: 'onrelationselected', i: from, r: relationId, redraw: 0 });
    });
  }
}

/** The new relation would lie beyond what is drawn. Between two drawn items of a diagram it is at hand. */
function isAtEdge({ diagram: { view }, views }: Workspace, from: number, to: number): boolean {
  const [start, end] = [from, to].map((id) => view.drawn?.getItem(id));
  const isAtHand = start && end && view.crossLinks !== 0 && !views.shown.columns;
  return !isAtHand && views.limits.isAtEdge(start?.after.level);
}

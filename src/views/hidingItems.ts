import type { ItemReply } from '../../protocol';
import { shortAnimationTime, translate, withWaitScreen } from '../core';
import type { OpenCover } from '../shell';
import { createEditOverlay, Toolbar } from '../widgets';
import type { Workspace } from '../workspace';

/** Items with this tag are drawn faintly, and can be left out of the diagram by its filter. */
const hiddenTag = '#hidden';

/**
 * Hides items by their tag. While the mode for it is on, every click on an item does so; all of that becomes one undo
 * step, and what was hidden then stays out of the diagram.
 */
export class HidingItems {
  readonly #grix: Workspace;
  #cover: OpenCover | undefined;
  /** Where the undo step begins, and the tags that were set. */
  #mode: { undoPosition: Promise<number>; tags: Set<number> } | undefined;
  /** The last change that was asked for. It never rejects. */
  #last: Promise<unknown> = Promise.resolve();

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  get active(): boolean {
    return this.#mode !== undefined;
  }

  /** Builds the bar that takes the place of the quick-access toolbar meanwhile. */
  buildBar(): void {
    const element = document.createElement('div');
    element.className = 'closetoolbar tvl-modern-toolbar invisible';
    this.#grix.container.prepend(element);
    const bar = new Toolbar(element);
    element.prepend(createEditOverlay());
    const text = translate('end_hide_items_on_click');
    const end = () => void this.end();
    bar.addtoolbartextbutton('id-hide-items-on-click-item', text, '', true, true, -1, false, end);
    bar.setlast();
  }

  /** From now on a click on an item hides it or shows it again. */
  start(): void {
    const { core, diagram, knowledge, shell, views } = this.#grix;
    shell.galleries.closeUnpinned();
    this.#mode = { undoPosition: knowledge.steps.next(), tags: new Set() };
    core.changes.hiding.announce(true);
    // A table has the best connected items first then.
    if (views.shown.columns) void diagram.load();
    this.#showBar(true);
  }

  async end(): Promise<void> {
    const { core, diagram, knowledge } = this.#grix;
    await this.#last;
    const mode = this.#mode;
    this.giveUp();
    if (!mode) return;
    // Steps that can't be joined stay separate.
    await knowledge.steps.join(await mode.undoPosition, translate('hide_item')).catch(() => {});
    for (const tag of mode.tags) core.filter.excludeitemtemplates.add(tag);
    core.filter.store();
    void diagram.load({ duration: shortAnimationTime });
    if (mode.tags.size > 0) core.changes.categories.announce('items');
  }

  /** Another knowledge base is opened: the undo steps stay in the one that is left. */
  giveUp(): void {
    if (!this.#mode) return;
    this.#mode = undefined;
    this.#grix.core.changes.hiding.announce(false);
    this.#showBar(false);
  }

  #showBar(on: boolean): void {
    const { container, shell } = this.#grix;
    this.#cover?.remove();
    this.#cover = on ? shell.covers.open({ name: 'hiding-items', hides: ['quickAccess'] }) : undefined;
    container.querySelector('.closetoolbar')?.classList.toggle('invisible', !on);
  }

  /** Hides an item by its tag, or shows it again, after what was clicked before. The diagram is drawn, not loaded. */
  toggle(id: number, redraw = true): Promise<void> {
    const { session } = this.#grix;
    const { stay } = session;
    const toggled = this.#last.then(() => (stay === session.stay ? this.#toggle(id, redraw) : undefined));
    this.#last = toggled.catch(() => {});
    return toggled;
  }

  async #toggle(id: number, redraw: boolean): Promise<void> {
    const { diagram, knowledge, views } = this.#grix;
    const { view } = diagram;
    if (!view.drawn) return;
    const item = view.drawn.getItem(id);
    if (!item) {
      await this.#toggleUnseen(id);
      return;
    }
    let tag = view.drawn.hiddenTagId;
    const hides = !item.tags.includes(tag);
    await this.#store(id, hides);
    // The host may have made the tag just now.
    if (tag < 0) tag = (await knowledge.items.get(id)).tg.find(({ n }) => n === hiddenTag)?.i ?? -1;
    if (hides && tag >= 0) this.#mode?.tags.add(tag);
    // What was on its way meanwhile may show the item as it was.
    await diagram.whenDrawn();
    const shown = view.drawn?.getItem(id);
    if (shown) {
      view.drawn.hiddenTagId = tag;
      shown.tags = [...shown.tags.filter((other) => other !== tag), ...(hides ? [tag] : [])];
    }
    if (redraw) await views.shown.markHidden();
  }

  /** What is not on the screen has its tags with the host only. */
  async #toggleUnseen(id: number): Promise<void> {
    const { items } = this.#grix.knowledge;
    const { r, tg } = await items.get(id);
    if (!r) return;
    const hides = tg.every(({ n }) => n !== hiddenTag);
    await this.#store(id, hides);
    const tag = hides ? (await items.get(id)).tg.find(({ n }) => n === hiddenTag) : undefined;
    if (tag) this.#mode?.tags.add(tag.i);
  }

  /** All other tags stay, also those that another tab has given the item since it was loaded. */
  #store(id: number, hides: boolean): Promise<void> {
    const change = ({ tg }: ItemReply) => {
      const others = tg.filter(({ n }) => n !== hiddenTag).map(({ i }) => i);
      return { itemtags: JSON.stringify(hides ? [...others, hiddenTag] : others) };
    };
    return this.#grix.editing.items.changeItem(id, change, translate('edit_item'), { reload: false });
  }

  /** The same for several items, drawn once. */
  toggleAll(ids: readonly number[]): Promise<void> {
    return withWaitScreen(async () => {
      for (const [index, id] of ids.entries()) await this.toggle(id, index === ids.length - 1);
    });
  }
}

import type { Named } from '../../../protocol';
import {
  defaultAnimationTime,
  htmlToText,
  keepsKeys,
  setOrDeleteField,
  showNotice,
  translate,
  withWaitScreen,
} from '../../core';
import { boardKey, layoutIds, withPlace } from '../../diagram';
import type { Workspace } from '../../workspace';
import { storeDiagramProperties } from '../changeSettings';
import { Whiteboard } from './whiteboard';
import { WhiteboardBar } from './whiteboardBar';
import { findWhiteboard, listWhiteboards, markAsWhiteboard, whiteboardTag } from './whiteboardItem';

type Reply = NonNullable<Workspace['diagram']['view']['reply']>;

interface NewWhiteboard {
  name?: string;
  /** Name of the item's category. */
  category?: string | undefined;
  undoText?: string;
}

/**
 * Whiteboards: items on which others lie as cards, where the user puts them. The knowledge base remembers whether its
 * boards are shown so, and which one was open last.
 */
export class Whiteboards {
  readonly board: Whiteboard;
  readonly #grix: Workspace;
  #bar: WhiteboardBar | undefined;
  #list: readonly Named[] = [];
  #listed = false;
  /** The root if it can be shown as a board, however it is shown now. */
  #root = -1;
  /** Shown before the first board. */
  #before = -1;
  /** What the user chose where the knowledge base may not be changed. */
  #ownChoice: boolean | undefined;
  /** Whoever shows the boards is told when there are others. */
  onList: () => void = () => {};

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.board = new Whiteboard(grix);
    grix.core.changes.knowledgeBase.listen(() => {
      this.#listed = false;
      this.#before = this.#root = -1;
      this.#ownChoice = undefined;
      this.#setList([]);
    });
  }

  /** Builds the bar of the open board, and the hint on an empty one. */
  buildBar(): void {
    this.#bar = new WhiteboardBar(this.#grix);
  }

  /** The first card was made. */
  hideHint(): void {
    this.#bar?.hideHint();
  }

  get list(): readonly Named[] {
    return this.#list;
  }
  get listed(): boolean {
    return this.#listed;
  }
  /** The root item if it is a whiteboard, also while it is shown as a diagram; else -1. */
  get root(): number {
    return this.#root;
  }
  /** The whiteboard on the screen, -1 for none. */
  get open(): number {
    return this.#grix.views.board === this.board ? this.#root : -1;
  }
  /** The whiteboards on the screen, also while they are shown in space or as columns of a table. */
  get shown(): number[] {
    const { views, session } = this.#grix;
    const roots = views.shown.columns?.roots ?? [session.root];
    return roots.filter((id) => this.showsAsBoard(id));
  }
  /** Whether an item is a whiteboard, and shown as one. */
  showsAsBoard(id: number): boolean {
    return this.areShown && (id === this.#root || this.#list.some(({ i }) => i === id));
  }
  /** The root item that was shown before the first board, -1 for none. */
  get before(): number {
    return this.#before;
  }
  /** Whether items that are whiteboards are shown as such. */
  get areShown(): boolean {
    return this.#ownChoice ?? Boolean(this.#grix.session.diagramProperties.wbm);
  }

  /** Decides whether what was loaded is drawn as a board. Nothing is stored by that. */
  adaptTo(reply: Reply): void {
    const { core, diagram, views } = this.#grix;
    const { view } = diagram;
    const whiteboard = findWhiteboard(reply);
    if (whiteboard !== this.#root) view.givenPlaces.clear();
    this.#root = whiteboard;
    if (whiteboard >= 0) this.#takeName(whiteboard, htmlToText(reply.i[0]!.n));
    const isShown = whiteboard >= 0 && this.areShown;
    if (isShown !== (views.board === this.board)) {
      view.layout = isShown ? layoutIds.whiteboard : views.storedSettings.layout;
      core.changes.view.announce();
    }
    this.#bar?.update(reply);
  }

  /** Boards are renamed like any other item. */
  #takeName(whiteboard: number, n: string): void {
    const known = this.#list.find(({ i }) => i === whiteboard);
    if (known && known.n !== n) this.#setList(this.#list.map((own) => (own === known ? { ...own, n } : own)));
  }

  async loadList(): Promise<readonly Named[]> {
    const list = await listWhiteboards(this.#grix);
    this.#listed = true;
    this.#setList(list);
    return list;
  }
  #setList(list: readonly Named[]): void {
    this.#list = list;
    this.onList();
  }

  /** Steps were undone or redone: there may be other boards, and the stored choice counts. */
  async refresh(): Promise<void> {
    this.#ownChoice = undefined;
    if (this.#listed) await this.loadList();
  }

  /** Shows boards as boards or as diagrams from the next load on, without storing it; undefined: as it is stored. */
  choose(shown: boolean | undefined): void {
    this.#ownChoice = shown;
  }

  /**
   * The item to load for a saved view that shows a whiteboard, or none (-1). Such a view leads back from an open board
   * to what was shown before; -1: to no other item.
   */
  async findRootOfView(whiteboard: number): Promise<number> {
    if (whiteboard < 0) return this.open < 0 ? -1 : await this.#takeBefore();
    this.#rememberBefore();
    const isWhiteboard = (await this.loadList()).some(({ i }) => i === whiteboard);
    return isWhiteboard ? whiteboard : -1;
  }

  /** Another layout takes the place of the open board, and is about to be stored; gives the way back. */
  close(): () => void {
    const { options, session } = this.#grix;
    const own = this.#ownChoice;
    const { wbm } = session.diagramProperties;
    if (this.open < 0) return () => {};
    this.#ownChoice = options.editmode ? undefined : false;
    if (options.editmode) delete session.diagramProperties.wbm;
    return () => {
      this.#ownChoice = own;
      setOrDeleteField(session.diagramProperties, 'wbm', wbm ?? null);
    };
  }

  /** Opens a whiteboard; without an id the last one, and the first one is made. */
  async enter(id = -1): Promise<void> {
    const text = translate('enter_whiteboard');
    await withWaitScreen(async () => {
      if (id >= 0 && !(await this.#grix.knowledge.items.get(id)).r) {
        showNotice(translate('item_gone'));
        await this.loadList();
        return;
      }
      this.#ownChoice = undefined;
      const { wb, wbm } = this.#grix.session.diagramProperties;
      if (id >= 0 && id === wb && wbm) return this.#show(id);
      if (!this.#grix.options.editmode) {
        this.#ownChoice = true;
        return this.#show(id);
      }
      const whiteboard = await this.#grix.editing.undo.inOneUndoStep(text, async () => {
        const found = id >= 0 ? id : ((await this.#findLast()) ?? (await this.#make(text)));
        await this.#store({ wb: found, wbm: 1 }, text);
        return found;
      });
      await this.#show(whiteboard);
    });
  }

  async #findLast(): Promise<number | undefined> {
    const { wb = -1 } = this.#grix.session.diagramProperties;
    const list = await this.loadList();
    return (list.find(({ i }) => i === wb) ?? list[0])?.i;
  }

  /** Makes a whiteboard, opens it and gives its id; boards without a name of their own are numbered. */
  async create({
    name,
    category,
    undoText = translate('wb_new_board'),
  }: NewWhiteboard = {}): Promise<number> {
    this.#ownChoice = undefined;
    return withWaitScreen(async () => {
      const whiteboard = await this.#grix.editing.undo.inOneUndoStep(undoText, async () => {
        const { length } = await this.loadList();
        const numbered = translate('whiteboard_item_name') + (length ? ` ${length + 1}` : '');
        const made = await this.#make(undoText, name ?? numbered, category);
        await this.#store({ wb: made, wbm: 1 }, undoText);
        return made;
      });
      await this.#show(whiteboard);
      return whiteboard;
    });
  }

  async #make(
    undoText: string,
    name = translate('whiteboard_item_name'),
    category?: string,
  ): Promise<number> {
    const item = { name, tags: [whiteboardTag], ...(category && { category: { id: -1, name: category } }) };
    return (await this.#grix.knowledge.items.create(item, undoText)).itemId;
  }

  #store(settings: { wb?: number | null; wbm: number | null }, undoText: string): Promise<void> {
    return storeDiagramProperties(this.#grix, settings, undoText);
  }

  async #show(whiteboard: number): Promise<void> {
    const { diagram } = this.#grix;
    this.#rememberBefore();
    await this.loadList();
    await diagram.load({ root: whiteboard, duration: defaultAnimationTime, scroll: true, force: true });
    // Keys make the first card, also when the board was chosen by key in a panel.
    if (diagram.view.reply?.i.length === 1 && !keepsKeys()) diagram.focus();
  }

  #rememberBefore(): void {
    if (this.#root < 0) this.#before = this.#grix.session.root;
  }
  /** What was shown before the first board, unless it is gone. */
  async #takeBefore(): Promise<number> {
    const id = this.#before;
    if (id < 0) return -1;
    const { r } = await this.#grix.knowledge.items.get(id);
    this.#before = -1;
    return r ? id : -1;
  }

  /** Opens the dialog of the open board's item, which has no card to click on. */
  async rename(): Promise<void> {
    const { page } = this.#grix.diagram;
    const [x, y] = [page.scrollLeft + page.clientWidth / 2, page.scrollTop + page.clientHeight / 2];
    if (this.open >= 0) await this.#grix.editing.items.editItem(this.open, x, y);
  }

  /** Shows the board's item as a diagram again, or goes back to what was shown before the first board. */
  async leave(back = false): Promise<void> {
    const { diagram, options, session } = this.#grix;
    await withWaitScreen(async () => {
      if (options.editmode && session.diagramProperties.wbm)
        await this.#store({ wbm: null }, translate('leave_whiteboard'));
      this.#ownChoice = options.editmode ? undefined : false;
      const before = back ? await this.#takeBefore() : -1;
      const root = before >= 0 ? before : session.root;
      await diagram.load({ root, duration: defaultAnimationTime, scroll: true, force: true });
    });
  }

  /** Makes an ordinary item of the open board. Its cards keep their relations, and their places for another time. */
  async dissolve(): Promise<void> {
    const { diagram, editing } = this.#grix;
    const whiteboard = this.open;
    if (whiteboard < 0) return;
    const text = translate('wb_dissolve_board');
    await withWaitScreen(async () => {
      await editing.undo.inOneUndoStep(text, async () => {
        await markAsWhiteboard(this.#grix, whiteboard, false, text);
        await this.#store({ wb: null, wbm: null }, text);
      });
      await this.loadList();
      await diagram.load({ root: whiteboard, duration: defaultAnimationTime, scroll: true, force: true });
    });
  }

  /** Makes a board of the present diagram; everything stays where it stands. */
  async convert(undoText = translate('wb_convert_to_board')): Promise<void> {
    const { diagram, editing } = this.#grix;
    const { reply } = diagram.view;
    const root = reply?.i[0];
    if (!reply || !root || this.#root >= 0) return;
    const changes = new Map<number, string>();
    for (const { i, flatX, flatY, properties: own } of reply.i.slice(1)) {
      const place = { x: flatX! - root.flatX!, y: flatY! - root.flatY! };
      if (!Number.isFinite(place.x) || !Number.isFinite(place.y)) continue;
      editing.items.queueItemProperty(changes, i, boardKey, withPlace(own, root.i, place));
    }
    await withWaitScreen(async () => {
      await editing.undo.inOneUndoStep(undoText, async () => {
        const options = { reload: false };
        if (changes.size) await editing.items.updateItemsProperties(changes, -1, undoText, options);
        await markAsWhiteboard(this.#grix, root.i, true, undoText);
        await this.#store({ wb: root.i, wbm: 1 }, undoText);
      });
      this.#before = -1;
      await this.loadList();
      await diagram.load({ duration: defaultAnimationTime, force: true });
    });
  }
}

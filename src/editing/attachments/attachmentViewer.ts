/*
 * Loads the attachments of one item or relation, shows them as a strip of tabs inside a
 * `DocumentView`, and hands the chosen one to a `RecordStage`. `open` has to succeed before
 * `refresh` is used, because it creates the stage; `Documents` keeps a viewer only after that. The
 * order of the attachments is read from the tabs in the DOM, and the chosen tab is the one with
 * the class `active`; no field repeats either. Sorting and removing are stored in the knowledge
 * base and then set `changed` on the view, which loads the diagram again once it has closed.
 */
import type { AttachmentRecord } from '../../../protocol';
import { htmlToText, listen, makeElement, translate, withWaitScreen } from '../../core';
import { makeClickable, moveFocusWithArrows, Toolbar } from '../../widgets';
import type { Workspace } from '../../workspace';
import { getAttachmentIcon } from './attachmentIcon';
import type { DocumentView } from './documentView';
import { openRecordOutside, RecordStage } from './shownRecord';
import { TabDrag } from './tabDrag';

/** A tab keeps this distance from the edges of the strip. */
const margin = 8;
/** Pixels of a line, for wheels that count lines. */
const lineHeight = 30;

/** What the viewer is open for. */
interface Owner {
  /**
   * Id of an item or, when `isRelation` is set, of a relation.
   */
  id: number;
  isRelation: boolean;
}

/** The files attached to one item or relation: a row of tabs above the one that is shown. */
export class AttachmentViewer {
  readonly #grix: Workspace;
  readonly #view: DocumentView;
  readonly #strip = document.createElement('div');
  readonly #tools = document.createElement('div');
  /**
   * Leads from a tab to its record. Moving a tab leaves the order in here as it was loaded, so the
   * order to store is read from the strip instead.
   */
  readonly #tabs = new Map<HTMLElement, AttachmentRecord>();
  readonly #owner: Owner;
  /**
   * Unset until `open` has found an attachment, in spite of the `!`.
   */
  #stage!: RecordStage;
  /**
   * Made together with the tools when editing is first on, so its presence also tells that the
   * toolbar exists.
   */
  #drag: TabDrag | undefined;

  constructor(grix: Workspace, view: DocumentView, owner: Owner) {
    this.#grix = grix;
    this.#view = view;
    this.#owner = owner;
  }

  /** Shows the attachments, beginning with that of a record. False: there are none, and nothing opens. */
  async open(recordId: number): Promise<boolean> {
    // Loaded before the view is touched: when there are none, what the view shows at the moment
    // stays.
    const attachments = await this.#load();
    const first = attachments.find(({ r }) => r === recordId) ?? attachments[0];
    if (!first) return false;
    const header = document.createElement('div');
    header.className = 'tvl-docheader tvl-docheader-tabs';
    this.#tools.className = 'tvl-attachments-toolbar';
    this.#strip.className = 'tvl-attachment-tabs';
    this.#strip.role = 'tablist';
    header.append(this.#strip, this.#tools, this.#view.closeButton());
    const content = this.#view.replace(header, translate('attachments'));
    this.#view.changed = false;
    this.#stage = new RecordStage(this.#grix, content, (direction) => this.#showNeighbourPicture(direction));
    this.#bindStrip();
    this.setEditable(this.#grix.diagram.view.editMode);
    this.#fill(attachments, first);
    this.#view.slideIn();
    // `#fill` ran while the frame was outside the document, where `#reveal` returns at once.
    // `slideIn` has attached it by now, so the tab can be measured.
    this.#reveal(this.#active);
    return true;
  }

  /** Attachments can be sorted and removed while the diagram is edited. */
  setEditable(on: boolean): void {
    // The tools are built once, on the first switch to editing; later switches just enable the
    // drag and toggle `hidden`.
    if (on && !this.#drag) this.#addTools();
    if (this.#drag) this.#drag.enabled = on;
    this.#tools.hidden = !on;
  }

  /** Shows what is attached now, after a step was undone. */
  async refresh(): Promise<void> {
    const attachments = await this.#load();
    const shown = this.#stage.id;
    // The record on the stage stays chosen if it is still attached; otherwise the first one takes
    // over, and an empty list clears the stage.
    const first = attachments.find(({ r }) => r === shown) ?? attachments[0];
    this.#fill(attachments, first);
  }

  async #load(): Promise<AttachmentRecord[]> {
    const { attachments } = this.#grix.knowledge;
    return withWaitScreen(() => attachments.of(this.#owner));
  }

  #fill(attachments: AttachmentRecord[], first: AttachmentRecord | undefined): void {
    this.#tabs.clear();
    const tabs = attachments.map((attachment) => this.#makeTab(attachment));
    this.#strip.replaceChildren(...tabs);
    // Without a `first` the index is -1, which gives no tab.
    const tab = tabs[first ? attachments.indexOf(first) : -1];
    if (!tab) this.#stage.clear();
    else if (first!.r === this.#stage.id) this.#mark(tab);
    else this.#show(tab);
  }

  #makeTab(attachment: AttachmentRecord): HTMLElement {
    const tab = document.createElement('a');
    tab.className = 'tvl-attachment-tab';
    tab.dataset.attachmentid = String(attachment.a);
    tab.dataset.recordid = String(attachment.r);
    const picture = document.createElement('span');
    picture.className = 'tabbarimg';
    const icon = document.createElement('img');
    icon.alt = '';
    icon.draggable = false;
    picture.append(icon);
    // The tab is usable at once; its picture follows when the address is known.
    void getAttachmentIcon(attachment).then((address) => {
      icon.src = address;
    });
    const name = makeElement('tabbartext', htmlToText(attachment.n).trim(), 'span');
    tab.title = [name.textContent, attachment.d].filter(Boolean).join('\n');
    tab.append(picture, name);
    makeClickable(tab, () => {
      // Before editing was first on there is no drag, and a press counts as a click. After that
      // `isClick` decides, so that dragging a tab need not show it.
      if (this.#drag?.isClick ?? true) this.#show(tab);
    });
    tab.role = 'tab';
    this.#tabs.set(tab, attachment);
    return tab;
  }

  get #active(): HTMLElement | null {
    return this.#strip.querySelector<HTMLElement>('.active');
  }

  #show(tab: HTMLElement): void {
    // The tab must be in `#tabs`, or this throws.
    const { r, f, t, n } = this.#tabs.get(tab)!;
    this.#mark(tab);
    void this.#stage.show({ id: r, kind: f, type: t, name: htmlToText(n).trim() });
  }

  #mark(tab: HTMLElement): void {
    for (const other of this.#tabs.keys()) {
      other.classList.toggle('active', other === tab);
      other.ariaSelected = String(other === tab);
    }
    this.#reveal(tab);
  }

  #reveal(tab: HTMLElement | null): void {
    if (!tab?.isConnected) return;
    const strip = this.#strip.getBoundingClientRect();
    const { left, right } = tab.getBoundingClientRect();
    // With the strip from 100 to 500, a tab starting at 90 scrolls it by 90 - 100 - 8 = -18 and
    // then starts at 108; one ending at 520 scrolls it by 28 and then ends at 492. The left edge
    // is tested first, so a tab too wide for the strip shows its beginning.
    if (left - strip.left < margin) this.#strip.scrollLeft += left - strip.left - margin;
    else if (right > strip.right - margin) this.#strip.scrollLeft += right - strip.right + margin;
  }

  /** A swipe over a picture leads to the next picture on that side; false when there is none. */
  #showNeighbourPicture(direction: 1 | -1): boolean {
    const active = this.#active;
    // Tabs of another kind than 'f' are passed over: in a row f, x, f with the first active,
    // direction 1 shows the third.
    for (let tab = neighbour(active, direction); tab; tab = neighbour(tab, direction)) {
      if (this.#tabs.get(tab)?.f !== 'f') continue;
      this.#show(tab);
      return true;
    }
    return false;
  }

  #bindStrip(): void {
    const strip = this.#strip;
    moveFocusWithArrows(strip);
    listen(strip, 'wheel.documentView', ({ deltaX, deltaY, deltaMode }) => {
      const overflows = strip.scrollWidth > strip.clientWidth;
      // A mostly sideways turn is left alone, as is a strip without overflow.
      if (!overflows || Math.abs(deltaY) <= Math.abs(deltaX)) return undefined;
      // A turn of 3 lines moves the strip by 90 pixels; other deltas are added as they are.
      strip.scrollLeft += deltaY * (deltaMode === WheelEvent.DOM_DELTA_LINE ? lineHeight : 1);
      return false;
    });
  }

  #addTools(): void {
    const bar = new Toolbar(document.createElement('div'));
    this.#tools.append(bar.element);
    const add = (id: string, text: string, icon: number, run: () => unknown) =>
      bar.addtoolbarbutton(
        id,
        '',
        translate(text),
        icon,
        icon + 1,
        false,
        false,
        -1,
        false,
        () => void run(),
      );
    add('id-move-left', 'move_attachment_left_btn', 4, () => this.#move(-1));
    add('id-move-right', 'move_attachment_right_btn', 6, () => this.#move(1));
    add('id-delete-attachment', 'delete_attachment_btn', 69, () => this.#deleteActive());
    add('id-open-attachment', 'open_attachment_btn', 402, () => {
      if (this.#active) void openRecordOutside(this.#grix, this.#stage.id);
    });
    this.#drag = new TabDrag(this.#strip, () => void this.#storeOrder());
  }

  async #move(direction: 1 | -1): Promise<void> {
    const active = this.#active;
    const other = neighbour(active, direction);
    if (!active || !other) return;
    // Inserting a tab that is already in the strip moves it. This must precede `#storeOrder`,
    // which reads the order from the strip.
    if (direction < 0) other.before(active);
    else other.after(active);
    this.#reveal(active);
    await this.#storeOrder();
  }

  async #storeOrder(): Promise<void> {
    // Sorting goes by the id of the attachment, `a`, not by that of its record, `r`.
    const sortedids = [...this.#strip.children].map((tab) => this.#tabs.get(tab as HTMLElement)!.a);
    const { attachments } = this.#grix.knowledge;
    await withWaitScreen(() => attachments.sort(sortedids, translate('attachment_sequence')));
    this.#view.changed = true;
  }

  async #deleteActive(): Promise<void> {
    const tab = this.#active;
    if (!tab) return;
    const { a: id } = this.#tabs.get(tab)!;
    const { attachments } = this.#grix.knowledge;
    await withWaitScreen(() => attachments.detach(id, translate('delete_attachment')));
    this.#view.changed = true;
    // Read before the tab is removed, since it has no siblings afterwards. The right neighbour is
    // preferred; when the last tab goes, the left one is shown.
    const next = neighbour(tab, 1) ?? neighbour(tab, -1);
    this.#tabs.delete(tab);
    tab.remove();
    if (next) this.#show(next);
    else this.#stage.clear();
  }
}

/**
 * Without a tab the result is undefined rather than null, so test it for truth and don't compare
 * it with null.
 */
const neighbour = (tab: Element | null, direction: 1 | -1): HTMLElement | null =>
  (direction > 0 ? tab?.nextElementSibling : tab?.previousElementSibling) as HTMLElement | null;

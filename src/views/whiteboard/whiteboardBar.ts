/*
 * Shows a toolbar for the root item when it is open as a whiteboard or could be opened as one, and
 * a hint while an open board has no cards. Changes of edit mode, loaded data or view lead to a
 * full update, which works out buttons, label and hint anew. A change of the covers only decides
 * again whether the bar is visible, from the result that the last update left behind.
 */
import { htmlToText, translate } from '../../core';
import { createEditOverlay, Toolbar } from '../../widgets';
import type { Workspace } from '../../workspace';
import './whiteboardBar.css';

type Reply = NonNullable<Workspace['diagram']['view']['reply']>;

/** The bar with the name of the open whiteboard, and the hint on one without cards. */
export class WhiteboardBar {
  readonly #grix: Workspace;
  readonly #element = document.createElement('div');
  readonly #label = document.createElement('span');
  readonly #hint = document.createElement('div');
  readonly #bar: Toolbar;
  /**
   * Kept from the last update, so that a change of the covers can place the bar without working
   * out the board's state again.
   */
  #isOffered = false;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.#element.className = 'whiteboardtoolbar tvl-foot-bar tvl-modern-toolbar invisible';
    grix.container.querySelector('.grixpage')!.before(this.#element);
    this.#bar = new Toolbar(this.#element);
    this.#label.className = 'whiteboardtoolbarlabel';
    this.#label.textContent = translate('wb_toolbar_label');
    this.#bar.addemptycell().append(this.#label);
    this.#element.prepend(createEditOverlay());
    this.#addButtons();
    this.#addHint();
    const { editMode, loaded, view } = grix.core.changes;
    // The arrow function drops what the event passes on, so that update falls back to the reply of
    // the view.
    for (const change of [editMode, loaded, view]) change.listen(() => this.update());
    grix.shell.covers.changed.listen(() => this.#place());
  }

  #addButtons(): void {
    const { editing, views } = this.#grix;
    const { whiteboards } = views;
    const add = (id: string, text: string, icon: number, right: boolean, run: () => Promise<unknown>) =>
      this.#bar.addtoolbarbutton(
        id,
        '',
        translate(text),
        icon,
        icon,
        false,
        right,
        -1,
        false,
        () => void run(),
      );
    add('id-whiteboard-rename', 'wb_rename_board', 33, false, () => whiteboards.rename());
    add('id-whiteboard-new-card', 'wb_new_card', 51, false, () =>
      editing.creation.createItem({ parent: whiteboards.open }),
    );
    add('id-whiteboard-back', 'wb_back_to_diagram', 4, false, () => whiteboards.leave(true));
    add('id-whiteboard-leave', 'leave_whiteboard', 80, true, () => whiteboards.leave());
    // This button shows only while no board is open, when the open id is -1; so the root is
    // passed.
    add('id-whiteboard-enter', 'wb_show_as_board', 396, true, () => whiteboards.enter(whiteboards.root));
    this.#bar.setlast();
  }

  #addHint(): void {
    this.#hint.className = 'tvl_whiteboardhint invisible';
    this.#hint.textContent = translate('wb_empty_hint');
    this.#grix.diagram.page.after(this.#hint);
  }

  #place(): void {
    const isHidden = !this.#isOffered || this.#grix.shell.covers.hides('whiteboardBar');
    this.#element.classList.toggle('invisible', isHidden);
  }

  /** A card is there, and will be drawn at once. */
  hideHint(): void {
    this.#hint.classList.add('invisible');
  }

  update(reply: Reply | undefined = this.#grix.diagram.view.reply): void {
    const { diagram, options, views } = this.#grix;
    const { whiteboards, shown } = views;
    const { editMode } = diagram.view;
    const isOpen = whiteboards.open >= 0 && shown.traits.flat;
    // Excludes isOpen, so the buttons for leaving and entering never show together. With root 12
    // shown flat as a diagram in edit mode, open is -1 and only the enter button appears.
    const canOpen = !isOpen && options.editmode && editMode && whiteboards.root >= 0 && shown.traits.flat;
    this.#isOffered = isOpen || canOpen;
    this.#place();
    this.#bar
      .showbtn('id-whiteboard-rename', isOpen && editMode)
      .showbtn('id-whiteboard-new-card', isOpen && editMode)
      .showbtn('id-whiteboard-back', isOpen && whiteboards.before >= 0)
      .showbtn('id-whiteboard-leave', isOpen)
      .showbtn('id-whiteboard-enter', canOpen);
    // The first item is the board itself. A reply with one item therefore means no cards, and the
    // hint appears if the board is open in edit mode.
    const [whiteboard, ...cards] = reply?.i ?? [];
    this.#label.textContent = htmlToText(whiteboard?.n ?? '').trim() || translate('wb_toolbar_label');
    this.#hint.classList.toggle('invisible', !isOpen || !editMode || cards.length > 0);
  }
}

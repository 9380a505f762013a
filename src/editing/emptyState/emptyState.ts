import { translate } from '../../core';
import type { Workspace } from '../../workspace';
import { isDialogOpen } from '../dialogFrame';

const COLLAPSED = 'tvl_emptystate_container_collapsed';
const ONE_BUTTON = 'tvl_emptystate_container_singlebutton';

/**
 * The panel over a knowledge base without items, and the ways from it to the first one and to the guided tours. Once
 * closed it stays small until there are items. An empty whiteboard offers its tour alone.
 */
export class EmptyState {
  readonly #grix: Workspace;
  #collapsed = false;

  constructor(grix: Workspace) {
    this.#grix = grix;
    // The way to a first item is open only while editing.
    grix.core.changes.editMode.listen((on) => {
      if (!this.isDue) return;
      if (on) this.show();
      else this.hide();
    });
  }

  get #panel(): HTMLElement | null {
    return this.#grix.element.querySelector('.tvl_emptystate_container');
  }

  /** Nothing is there but perhaps the whiteboard itself. */
  get isDue(): boolean {
    const { view } = this.#grix.diagram;
    const count = view.reply?.i.length;
    return count === 0 || (count === 1 && view.rootIsGround());
  }

  /** @param uncover closes the panels over it; those that were opened while the page began to load stay */
  show(uncover = true): void {
    const { diagram, notes, session, shell } = this.#grix;
    const panel = this.#panel;
    // A tour leads on by itself.
    if (!panel || session.presenting.tour) return;
    const isBoard = diagram.view.rootIsGround();
    const introduction = panel.querySelector('.tvl_startintrobtn .tvl_btn_text')!;
    introduction.textContent = translate(isBoard ? 'welcome_whiteboard_intro' : 'start_introduction');
    panel.classList.toggle(ONE_BUTTON, isBoard);
    panel.classList.toggle(COLLAPSED, this.#collapsed);
    if (panel.style.display !== 'none') return;
    panel.style.removeProperty('display');
    if (uncover && !notes.pane?.isHeld) shell.galleries.closeAll();
  }

  /** @param forget there are items, or another knowledge base: the next empty one shows the whole panel */
  hide(forget = false): void {
    if (forget) this.#collapsed = false;
    const panel = this.#panel;
    if (panel) panel.style.display = 'none';
  }

  collapse(): boolean {
    const panel = this.#panel;
    if (!panel || panel.style.display === 'none' || this.#collapsed) return false;
    this.#collapsed = true;
    panel.classList.add(COLLAPSED);
    return true;
  }

  async startFirstItem(): Promise<void> {
    const { diagram, editing, session } = this.#grix;
    if (isDialogOpen(this.#grix)) return;
    this.hide(false);
    await editing.creation.createItem({ parent: diagram.view.rootIsGround() ? session.root : -1 });
  }
}

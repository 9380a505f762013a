import type { Grix } from '../component';
import { defaultAnimationTime, translate } from '../core';
import { display } from '../diagram';
import { keepOrReload } from './diagramProperty';

/** Switches between display modes and between layouts. */
export class ViewSwitching {
  readonly #grix: Grix;
  /** Roots of the table's columns when it was left. */
  #columns: number[] = [];

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  async setDisplayMode(mode: number, undoText: string): Promise<void> {
    const { core, diagram, notes, shell } = this.#grix;
    const { session } = core;
    if (diagram.view.displayMode === display.table) this.#leaveTable();
    shell.applyDisplayMode(mode);
    if (mode === display.table) {
      const unmoved = this.#columns[0] === session.root;
      session.setRoot(core.takeNextTableViewRoot(unmoved ? this.#columns : [session.root]));
    }
    await keepOrReload(this.#grix, 'tv', mode, undoText, { scroll: true, force: true });
    if (mode === display.table && notes.pane?.visible) await diagram.loadTextNote(session.root);
  }

  #leaveTable(): void {
    const { session } = this.#grix.core;
    this.#columns = this.#grix.views.getTableColumnRoots?.() ?? [];
    session.setRoot(this.#columns[0] ?? session.root);
  }

  setLayout(layout: number): Promise<void> {
    const { diagram } = this.#grix;
    const before = diagram.view.layout;
    diagram.view.layout = layout;
    diagram.forgetPlaces();
    const reload = { duration: defaultAnimationTime, scroll: true, force: true };
    return keepOrReload(this.#grix, 'dl', layout, translate('layout'), reload, () => {
      diagram.view.layout = before;
    });
  }
}

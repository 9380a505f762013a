import type { Grix } from '../component';
import { defaultAnimationTime, translate } from '../core';
import type { ShownView } from '../diagram';
import { keepOrReload } from './diagramProperty';

/** The views there are, and the one that has the screen. */
export class ViewSwitching {
  readonly #grix: Grix;
  readonly #views: ShownView[] = [];
  /** Roots of the table's columns when it was left. */
  #columns: number[] = [];

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  add(view: ShownView): void {
    this.#views.push(view);
  }

  /** Until the settings of the first knowledge base are read it is the diagram. */
  get shown(): ShownView {
    return this.#find(this.#grix.diagram.view.displayMode) ?? this.#views[0];
  }
  #find(mode: number): ShownView | undefined {
    return this.#views.find(({ traits }) => traits.displayMode === mode);
  }

  /** Gives the screen to another view; one that isn't there opens as a diagram. The caller loads then. */
  apply(mode: number): void {
    const { core, diagram } = this.#grix;
    const before = this.shown;
    const next = this.#find(mode) ?? this.#views[0];
    before.leave();
    diagram.view.displayMode = next.traits.displayMode;
    if (next === before) return;
    next.enter();
    core.changes.view.announce();
  }

  async setDisplayMode(mode: number, undoText: string): Promise<void> {
    const { core, diagram, notes } = this.#grix;
    const { session } = core;
    if (this.shown.traits.columns) this.#leaveColumns();
    this.apply(mode);
    const { columns } = this.shown.traits;
    if (columns) {
      const unmoved = this.#columns[0] === session.root;
      session.setRoot(core.takeNextTableViewRoot(unmoved ? this.#columns : [session.root]));
    }
    await keepOrReload(this.#grix, 'tv', mode, undoText, { scroll: true, force: true });
    if (columns && notes.pane.visible) await diagram.notes.loadTextNote(session.root);
  }

  #leaveColumns(): void {
    const { session } = this.#grix.core;
    this.#columns = this.#grix.views.getTableColumnRoots?.() ?? [];
    session.setRoot(this.#columns[0] ?? session.root);
  }

  setLayout(layout: number): Promise<void> {
    const { core, diagram, views } = this.#grix;
    const before = diagram.view.layout;
    const reopen = views.whiteboards.close();
    const show = (shown: number) => {
      diagram.view.layout = shown;
      core.changes.view.announce();
    };
    show(layout);
    const reload = { duration: defaultAnimationTime, scroll: true, force: true };
    return keepOrReload(this.#grix, 'dl', layout, translate('layout'), reload, () => {
      reopen();
      show(before);
    });
  }
}

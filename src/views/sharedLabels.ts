import type { LabelToggles } from '../../protocol';
import { translate } from '../core';
import type { LabelSwitches } from '../diagram';
import type { Workspace } from '../workspace';

const keys: Record<keyof LabelSwitches, keyof LabelToggles> = {
  categories: 'c',
  noteTag: 'n',
  descriptionTag: 'd',
  moreRelationCount: 'm',
  hiddenRelationCount: 'h',
  itemShift: 's',
};
const names = Object.keys(keys) as (keyof LabelSwitches)[];

/**
 * What labels carry is a matter of this browser, until somebody wants all who share the knowledge base to see the same:
 * then it is stored there, and comes with every load.
 */
export class SharedLabels {
  readonly #grix: Workspace;
  #isOn = false;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** The diagram is drawn again where others have chosen something else. */
  async share(on: boolean): Promise<void> {
    const isNew = on && !this.#isOn;
    this.#isOn = on;
    if (isNew && this.apply()) await this.#grix.diagram.refresh();
  }

  async save(): Promise<void> {
    const { core, diagram, options, views } = this.#grix;
    if (!this.#isOn || !options.editmode) return;
    const { labels } = diagram.view;
    const lbl = Object.fromEntries(names.map((name) => [keys[name], Number(labels[name])]));
    await views.storeDiagramProperties({ lbl }, translate('labels'));
    core.changes.stored.announce();
  }

  /** Takes over what is stored; true when that was something else. */
  apply(): boolean {
    const { core, diagram, session } = this.#grix;
    const { lbl } = session.diagramProperties;
    if (!this.#isOn || typeof lbl !== 'object' || !lbl) return false;
    const { labels } = diagram.view;
    const stored = lbl as LabelToggles;
    const isOther = (name: keyof LabelSwitches) =>
      stored[keys[name]] !== undefined && labels[name] !== (Number(stored[keys[name]]) === 1);
    const others = names.filter(isOther);
    for (const name of others) labels[name] = !labels[name];
    if (!others.length) return false;
    diagram.drawing.applyLabelChipSwitches();
    core.changes.labels.announce();
    return true;
  }
}

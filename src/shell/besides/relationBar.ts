/*
 * Fills the toolbar that already stands in the workspace and opens it beside one relation. The
 * buttons are made once; `show` stores the relation, and the offers, the clicks and the `relation`
 * getter all read that one field. Then the buttons are shown or hidden, the bar is placed, and
 * last of all presses are let through where it covers neighbours.
 */
import { itemRights, listen, translate } from '../../core';
import type { DiagramRelation } from '../../diagram';
import type { RelationFormatButtons } from '../../editing';
import { namedIconSvg, Toolbar, tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { Target } from '../commands/command';
import { deleteRelation, editRelation } from '../commands/relationCommands';
import type { Besides } from './besides';
import { placeBeside, type Surroundings, showButton } from './placement';
import { letPressesThroughBar } from './pressesThrough';

const commands = [editRelation, deleteRelation];

const marks = '.relationselector, .relationtoolbar';

/** The dark bar beside a relation, with what can be done with it. */
export class RelationBar {
  readonly #grix: Workspace;
  readonly #element: HTMLElement;
  readonly #formats: RelationFormatButtons;
  /**
   * Until the first `show` the id -1 fails the test `relation >= 0` of both commands.
   */
  #relation: Pick<DiagramRelation, 'id' | 'rights'> = { id: -1, rights: 0 };

  constructor(grix: Workspace, besides: Besides) {
    this.#grix = grix;
    const { diagram } = grix;
    // The bar has to be a direct child of the workspace's element by now: the `!` checks nothing
    // at run time.
    this.#element = grix.element.querySelector<HTMLElement>(':scope > .relationtoolbar')!;
    const bar = new Toolbar(this.#element);
    for (const command of commands) {
      const svg = namedIconSvg(command.symbol);
      bar.addtoolbarbutton(command.id, '', translate(command.hint), svg, svg, false, false, -1, false, () => {
        // The target is read at the click, not when the button is made, so one button serves
        // whichever relation was shown last.
        void command.run(grix, this.#target);
      });
    }
    this.#formats = grix.editing.addRelationFormatButtons(bar);
    listen(this.#element, 'mouseenter.contextToolbar', () => {
      besides.cancelHide();
      tvltooltip.close(null, marks);
      this.#element.style.display = 'block';
      const spot = diagram.surface.querySelector<HTMLElement>('.relationselector');
      if (spot && grix.views.shown.traits.flat) spot.style.display = 'block';
    });
  }

  get element(): HTMLElement {
    return this.#element;
  }
  get isOpen(): boolean {
    return this.#element.checkVisibility();
  }
  /** The relation that it is, or was last, open for; -1 for none. */
  get relation(): number {
    return this.#relation.id;
  }

  /** Opens it for a relation; undefined when nothing may be done with it. Tells whether it hangs below. */
  show(relation: DiagramRelation, around: Surroundings): boolean | undefined {
    const { delete: remove, edit, format } = itemRights;
    if (!relation.hasRight(remove | edit | format)) return undefined;
    // Stored after the test for rights, so that a refusal keeps the earlier relation, and before
    // the offers below, which read it through `#target`.
    this.#relation = relation;
    this.#grix.shell.besides.cancelHide();
    for (const command of commands) {
      this.showButton(`.${command.id}`, command.isOffered(this.#grix, this.#target));
    }
    this.#formats.update(relation);
    const below = placeBeside(this.#grix, this.#element, around);
    // This comes last because it measures the buttons, which must have their final place and be
    // shown or hidden already.
    letPressesThroughBar(this.#grix, this.#element, around);
    return below;
  }

  get #target(): Target {
    const { id: relation, rights: relationRights } = this.#relation;
    return { item: -1, items: [], rights: 0, relation, relationRights };
  }

  showButton(selector: string, shown: boolean): void {
    showButton(this.#element, selector, shown);
  }
}

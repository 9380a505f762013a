import type { Grix } from '../../component';
import { itemRights, listen, translate } from '../../core';
import type { DiagramRelation } from '../../diagram';
import { namedIconSvg, Toolbar, tvltooltip } from '../../widgets';
import type { Besides } from './besides';
import { placeBeside, type Surroundings, showButton } from './placement';

const marks = '.relationselector, .relationtoolbar';

/** The dark bar beside a relation, with what can be done with it. */
export class RelationBar {
  readonly #grix: Grix;
  readonly #element: HTMLElement;
  #relation = -1;

  constructor(grix: Grix, besides: Besides) {
    this.#grix = grix;
    const { diagram, editing } = grix;
    this.#element = grix.element.querySelector<HTMLElement>(':scope > .relationtoolbar')!;
    const bar = new Toolbar(this.#element);
    const add = (id: string, key: string, icon: string, run: () => unknown) => {
      const svg = namedIconSvg(icon);
      bar.addtoolbarbutton(id, '', translate(key), svg, svg, false, false, -1, false, () => {
        void run();
      });
    };
    const { relations } = editing;
    add('id-edit-relation', 'edit_relation_btn', 'edit', () => relations.showRelationDialog(this.relation));
    add('id-delete-relation', 'delete_relation_btn', 'trash', () => relations.deleteRelation(this.relation));
    editing.addRelationFormatButtons(bar);
    listen(this.#element, 'mouseenter.contextToolbar', () => {
      besides.cancelHide();
      tvltooltip.close(null, marks);
      const spot = diagram.surface.querySelector<HTMLElement>('.relationselector')!;
      spot.style.display = this.#element.style.display = 'block';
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
    return this.#relation;
  }

  /** Opens it for a relation; undefined when nothing may be done with it. Tells whether it hangs below. */
  show(relation: DiagramRelation, around: Surroundings): boolean | undefined {
    const { delete: remove, edit, format } = itemRights;
    if (!relation.hasRight(remove | edit | format)) return undefined;
    this.#relation = relation.id;
    this.showButton('.id-edit-relation', relation.hasRight(edit));
    this.showButton('.id-delete-relation', relation.hasRight(remove));
    this.#grix.editing.relationFormatButtons?.update(relation);
    return placeBeside(this.#grix, this.#element, around);
  }

  showButton(selector: string, shown: boolean): void {
    showButton(this.#element, selector, shown);
  }
}

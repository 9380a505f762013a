/*
 * Marks the relation under the pointer, lays a clickable spot over its nearest point and opens a
 * bar and a card there. Showing a relation clears the former mark and tooltip, ties the spot to
 * the new relation, then opens the bar before the card, because the card depends on where the bar
 * went. The id and end coordinates kept with the spot let a later reset decide whether the open
 * tooltip still fits the new picture.
 */
import { callDesktop, listen, nativeHost, type Point, toCssRgba, unlisten } from '../../../core';
import { tvltooltip } from '../../../widgets';
import type { Workspace } from '../../../workspace';
import { drawRelationSeam } from '../../drawing/spotlight';
import type { DiagramRelation } from '../../model/diagramRelation';
import { accentColor } from '../../model/pageColor';
import type { Gestures } from '../gestures';
import { neighboursOf } from '../neighbours';
import { dragThreshold, isFullyVisible } from '../pointerPlace';
import { isPair } from '../selectionFrameInput';

const spotSize = 40;

/** The mark on a relation under the pointer, and the spot on it that takes its clicks. */
export class RelationHover {
  readonly #grix: Workspace;
  readonly #gestures: Gestures;
  #spot!: HTMLElement;
  #marked = false;
  /** Where the items stood that the relation with the spot joins. */
  #ends = '';

  constructor(grix: Workspace, gestures: Gestures) {
    this.#grix = grix;
    this.#gestures = gestures;
  }

  /**
   * Has to run before show or reset, which both use the spot without checking for it.
   */
  bind(): void {
    this.#spot = this.#grix.element.querySelector<HTMLElement>('.relationselector')!;
  }

  get isOpen(): boolean {
    return tvltooltip.isvisible() && this.#grix.shell.besides.relationBar.isOpen;
  }

  /**
   * RelationDrag draws its line on the same layer, so that is cleared only when a mark from here
   * is on it.
   */
  unmark(): void {
    if (this.#marked) this.#grix.diagram.drawing.layers.clearMarks();
    this.#marked = false;
  }

  /** Another picture comes. Whoever changes a relation from its bar goes on with it, as long as it is where it was. */
  reset(): void {
    this.unmark();
    if (this.#spot.style.display === 'none') return;
    const { diagram, shell } = this.#grix;
    const relation = diagram.view.drawn?.getRelation(Number(this.#spot.dataset.rid));
    // A relation that is missing, has moved or is disappearing gives another string than the one
    // kept by #bind, and the tooltip closes even with the bar open.
    const isThere = relation && endsOf(relation) === this.#ends;
    if (!isThere || !shell.besides.relationBar.isOpen) tvltooltip.close();
  }

  show(relation: DiagramRelation, pointer: Point, clicked: boolean): void {
    const nearest = relation.getNearestPoint(pointer);
    // Leaving before anything is touched keeps the former mark, spot and card as they are.
    if (!nearest || this.#gestures.busy) return;
    const { diagram, shell, views } = this.#grix;
    const { view } = diagram;
    const selected = diagram.selection.relation === relation.id;
    this.unmark();
    // A selected relation stands out already.
    if (!selected) this.#mark(relation);

    tvltooltip.close();
    this.#bind(relation);
    const { x, y } = nearest;
    // Centres the spot on the point: x = 100 gives left = 80.
    Object.assign(this.#spot.style, {
      left: `${x - spotSize / 2}px`,
      top: `${y - spotSize / 2}px`,
      display: 'block',
    });
    const wanted = (selected || clicked) && !views.hiding.active;
    const around = {
      x: x - 30,
      width: 60,
      top: y - dragThreshold,
      bottom: y + dragThreshold,
      neighbours: neighboursOf(this.#grix),
    };
    // The bar comes first: its answer sets the card's alignment, and #openCard passes the bar
    // along only if it is open by then.
    const below = (view.editMode && wanted && shell.besides.relationBar.show(relation, around)) || false;
    // While editing, merely hovering over an unselected relation ends here, with mark and spot but
    // no card.
    if (!view.editMode || wanted) this.#openCard(relation, below);
  }

  #mark(relation: DiagramRelation): void {
    const context = this.#grix.diagram.drawing.layers.drawMarks();
    if (!context) return;
    drawRelationSeam(context, relation, toCssRgba(accentColor(), 0.25));
    this.#marked = true;
  }

  #bind(relation: DiagramRelation): void {
    const { diagram, editing } = this.#grix;
    const { view } = diagram;
    // Makes the first tap infinitely far from any earlier one. Each #bind starts anew, so taps on
    // two relations don't add up.
    let lastTap = Number.NEGATIVE_INFINITY;
    const edit = () => {
      if (view.editMode) void editing.relations.showRelationDialog(relation.id);
      return false;
    };
    this.#spot.dataset.rid = String(relation.id);
    this.#ends = endsOf(relation);
    // One spot serves all relations; without this, handlers of earlier ones would still select or
    // edit those.
    unlisten(this.#spot, '.gxEvents');
    listen(this.#spot, 'click.gxEvents', (event) => {
      if (view.editMode && !this.#gestures.busy) {
        selectRelation(this.#grix, relation);
        diagram.hover.onMouseMove(event, true);
      }
      return false;
    });
    listen(this.#spot, 'dblclick.gxEvents', edit);
    listen(this.#spot, 'touchstart.gxEvents', ({ timeStamp }) => {
      const isDouble = isPair(timeStamp - lastTap);
      lastTap = timeStamp;
      return isDouble ? edit() : undefined;
    });
  }

  #openCard(relation: DiagramRelation, below: boolean): void {
    const { diagram, shell } = this.#grix;
    const { relationBar } = shell.besides;
    const { editMode } = diagram.view;
    const { items } = relation.diagram;
    // Relations hold indexes into items, whereas labels are looked up by item id.
    const isShown = (item: number) =>
      isFullyVisible(diagram.page, diagram.drawing.labels.get(items[item].id)?.element);
    shell.besides.openCard(
      this.#spot,
      {
        action: 'reltip',
        id: relation.id,
        idfrom: items[relation.fromItem].id,
        idto: items[relation.toItem].id,
        // What it joins is news only where it can't be seen.
        onlyWithNews: isShown(relation.fromItem) && isShown(relation.toItem),
        selectRelation: editMode ? () => selectRelation(this.#grix, relation) : undefined,
        hOffset: 0,
        vOffset: -6,
        alignBottom: below,
        moveTop: !editMode || below,
      },
      {
        bar: relationBar.isOpen ? relationBar.element : undefined,
        // Index 0 is a valid relation, hence the comparison with -1 as fallback instead of a truth
        // test.
        isOnTarget: (event) => (diagram.hitTest(event)?.relationIndex ?? -1) >= 0,
      },
    );
  }
}

/**
 * Ends at (10, 20) and (30, 40) give "10,20,30,40", with " gone" added once visibleAfter is not
 * above 0.
 */
const endsOf = ({ diagram, fromItem, toItem, visibleAfter }: DiagramRelation): string =>
  [fromItem, toItem].flatMap((end) => [diagram.items[end].after.x, diagram.items[end].after.y]).join() +
  (visibleAfter > 0 ? '' : ' gone');

/** Only while editing; the desktop host answers a click by selecting the relation itself. */
export function selectRelation({ diagram }: Workspace, relation: DiagramRelation): void {
  if (nativeHost() === 'desktop') {
    const start = relation.diagram.items[relation.fromItem].id;
    callDesktop({ action: 'onrelationselected', i: start, r: relation.id, redraw: 1 });
  } else diagram.selection.select(-1, relation.id);
}

import { callDesktop, type InputEvent } from '../../core';
import type { Workspace } from '../../workspace';
import { clampZoom } from '../model/zoomLimits';
import { scrollTargets } from '../shownView';
import { itemSeenAt } from './clicksAhead';
import type { Gestures } from './gestures';
import { placeIn } from './pointerPlace';
import { selectRelation } from './relations/relationHover';

/** A zoom that nearly fits already gives way to the usual one. */
const nearlyFits = 0.03;
const zoomTime = 500;

/** Clicks and double clicks on the canvases. */
export class Clicks {
  readonly #grix: Workspace;
  readonly #gestures: Gestures;

  constructor(grix: Workspace, gestures: Gestures) {
    this.#grix = grix;
    this.#gestures = gestures;
  }

  /** False: something moves, or has just moved, and the click is only its end. */
  click(event: InputEvent): boolean {
    const { diagram, shell, views } = this.#grix;
    const { view } = diagram;
    if (this.#gestures.busy) return false;
    shell.quickAccess.search.reset();
    const drawn = view.drawn;
    if (!drawn) return true;
    const { itemIndex, relationIndex, groupIndex } = diagram.hitTest(event) ?? {};
    const item = drawn.items[itemIndex ?? -1];
    const relation = drawn.relations[relationIndex ?? -1];
    const group = drawn.groups[groupIndex ?? -1];
    const band = !item && !relation && group?.axis !== undefined ? group : undefined;
    if (!band) views.board?.axes?.pick();
    if (item) {
      diagram.selection.clickItem(item.id, event.shiftKey, event.ctrlKey || event.metaKey);
    } else if (relation && view.editMode) {
      selectRelation(this.#grix, relation);
    } else if (band && !views.hiding.active) {
      views.board?.axes?.pick(band);
    } else if (group && views.hiding.active) {
      void views.hiding.toggleAll(group.members);
    } else if (!diagram.selection.select(-1)) {
      shell.galleries.closeUnpinned();
    }
    return true;
  }

  async onDoubleClick(event: InputEvent): Promise<void> {
    const { diagram, editing, views, session } = this.#grix;
    const { view } = diagram;
    if (this.#gestures.busy) return;
    const relation = view.drawn?.relations[diagram.hitTest(event)?.relationIndex ?? -1];
    // What is seen of a card may reach beyond its frame, which takes the other double clicks on it.
    const card = views.board && itemSeenAt(this.#grix, event);
    const wish = { parent: session.root, ...placeIn(diagram.surface, event) };
    if (view.editMode && relation) await editing.relations.showRelationDialog(relation.id);
    else if (view.editMode && card) await editing.items.editItem(card.id);
    else if (view.editMode && views.board?.valuesOfNew(wish)) await editing.creation.createItem(wish);
    else await this.#zoomToFit();
  }

  /** Shows all of the diagram, or, when that is nearly so, goes back to the usual size. */
  async #zoomToFit(): Promise<void> {
    const { diagram } = this.#grix;
    const { view, page } = diagram;
    const { layoutWidth = 0, layoutHeight = 0 } = view.drawn ?? {};
    if (layoutWidth <= 0 || layoutHeight <= 0) return;
    const ratio = Math.min(page.clientWidth / layoutWidth, page.clientHeight / layoutHeight);
    const fit = clampZoom(view.zoom * ratio);
    const zoom = Math.abs(fit - view.zoom) < nearlyFits ? 1 : fit;
    callDesktop({ action: 'onsettingschanged', zoomfact: zoom });
    await diagram.changeView({ zoom }, { duration: zoomTime, target: scrollTargets.centre, scroll: true });
  }
}

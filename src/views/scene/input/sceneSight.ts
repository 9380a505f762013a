/*
 * Tells in window coordinates where items and relations are seen, and whether a point is clear.
 * The canvas frame and the map of bodies are read once, on construction, so a sight fits one
 * moment: bodies added later are not found.
 */
import type { Point } from '../../../core';
import type { Sight } from '../../../diagram';
import { type ItemBody, itemBodies } from '../objects/sceneObjects';
import type { Box } from './besideRelation';
import type { Picking } from './picking';
import type { ScenePlaces, SeenScene } from './scenePlaces';

const toWindow = ({ left, top, width, height }: Box): DOMRect =>
  new DOMRect(left - window.scrollX, top - window.scrollY, width, height);

/** Where the scene is seen from where the viewer stands now. */
export class SceneSight implements Sight {
  readonly #places: ScenePlaces;
  readonly #picking: Picking;
  readonly #frame: Box;
  readonly #bodies: Map<number, ItemBody>;

  constructor({ group, camera }: SeenScene, places: ScenePlaces, picking: Picking) {
    // He may have moved since the last frame.
    camera.updateMatrixWorld();
    this.#places = places;
    this.#picking = picking;
    this.#frame = places.frame;
    this.#bodies = new Map(group ? itemBodies(group).map((body) => [body.tvlItem.id, body]) : []);
  }

  item(id: number): DOMRect | undefined {
    const body = this.#bodies.get(id);
    // One corner behind the viewer is enough to give undefined, as is an id without a body.
    const box = body && this.#places.getItemScreenRect3D(body, this.#frame);
    return box && toWindow(box);
  }

  relation(id: number): DOMRect | undefined {
    const middle = this.#places.getRelationCenter3D(id);
    // A relation gives an empty rectangle, a mere point amid its drawn ends.
    return middle && toWindow({ left: middle.x, top: middle.y, width: 0, height: 0 });
  }

  isFree({ x, y }: Point): boolean {
    // Picking takes page coordinates, so the scroll that toWindow subtracts is added back.
    return !this.#picking.pick({ x: x + window.scrollX, y: y + window.scrollY });
  }
}

import { type Intersection, type Object3D, Raycaster, Vector2, Vector3 } from 'three';
import { type Point, pointDistance } from '../../../core';
import { unseenLayer } from '../objects/drawnTogether';
import { isItemBody, isTube, type SceneObject } from '../objects/sceneObjects';
import { lineDepth } from '../objects/sharedParts';
import type { ScenePlaces, SeenLine, SeenScene } from './scenePlaces';

/** How near the pointer must come to a line, in pixels. */
const lineReach = 8;
/** A thin line before an item is meant only when the pointer is upon it. */
const overLabel = 2;
const overBody = 4;

/** A relation near the pointer: how far in pixels, and how deep in the scene. */
interface PickedLine {
  relation: number;
  distance: number;
  depth: number;
}

/** What is under the pointer: an item or a relation; the other one is -1. */
interface Picked {
  item: number;
  relation: number;
}

/** Finds what is meant by a point of the page. */
export class Picking {
  readonly #scene: SeenScene;
  readonly #places: ScenePlaces;
  readonly #ray = new Raycaster();

  constructor(scene: SeenScene, places: ScenePlaces) {
    this.#scene = scene;
    this.#places = places;
    this.#ray.layers.enable(unseenLayer);
  }

  /** All that can be seen on the line of sight, the nearest first. */
  #hits({ x, y }: Point): Intersection<SceneObject>[] {
    const { group, camera } = this.#scene;
    if (!group) return [];
    const { left, top, width, height } = this.#places.frame;
    const at = new Vector2((2 * (x - left)) / width - 1, 1 - (2 * (y - top)) / height);
    this.#ray.setFromCamera(at, camera);
    const hits = this.#ray.intersectObject<Object3D>(group, true) as Intersection<SceneObject>[];
    return hits.filter(({ object }) => object.visible).sort((one, other) => depthOf(one) - depthOf(other));
  }

  /** The item at a point of the page, -1 for none. The excluded one is looked through. */
  pickItem3D(point: Point, excluded = -1): number {
    for (const { object } of this.#hits(point)) {
      const item = itemOf(object);
      if (item !== undefined && item >= 0 && item !== excluded) return item;
    }
    return -1;
  }

  /** The relation whose line comes nearest to a point of the page. */
  pickRelation3D(point: Point, reach: number): PickedLine | undefined {
    const { camera } = this.#scene;
    const { frame } = this.#places;
    const eye = camera.getWorldPosition(new Vector3());
    let best: PickedLine | undefined;
    for (const tube of this.#places.tubes()) {
      const line = this.#places.projectRelationLine3D(tube, frame);
      if (!line) continue;
      const { share, distance } = nearestOn(line, point);
      if (distance > reach || (best && distance >= best.distance)) continue;
      const depth = line.worldStart.lerp(line.worldEnd, share).distanceTo(eye) + lineDepth;
      best = { relation: tube.tvlRelationID!, distance, depth };
    }
    return best;
  }

  /** What a click means: items before relations, but a thin line before an item can still be hit. */
  pick(point: Point): Picked | undefined {
    const line = this.pickRelation3D(point, lineReach);
    const hits = this.#hits(point);
    for (const [index, { object, distance }] of hits.entries()) {
      const item = itemOf(object);
      if (item === undefined) {
        const relation = relationOf(object);
        if (relation < 0 || this.#endsBehind(object, hits.slice(index + 1))) continue;
        return { item: -1, relation };
      }
      if (item < 0) continue;
      const reach = object.iid === undefined ? overBody : overLabel;
      const isBefore = line && line.distance <= reach && line.depth < 0.99 * distance;
      if (isBefore && !this.#places.itemsOfRelation(line.relation)?.includes(item))
        return { item: -1, relation: line.relation };
      return { item, relation: -1 };
    }
    return line && { item: -1, relation: line.relation };
  }

  /** Where a tube enters one of its items, that item is meant. */
  #endsBehind(object: SceneObject, behind: Intersection<SceneObject>[]): boolean {
    if (!isTube(object)) return false;
    const next = behind.find(({ object }) => itemOf(object) !== undefined)?.object;
    const items = this.#places.itemsOfRelation(object.tvlRelationID!);
    return next !== undefined && next.iid === undefined && (items?.includes(itemOf(next)!) ?? false);
  }
}

/** The item to which an object belongs; undefined for what belongs to none, -1 for what is leaving the scene. */
function itemOf(object: SceneObject): number | undefined {
  if (object.iid !== undefined) return object.iid;
  const body = object.tvlHaloSprite ? (object.parent as SceneObject) : object;
  if (!isItemBody(body)) return undefined;
  return body.tvlRemoved ? -1 : body.tvlItem.id;
}

/** How deep something is seen: names cover lines that run close before them. */
const depthOf = ({ object, distance }: Intersection<SceneObject>): number =>
  isTube(object) ? distance + lineDepth : distance;

const relationOf = ({ tvlRelationID = -1, tvlRemoved }: SceneObject): number =>
  tvlRemoved ? -1 : tvlRelationID;

function nearestOn({ start, end }: SeenLine, point: Point): { share: number; distance: number } {
  const [dx, dy] = [end.x - start.x, end.y - start.y];
  const length = dx * dx + dy * dy;
  const along = length && ((point.x - start.x) * dx + (point.y - start.y) * dy) / length;
  const share = Math.max(0, Math.min(1, along));
  return { share, distance: pointDistance(point, { x: start.x + share * dx, y: start.y + share * dy }) };
}

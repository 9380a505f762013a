import { CylinderGeometry, Group, Mesh, PerspectiveCamera, SphereGeometry, Sprite, Vector3 } from 'three';
import { beforeAll, expect, it, vi } from 'vitest';
import type { Diagram } from '../../../diagram';
import type { ItemBody, RelationTube, SceneObject } from '../objects/sceneObjects';
import { midNormalOf, placeBesideRelation } from './besideRelation';
import { Picking } from './picking';
import { ScenePlaces, type SeenScene } from './scenePlaces';

beforeAll(() => {
  vi.stubGlobal('window', { scrollX: 0, scrollY: 0 });
});

type Ends = [from: number, to: number];

/** A scene of 800 by 600 pixels, seen from 100 units before its middle; one unit there is about 3.9 pixels. */
class TestScene implements SeenScene {
  readonly canvas = {
    getBoundingClientRect: () => ({ left: 100, top: 50, width: 800, height: 600 }),
  } as HTMLCanvasElement;
  readonly camera = new PerspectiveCamera(75, 800 / 600, 0.1, 100_000);
  readonly group = new Group();
  readonly places = new ScenePlaces(this);
  readonly picking = new Picking(this, this.places);
  readonly #items: { id: number }[] = [];
  readonly #relations = new Map<number, Ends>();
  readonly diagram = {
    items: this.#items,
    getRelation: (id: number) => {
      const ends = this.#relations.get(id);
      const [fromItem, toItem] = (ends ?? []).map((end) => this.#items.findIndex((item) => item.id === end));
      return ends && { fromItem, toItem };
    },
  } as unknown as Diagram;

  constructor() {
    this.camera.position.set(0, 0, 100);
    this.camera.updateMatrixWorld();
  }

  item(id: number, ...[x, y, z]: [number, number, number]): ItemBody {
    const tag = { tvlItem: { id, radius: 3, start: new Vector3() } };
    const body: ItemBody = Object.assign(new Mesh(new SphereGeometry(3)), tag);
    body.position.set(x, y, z);
    this.#items.push({ id });
    return this.#add(body);
  }

  label(body: ItemBody): SceneObject {
    const label: SceneObject = Object.assign(new Sprite(), { iid: body.tvlItem.id });
    label.scale.set(20, 6, 1);
    (label as Sprite).center.set(0.5, -0.5);
    body.add(label);
    body.updateMatrixWorld();
    return label;
  }

  relation(id: number, from: ItemBody, to: ItemBody): RelationTube {
    const length = from.position.distanceTo(to.position);
    const form = { radius: 0.1, head: { length: 0, radius: 0 }, arrows: { start: false, end: false } };
    const line = {
      tvlLine: { from, to, startGap: 0, endGap: 0, aside: 0, length, ...form },
      tvlRelationID: id,
    };
    const shape = new CylinderGeometry(0.1, 0.1, length).translate(0, length / 2, 0);
    const tube: RelationTube = Object.assign(new Mesh(shape), line);
    tube.position.copy(from.position);
    const direction = to.position.clone().sub(from.position).normalize();
    tube.quaternion.setFromUnitVectors(new Vector3(0, 1, 0), direction);
    this.#relations.set(id, [from.tvlItem.id, to.tvlItem.id]);
    return this.#add(tube);
  }

  #add<T extends SceneObject>(object: T): T {
    this.group.add(object);
    this.group.updateMatrixWorld(true);
    return object;
  }
}

const middle = { x: 500, y: 350 };

it('finds items by body, label and ring, and looks through what is excluded or leaves the scene', () => {
  const scene = new TestScene();
  const { picking } = scene;
  const near = scene.item(1, 0, 0, 0);
  scene.item(2, 0, 0, -50);
  const label = scene.label(near);
  const above = { x: 500, y: 350 - 6 * 3.9 };
  expect([picking.pickItem3D(middle), picking.pickItem3D(above)]).toEqual([1, 1]);
  expect(picking.pickItem3D(middle, 1)).toBe(2);
  expect(picking.pickItem3D({ x: 600, y: 350 })).toBe(-1);

  const ring: SceneObject = Object.assign(new Sprite(), { tvlHaloSprite: true });
  ring.scale.setScalar(12);
  near.add(ring);
  scene.group.updateMatrixWorld(true);
  expect(picking.pickItem3D({ x: 500 + 5 * 3.9, y: 350 })).toBe(1);

  near.tvlRemoved = true;
  label.iid = -1;
  expect([picking.pickItem3D(middle), picking.pickItem3D(above)]).toEqual([2, -1]);
  expect(scene.places.getItemAnchorRect3D(1)).toBeUndefined();
});

it('lets a thin line well before an item be hit, but not where it enters its own', () => {
  const scene = new TestScene();
  const [left, right] = [scene.item(1, -40, 0, 50), scene.item(2, 40, 0, 50)];
  scene.item(3, 0, 0, 0);
  scene.relation(10, left, right);
  const { picking, places } = scene;
  const relation = { item: -1, relation: 10 };
  expect(picking.pick(middle)).toEqual(relation);
  expect(picking.pick({ ...middle, y: 353 })).toEqual(relation);
  expect(picking.pick({ ...middle, y: 356 })).toEqual({ item: 3, relation: -1 });
  // Beside every item it may be missed by more.
  expect(picking.pick({ x: 600, y: 357 })).toEqual(relation);
  expect(picking.pick({ x: 600, y: 360 })).toBeUndefined();
  const { left: x, width } = places.getItemAnchorRect3D(2)!;
  expect(picking.pick({ x: x + width / 2, y: 350 })).toEqual({ item: 2, relation: -1 });
  // What covers the line is meant.
  scene.item(4, 0, 0, 20);
  expect(picking.pick(middle)).toEqual({ item: 4, relation: -1 });
});

it('tells where things are on the page, and nothing of what is behind the viewer', () => {
  const scene = new TestScene();
  const [a, b, behind] = [scene.item(1, -40, 0, 0), scene.item(2, 40, 0, 0), scene.item(3, 0, 0, 150)];
  scene.item(4, 0, 0, -5000);
  scene.relation(10, a, b);
  scene.relation(11, a, behind);
  const { places } = scene;
  const ends = places.getRelationEnds3D(10)!;
  expect([ends.from, ends.to, ends.start.y]).toEqual([1, 2, 350]);
  expect(ends.start.x).toBeCloseTo(1000 - ends.end.x);
  expect(places.getRelationMidNormal3D(10)?.normal.y).toBeCloseTo(-1);
  expect([places.getRelationEnds3D(11), places.getRelationCenter3D(11), places.getItemBox3D(3)]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
  // As far away as it is, one can still hang something on it.
  expect(places.getItemAnchorRect3D(4)).toEqual({ left: 478, top: 328, width: 44, height: 44 });
});

it('puts boxes beside a line, above it or to its left first', () => {
  const size = { width: 100, height: 20 };
  const flat = midNormalOf({ x: 200, y: 50 }, { x: 0, y: 50 });
  expect(placeBesideRelation(flat, 1, size, 14)).toEqual({ left: 50, top: 16, ...size });
  expect(placeBesideRelation(flat, -1, size, 14)).toEqual({ left: 50, top: 64, ...size });
  for (const [start, end] of [
    [0, 200],
    [200, 0],
  ]) {
    const upright = midNormalOf({ x: 500, y: start }, { x: 500, y: end });
    expect(placeBesideRelation(upright, 1, size, 14)).toEqual({ left: 386, top: 90, ...size });
  }
});

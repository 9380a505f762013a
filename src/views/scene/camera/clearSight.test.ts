import { Mesh, SphereGeometry, Spherical, Sprite, Vector3 } from 'three';
import { expect, it } from 'vitest';
import type { ItemBody } from '../objects/sceneObjects';
import { findClearSight } from './clearSight';

function itemAt(id: number, z: number): ItemBody {
  const tag = { tvlItem: { id, radius: 3, start: new Vector3() } };
  const body: ItemBody = Object.assign(new Mesh(new SphereGeometry(3)), tag);
  body.position.set(0, 0, z);
  const label = Object.assign(new Sprite(), { iid: id });
  label.scale.set(40, 12, 1);
  body.add(label);
  return body;
}

it('looks past what stands before an item, and turns no farther than it must', () => {
  const sight = new Spherical(165, Math.PI / 2, 0);
  const [item, behind, before] = [itemAt(1, 100), itemAt(2, 0), itemAt(3, 160)];
  const target = new Vector3(0, 9, 100);
  expect(findClearSight(sight, target, item, [item, behind])).toEqual(sight);
  const found = findClearSight(sight, target, item, [item, behind, before]);
  expect(found).not.toEqual(sight);
  expect(found.radius).toBe(165);
  const turn = new Vector3().setFromSpherical(sight).angleTo(new Vector3().setFromSpherical(found));
  expect(turn).toBeGreaterThan(0.2);
  expect(turn).toBeLessThan(0.8);
});

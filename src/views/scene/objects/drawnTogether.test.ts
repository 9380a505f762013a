/*
 * Checks that DrawnTogether puts its merged shapes exactly where the touchable objects stand. One
 * ball and one tube are copied into shared meshes, then the corners drawn in each colour are
 * measured at two camera distances. At last the tube is marked, after which it must leave the
 * shared drawing and be seen by itself.
 */
import {
  Box3,
  Color,
  Group,
  Mesh,
  MeshPhongMaterial,
  MeshStandardMaterial,
  PerspectiveCamera,
  SphereGeometry,
  Vector3,
} from 'three';
import { expect, it } from 'vitest';
import { DrawnTogether } from './drawnTogether';
import type { SceneObject } from './sceneObjects';

/** Two corners of all that is drawn in a colour, in whole units. */
function boxOf(group: Group, color: Color): number[][] | undefined {
  const box = new Box3();
  const [place, shade] = [new Vector3(), new Color()];
  for (const { geometry, material } of group.children as Mesh[]) {
    // The ball and tube are children of the same group; lacking vertex colours, they are passed
    // over, so just the merged copies are measured.
    if (!(material as MeshStandardMaterial).vertexColors || !geometry.index) continue;
    // Corners outside the draw range may still be in the buffer but are not seen. An infinite
    // count simply slices to the end.
    const { start, count } = geometry.drawRange;
    for (const corner of Array.from(geometry.index.array).slice(start, start + count)) {
      shade.fromBufferAttribute(geometry.attributes.color as never, corner);
      if (shade.equals(color))
        box.expandByPoint(place.fromBufferAttribute(geometry.attributes.position, corner));
    }
  }
  return box.isEmpty() ? undefined : [box.min, box.max].map((end) => end.toArray().map(Math.round));
}

it('draws plain balls and arrows where they can be touched, near and far, and leaves out what is marked', () => {
  const group = new Group();
  const [red, blue] = [new Color('red'), new Color('blue')];
  const ball = new Mesh(new SphereGeometry(20), new MeshStandardMaterial({ color: red }));
  ball.position.set(100, 0, 0);
  ball.scale.setScalar(0.5);
  const ends = { from: ball, to: ball, startGap: 0, endGap: 0, aside: 0 };
  const form = { radius: 1, head: { length: 18, radius: 6 }, arrows: { start: true, end: true } };
  // This mesh has no corners of its own, so what is drawn for it must come from tvlLine.
  const tube: SceneObject = Object.assign(new Mesh(undefined, new MeshPhongMaterial({ color: blue })), {
    tvlLine: { ...ends, ...form, length: 80 },
  });
  tube.position.set(0, 50, 0);
  tube.quaternion.setFromUnitVectors(new Vector3(0, 1, 0), new Vector3(0, 0, 1));
  group.add(ball, tube);
  // update() reads each object's matrix, which is composed from position, rotation and scale here.
  group.updateMatrixWorld();
  const together = new DrawnTogether(group);
  const camera = new PerspectiveCamera(50, 1);
  for (const distance of [200, 5000]) {
    camera.position.set(0, 0, distance);
    together.update();
    together.fit(camera, 800);
    expect(boxOf(group, red)).toEqual([
      [90, -10, -10],
      [110, 10, 10],
    ]);
    const [from, to] = boxOf(group, blue)!;
    // The turn lays the tube's height along z, so its length of 80 runs from 0 to 80.
    expect([from[2], to[2]]).toEqual([0, 80]);
    // Heads of radius 6 are 12 across at most, and less where few corners miss the widest place.
    expect(to[1] - from[1]).toBeGreaterThanOrEqual(10);
    expect(to[1] - from[1]).toBeLessThanOrEqual(12);
  }
  tube.tvlMaterial = new MeshPhongMaterial();
  together.update();
  together.fit(camera, 800);
  expect(boxOf(group, blue)).toBeUndefined();
  expect([ball, tube].map(({ layers }) => layers.test(camera.layers))).toEqual([false, true]);
});

import {
  type BufferGeometry,
  ConeGeometry,
  CylinderGeometry,
  type Group,
  Matrix4,
  type Mesh,
  MeshPhongMaterial,
  MeshStandardMaterial,
  type PerspectiveCamera,
  SphereGeometry,
  Vector3,
} from 'three';
import { Copies, type Copy, RoundCopies, type Roundness } from './copies';
import { isTube, type RelationTube, type SceneObject } from './sceneObjects';
import { makeBodyMaterial, makeLineMaterial } from './sharedParts';

/** Objects of this layer can be touched, and others draw them: the camera does not see it. */
export const unseenLayer = 1;

const any = Number.POSITIVE_INFINITY;

const ball = (upTo: number, around: number, high: number): Roundness => ({
  upTo,
  shape: new SphereGeometry(1, around, high),
});
const balls = [ball(5, 8, 4), ball(12, 12, 7), ball(40, 18, 12), ball(any, 36, 24)];

/** They stand upon their place, as tubes do. */
const rod = (upTo: number, around: number, radius = 1): Roundness => ({
  upTo,
  shape: new CylinderGeometry(radius, radius, 1, around, 1, true).translate(0, 0.5, 0),
});
// One with three sides is seen narrower than it is.
const rods = [rod(1.5, 3, 1.2), rod(6, 6), rod(any, 12)];

const tip = (upTo: number, around: number): Roundness => ({
  upTo,
  shape: new ConeGeometry(1, 1, around).translate(0, 0.5, 0),
});
const tips = [tip(6, 6), tip(any, 18)];

type PlainMesh = SceneObject & Mesh<BufferGeometry, MeshStandardMaterial | MeshPhongMaterial>;

/** Bodies and lines in one colour; what is marked is drawn by itself. */
export const isDrawnTogether = (object: SceneObject): object is PlainMesh => {
  const { material } = object as Partial<PlainMesh>;
  const takesLight = material instanceof MeshStandardMaterial || material instanceof MeshPhongMaterial;
  return takesLight && !material.map && !material.vertexColors && !object.tvlMaterial;
};

/**
 * Draws the bodies and lines of a scene with one call for each shape. Hundreds of calls would take longer than all the
 * rest of a frame.
 */
export class DrawnTogether {
  readonly #group: Group;
  readonly #body = makeBodyMaterial();
  readonly #balls: RoundCopies;
  readonly #rods: RoundCopies;
  readonly #tips: RoundCopies;
  /** Of all other shapes. */
  readonly #shapes = new Map<BufferGeometry, Copies>();

  constructor(group: Group) {
    this.#group = group;
    const line = makeLineMaterial();
    this.#body.vertexColors = line.vertexColors = true;
    this.#balls = new RoundCopies(group, this.#body, balls);
    this.#rods = new RoundCopies(group, line, rods);
    this.#tips = new RoundCopies(group, line, tips);
  }

  /** Takes over what there is, and where it is now. */
  update(): void {
    const all: Record<'balls' | 'rods' | 'tips', Copy[]> = { balls: [], rods: [], tips: [] };
    const shapes = new Map<BufferGeometry, Copy[]>();
    for (const object of this.#group.children as SceneObject[]) {
      object.layers.set(isDrawnTogether(object) ? unseenLayer : 0);
      if (!isDrawnTogether(object)) continue;
      const { geometry, matrix, material, tvlShade = 1 } = object;
      const color = tvlShade < 1 ? material.color.clone().multiplyScalar(tvlShade) : material.color;
      if (isTube(object)) {
        const parts = partsOf(object);
        all.rods.push({ place: parts.rod.premultiply(matrix), color });
        for (const tip of parts.tips) all.tips.push({ place: tip.premultiply(matrix), color });
      } else if (geometry instanceof SphereGeometry) {
        const { radius } = geometry.parameters;
        all.balls.push({ place: matrix.clone().scale(new Vector3().setScalar(radius)), color });
      } else {
        const copies = shapes.get(geometry) ?? [];
        copies.push({ place: matrix, color });
        shapes.set(geometry, copies);
      }
    }
    this.#balls.set(all.balls);
    this.#rods.set(all.rods);
    this.#tips.set(all.tips);
    this.#showShapes(shapes);
  }

  #showShapes(shapes: Map<BufferGeometry, Copy[]>): void {
    for (const [geometry, copies] of this.#shapes) {
      if (shapes.has(geometry)) continue;
      copies.remove();
      this.#shapes.delete(geometry);
    }
    for (const [geometry, places] of shapes) {
      const copies = this.#shapes.get(geometry) ?? new Copies(this.#group, geometry, this.#body);
      this.#shapes.set(geometry, copies);
      copies.show(places);
    }
  }

  /** Gives round things as many corners as a viewer can see in a picture of this height. */
  fit({ position, projectionMatrix }: PerspectiveCamera, height: number): void {
    const pixels = (projectionMatrix.elements[5] * height) / 2;
    for (const round of [this.#balls, this.#rods, this.#tips]) round.fit(position, pixels);
  }
}

/** The parts of a tube in its own space, in which it stands upright. */
function partsOf({ tvlLine }: RelationTube): { rod: Matrix4; tips: Matrix4[] } {
  const { radius, length, head } = tvlLine;
  const { start, end } = tvlLine.arrows;
  const scaled = (from: number, wide: number, high: number) =>
    // What points down is turned over: mirrored, one would see its inside.
    new Matrix4().makeScale(wide, high, Math.sign(high) * wide).setPosition(0, from, 0);
  const [first, last] = [start ? head.length : 0, length - (end ? head.length : 0)];
  const tips = [];
  if (start) tips.push(scaled(first, head.radius, -head.length));
  if (end) tips.push(scaled(last, head.radius, head.length));
  return { rod: scaled(first, radius, last - first), tips };
}

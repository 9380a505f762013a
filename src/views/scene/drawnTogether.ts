import {
  type BufferGeometry,
  type Color,
  ConeGeometry,
  CylinderGeometry,
  type Group,
  InstancedMesh,
  type Material,
  Matrix4,
  type Mesh,
  MeshPhongMaterial,
  MeshStandardMaterial,
  type PerspectiveCamera,
  SphereGeometry,
  Vector3,
} from 'three';
import { isTube, type RelationTube, type SceneObject } from './sceneObjects';
import { makeBodyMaterial, makeLineMaterial } from './sharedParts';

/** Objects of this layer can be touched, and others draw them: the camera does not see it. */
export const unseenLayer = 1;

/** Corners of a ball around it and from pole to pole, by the pixels of its radius. More of them would not be seen. */
const roundness = [
  { upTo: 9, around: 10, high: 6 },
  { upTo: 40, around: 18, high: 12 },
  { upTo: Number.POSITIVE_INFINITY, around: 36, high: 24 },
];

interface Copy {
  place: Matrix4;
  color: Color;
}

interface Ball extends Copy {
  middle: Vector3;
  radius: number;
}

/** One shape in many places. */
class Copies {
  readonly #group: Group;
  #mesh: InstancedMesh;

  constructor(group: Group, geometry: BufferGeometry, material: Material) {
    this.#group = group;
    this.#mesh = this.#make(geometry, material, 32);
  }

  #make(geometry: BufferGeometry, material: Material, most: number): InstancedMesh {
    const mesh = new InstancedMesh(geometry, material, most);
    mesh.count = 0;
    mesh.frustumCulled = false;
    // Who touches something means the object that is drawn here.
    mesh.raycast = () => {};
    this.#group.add(mesh);
    return mesh;
  }

  show(copies: Copy[]): void {
    const { geometry, material, instanceMatrix } = this.#mesh;
    if (copies.length > instanceMatrix.count) {
      this.#mesh.removeFromParent().dispose();
      this.#mesh = this.#make(geometry, material as Material, 2 * copies.length);
    }
    const mesh = this.#mesh;
    for (const [index, { place, color }] of copies.entries()) {
      mesh.setMatrixAt(index, place);
      mesh.setColorAt(index, color);
    }
    mesh.count = copies.length;
    mesh.instanceMatrix.needsUpdate = true;
    if (mesh.instanceColor) mesh.instanceColor.needsUpdate = true;
  }

  remove(): void {
    this.#mesh.removeFromParent().dispose();
  }
}

type PlainMesh = SceneObject & Mesh<BufferGeometry, MeshStandardMaterial | MeshPhongMaterial>;

/** Bodies and lines in one colour; what is marked is drawn by itself. */
const isPlain = (object: SceneObject): object is PlainMesh => {
  const { material } = object as Partial<PlainMesh>;
  const takesLight = material instanceof MeshStandardMaterial || material instanceof MeshPhongMaterial;
  return takesLight && !material.map && !object.tvlMaterial;
};

/**
 * Draws the bodies and lines of a scene with one call for each shape. Hundreds of calls would take longer than all the
 * rest of a frame.
 */
export class DrawnTogether {
  readonly #group: Group;
  readonly #body = makeBodyMaterial();
  readonly #balls: Copies[];
  readonly #rods: Copies;
  readonly #tips: Copies;
  /** Of all other shapes. */
  readonly #shapes = new Map<BufferGeometry, Copies>();
  #round: Ball[] = [];
  /** How round each ball is drawn now. */
  #levels: string | undefined;

  constructor(group: Group) {
    this.#group = group;
    this.#balls = roundness.map(
      ({ around, high }) => new Copies(group, new SphereGeometry(1, around, high), this.#body),
    );
    const line = makeLineMaterial();
    // Both stand upon their place, as tubes do.
    const rod = new CylinderGeometry(1, 1, 1, 6, 1, true).translate(0, 0.5, 0);
    this.#rods = new Copies(group, rod, line);
    this.#tips = new Copies(group, new ConeGeometry(1, 1, 14).translate(0, 0.5, 0), line);
  }

  /** Takes over what there is, and where it is now. */
  update(): void {
    const [rods, tips]: Copy[][] = [[], []];
    const shapes = new Map<BufferGeometry, Copy[]>();
    this.#round = [];
    this.#levels = undefined;
    for (const object of this.#group.children as SceneObject[]) {
      if (object instanceof InstancedMesh) continue;
      object.layers.set(isPlain(object) ? unseenLayer : 0);
      if (!isPlain(object)) continue;
      const { geometry, matrix, material } = object;
      const { color } = material;
      if (isTube(object)) {
        const parts = partsOf(object);
        rods.push({ place: parts.rod.premultiply(matrix), color });
        for (const tip of parts.tips) tips.push({ place: tip.premultiply(matrix), color });
      } else if (geometry instanceof SphereGeometry) {
        const { radius } = geometry.parameters;
        const place = matrix.clone().scale(new Vector3().setScalar(radius));
        this.#round.push({ place, color, middle: object.position, radius: radius * object.scale.x });
      } else {
        const copies = shapes.get(geometry) ?? [];
        copies.push({ place: matrix, color });
        shapes.set(geometry, copies);
      }
    }
    this.#rods.show(rods);
    this.#tips.show(tips);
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

  /** Gives each ball as many corners as a viewer can see in a picture of this height. */
  fit({ position, projectionMatrix }: PerspectiveCamera, height: number): void {
    const pixels = (projectionMatrix.elements[5] * height) / 2;
    const levels = this.#round.map(({ middle, radius }) => {
      const seen = (pixels * radius) / middle.distanceTo(position);
      return roundness.findIndex(({ upTo }) => seen <= upTo);
    });
    const key = levels.join('');
    if (key === this.#levels) return;
    this.#levels = key;
    for (const [level, copies] of this.#balls.entries())
      copies.show(this.#round.filter((_, index) => levels[index] === level));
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

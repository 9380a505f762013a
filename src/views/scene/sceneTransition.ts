import {
  type Group,
  type Mesh,
  type Object3D,
  type PerspectiveCamera,
  type Quaternion,
  Sprite,
  Vector3,
} from 'three';
import type { OrbitControls } from 'three/examples/jsm/controls/OrbitControls.js';
import type { Diagram } from '../../diagram';
import type { CameraPlace } from './camera/cameraPlace';
import { disposeObjects3D, labelsOf } from './labels/labelObjects';
import {
  type ItemBody,
  isItemBody,
  isTube,
  type RelationTube,
  type SceneObject,
} from './objects/sceneObjects';
import { acrossLine, type PlaceBetween, pointBetween3D } from './objects/sideBySide';

/** Milliseconds from one scene to the next. */
const duration = 1332;
/** Nothing may shrink to nothing: it could not be turned any more. */
const least = 0.0001;

/** How an item was seen in the scene before. */
interface ItemState3D {
  position: Vector3;
  radius: number;
  labelWidth: number;
}

/** What the scene before leaves to the next one. */
interface SceneBefore {
  states: Map<number, ItemState3D>;
  /** Items that are gone, and what hung on them: they are seen until they have shrunk away. */
  removed: SceneObject[];
}

interface ItemMove {
  body: ItemBody;
  from: Vector3;
  to: Vector3;
  startScale: number;
  endScale: number;
  /** 0: its labels keep their width. */
  labelWidth: number;
  labels: Map<SceneObject, { scale: Vector3; anchor: number }>;
}

interface Between {
  object: SceneObject;
  place: PlaceBetween;
  offset: Vector3;
}

interface LineMove {
  tube: RelationTube;
  from: Object3D;
  to: Object3D;
  position: Vector3;
  quaternion: Quaternion;
}

/** Takes out of a scene what a new diagram does not show, before the scene is given up. */
export function leaveScene(group: Group, diagram: Diagram): SceneBefore {
  const isThere = (id: number) => (diagram.getItem(id)?.after.radius ?? 0) > 0;
  const states = new Map<number, ItemState3D>();
  const gone = new Set<SceneObject>();
  const objects = [...group.children] as SceneObject[];
  for (const body of objects.filter(isItemBody)) {
    const { id, radius } = body.tvlItem;
    const scale = body.scale.x;
    if (!isThere(id)) gone.add(body);
    else if (!body.tvlRemoved) {
      const position = body.position.clone();
      states.set(id, { position, radius: radius * scale, labelWidth: getLabelWidth3D(body) });
    }
  }
  const removed = objects.filter((object) => {
    const ends = object.tvlLine ?? object.tvlBetween;
    return gone.has(object) || (ends && (gone.has(ends.from) || gone.has(ends.to)));
  });
  for (const object of removed) {
    object.removeFromParent();
    for (const label of labelsOf(object)) label.iid = -1;
  }
  return { states, removed };
}

/** How wide an item's usual label is seen. */
function getLabelWidth3D(body: ItemBody): number {
  const labels = labelsOf(body).filter(({ tvlSymbols }) => !tvlSymbols);
  const label = labels.find(({ expanded }) => !expanded) ?? labels.at(-1);
  return label ? label.scale.x * body.scale.x * builtWidth(label) : 0;
}

/** Planes are built in their size; sprites are scaled to it. */
function builtWidth(label: Object3D): number {
  if (label instanceof Sprite) return 1;
  const { geometry } = label as Mesh;
  geometry.boundingBox ?? geometry.computeBoundingBox();
  const { min, max } = geometry.boundingBox!;
  return max.x - min.x;
}

const eased = (part: number): number => (part < 0.5 ? 4 * part ** 3 : 1 - (2 - 2 * part) ** 3 / 2);

/** Leads from one scene to the next: what stays glides, newcomers grow, and what is gone shrinks away. */
export class SceneTransition3D {
  readonly #items: ItemMove[] = [];
  readonly #between: Between[] = [];
  readonly #lines: LineMove[] = [];
  readonly #removed: SceneObject[] = [];
  readonly #camera: PerspectiveCamera;
  readonly #controls: OrbitControls;
  #flight: { from: CameraPlace; to: CameraPlace } | undefined;
  #elapsed = 0;

  /** Everything is put where it starts. */
  constructor(
    group: Group,
    before: SceneBefore,
    camera: PerspectiveCamera,
    controls: OrbitControls,
    flight?: { from: CameraPlace; to: CameraPlace },
  ) {
    this.#camera = camera;
    this.#controls = controls;
    this.#flight = flight;
    const objects = [...group.children] as SceneObject[];
    const bodies = new Map(objects.filter(isItemBody).map((body) => [body.tvlItem.id, body]));
    for (const body of bodies.values()) this.#addItem(body, before.states.get(body.tvlItem.id));
    for (const object of objects) this.#addPart(object);
    for (const object of before.removed) this.#addRemoved(group, object, bodies);
    this.#step(0);
  }

  /** Something is to be seen of it. */
  get isNeeded(): boolean {
    const moves = ({ from, to, startScale, endScale }: ItemMove) =>
      from.distanceToSquared(to) > 1e-6 || Math.abs(startScale - endScale) > 0.001;
    return !!this.#flight || this.#removed.length > 0 || this.#items.some(moves);
  }

  /** The viewer is still being brought to where the scene is seen first. */
  get bringsViewer(): boolean {
    return this.#flight !== undefined && this.#elapsed < duration;
  }
  /** He goes his own way. */
  releaseCamera(): void {
    this.#flight = undefined;
  }

  get #part(): number {
    return Math.min(1, this.#elapsed / duration);
  }
  /** Milliseconds that are left. */
  get rest(): number {
    return this.#items.length ? Math.max(0, duration - this.#elapsed) : 0;
  }

  /** Does something as if everything had arrived. */
  asArrived<T>(work: () => T): T {
    this.#place(1);
    try {
      return work();
    } finally {
      this.#place(this.#part);
    }
  }

  /** Goes on by some milliseconds; false when everything has arrived. */
  advance(passed: number): boolean {
    this.#elapsed += passed;
    const part = this.#part;
    this.#step(part);
    if (part >= 1) {
      disposeObjects3D(this.#removed.splice(0));
      for (const moves of [this.#items, this.#between, this.#lines]) moves.length = 0;
    }
    return part < 1;
  }

  #addItem(body: ItemBody, state: ItemState3D | undefined): void {
    const { radius, start } = body.tvlItem;
    this.#items.push({
      body,
      from: state?.position ?? start,
      to: body.position.clone(),
      startScale: state && radius > 0 ? state.radius / radius : state ? 1 : 0,
      endScale: 1,
      labelWidth: state?.labelWidth ?? 0,
      labels: new Map(),
    });
  }

  #addPart(object: SceneObject): void {
    if (isTube(object)) {
      const { from, to } = object.tvlLine;
      const [position, quaternion] = [object.position.clone(), object.quaternion.clone()];
      this.#lines.push({ tube: object, from, to, position, quaternion });
    } else if (object.tvlBetween) {
      const place = object.tvlBetween;
      this.#between.push({ object, place, offset: object.position.clone().sub(pointBetween3D(place)) });
    }
  }

  #addRemoved(group: Group, object: SceneObject, bodies: Map<number, ItemBody>): void {
    const ends = object.tvlLine ?? object.tvlBetween;
    /** An end that stays is seen in the new scene. */
    const endOf = (end: SceneObject) =>
      end.tvlItem && (bodies.get(end.tvlItem.id) ?? (end.tvlRemoved || !end.parent ? end : undefined));
    const [from, to] = ends ? [endOf(ends.from), endOf(ends.to)] : [];
    if (ends && (!from || !to)) {
      disposeObjects3D([object]);
      return;
    }
    object.tvlRemoved = true;
    this.#removed.push(object);
    group.add(object);
    if (isItemBody(object)) {
      const place = object.position.clone();
      const startScale = object.scale.x;
      const rest = { endScale: 0, labelWidth: 0, labels: new Map() };
      this.#items.push({ body: object, from: place, to: place, startScale, ...rest });
    } else if (isTube(object)) {
      const [position, quaternion] = [object.position.clone(), object.quaternion.clone()];
      this.#lines.push({ tube: object, from: from!, to: to!, position, quaternion });
    } else if (object.tvlBetween) {
      const offset = object.position.clone().sub(pointBetween3D(object.tvlBetween));
      this.#between.push({ object, place: { ...object.tvlBetween, from: from!, to: to! }, offset });
    }
  }

  #step(part: number): void {
    this.#place(part);
    if (this.#flight) this.#moveCamera(this.#flight, eased(part));
  }

  #place(part: number): void {
    const share = eased(part);
    for (const move of this.#items) {
      const { body, from, to, startScale, endScale } = move;
      body.position.lerpVectors(from, to, share);
      const scale = Math.max(least, startScale + (endScale - startScale) * share);
      body.scale.setScalar(scale);
      if (move.labelWidth > 0) fitLabels(move, share, scale);
    }
    for (const { object, place, offset } of this.#between)
      object.position.copy(pointBetween3D(place)).add(offset);
    for (const line of this.#lines) moveLine(line, part >= 1);
  }

  #moveCamera({ from, to }: { from: CameraPlace; to: CameraPlace }, share: number): void {
    this.#camera.position.lerpVectors(from.position, to.position, share);
    this.#camera.up.lerpVectors(from.up, to.up, share).normalize();
    this.#controls.target.lerpVectors(from.target, to.target, share);
    this.#controls.update();
  }
}

/** Labels change their width evenly, however their item grows. They may arrive while the transition runs. */
function fitLabels({ body, labels, labelWidth }: ItemMove, share: number, itemScale: number): void {
  const present = labelsOf(body);
  for (const label of present) {
    if (labels.has(label)) continue;
    const anchor = label instanceof Sprite ? label.center.y : 0;
    labels.set(label, { scale: label.scale.clone(), anchor });
  }
  const usual = present.filter(({ tvlSymbols }) => !tvlSymbols);
  const label = usual.findLast(({ expanded }) => !expanded) ?? usual[0];
  if (!label) return;
  const width = labels.get(label)!.scale.x * builtWidth(label);
  if (width <= 0) return;
  const start = labelWidth / width;
  const factor = (start + (1 - start) * share) / itemScale;
  for (const one of present) {
    const { scale, anchor } = labels.get(one)!;
    one.scale.set(scale.x * factor, scale.y * factor, scale.z);
    // It keeps its distance to the body.
    if (!one.tvlSymbols && one instanceof Sprite) one.center.y = anchor / factor;
  }
}

const upwards = new Vector3(0, 1, 0);

/** Stretches a tube from one end to the other, wherever they are. */
function moveLine({ tube, from, to, position, quaternion }: LineMove, isOver: boolean): void {
  const thickness = tube.tvlThickness ?? 1;
  if (isOver && !tube.tvlRemoved) {
    tube.position.copy(position);
    tube.quaternion.copy(quaternion);
    tube.scale.set(thickness, 1, thickness);
    return;
  }
  const { startGap, endGap, length, aside } = tube.tvlLine;
  // It grows and shrinks away with its ends.
  const size = Math.min(1, from.scale.x, to.scale.x);
  const width = thickness * size;
  const way = to.position.clone().sub(from.position);
  const distance = way.length();
  if (distance < 1e-6 || length <= 0) {
    tube.scale.set(width, least, width);
    return;
  }
  way.divideScalar(distance);
  const start = startGap * from.scale.x;
  const seen = distance - start - endGap * to.scale.x;
  tube.position.copy(from.position).addScaledVector(way, start);
  if (aside) tube.position.addScaledVector(acrossLine(way), size * aside);
  tube.quaternion.setFromUnitVectors(upwards, way);
  tube.scale.set(width, Math.max(least, seen / length), width);
}

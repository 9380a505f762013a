import { type Group, LatheGeometry, Mesh, Raycaster, Vector2, Vector3 } from 'three';
import { type Rgb, toCssRgb, toCssRgba } from '../../core';
import { type Diagram, type DiagramItem, type DiagramRelation, labelFontFamily, textOn } from '../../diagram';
import { makeBall } from './itemBodies';
import { makePlanes, makeSprite, type Sign, type TextOrientation } from './labelObjects';
import type { ItemBody, RelationTube, SceneObject } from './sceneObjects';
import type { SharedParts } from './sharedParts';

/** Pixels of a label's picture for each unit of it. */
const labelScale = 4;
/** Of an arrowhead, in radii of its tube. */
const headLength = 18;
const headRadius = 6;

interface Line {
  from: SceneObject;
  to: SceneObject;
  startArrow: boolean;
  endArrow: boolean;
  color: Rgb;
  radius: number;
}

/** Draws the relations between the bodies of a scene, and their labels. */
export class RelationLines {
  readonly #group: Group;
  readonly #bodies: Map<number, ItemBody>;
  readonly #parts: SharedParts;
  readonly #orientation: TextOrientation;
  readonly #resolution: number;
  readonly #joints = new Map<string, SceneObject>();
  /** Lines to and from joints, which relations share. */
  readonly #segments = new Set<string>();

  constructor(
    group: Group,
    bodies: Map<number, ItemBody>,
    parts: SharedParts,
    orientation: TextOrientation,
    resolution: number,
  ) {
    this.#group = group;
    this.#bodies = bodies;
    this.#parts = parts;
    this.#orientation = orientation;
    this.#resolution = resolution;
  }

  add(relation: DiagramRelation, diagram: Diagram): void {
    const [fromItem, toItem] = [diagram.items[relation.fromItem], diagram.items[relation.toItem]];
    if (relation.visibleAfter <= 0 || !fromItem || !toItem || fromItem === toItem) return;
    const [from, to] = [this.#bodies.get(fromItem.id), this.#bodies.get(toItem.id)];
    if (!from || !to || relation.isInvisible()) return;
    const arrows = relation.getArrowMode();
    const source = diagram.setting('irc', 0) > 0 ? toItem : fromItem;
    const line = {
      startArrow: (arrows & 1) !== 0,
      endArrow: (arrows & 2) !== 0,
      color: relation.getLineColor(source, undefined, 'icd')[0],
      radius:
        0.03 *
        Math.min(fromItem.getFontScale(), toItem.getFontScale()) *
        Math.min(fromItem.after.radius, toItem.after.radius),
    };
    const count = this.#group.children.length;
    const bend = relation.bendsAfter?.length === 1 ? relation.bendsAfter[0] : undefined;
    if (relation.label && bend) {
      const place = new Vector3(bend.x, bend.y, bend.z ?? 0);
      const key = [relation.label, ...place.toArray().map(Math.round)].join('§');
      const known = this.#joints.get(key);
      const joint = known ?? this.#addJoint(key, place, line);
      this.#addSegment(`${fromItem.id}→${key}`, { ...line, from, to: joint });
      this.#addSegment(`${key}→${toItem.id}`, { ...line, from: joint, to });
      if (!known) this.#addLabel(relation, place, [fromItem, toItem], line.color);
    } else {
      const middle = addRelationTube(this.#group, { ...line, from, to }, this.#parts, this.#resolution);
      if (relation.label) this.#addLabel(relation, middle, [fromItem, toItem], line.color);
    }
    for (const object of this.#group.children.slice(count) as SceneObject[]) {
      object.tvlRelationID = relation.id;
      if (!object.tvlLine) object.tvlBetween = { from, to };
    }
  }

  #addJoint(key: string, place: Vector3, { radius, color }: Pick<Line, 'radius' | 'color'>): SceneObject {
    const joint = new Mesh(makeBall(radius, this.#resolution), this.#parts.material('body', color));
    joint.position.copy(place);
    joint.updateMatrixWorld();
    this.#group.add(joint);
    this.#joints.set(key, joint);
    return joint;
  }

  #addSegment(key: string, line: Line): void {
    if (this.#segments.has(key)) return;
    this.#segments.add(key);
    addRelationTube(this.#group, line, this.#parts, this.#resolution);
  }

  #addLabel(relation: DiagramRelation, place: Vector3, [from, to]: DiagramItem[], color: Rgb): void {
    const scale = labelScale * this.#resolution;
    const size = 0.04 * (from.after.textSize + to.after.textSize) * relation.getLabelFontScale() * scale;
    const canvas = drawLabel(relation, size, color);
    const [width, height] = [canvas.width / scale / 2, canvas.height / scale / 2];
    const sign: Sign = { canvas, width, height, x: 0, y: 0.4925 * height };
    const { planes, radial } = this.#orientation;
    const objects = planes
      ? makePlanes(sign, radial ? place : undefined)
      : [makeSprite({ ...sign, y: 0.425 * height })];
    for (const object of objects) {
      object.position.add(place);
      this.#group.add(object);
    }
  }
}

function drawLabel(relation: DiagramRelation, size: number, color: Rgb): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d')!;
  const font = `${size}px ${labelFontFamily(relation.getLabelFontName())}`;
  context.font = font;
  const { label, diagram } = relation;
  canvas.width = Math.ceil(context.measureText(label).width + 1.8 * size);
  canvas.height = Math.ceil(1.8 * size);
  const alpha = diagram.setting('ia', 1);
  context.fillStyle = toCssRgba(color, 2 * alpha - alpha * alpha);
  context.beginPath();
  context.roundRect(0, 0, canvas.width, canvas.height, 0.45 * size);
  context.fill();
  context.font = font;
  context.textBaseline = 'middle';
  const [text, isUsual] = relation.getTextColor(undefined, undefined, 'icd');
  context.fillStyle = toCssRgb(isUsual ? textOn(color, [239, 239, 239], [34, 34, 34]) : text);
  context.fillText(label, 0.9 * size, canvas.height / 2);
  return canvas;
}

const upwards = new Vector3(0, 1, 0);

/** Draws a line from one body's surface to the other's. Gives its middle between the arrowheads. */
function addRelationTube(group: Group, line: Line, parts: SharedParts, resolution: number): Vector3 {
  const { from, to, startArrow, endArrow, color, radius } = line;
  const [start, end] = [surfacePoint(from, to), surfacePoint(to, from)];
  const length = start.distanceTo(end);
  const direction = end.clone().sub(start).normalize();
  // Two items that stand close to each other leave little room for arrowheads.
  const head = Math.min(headLength * radius, length / (startArrow && endArrow ? 2.5 : 1.5));
  const across = Math.min(headRadius * radius, head / 3);
  const profile = [
    ...(startArrow
      ? [
          [0, 0],
          [across, head],
          [radius, head],
        ]
      : [[radius, 0]]),
    ...(endArrow
      ? [
          [radius, length - head],
          [across, length - head],
          [0, length],
        ]
      : [[radius, length]]),
  ].map(([x, y]) => new Vector2(x, y));
  const segments = Math.ceil(resolution * (startArrow || endArrow ? 12 : 6));
  const material = parts.material('line', color);
  const tube: RelationTube = Object.assign(new Mesh(new LatheGeometry(profile, segments), material), {
    tvlLine: {
      from,
      to,
      startGap: start.distanceTo(from.position),
      endGap: end.distanceTo(to.position),
      length,
      radius,
      head: { length: head, radius: across },
      arrows: { start: startArrow, end: endArrow },
    },
  });
  tube.position.copy(start);
  tube.quaternion.setFromUnitVectors(upwards, direction);
  group.add(tube);
  const [first, last] = [startArrow ? head : 0, endArrow ? head : 0];
  return start.addScaledVector(direction, first + (length - first - last) / 2);
}

const caster = new Raycaster();

/** Where the straight way from another body reaches this one. */
function surfacePoint(body: SceneObject, other: SceneObject): Vector3 {
  const direction = body.position.clone().sub(other.position).normalize();
  caster.set(other.position, direction);
  return caster.intersectObject(body, false)[0]?.point ?? body.position.clone();
}

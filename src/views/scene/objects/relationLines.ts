/*
 * Turns relations into tubes with arrowheads, joints and labels, and adds them to the scene's
 * group. A relation is first given its place among its parallels, then drawn either as one
 * straight tube or, with a label and a single bend, as two tubes that meet at a joint. Joints and
 * segments are remembered by key, so relations with the same label and bend share them. Tubes end
 * where a ray meets the surface of a body, so the bodies must have their places and world matrices
 * before a relation is added.
 */
import { type Group, LatheGeometry, Mesh, Raycaster, Vector2, Vector3 } from 'three';
import { type Rgb, toCssRgb, toCssRgba } from '../../../core';
import {
  type Diagram,
  type DiagramItem,
  type DiagramRelation,
  labelFontFamily,
  laneOf,
  textOn,
} from '../../../diagram';
import { makePlanes, makeSprite, type Sign, type TextOrientation } from '../labels/labelObjects';
import { makeBall } from './itemBodies';
import type { ItemBody, RelationTube, SceneObject } from './sceneObjects';
import type { SharedParts } from './sharedParts';
import { acrossLine } from './sideBySide';

/** Pixels of a label's picture for each unit of it. */
const labelScale = 4;
/** Of an arrowhead, in radii of its tube. */
const headLength = 18;
const headRadius = 6;
/** Lines side by side end on their items: so far from the middle, in radii of the smaller one. */
const reach = 0.8;

interface Line {
  from: SceneObject;
  to: SceneObject;
  startArrow: boolean;
  endArrow: boolean;
  color: Rgb;
  radius: number;
  /** How far it is beside the way between the middles of its ends. */
  aside: number;
}

/** Draws the relations between the bodies of a scene, and their labels. */
export class RelationLines {
  readonly #group: Group;
  readonly #bodies: Map<number, ItemBody>;
  readonly #parts: SharedParts;
  readonly #orientation: TextOrientation;
  readonly #resolution: number;
  /**
   * The key is the label with the rounded place of the bend.
   */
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
    // A relation is left out when it is hidden, lacks an end or joins an item to itself, as such a
    // line would have no direction.
    if (relation.visibleAfter <= 0 || !fromItem || !toItem || fromItem === toItem) return;
    const [from, to] = [this.#bodies.get(fromItem.id), this.#bodies.get(toItem.id)];
    if (!from || !to || relation.isInvisible()) return;
    const arrows = relation.getArrowMode();
    const source = diagram.setting('irc', 0) > 0 ? toItem : fromItem;
    // Three hundredths of the smaller radius, times the smaller font scale: radii of 50 and 30 at
    // scale 1 give 0.9, and so arrowheads up to 16.2 long.
    const thickness =
      0.03 *
      Math.min(fromItem.getFontScale(), toItem.getFontScale()) *
      Math.min(fromItem.after.radius, toItem.after.radius);
    const { along, ...place } = placeAmongOthers(relation, [from, to], thickness);
    // The arrow mode is a bit mask: 1 is an arrow at the start, 2 at the end, 3 both.
    const line = {
      startArrow: (arrows & 1) !== 0,
      endArrow: (arrows & 2) !== 0,
      color: relation.getLineColor(source, undefined, 'icd')[0],
      ...place,
    };
    // Whatever is appended behind this count was made for this relation and is tagged below, so
    // nothing in between may remove or reorder children.
    const count = this.#group.children.length;
    const bend = relation.bendsAfter?.length === 1 ? relation.bendsAfter[0] : undefined;
    if (relation.label && bend) {
      // The shift to the side goes into the joint itself, which is why both segments are added
      // with an aside of 0.
      const place = new Vector3(bend.x, bend.y, bend.z ?? 0).add(asideOf({ ...line, from, to }));
      // Rounding lets bends that differ by a little meet: 11.6 and 12.4 both become 12. The first
      // relation to arrive settles the joint's exact place, colour and size.
      const key = [relation.label, ...place.toArray().map(Math.round)].join('§');
      const known = this.#joints.get(key);
      const joint = known ?? this.#addJoint(key, place, line);
      this.#addSegment(`${fromItem.id}→${key}`, { ...line, aside: 0, from, to: joint });
      this.#addSegment(`${key}→${toItem.id}`, { ...line, aside: 0, from: joint, to });
      // A known joint has its label already.
      if (!known) this.#addLabel(relation, place, [fromItem, toItem], line.color);
    } else {
      const tube = addRelationTube(this.#group, { ...line, from, to }, this.#parts, this.#resolution);
      if (relation.label)
        this.#addLabel(relation, pointBetweenHeads(tube, along), [fromItem, toItem], line.color);
    }
    // Shared joints and segments made earlier are not in this slice and keep the id of the
    // relation that first made them. Tubes hold their ends in tvlLine; joints and labels need
    // tvlBetween to follow the bodies.
    for (const object of this.#group.children.slice(count) as SceneObject[]) {
      object.tvlRelationID = relation.id;
      if (!object.tvlLine) object.tvlBetween = { from, to, along, aside: line.aside };
    }
  }

  #addJoint(key: string, place: Vector3, { radius, color }: Pick<Line, 'radius' | 'color'>): SceneObject {
    // As thick as the tubes that meet here, so the ball fills the gap at the bend.
    const joint = new Mesh(makeBall(radius, this.#resolution), this.#parts.material('body', color));
    joint.position.copy(place);
    // The segments are cast against the joint right after this, and the ray test needs its world
    // matrix.
    joint.updateMatrixWorld();
    this.#group.add(joint);
    this.#joints.set(key, joint);
    return joint;
  }

  #addSegment(key: string, line: Line): void {
    // The key names the item, the joint and the direction, so a second relation from the same item
    // to the same joint adds no second tube.
    if (this.#segments.has(key)) return;
    this.#segments.add(key);
    addRelationTube(this.#group, line, this.#parts, this.#resolution);
  }

  #addLabel(relation: DiagramRelation, place: Vector3, [from, to]: DiagramItem[], color: Rgb): void {
    const scale = labelScale * this.#resolution;
    const size = 0.04 * (from.after.textSize + to.after.textSize) * relation.getLabelFontScale() * scale;
    const canvas = drawLabel(relation, size, color);
    // Dividing by the scale takes out what size put in: a higher resolution gives a sharper
    // picture, not a larger label, apart from rounding to whole pixels.
    const [width, height] = [canvas.width / scale / 2, canvas.height / scale / 2];
    const sign: Sign = { canvas, width, height, x: 0, y: 0.4925 * height };
    const { planes, radial } = this.#orientation;
    const objects = planes
      ? makePlanes(sign, radial ? place : undefined)
      : [makeSprite({ ...sign, y: 0.425 * height })];
    for (const object of objects) {
      // Added rather than copied, to keep any offset the object was made with.
      object.position.add(place);
      this.#group.add(object);
    }
  }
}

function drawLabel(relation: DiagramRelation, size: number, color: Rgb): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  const context = canvas.getContext('2d')!;
  const font = `${size}px ${labelFontFamily(relation.getLabelFontName())}`;
  // The text can be measured properly only once the font is set.
  context.font = font;
  const { label, diagram } = relation;
  canvas.width = Math.ceil(context.measureText(label).width + 1.8 * size);
  canvas.height = Math.ceil(1.8 * size);
  const alpha = diagram.setting('ia', 1);
  // Softens transparency: 0.5 becomes 0.75, while 0 and 1 stay as they are.
  context.fillStyle = toCssRgba(color, 2 * alpha - alpha * alpha);
  context.beginPath();
  context.roundRect(0, 0, canvas.width, canvas.height, 0.45 * size);
  context.fill();
  // Setting the canvas size has reset the context, font included.
  context.font = font;
  context.textBaseline = 'middle';
  const [text, isUsual] = relation.getTextColor(undefined, undefined, 'icd');
  context.fillStyle = toCssRgb(isUsual ? textOn(color, [239, 239, 239], [34, 34, 34]) : text);
  // The canvas is 1.8 sizes wider than the text, so starting at 0.9 leaves equal margins.
  context.fillText(label, 0.9 * size, canvas.height / 2);
  return canvas;
}

/**
 * Relations that join the same two items run side by side, and have their labels one after the other. Gives how far a
 * line is beside the way, how thick it may be, and at which share of it its label stands.
 */
function placeAmongOthers(
  { record, parallelCount, diagram }: DiagramRelation,
  ends: ItemBody[],
  radius: number,
): Pick<Line, 'aside' | 'radius'> & { along: number } {
  if (parallelCount < 2 || diagram.collapsesDuplicates) return { aside: 0, radius, along: 0.5 };
  // With a smaller radius of 30 the room is 48. Three lines of radius 0.9 could be 24 apart, but
  // the cap of 13.2 radii keeps them at 11.88. Nine lines get 6 each, and their radius shrinks to
  // 6 / 8.4, about 0.71. At least two lines are certain here, so the division is never by zero.
  const room = 2 * reach * Math.min(...ends.map(({ tvlItem }) => tvlItem.radius));
  const apart = Math.min(room / (parallelCount - 1), 2.2 * headRadius * radius);
  const lane = laneOf(record);
  return {
    aside: lane * apart,
    // Their arrowheads may touch.
    radius: Math.min(radius, apart / (1.4 * headRadius)),
    along: 0.5 + lane / (parallelCount + 1),
  };
}

const upwards = new Vector3(0, 1, 0);

const asideOf = ({ from, to, aside }: Pick<Line, 'from' | 'to' | 'aside'>): Vector3 =>
  acrossLine(to.position.clone().sub(from.position)).multiplyScalar(aside);

/** Draws a line from one body's surface to the other's. */
function addRelationTube(group: Group, line: Line, parts: SharedParts, resolution: number): RelationTube {
  const { from, to, startArrow, endArrow, color, radius, aside } = line;
  const beside = asideOf(line);
  // Both points lie on one line parallel to the way between the middles, shifted by the same
  // vector.
  const [start, end] = [surfacePoint(from, to, beside), surfacePoint(to, from, beside)];
  const length = start.distanceTo(end);
  const direction = end.clone().sub(start).normalize();
  // Two items that stand close to each other leave little room for arrowheads.
  const head = Math.min(headLength * radius, length / (startArrow && endArrow ? 2.5 : 1.5));
  // A third of the length keeps the head's proportions when it is shortened. With radius 0.9, two
  // arrows and a length of 20, the head is 8 long instead of 16.2 and 2.67 wide instead of 5.4,
  // which leaves 4 for the rod.
  const across = Math.min(headRadius * radius, head / 3);
  // Pairs of distance from the axis and height, from the start up to the end. The lathe turns them
  // around y, so an arrow begins as a point at 0, widens to its full radius and steps back to the
  // rod.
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
  // The tag must agree with the built profile, since DrawnTogether draws the tube from these
  // numbers. Gaps are measured along the line, without the shift to the side: a ball of radius 10
  // met 6 beside its middle gives a gap of 8.
  const tube: RelationTube = Object.assign(new Mesh(new LatheGeometry(profile, segments), material), {
    tvlLine: {
      from,
      to,
      startGap: start.clone().sub(from.position).dot(direction),
      endGap: to.position.clone().sub(end).dot(direction),
      length,
      aside,
      radius,
      head: { length: head, radius: across },
      arrows: { start: startArrow, end: endArrow },
    },
  });
  // The profile starts at height 0 and grows along y, so moving the origin to the start and
  // turning y into the direction lays it between both surfaces.
  tube.position.copy(start);
  tube.quaternion.setFromUnitVectors(upwards, direction);
  group.add(tube);
  return tube;
}

/** A point of a line, by its share of the way between the arrowheads. */
function pointBetweenHeads({ position, quaternion, tvlLine }: RelationTube, share: number): Vector3 {
  // Only the rod between the heads counts: with length 100, a head of 16 at the end and a share of
  // 0.5, the point is at height 42, not 50.
  const { length, head, arrows } = tvlLine;
  const [first, last] = [arrows.start ? head.length : 0, arrows.end ? head.length : 0];
  const height = first + share * (length - first - last);
  return new Vector3(0, height, 0).applyQuaternion(quaternion).add(position);
}

/**
 * It tests layer 0 only, so lines have to be cast while the bodies are still on that layer, before
 * DrawnTogether moves them to unseenLayer.
 */
const caster = new Raycaster();

/** Where the straight way from another body reaches this one. */
function surfacePoint(body: SceneObject, other: SceneObject, beside: Vector3): Vector3 {
  // The ray starts beside the other body's middle and runs towards this one; hits come nearest
  // first, so the first is the side that faces the other body. If the shifted ray misses, the line
  // ends beside the middle instead.
  const direction = body.position.clone().sub(other.position).normalize();
  caster.set(other.position.clone().add(beside), direction);
  return caster.intersectObject(body, false)[0]?.point ?? body.position.clone().add(beside);
}

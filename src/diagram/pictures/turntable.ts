/*
 * Renders the diagram at successive angles onto one reused canvas. Making a turntable measures the
 * room needed at any angle, fixes scale and offset from it, and draws the background and the label
 * sheet once. Each draw then turns the remembered places, feeds them to a private diagram and
 * paints background, shapes and labels in that order. Because scale and offset stay the same for
 * all angles, the picture neither jumps nor changes size while turning.
 */
import type { Point } from '../../core';
import type { Workspace } from '../../workspace';
import { pointsOf, turnOnGround, withOwnPlaces } from '../flatView/layoutPoints';
import { arcOffset } from '../layouts';
import { Diagram } from '../model/diagram';
import type { LaidOutReply } from '../records';
import { LabelSheet } from './labelSheet';

/** Room around the turning diagram, in unscaled units. */
const margin = 50;

/** What the diagram needs around its centre, to whatever angle it is turned. */
interface Room {
  /**
   * In layout coordinates, with the vertical scale applied; the three distances are measured from
   * here.
   */
  centre: Point;
  /**
   * Needed to the left and to the right alike, so the full width is twice this.
   */
  aside: number;
  above: number;
  below: number;
}

/** Draws the diagram turned by any angle, as large as a picture allows. What is on the screen stays as it is. */
export class Turntable {
  readonly #grix: Workspace;
  readonly #canvas: HTMLCanvasElement;
  readonly #background: HTMLCanvasElement;
  readonly #labels: LabelSheet;
  readonly #diagram: Diagram;
  /**
   * Has places of its own, which each draw overwrites; the reply behind the screen is not touched.
   */
  readonly #reply: LaidOutReply;
  /**
   * The unturned places, in the order in which pointsOf yields them. Every angle is computed from
   * these, not from the previous picture, so rounding errors don't add up.
   */
  readonly #places: Point[];
  readonly #centre: Point;
  readonly #scale: number;
  readonly #offset: Point;

  private constructor(
    grix: Workspace,
    reply: LaidOutReply,
    place: { canvas: HTMLCanvasElement; centre: Point; scale: number; offset: Point },
    layers: { background: HTMLCanvasElement; labels: LabelSheet },
  ) {
    this.#grix = grix;
    this.#diagram = new Diagram(grix.diagram.view, grix.session);
    this.#places = [...pointsOf(reply)].map(({ x, y }) => ({ x, y }));
    this.#reply = withOwnPlaces(reply);
    this.#diagram.updateFromMap(this.#reply);
    for (const item of this.#diagram.items) {
      item.hidden = grix.diagram.view.drawn?.getItem(item.id)?.hidden ?? false;
    }
    this.#canvas = place.canvas;
    this.#centre = place.centre;
    this.#scale = place.scale;
    this.#offset = place.offset;
    this.#background = layers.background;
    this.#labels = layers.labels;
  }

  static async make(grix: Workspace, width: number, height: number): Promise<Turntable> {
    const { drawing, view } = grix.diagram;
    const { reply } = view;
    if (!reply?.i.length) throw new Error('There is no diagram to turn.');
    const { centre, aside, above, below } = roomFor(grix, reply);
    // The tighter side decides. For 800 by 600 with aside 200, above 150 and below 100, the scale
    // is min(800 / 400, 600 / 250) = 2. The height then covers 300 units of which 250 are needed,
    // so the offset lies 150 + 25 above the centre.
    const scale = Math.min(width / (2 * aside), height / (above + below));
    const offset = {
      x: centre.x - width / scale / 2,
      y: centre.y - above - (height / scale - above - below) / 2,
    };
    const [canvas, background] = [0, 1].map(() =>
      Object.assign(document.createElement('canvas'), { width, height }),
    );
    // Each picture is read, and none is seen.
    canvas.getContext('2d', { willReadFrequently: true });
    await drawing.background.drawPicture(background, { x: 0, y: 0 }, scale);
    const labels = await LabelSheet.make(grix, scale);
    return new Turntable(grix, reply, { canvas, centre, scale, offset }, { background, labels });
  }

  /** The same canvas each time. */
  draw(degrees: number): HTMLCanvasElement {
    const { drawing, view } = this.#grix.diagram;
    let index = 0;
    // Relies on pointsOf going through the copy in the same order as through the original reply,
    // since places are matched by index alone.
    for (const point of pointsOf(this.#reply)) {
      const place = this.#places[index++];
      Object.assign(point, turnOnGround(place, this.#centre, degrees, view.layoutScaleY));
    }
    this.#diagram.updateFromMap(this.#reply);
    const context = this.#canvas.getContext('2d')!;
    context.drawImage(this.#background, 0, 0);
    drawing.drawPicture(this.#canvas, { diagram: this.#diagram, offset: this.#offset, scale: this.#scale });
    this.#drawLabels(context);
    return this.#canvas;
  }

  #drawLabels(context: CanvasRenderingContext2D): void {
    const { drawing } = this.#grix.diagram;
    const { x, y } = this.#offset;
    context.save();
    // Lets labels be placed in page coordinates: at scale 2 and offset 10, a card at 110 lands on
    // pixel 200.
    context.setTransform(this.#scale, 0, 0, this.#scale, -x * this.#scale, -y * this.#scale);
    context.imageSmoothingQuality = 'high';
    // Following the draw order keeps overlapping labels stacked as the diagram orders its items.
    // The picture of a label comes from the sheet, its place from the turned item.
    for (const index of this.#diagram.drawOrder) {
      const item = this.#diagram.items[index];
      const label = drawing.labels.get(item.id);
      const card = drawing.cardOf(item);
      if (label && card) this.#labels.draw(context, label, card.left, card.top);
    }
    context.restore();
  }
}

/**
 * Distances are taken on the ground, with the vertical scale divided out, because there a turning
 * point keeps its distance from the centre. On the picture its circle is flattened by that scale,
 * while the item's own extents don't turn and are added in full. At distance 100, scale 0.5, zoom
 * 1 and extent height 40, the room above is 50 + 40 = 90, before the margin.
 */
function roomFor({ diagram }: Workspace, reply: LaidOutReply): Room {
  const { zoom, layoutScaleY: scaleY, drawingScaleY } = diagram.view;
  const onGround = ({ x, y }: Point) => ({ x, y: y / scaleY });
  const points = [...pointsOf(reply)].map(onGround);
  const centre = middleOf(points);
  const room: Room = { centre: { x: centre.x, y: centre.y * scaleY }, aside: 1, above: 1, below: 1 };
  const include = (point: Point, aside = 0, above = 0, below = 0) => {
    const distance = Math.hypot(point.x - centre.x, point.y - centre.y);
    room.aside = Math.max(room.aside, distance + aside);
    room.above = Math.max(room.above, distance * scaleY + above);
    room.below = Math.max(room.below, distance * scaleY + below);
  };
  for (const point of points) include(point);
  for (const { extentWidth = 0, extentHeight = 0, extentDepth = 0, ...item } of reply.i)
    include(onGround(item), (extentWidth * zoom) / 2, extentHeight * zoom, extentDepth * zoom);
  // Arcs can rise higher than the items they join, so the middle of each relation is counted with
  // half its arc offset above it. Relations without both ends among the items are skipped.
  if (diagram.view.isTrajectory()) {
    const places = new Map(reply.i.map((item) => [item.i, onGround(item)]));
    for (const { f, t, n } of reply.r) {
      const [from, to] = [places.get(f), places.get(t)];
      if (!from || !to) continue;
      const length = Math.hypot(to.x - from.x, to.y - from.y);
      const between = { x: (from.x + to.x) / 2, y: (from.y + to.y) / 2 };
      include(between, 0, (drawingScaleY * arcOffset(n, length)) / 2);
    }
  }
  for (const side of ['aside', 'above', 'below'] as const) room[side] += margin * zoom;
  return room;
}

/** The middle of a small circle around all points. */
function middleOf(points: Point[]): Point {
  // A copy, so that moving it leaves the first point alone. At least one point is required.
  const middle = { ...points[0] };
  // Each step goes towards the farthest point, and a little less far than the one before.
  for (let step = 2; step < 500; step++) {
    // Starting with the middle itself means that nothing moves when all points coincide.
    let [farthest, distance] = [middle, 0];
    for (const point of points) {
      const away = Math.hypot(point.x - middle.x, point.y - middle.y);
      if (away > distance) [farthest, distance] = [point, away];
    }
    // With points at 0 and 10 the middle goes from 0 to 5, then to 3.33, then back to 5: the
    // swings shrink as the step number grows.
    middle.x += (farthest.x - middle.x) / step;
    middle.y += (farthest.y - middle.y) / step;
  }
  return middle;
}

import { type Group, Vector3 } from 'three';
import type { Diagram } from '../../../diagram';
import { extentOf, labelsOf } from '../labels/labelObjects';
import { itemBodies } from '../objects/sceneObjects';
import type { SceneMeasures } from './cameraPlace';
import { type Direction, findOpenSight } from './openSight';

/** Layouts without levels: their items stand around the middle. */
const radial = 0;
const spherical = 4;
/** Half of what the camera sees from top to bottom. Seen wider, balls at the edges would look like eggs. */
export const halfView = (25 * Math.PI) / 180;

/** Shares of the half picture that a scene fills at first. */
const filled = { above: 0.88, below: 0.88, aside: 0.92 };
/** Pixels that the bar at the top takes, with the room around it. */
const barHeight = 76;
/** So far items reach out from their places at least, with their labels. */
const reach = { above: 32, below: 10, aside: 30 };

/** Trees stand on levels: seen a little from above they don't cover each other. */
const seenFromAbove = 0.3;

/** Measures a scene for a page, with the bar that lies over it. */
export const measureOnPage = (
  diagram: Diagram,
  group: Group,
  { clientWidth, clientHeight }: HTMLElement,
  known?: Direction,
): SceneMeasures => {
  const height = Math.max(1, clientHeight);
  const above = Math.max(0.4, 1 - (2 * barHeight) / height);
  return measureScene(diagram, group, clientWidth / height, known, above);
};

/** `known` is a direction that was found before: whoever looks on from there isn't led about. */
export function measureScene(
  diagram: Diagram,
  group: Group,
  aspect: number,
  known?: Direction,
  above = filled.above,
): SceneMeasures {
  const { view } = diagram;
  const sizes = sizesOf(group);
  const shown = diagram.items.flatMap(({ id, after: { x, y, z, radius } }) => {
    const { width, height, ball } = sizes.get(id) ?? { width: 0, height: 0, ball: 0 };
    const above = Math.max(reach.above, radius + height);
    const aside = Math.max(reach.aside, width / 2);
    return radius > 0 ? [{ x, y, z, above, aside, radius: ball, width, height }] : [];
  });
  const farthest = Math.max(0, ...shown.map(({ x, y, z }) => Math.hypot(x, y, z)));
  const near = 165 * view.zoom;
  const root = view.layout3D === spherical ? undefined : diagram.getItem(diagram.rootId)?.after;
  const middle = new Vector3(root?.x ?? 0, 0, root?.z ?? 0);
  const standFor = (direction: Direction) => {
    const { tilt } = direction;
    const { distance, height } = standBefore(shown, middle, direction, aspect, above);
    return {
      target: middle.clone().setY(height / Math.cos(tilt)),
      start: Math.max(near, distance - height * Math.tan(tilt)),
    };
  };
  const usual = { turn: 0, tilt: [radial, spherical].includes(view.layout3D) ? 0 : seenFromAbove };
  const placeFor = (direction: Direction) => {
    const { target, start } = standFor(direction);
    return { target, camera: startPosition({ target, start, direction }) };
  };
  const direction = known ?? findOpenSight(shown, usual, view.textOrientation3D <= 0, placeFor);
  return {
    ...standFor(direction),
    direction,
    radius: farthest + 100 * view.zoom,
    near,
    fog: Math.max(farthest, 50),
  };
}

/** Where the camera stands at first. */
export const startPosition = ({
  target,
  start,
  direction: { turn, tilt },
}: Pick<SceneMeasures, 'target' | 'start' | 'direction'>): Vector3 =>
  new Vector3().setFromSphericalCoords(start, Math.PI / 2 - tilt, turn).add(target);

/** How large the balls and the labels of a scene are, by their items. */
function sizesOf(group: Group): Map<number, { width: number; height: number; ball: number }> {
  const sizes = new Map<number, { width: number; height: number; ball: number }>();
  for (const body of itemBodies(group)) {
    const label = labelsOf(body).find(({ tvlSymbols }) => !tvlSymbols);
    const { id, radius } = body.tvlItem;
    if (label) sizes.set(id, { ...extentOf(label), ball: radius });
  }
  return sizes;
}

/** From how far all places are seen, and how far over the middle of a picture that is turned and tilted by angles. */
function standBefore(
  places: { x: number; y: number; z: number; above: number; aside: number }[],
  middle: Vector3,
  { turn, tilt }: Direction,
  aspect: number,
  filledAbove: number,
): { distance: number; height: number } {
  const slope = Math.tan(halfView);
  const [above, below] = [filledAbove * slope, filled.below * slope];
  let [top, bottom, side] = [0, 0, 0];
  if (places.length) top = bottom = Number.NEGATIVE_INFINITY;
  for (const { x, y, z, above: upwards, aside } of places) {
    const [dx, dz] = [x - middle.x, z - middle.z];
    const across = dx * Math.cos(turn) - dz * Math.sin(turn);
    const toward = dx * Math.sin(turn) + dz * Math.cos(turn);
    const up = y * Math.cos(tilt) - toward * Math.sin(tilt);
    const ahead = y * Math.sin(tilt) + toward * Math.cos(tilt);
    // What is nearer takes more of the picture.
    top = Math.max(top, up + upwards + above * ahead);
    bottom = Math.max(bottom, reach.below - up + below * ahead);
    side = Math.max(side, (Math.abs(across) + aside) / (filled.aside * slope * aspect) + ahead);
  }
  const distance = Math.max(side, (top + bottom) / (above + below));
  return { distance, height: (top - above * distance + (below * distance - bottom)) / 2 };
}

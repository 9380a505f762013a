import { type Group, Vector3 } from 'three';
import type { Diagram } from '../../diagram';
import type { SceneMeasures } from './cameraPlace';
import { extentOf, labelsOf } from './labelObjects';
import { itemBodies } from './sceneObjects';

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
): SceneMeasures => {
  const height = Math.max(1, clientHeight);
  return measureScene(diagram, group, clientWidth / height, Math.max(0.4, 1 - (2 * barHeight) / height));
};

export function measureScene(
  diagram: Diagram,
  group: Group,
  aspect: number,
  above = filled.above,
): SceneMeasures {
  const { view } = diagram;
  const labels = labelSizes(group);
  const shown = diagram.items.flatMap(({ id, after: { x, y, z, radius } }) => {
    const { width, height } = labels.get(id) ?? { width: 0, height: 0 };
    const above = Math.max(reach.above, radius + height);
    return radius > 0 ? [{ x, y, z, above, aside: Math.max(reach.aside, width / 2) }] : [];
  });
  const farthest = Math.max(0, ...shown.map(({ x, y, z }) => Math.hypot(x, y, z)));
  const near = 165 * view.zoom;
  const root = view.layout3D === spherical ? undefined : diagram.getItem(diagram.rootId)?.after;
  const middle = new Vector3(root?.x ?? 0, 0, root?.z ?? 0);
  const tilt = [radial, spherical].includes(view.layout3D) ? 0 : seenFromAbove;
  const { distance, height: raised } = standBefore(shown, middle, aspect, above, tilt);
  return {
    target: middle.setY(raised / Math.cos(tilt)),
    radius: farthest + 100 * view.zoom,
    start: Math.max(near, distance - raised * Math.tan(tilt)),
    tilt,
    near,
    fog: Math.max(farthest, 50),
  };
}

/** How large the labels of a scene are, by their items. */
function labelSizes(group: Group): Map<number, { width: number; height: number }> {
  const sizes = new Map<number, { width: number; height: number }>();
  for (const body of itemBodies(group)) {
    const label = labelsOf(body).find(({ tvlSymbols }) => !tvlSymbols);
    if (label) sizes.set(body.tvlItem.id, extentOf(label));
  }
  return sizes;
}

/** From how far all places are seen, and how far over the middle of a picture that is tilted by an angle. */
function standBefore(
  places: { x: number; y: number; z: number; above: number; aside: number }[],
  middle: Vector3,
  aspect: number,
  filledAbove: number,
  tilt: number,
): { distance: number; height: number } {
  const slope = Math.tan(halfView);
  const [above, below] = [filledAbove * slope, filled.below * slope];
  let [top, bottom, side] = [0, 0, 0];
  if (places.length) top = bottom = Number.NEGATIVE_INFINITY;
  for (const { x, y, z, above: upwards, aside } of places) {
    const up = y * Math.cos(tilt) - (z - middle.z) * Math.sin(tilt);
    const ahead = y * Math.sin(tilt) + (z - middle.z) * Math.cos(tilt);
    // What is nearer takes more of the picture.
    top = Math.max(top, up + upwards + above * ahead);
    bottom = Math.max(bottom, reach.below - up + below * ahead);
    side = Math.max(side, (Math.abs(x - middle.x) + aside) / (filled.aside * slope * aspect) + ahead);
  }
  const distance = Math.max(side, (top + bottom) / (above + below));
  return { distance, height: (top - above * distance + (below * distance - bottom)) / 2 };
}

import { Vector3 } from 'three';
import type { Diagram } from '../../diagram';
import type { SceneMeasures } from './cameraPlace';

/** Layouts in which heights are levels, and in which the root is not the middle. */
const levels = 1;
const spherical = 4;
/** Half of what the camera sees from top to bottom. */
export const halfView = (37.5 * Math.PI) / 180;

/** Share of the window's height and width that items fill; the rest is for the bar at the top. */
const filled = 0.8;
/** Labels reach so far over their items. */
const labelRoom = 20;

export function measureScene(diagram: Diagram, aspect: number): SceneMeasures {
  const { view } = diagram;
  const near = 100 * view.zoom;
  const shown = diagram.items.filter(({ after }) => after.radius > 0).map(({ after }) => after);
  const farthest = Math.max(0, ...shown.map(({ x, y, z }) => Math.hypot(x, y, z)));
  let radius = farthest + near;
  let height = 0;
  if (view.layout3D === levels && shown.length) {
    const step = 150 * view.stretch;
    const top = Math.max(...shown.map(({ y }) => y)) + step;
    const bottom = Math.min(...shown.map(({ y }) => y)) - 0.15 * step;
    height = (top + bottom) / 2;
    radius = Math.max(radius, (top - bottom) / 2 / Math.tan(halfView) + Math.abs(height) + near);
  }
  const root = view.layout3D === spherical ? undefined : diagram.getItem(diagram.rootId)?.after;
  const target = new Vector3(root?.x ?? 0, height, root?.z ?? 0);
  const tall = filled * Math.tan(halfView);
  const needed = shown.map(({ x, y, z }) => {
    const across = (Math.abs(x - target.x) + labelRoom) / aspect;
    const up = Math.max(y + labelRoom - target.y, target.y - y);
    return z - target.z + Math.max(across, up) / tall;
  });
  const start = Math.max(near, ...needed);
  return { target, radius, start, near, fog: Math.max(radius - near, 50) };
}

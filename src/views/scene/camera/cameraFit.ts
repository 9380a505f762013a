import { type PerspectiveCamera, Vector3 } from 'three';

/** Where the camera stands, what it looks at, and how far that is away. */
export interface CameraFit3D {
  target: Vector3;
  position: Vector3;
  distance: number;
}

/** The part of the picture that is to be filled, from -1 (left, bottom) to 1 (right, top). */
export interface FreeWindow {
  left: number;
  right: number;
  bottom: number;
  top: number;
}

/** A window this narrow or low is none. */
const least = 0.2;

/**
 * Places a camera, without turning it, so that it sees all points in the window, from as near as possible; `closer` times as
 * near it sees only the middle of them.
 */
export function fitPoints(
  camera: PerspectiveCamera,
  target: Vector3,
  points: readonly Vector3[],
  { left, right, bottom, top }: FreeWindow,
  closer = 1,
): CameraFit3D | undefined {
  if (!points.length || right - left < least || top - bottom < least) return undefined;
  const [across, up, back] = [new Vector3(), new Vector3(), new Vector3()];
  camera.matrixWorld.extractBasis(across, up, back);
  const slope = Math.tan((camera.fov * Math.PI) / 360) / camera.zoom;
  // How far each point lies beyond the target.
  const ways = points.map((point) => {
    const way = point.clone().sub(target);
    return { across: way.dot(across), up: way.dot(up), beyond: -way.dot(back) };
  });
  const axes = [
    { axis: 'across', tan: slope * camera.aspect, low: left, high: right },
    { axis: 'up', tan: slope, low: bottom, high: top },
  ] as const;
  // The camera may move sideways between where the farthest points on either side come into the window.
  const limits = ({ axis, tan, low, high }: (typeof axes)[number], distance: number) => {
    let [from, to] = [Number.NEGATIVE_INFINITY, Number.POSITIVE_INFINITY];
    for (const { [axis]: place, beyond } of ways) {
      from = Math.max(from, place - high * tan * (beyond + distance));
      to = Math.min(to, place - low * tan * (beyond + distance));
    }
    return { from, to };
  };
  const distances = axes.map((one) => {
    const { from, to } = limits(one, 0);
    return (from - to) / ((one.high - one.low) * one.tan);
  });
  const distance = Math.max(...distances) / closer;
  const [x, y] = axes.map((one) => {
    const { from, to } = limits(one, distance);
    return (from + to) / 2;
  });
  const seen = target.clone().addScaledVector(across, x).addScaledVector(up, y);
  const position = seen.clone().addScaledVector(back, Math.max(distance, 10 * camera.near));
  return { target: seen, position, distance };
}

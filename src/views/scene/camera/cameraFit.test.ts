/*
 * Checks fitPoints by projecting the points through the camera it has placed and comparing where
 * they land with the window asked for. Four fixed points, a camera looking at the origin and three
 * windows make the cases; a second test covers input that gives no fit.
 */
import { PerspectiveCamera, Vector3 } from 'three';
import { expect, it } from 'vitest';
import { type FreeWindow, fitPoints } from './cameraFit';

const points = [
  [-120, 0, 30],
  [80, 60, -200],
  [10, -45, 90],
  [140, 20, 0],
].map(([x, y, z]) => new Vector3(x, y, z));

function lookFrom(x: number, y: number, z: number): PerspectiveCamera {
  const camera = new PerspectiveCamera(50, 1.5, 0.1, 1000);
  camera.position.set(x, y, z);
  camera.lookAt(0, 0, 0);
  // fitPoints reads the camera's axes from matrixWorld, which lookAt alone does not bring up to
  // date.
  camera.updateMatrixWorld();
  return camera;
}

/** The part of the picture that the points take when the camera has moved. */
function seen(camera: PerspectiveCamera, position: Vector3): FreeWindow {
  // The camera stays moved afterwards. The later call with closer is not disturbed, because
  // fitPoints takes the rotation and the lens from the camera, not its position.
  camera.position.copy(position);
  camera.updateMatrixWorld();
  const places = points.map((point) => point.clone().project(camera));
  const [xs, ys] = [places.map(({ x }) => x), places.map(({ y }) => y)];
  return {
    ...{ left: Math.min(...xs), right: Math.max(...xs) },
    ...{ bottom: Math.min(...ys), top: Math.max(...ys) },
  };
}

it.each<[string, FreeWindow]>([
  ['the whole picture', { left: -0.9, right: 0.9, bottom: -0.9, top: 0.9 }],
  ['what a bar leaves', { left: -0.9, right: 0.9, bottom: -0.9, top: 0.6 }],
  ['less than half of it, beside a panel', { left: 0.1, right: 0.9, bottom: -0.9, top: 0.9 }],
])('fills %s, and touches two of its edges', (_, window) => {
  const camera = lookFrom(40, 100, 300);
  const direction = camera.getWorldDirection(new Vector3());
  const fit = fitPoints(camera, new Vector3(), points, window)!;
  expect(fit.position.distanceTo(fit.target)).toBeCloseTo(fit.distance);
  expect(fit.target.clone().sub(fit.position).normalize().angleTo(direction)).toBeCloseTo(0);
  const { left, right, bottom, top } = seen(camera, fit.position);
  const room = [left - window.left, window.right - right, bottom - window.bottom, window.top - top];
  expect(Math.min(...room)).toBeGreaterThan(-1e-6);
  // The tighter direction sets the distance and has no room left on either side; in the other the
  // points are centred, with equal room above zero.
  expect(room.filter((free) => free < 1e-6)).toHaveLength(2);
  // Nearer by a half, it is seen in the same direction.
  const closer = fitPoints(camera, new Vector3(), points, window, 2)!;
  expect(closer.distance).toBeCloseTo(fit.distance / 2);
});

it('finds no place where there is nothing to see, or no room for it', () => {
  const camera = lookFrom(0, 0, 300);
  const window = { left: -1, right: 1, bottom: -1, top: 1 };
  expect(fitPoints(camera, new Vector3(), [], window)).toBeUndefined();
  // From -1 to -0.85 is 0.15 wide, below the least width of 0.2.
  expect(fitPoints(camera, new Vector3(), points, { ...window, right: -0.85 })).toBeUndefined();
});

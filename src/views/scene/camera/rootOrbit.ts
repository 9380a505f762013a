import { type PerspectiveCamera, Quaternion, type Vector3 } from 'three';
import type { OrbitControls } from 'three/examples/jsm/controls/OrbitControls.js';

/** Radians by which a turning view gains speed with each step, at speed 1; damping holds against it. */
const push = (2 * Math.PI) / 60 / 60;
/** Milliseconds of a step. */
const step = 1000 / 60;
/** Slower than this is standing still. */
const still = 1e-5;

/** Turns the viewer about the root item, and comes to rest softly. */
export class RootOrbit {
  readonly #camera: PerspectiveCamera;
  readonly #controls: OrbitControls;
  #speed = 0;

  constructor(camera: PerspectiveCamera, controls: OrbitControls) {
    this.#camera = camera;
    this.#controls = controls;
  }

  /** Goes on turning for some milliseconds; `spin` is how fast, 0 to come to rest. False once the view stands still. */
  rotateAroundRootItem3D(root: Vector3 | undefined, spin: number, passed: number): boolean {
    if (!root || (spin === 0 && this.#speed < still)) {
      this.#speed = 0;
      return false;
    }
    const steps = passed / step;
    this.#speed = (this.#speed + push * spin * steps) * (1 - this.#controls.dampingFactor) ** steps;
    this.turnBy(root, this.#speed * steps);
    return true;
  }

  turnBy(root: Vector3, angle: number): void {
    const axis = this.#camera.up.clone().normalize();
    const turn = new Quaternion().setFromAxisAngle(axis, -angle);
    for (const point of [this.#camera.position, this.#controls.target])
      point.sub(root).applyQuaternion(turn).add(root);
  }
}

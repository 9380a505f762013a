import { Matrix4, type PerspectiveCamera, Spherical, Vector3 } from 'three';
import type { OrbitControls } from 'three/examples/jsm/controls/OrbitControls.js';
import { extentOf, labelsOf } from '../labels/labelObjects';
import type { ItemBody } from '../objects/sceneObjects';
import type { SceneMeasures } from './cameraPlace';
import { findClearSight } from './clearSight';

/** Milliseconds of a frame, and how many a flight takes at most. */
const frame = 1000 / 60;
const mostFrames = 150;
const full = 2 * Math.PI;

export interface FlightGoal {
  body: ItemBody;
  /** Everything that may stand in the way. */
  all: readonly ItemBody[];
  /** Ends where the view began. */
  reset?: boolean;
  /** Everything stays in sight, the item before the rest. */
  overview?: boolean;
  /** The item is read from the front, not from the middle of the scene outwards. */
  fromFront?: boolean;
  /** 1 is the usual speed. */
  speed: number;
  stretch: number;
}

const origin = new Vector3();
const up = new Vector3(0, 1, 0);

/** Flies the camera to an item. */
export class CameraFlight {
  readonly #camera: PerspectiveCamera;
  readonly #controls: OrbitControls;
  readonly #target: { from: Vector3; to: Vector3 };
  readonly #from: Spherical;
  readonly #to: Spherical;
  readonly #frames: number;
  readonly #swing: number;
  #elapsed = 0;

  constructor(camera: PerspectiveCamera, controls: OrbitControls, measures: SceneMeasures, goal: FlightGoal) {
    this.#camera = camera;
    this.#controls = controls;
    const from = controls.target.clone();
    this.#from = new Spherical().setFromVector3(camera.position.clone().sub(from));
    const { to, sight } = placeBefore(measures, goal, camera.aspect);
    this.#target = { from, to };
    this.#to = sight;
    // The short way round.
    this.#to.theta += full * Math.round((this.#from.theta - this.#to.theta) / full);
    const range = 300 * goal.stretch;
    this.#swing = range / 2;
    const way = range + Math.abs(this.#to.radius - this.#from.radius);
    const turn = Math.max(
      Math.abs(this.#to.theta - this.#from.theta),
      Math.abs(this.#to.phi - this.#from.phi),
    );
    const speed = Math.max(0.05, goal.speed);
    const turnSpeed = (2 * full * measures.near * speed) / (180 * sight.radius);
    const frames = Math.max(way / ((range * speed) / 180), turn / turnSpeed);
    this.#frames = Math.min(mostFrames, 1 + Math.floor(frames));
  }

  /** Goes on by some milliseconds; false when it has arrived. */
  advance(passed: number): boolean {
    this.#elapsed += passed;
    const part = this.#frames > 1 ? Math.min(1, this.#elapsed / frame / this.#frames) : 1;
    const share = 1 - (1 - part) ** 5;
    const between = (from: number, to: number) => from + (to - from) * share;
    const [from, to] = [this.#from, this.#to];
    const { target } = this.#controls;
    target.lerpVectors(this.#target.from, this.#target.to, share);
    const distance = between(from.radius, to.radius) + Math.sin(Math.PI * part) * this.#swing * (1 - part);
    const sight = new Spherical(distance, between(from.phi, to.phi), between(from.theta, to.theta));
    this.#camera.position.setFromSpherical(sight.makeSafe()).add(target);
    this.#camera.lookAt(target);
    return part < 1;
  }
}

/** Where a flight ends: what is looked at, and from where. */
function placeBefore(
  measures: SceneMeasures,
  { body, all, reset, overview, fromFront }: FlightGoal,
  aspect: number,
): { to: Vector3; sight: Spherical } {
  const { turn, tilt } = measures.direction;
  const front = new Spherical(measures.start, Math.PI / 2 - tilt, turn);
  if (reset) return { to: measures.target.clone(), sight: front };
  const place = body.position;
  if (overview) {
    const sight = new Spherical().setFromVector3(place);
    const isCentral = fromFront || place.lengthSq() < 1e-6;
    return {
      to: measures.target.clone(),
      sight: isCentral ? front : Object.assign(sight, { radius: front.radius }),
    };
  }
  // A presentation adds one with the description.
  const label = labelsOf(body).findLast(({ tvlSymbols }) => !tvlSymbols);
  const { width, height } = label ? extentOf(label) : { width: 0, height: 0 };
  const facing = new Matrix4().lookAt(place, origin, up);
  const middle = new Vector3(0, label ? body.tvlItem.radius + height / 2 : 0, 0)
    .applyMatrix4(facing)
    .add(place);
  const sight = new Spherical().setFromVector3(place);
  // On an upright phone wide labels need more distance.
  sight.radius = Math.max(measures.near, (2 * width) / Math.min(1, 1.5 * aspect), 2 * height);
  if (fromFront || place.lengthSq() < 1e-6) Object.assign(sight, { phi: Math.PI / 2, theta: 0 });
  return { to: middle, sight: findClearSight(sight, middle, body, all) };
}

import type { PerspectiveCamera, Vector3 } from 'three';
import type { OrbitControls } from 'three/examples/jsm/controls/OrbitControls.js';
import type { Direction } from './openSight';

/** Where the viewer stands, and what the view turns about. */
export interface CameraPlace {
  position: Vector3;
  up: Vector3;
  target: Vector3;
}

export const placeOfCamera = (camera: PerspectiveCamera, controls: OrbitControls): CameraPlace => ({
  position: camera.position.clone(),
  up: camera.up.clone(),
  target: controls.target.clone(),
});

export function moveCamera(camera: PerspectiveCamera, controls: OrbitControls, place: CameraPlace): void {
  camera.position.copy(place.position);
  camera.up.copy(place.up);
  controls.target.copy(place.target);
  controls.update();
}

/** The measures of a scene, in layout units. */
export interface SceneMeasures {
  /** What the view turns about at first. */
  target: Vector3;
  /** All of it lies within. */
  radius: number;
  /** From how far away all of it is seen. */
  start: number;
  /** From where it is seen at first. */
  direction: Direction;
  /** How near a flight comes to an item. */
  near: number;
  /** Fog gathers behind this distance. */
  fog: number;
}

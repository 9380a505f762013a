import { Vector3 } from 'three';
import type { SceneObject } from './sceneObjects';

const up = new Vector3(0, 1, 0);
const forward = new Vector3(0, 0, 1);

/** Across a line, such that lines side by side are apart for whoever looks from the front. */
export function acrossLine(way: Vector3): Vector3 {
  const across = new Vector3().crossVectors(way, forward);
  const leadsAway = across.lengthSq() < 0.01 * way.lengthSq();
  return (leadsAway ? across.crossVectors(way, up) : across).normalize();
}

/** Where something stands between two bodies: its share of the way, and how far it is beside it. */
export interface PlaceBetween {
  from: SceneObject;
  to: SceneObject;
  along: number;
  aside: number;
}

export function pointBetween3D({ from, to, along, aside }: PlaceBetween): Vector3 {
  const way = to.position.clone().sub(from.position);
  const point = from.position.clone().addScaledVector(way, along);
  return aside ? point.addScaledVector(acrossLine(way), aside) : point;
}

/*
 * Builds two crossing sets of lines as one LineSegments object, with a place and a colour per
 * vertex. Lines are cut into short pieces because colours are blended between the two ends of a
 * piece, so a curved fade needs many ends. With additive blending black adds nothing, which lets
 * the rim vanish without an alpha per vertex.
 */
import {
  AdditiveBlending,
  BufferGeometry,
  Color,
  Float32BufferAttribute,
  Group,
  LineBasicMaterial,
  LineSegments,
  SRGBColorSpace,
} from 'three';

/** In radii of the scene. */
const depth = 0.9;
const reach = 10;
const spacing = 0.4;
/** Lines fade along their way, piece by piece. */
const piece = 0.2;

const strong = [0.5, 0.85, 1];
const plain = [0.2, 0.55, 0.95];

/** A floor of lines below the scene that fades towards its rim. */
export function createGridFloor3D(radius: number): Group {
  const places: number[] = [];
  const shades: number[] = [];
  const shade = new Color();
  const add = (x: number, z: number, color: number[]) => {
    // 1 in the middle, 0.75 at a distance of 5, 0 from 10 on; without the max the corners would
    // get negative colours.
    const fade = Math.max(0, 1 - Math.hypot(x, z) ** 2 / reach ** 2);
    places.push(radius * x, -radius * depth, radius * z);
    const [red, green, blue] = color.map((part) => part * fade);
    shades.push(...shade.setRGB(red, green, blue, SRGBColorSpace).toArray());
  };
  // 10 / 0.4 gives 25, so 51 lines run each way; those at -25, -20 and so on up to 25 are strong.
  const most = Math.round(reach / spacing);
  for (let line = -most; line <= most; line++) {
    const color = line % 5 === 0 ? strong : plain;
    const at = line * spacing;
    for (let index = 0; index < Math.round((2 * reach) / piece); index++) {
      const [start, end] = [-reach + index * piece, -reach + (index + 1) * piece];
      add(start, at, color);
      add(end, at, color);
      add(at, start, color);
      add(at, end, color);
    }
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(places, 3));
  geometry.setAttribute('color', new Float32BufferAttribute(shades, 3));
  const material = new LineBasicMaterial({
    vertexColors: true,
    transparent: true,
    opacity: 0.45,
    blending: AdditiveBlending,
    depthWrite: false,
    fog: false,
  });
  return new Group().add(new LineSegments(geometry, material));
}

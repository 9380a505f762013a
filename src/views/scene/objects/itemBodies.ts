/*
 * Builds the mesh of an item: a shape sized by the item, with either a plain shared material or a
 * picture of its own. The geometry comes first, because pictured shapes get their picture
 * coordinates written into it, and the material then depends on whether that geometry is a ball.
 * Balls turn their picture to the viewer in the shader, while other shapes keep it fixed. The
 * finished body carries its id, radius and former place as a tag, and a current world matrix.
 */
import {
  BoxGeometry,
  type BufferGeometry,
  CanvasTexture,
  ConeGeometry,
  CylinderGeometry,
  Matrix4,
  Mesh,
  type MeshStandardMaterial,
  OctahedronGeometry,
  SphereGeometry,
  SRGBColorSpace,
  Vector3,
} from 'three';
import { type Rgb, toCssRgb } from '../../../core';
import type { DiagramItem } from '../../../diagram';
import type { ItemBody } from './sceneObjects';
import { makeBodyMaterial, type SharedParts } from './sharedParts';

/** The radius of an item's body. With a picture on it there is more to see. */
const bodyRadius = (item: DiagramItem): number =>
  0.2 * item.getFontScale() * item.after.radius * (item.hasShapeImage() ? 2.5 : 1);

export function makeItemBody(item: DiagramItem, parts: SharedParts, resolution: number): ItemBody {
  const radius = bodyRadius(item);
  const shape = item.getShape();
  const isPictured = item.hasShapeImage();
  // The key tells pictured shapes from plain ones, since the builder rewrites their picture
  // coordinates in place and makes pictured balls finer: at resolution 1, 27 segments around
  // instead of 18.
  const geometry = parts.geometry([shape, radius, isPictured].join('|'), () => {
    // Pictured balls are large: their outline shows every corner.
    const made = shapeOf(shape, radius, isPictured ? 1.5 * resolution : resolution);
    if (isPictured) showPictureInFront(made, radius);
    return made;
  });
  const material = isPictured
    ? showPicture(item, geometry)
    : parts.material('body', item.computeItemColor('icd')[0]);
  const { x, y, z } = item.after;
  const before = item.before;
  // A missing former coordinate counts as 0, so start is a usable vector for new items, too.
  const start = new Vector3(before.x || 0, before.y || 0, before.z || 0);
  const body = Object.assign(new Mesh(geometry, material), { tvlItem: { id: item.id, radius, start } });
  body.position.set(x, y, z);
  // Relation lines are cast against this body to find its surface, and the ray test reads the
  // world matrix, not the position.
  body.updateMatrixWorld();
  return body;
}

function showPicture(item: DiagramItem, geometry: BufferGeometry): MeshStandardMaterial {
  const material = makeBodyMaterial();
  material.map = new CanvasTexture(paintPicture(item.image!, item.computeItemColor('ici')[0]));
  // Canvas colours are sRGB; without this they would be taken as linear and look too pale.
  material.map.colorSpace = SRGBColorSpace;
  material.map.anisotropy = 4;
  if (geometry instanceof SphereGeometry) faceViewer(material);
  return material;
}

/** A ball shows its picture to the viewer, wherever he stands. */
function faceViewer(material: MeshStandardMaterial): void {
  material.onBeforeCompile = (shader) => {
    const normals = '#include <defaultnormal_vertex>';
    // In view space the eye is at the origin, so the negated place of the ball's middle points to
    // it. A normal facing the eye gets 0.5, 0.5, the middle of the picture; one at the rim gets
    // 0.01 or 0.99, just inside the edge.
    const turned = `
      vec3 toEye = normalize(-modelViewMatrix[3].xyz);
      vec3 across = normalize(vec3(toEye.z, 0.0, -toEye.x));
      vec3 normal3D = normalize(transformedNormal);
      vMapUv = 0.5 + 0.49 * vec2(dot(across, normal3D), dot(cross(toEye, across), normal3D));`;
    // The lines must follow this chunk, because it sets transformedNormal. They also overwrite the
    // vMapUv computed earlier from the geometry.
    shader.vertexShader = shader.vertexShader.replace(normals, `${normals}\n${turned}`);
  };
}

/** The middle of a picture, on the item's colour where it is transparent. */
function paintPicture(image: HTMLImageElement, ground: Rgb): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 256;
  const context = canvas.getContext('2d')!;
  context.fillStyle = toCssRgb(ground);
  context.fillRect(0, 0, 256, 256);
  const { naturalWidth, naturalHeight } = image;
  // The largest centred square is cut out: from 400 by 300 pixels, 300 by 300 starting at left 50,
  // top 0.
  const side = Math.min(naturalWidth, naturalHeight);
  const [left, top] = [(naturalWidth - side) / 2, (naturalHeight - side) / 2];
  context.drawImage(image, left, top, side, side, 0, 0, 256, 256);
  return canvas;
}

/** A picture is seen as a whole from the front, and from behind. Cubes have it on each side already. */
function showPictureInFront(geometry: BufferGeometry, radius: number): void {
  if (geometry instanceof BoxGeometry) return;
  const places = geometry.getAttribute('position');
  const onPicture = geometry.getAttribute('uv');
  for (let index = 0; index < places.count; index++) {
    const [x, y] = [places.getX(index), places.getY(index)];
    // From -radius to radius, x runs over 0 to 1. Corners further out, like those of a rhomb at
    // 1.41 radii, get 1.21 and repeat the picture's edge. As z is left out, the back shows the
    // picture mirrored.
    onPicture.setXY(index, 0.5 + x / (2 * radius), 0.5 + y / (2 * radius));
  }
}

/** Round enough for eyes close by: without a graphics card every corner counts. */
export const makeBall = (radius: number, resolution: number): BufferGeometry =>
  new SphereGeometry(radius, Math.ceil(18 * resolution), Math.ceil(12 * resolution));

function shapeOf(shape: string, radius: number, resolution: number): BufferGeometry {
  switch (shape) {
    case 'rect':
      return new BoxGeometry(2 * radius, 2 * radius, 2 * radius);
    case 'rhomb':
      // Its corners lie 1.41 radii out, which makes its edges 2 radii long, like those of the
      // cube.
      return new OctahedronGeometry(Math.SQRT2 * radius);
    case 'hexagon':
      return new OctahedronGeometry(Math.sqrt(4 / 3) * radius, 1);
    case 'triangle':
      return new ConeGeometry(2 * radius * Math.cos(Math.PI / 6), 2 * radius, 3);
    case 'para': {
      const lean = 0.2;
      // The rows give x + 0.2y + 0.2z, y + 0.2z and 0.2y + z: a corner at (r, r, r) moves to
      // (1.4r, 1.2r, 1.2r).
      const shear = new Matrix4().set(1, lean, lean, 0, 0, 1, lean, 0, 0, lean, 1, 0, 0, 0, 0, 1);
      return new BoxGeometry(2 * radius, 2 * radius, 2 * radius).applyMatrix4(shear);
    }
    case 'trapez': {
      const corner = Math.SQRT2 * radius;
      // With four sides this is a cut pyramid: the edges are 1.5 radii long at the top and 2.5 at
      // the bottom, 2 on average.
      return new CylinderGeometry(0.75 * corner, 1.25 * corner, 2 * radius, 4);
    }
    default:
      return makeBall(radius, resolution);
  }
}

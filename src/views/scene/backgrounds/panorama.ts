import {
  BackSide,
  CanvasTexture,
  Group,
  Mesh,
  MeshBasicMaterial,
  SphereGeometry,
  SRGBColorSpace,
  type WebGLRenderer,
} from 'three';
import type { OrbitControls } from 'three/examples/jsm/controls/OrbitControls.js';

/** Above and below a picture its nearest quarter is mirrored and stretched, in so many bands. */
const bands = 12;

/** Wraps a picture around the viewer, wherever he goes. */
export function createPanoramaSphere3D(
  radius: number,
  image: HTMLImageElement,
  renderer: WebGLRenderer,
  controls: OrbitControls,
): Group {
  const { maxTextureSize } = renderer.capabilities;
  const map = new CanvasTexture(paintPanorama(image, maxTextureSize >= 4096 ? 4096 : 2048));
  map.colorSpace = SRGBColorSpace;
  map.anisotropy = renderer.capabilities.getMaxAnisotropy();
  // Where the picture is transparent, the colour behind it is seen.
  const look = { map, side: BackSide, transparent: true, depthWrite: false, fog: false, toneMapped: false };
  const sphere = new Mesh(new SphereGeometry(5 * radius, 48, 32), new MeshBasicMaterial(look));
  sphere.frustumCulled = false;
  let turned = 0;
  let last: number | undefined;
  sphere.onBeforeRender = (_renderer, _scene, camera) => {
    const { x, z } = camera.position.clone().sub(controls.target);
    const angle = Math.atan2(x, z);
    const change = angle - (last ?? angle);
    turned += change - 2 * Math.PI * Math.round(change / (2 * Math.PI));
    last = angle;
    sphere.position.copy(camera.position);
    // It follows slowly, like what is far away.
    sphere.rotation.y = Math.PI / 2 + 0.25 * turned;
    sphere.updateMatrixWorld();
    sphere.modelViewMatrix.multiplyMatrices(camera.matrixWorldInverse, sphere.matrixWorld);
  };
  return new Group().add(sphere);
}

interface Tile {
  left: number;
  top: number;
  width: number;
  height: number;
}

/** How many times a picture stands side by side, and where the first one is; a wide one is stretched over all. */
function tilePanorama(aspect: number, width: number): { count: number; tile: Tile } {
  const full = width / 2;
  if (aspect > 1.9 && aspect < 2.1) return { count: 1, tile: { left: 0, top: 0, width, height: full } };
  let count = 2;
  while (width / count / aspect > 0.8 * full) count += 2;
  const tileWidth = width / count;
  const height = Math.round(Math.min((tileWidth / aspect) * 1.25, 0.92 * full));
  const top = Math.round((full - height) * 0.65);
  return { count, tile: { left: 0, top, width: tileWidth, height } };
}

function paintPanorama(image: HTMLImageElement, width: number): HTMLCanvasElement {
  const canvas = document.createElement('canvas');
  canvas.width = width;
  canvas.height = width / 2;
  const context = canvas.getContext('2d')!;
  const { count, tile } = tilePanorama(image.naturalWidth / image.naturalHeight, width);
  for (let index = 0; index < count; index++) {
    context.save();
    // Every other one is mirrored: no seam is seen.
    if (index % 2) context.transform(-1, 0, 0, 1, (index + 1) * tile.width, 0);
    else context.translate(index * tile.width, 0);
    context.drawImage(image, 0, tile.top, tile.width, tile.height);
    const below = canvas.height - tile.top - tile.height;
    paintMirror(context, image, tile, tile.top, 'above');
    paintMirror(context, image, tile, below, 'below');
    context.restore();
  }
  return canvas;
}

/** Fills what is free above or below a tile. */
function paintMirror(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement,
  { top, width, height }: Tile,
  free: number,
  side: 'above' | 'below',
): void {
  if (free <= 0) return;
  const { naturalWidth, naturalHeight } = image;
  const depthAt = (part: number) => (1 - (1 - part) ** 2) * (naturalHeight / 4);
  context.save();
  // Both sides are painted downwards from the tile's edge.
  context.translate(0, side === 'below' ? top + height : top);
  if (side === 'above') context.scale(1, -1);
  for (let band = 0; band < bands; band++) {
    const [near, far] = [depthAt(band / bands), depthAt((band + 1) / bands)];
    const from = side === 'above' ? near : naturalHeight - far;
    const [start, size] = [(band * free) / bands, free / bands + (band < bands - 1 ? 1 : 0)];
    context.save();
    if (side === 'below') {
      context.translate(0, 2 * start + size);
      context.scale(1, -1);
    }
    context.drawImage(image, 0, from, naturalWidth, far - near, 0, start, width, size);
    context.restore();
  }
  context.restore();
}

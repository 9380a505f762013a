import {
  AdditiveBlending,
  BufferGeometry,
  CanvasTexture,
  Float32BufferAttribute,
  Group,
  Points,
  PointsMaterial,
} from 'three';

interface Cloud {
  count: number;
  /** Distances, point sizes: in radii of the scene. */
  from: number;
  to: number;
  size: number;
  opacity: number;
  /** Darkest star. */
  dark: number;
  /** A band around the sky, this wide. */
  band?: number;
}

const clouds: Cloud[] = [
  { count: 2200, from: 10, to: 24, size: 0.055, opacity: 0.85, dark: 0.25 },
  { count: 900, from: 5, to: 10, size: 0.03, opacity: 0.6, dark: 0.3 },
  { count: 2600, from: 9, to: 22, size: 0.045, opacity: 0.5, dark: 0.15, band: 0.28 },
  { count: 40, from: 6, to: 14, size: 0.09, opacity: 1, dark: 0.8 },
];

/** Colours of stars, each up to a share of all. */
const colors: [share: number, color: [number, number, number]][] = [
  [0.1, [1, 0.8, 0.6]],
  [0.3, [1, 0.92, 0.8]],
  [0.85, [1, 1, 1]],
  [1, [0.72, 0.82, 1]],
];

/** Points take no heed of how narrow the view is. */
const enlarged = 1.6;

const { random } = Math;

/** A night sky around the scene, never twice the same. */
export function createStarfield3D(radius: number): Group {
  const sky = new Group();
  for (const cloud of clouds) {
    const points = makeCloud(cloud, radius);
    // It crosses the sky at a slant.
    if (cloud.band) points.rotation.set(0.45, 0, 0.35);
    sky.add(points);
  }
  return sky;
}

/** Points are squares by themselves. */
function roundStar(): CanvasTexture {
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = 32;
  const context = canvas.getContext('2d')!;
  const light = context.createRadialGradient(16, 16, 0, 16, 16, 16);
  for (const [at, alpha] of [
    [0, 1],
    [0.35, 0.9],
    [1, 0],
  ])
    light.addColorStop(at, `rgba(255,255,255,${alpha})`);
  context.fillStyle = light;
  context.fillRect(0, 0, 32, 32);
  return new CanvasTexture(canvas);
}

function makeCloud({ count, from, to, size, opacity, dark, band }: Cloud, radius: number): Points {
  const places: number[] = [];
  const shades: number[] = [];
  for (let star = 0; star < count; star++) {
    const distance = radius * (from + (to - from) * random());
    const turn = 2 * Math.PI * random();
    const height = band
      ? Math.PI / 2 + (random() + random() + random() + random() - 2) * band
      : Math.acos(2 * random() - 1);
    const across = distance * Math.sin(height);
    places.push(across * Math.cos(turn), distance * Math.cos(height), across * Math.sin(turn));
    const kind = random();
    const bright = dark + (1 - dark) * random() ** 3;
    const [, color] = colors.find(([share]) => kind < share) ?? colors[2];
    shades.push(...color.map((part) => part * bright));
  }
  const geometry = new BufferGeometry();
  geometry.setAttribute('position', new Float32BufferAttribute(places, 3));
  geometry.setAttribute('color', new Float32BufferAttribute(shades, 3));
  const material = new PointsMaterial({
    map: roundStar(),
    size: enlarged * size * radius,
    vertexColors: true,
    transparent: true,
    opacity,
    blending: AdditiveBlending,
    depthWrite: false,
    fog: false,
  });
  return new Points(geometry, material);
}

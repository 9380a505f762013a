import {
  CanvasTexture,
  LinearFilter,
  LinearMipmapLinearFilter,
  type Material,
  Mesh,
  MeshBasicMaterial,
  type Object3D,
  PlaneGeometry,
  Quaternion,
  ShaderChunk,
  Sprite,
  SpriteMaterial,
  Vector3,
} from 'three';
import type { SceneObject } from '../objects/sceneObjects';

const forward = new Vector3(0, 0, 1);
const up = new Vector3(0, 1, 0);
const turnedRound = new Quaternion().setFromAxisAngle(up, Math.PI);

/** How texts stand in space. */
export interface TextOrientation {
  /** They stand still, and are read from both sides; else they turn to the viewer. */
  planes: boolean;
  /** They look away from the middle. */
  radial: boolean;
}

/** A picture in space: what it shows, its size, and where its middle is above its place. */
export interface Sign {
  canvas: HTMLCanvasElement;
  width: number;
  height: number;
  /** To the right of the place, and above it. */
  x: number;
  y: number;
  /** Before the label that it stands on. */
  front?: number;
}

/** Without a colour space: smaller copies of it are made several times as fast. */
export function textureOf(canvas: HTMLCanvasElement): CanvasTexture {
  const texture = new CanvasTexture(canvas);
  texture.minFilter = LinearMipmapLinearFilter;
  texture.magFilter = LinearFilter;
  texture.anisotropy = 8;
  return texture;
}

/** Fog takes less from texts than from bodies: they can still be read. */
const fogShare = 0.55;
/** From afar texts are taken from pictures that are a little larger than what is seen: so they stay crisp. */
const sharpMap = ShaderChunk.map_fragment.replace('vMapUv )', 'vMapUv, -0.7 )');
const thinFog = ShaderChunk.fog_fragment.replace(', fogFactor )', `, ${fogShare} * fogFactor )`);

/** What is behind a sign is seen beside it, also within its picture. */
const seeThrough: Partial<Material> = {
  transparent: true,
  alphaTest: 0.02,
  toneMapped: false,
  onBeforeCompile(shader) {
    const fragment = shader.fragmentShader
      .replace('#include <fog_fragment>', thinFog)
      .replace('#include <map_fragment>', sharpMap);
    // Lets the shader read colours from what has no colour space.
    shader.fragmentShader = `#define DECODE_VIDEO_TEXTURE\n${fragment}`;
  },
};

/** A sign that always faces the viewer. It turns about its place: it hangs off it by its centre. */
export function makeSprite({ canvas, width, height, x, y }: Sign): Sprite {
  const sprite = new Sprite(new SpriteMaterial({ map: textureOf(canvas), ...seeThrough }));
  sprite.scale.set(width, height, 1);
  sprite.center.set(0.5 - x / width, 0.5 - y / height);
  return sprite;
}

/** A sign that stands still: a front and a back, so that its text reads well from both sides. */
export function makePlanes({ canvas, width, height, x, y, front = 0 }: Sign, away?: Vector3): Mesh[] {
  const facing = away?.lengthSq() ? facingAlong(away) : new Quaternion();
  const map = textureOf(canvas);
  const geometry = new PlaneGeometry(width, height);
  return [false, true].map((isBack) => {
    const material = new MeshBasicMaterial({ map, ...seeThrough });
    const plane = new Mesh(geometry, material);
    plane.position.set(isBack ? -x : x, y, isBack ? -front : front).applyQuaternion(facing);
    plane.quaternion.copy(facing);
    if (isBack) plane.quaternion.multiply(turnedRound);
    return plane;
  });
}

/** Turns what looks along +z to look along a direction, upright. */
function facingAlong(direction: Vector3): Quaternion {
  const flat = new Vector3(direction.x, 0, direction.z);
  const turn = new Quaternion();
  if (flat.lengthSq() > 0) turn.setFromAxisAngle(up, Math.atan2(direction.x, direction.z));
  const tilt = new Quaternion().setFromUnitVectors(
    flat.lengthSq() > 0 ? flat.normalize() : forward.clone(),
    direction.clone().normalize(),
  );
  return tilt.multiply(turn);
}

/** Takes objects out of the scene, with all that hangs on them. */
export function disposeObjects3D(objects: Object3D[]): void {
  for (const object of objects) {
    object.removeFromParent();
    object.traverse((part) => {
      const { geometry, material } = part as Partial<Mesh>;
      if (!(part as Sprite).isSprite) geometry?.dispose();
      for (const one of material ? [material].flat() : []) {
        (one as MeshBasicMaterial).map?.dispose();
        one.dispose();
      }
      part.dispose();
    });
  }
}

/** The labels of an item, and the symbols over them. */
export const labelsOf = (body: Object3D): SceneObject[] =>
  (body.children as SceneObject[]).filter(({ iid }) => iid !== undefined);

/** How large a label is in its scene. Planes are built in their size, sprites are scaled to it. */
export function extentOf(label: Object3D): { width: number; height: number } {
  const { geometry, scale } = label as Mesh;
  const { width, height } = geometry instanceof PlaneGeometry ? geometry.parameters : { width: 1, height: 1 };
  return { width: width * scale.x, height: height * scale.y };
}

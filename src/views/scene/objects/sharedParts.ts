import { type BufferGeometry, MeshPhongMaterial, MeshStandardMaterial, SRGBColorSpace } from 'three';
import type { Rgb } from '../../../core';

export const shares = (color: Rgb) => color.map((part) => part / 255) as Rgb;

/** What is alike in a scene is made once: objects of one shape and colour are drawn much faster after one another. */
export class SharedParts {
  readonly #geometries = new Map<string, BufferGeometry>();
  readonly #materials = new Map<string, MeshStandardMaterial | MeshPhongMaterial>();

  geometry(key: string, make: () => BufferGeometry): BufferGeometry {
    let geometry = this.#geometries.get(key);
    if (!geometry) {
      geometry = make();
      this.#geometries.set(key, geometry);
    }
    return geometry;
  }

  /** Of bodies, and of lines. */
  material(kind: 'body' | 'line', color: Rgb): MeshStandardMaterial | MeshPhongMaterial {
    const key = `${kind} ${color}`;
    let material = this.#materials.get(key);
    if (!material) {
      material = kind === 'body' ? makeBodyMaterial() : makeLineMaterial();
      material.color.setRGB(...shares(color), SRGBColorSpace);
      this.#materials.set(key, material);
    }
    return material;
  }
}

export const makeBodyMaterial = () => new MeshStandardMaterial({ metalness: 0.3, roughness: 0.55 });

/**
 * Lines count as so much farther away than they are: names can be read where a line runs close before them, as the one
 * does that comes from the item above.
 */
export const lineDepth = 40;

export function makeLineMaterial(): MeshPhongMaterial {
  const material = new MeshPhongMaterial({ shininess: 20 });
  material.onBeforeCompile = (shader) => {
    const place = '#include <project_vertex>';
    const behind = `
      vec4 behind = projectionMatrix * (mvPosition - vec4(0.0, 0.0, ${lineDepth.toFixed(1)}, 0.0));
      gl_Position.z = behind.z / behind.w * gl_Position.w;`;
    shader.vertexShader = shader.vertexShader.replace(place, `${place}\n${behind}`);
  };
  return material;
}

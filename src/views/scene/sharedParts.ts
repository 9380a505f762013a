import { type BufferGeometry, MeshPhongMaterial, MeshStandardMaterial, SRGBColorSpace } from 'three';
import type { Rgb } from '../../core';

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
      material = kind === 'body' ? makeBodyMaterial() : new MeshPhongMaterial({ shininess: 20 });
      material.color.setRGB(...shares(color), SRGBColorSpace);
      this.#materials.set(key, material);
    }
    return material;
  }
}

export const makeBodyMaterial = () => new MeshStandardMaterial({ metalness: 0.3, roughness: 0.55 });

import type { BufferGeometry, Mesh, MeshBasicMaterial, Texture } from 'three';
import { pause } from '../../../core';
import type { Diagram } from '../../../diagram';
import { halfView } from '../camera/measures';
import type { SeenScene } from '../input/scenePlaces';
import { wishFor } from '../objects/buildScene';
import { itemBodies, type SceneObject } from '../objects/sceneObjects';
import { labelsOf, textureOf } from './labelObjects';
import { type LabelPictures, labelScale } from './labelPictures';

/** The view must have stood still for so many milliseconds. */
const restTime = 150;
/** Only so many labels can be close by. */
const most = 40;
/** The viewer may want to go on: labels are drawn a few at a time. */
const atOnce = 5;
/** A picture may be so many times as large as usual, but never wider or higher than that. */
const resolutions = [2, 4, 8];
const longest = 4096;

type Sign = SceneObject & Mesh<BufferGeometry, MeshBasicMaterial>;

interface Wanted {
  item: number;
  labels: Sign[];
  /** Of its picture, in that of all other labels. */
  resolution: number;
}

/** Draws labels that are seen from close by once more, with as many pixels as the screen shows of them. */
export class SharpLabels {
  readonly #scene: SeenScene & { requestRender(): void };
  readonly #pictures: LabelPictures;
  /** The usual pictures of the labels that have a sharp one. */
  readonly #usual = new Map<Sign, { map: Texture; resolution: number }>();
  #timer = 0;
  #isBusy = false;

  constructor(scene: SeenScene & { requestRender(): void }, pictures: LabelPictures) {
    this.#scene = scene;
    this.#pictures = pictures;
  }

  /** After each frame. */
  follow(): void {
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => void this.#sharpen(), restTime);
  }

  dispose(): void {
    clearTimeout(this.#timer);
  }

  async #sharpen(): Promise<void> {
    const { group, diagram, camera } = this.#scene;
    if (!group || !diagram || this.#isBusy) return;
    const place = camera.matrixWorld.clone();
    const isStill = () => this.#scene.group === group && camera.matrixWorld.equals(place);
    const wanted = this.#findClose();
    this.#blurOthers(new Set(wanted.flatMap(({ labels }) => labels)));
    let missing = wanted.filter(
      ({ labels, resolution }) => this.#usual.get(labels[0])?.resolution !== resolution,
    );
    let drawn = 0;
    this.#isBusy = true;
    try {
      while (missing.length && isStill()) {
        const { resolution } = missing[0];
        const now = new Set(missing.filter((one) => one.resolution === resolution).slice(0, atOnce));
        missing = missing.filter((one) => !now.has(one));
        await this.#draw(diagram, [...now], resolution);
        drawn += now.size;
        await pause();
      }
    } finally {
      this.#isBusy = false;
    }
    // All at once: without a graphics card a frame takes longer than they do.
    if (drawn > 0) this.#scene.requestRender();
    if (missing.length) this.follow();
  }

  /** Gives labels their usual pictures back. */
  #blurOthers(kept: Set<Sign>): void {
    for (const [label, { map }] of this.#usual) {
      if (kept.has(label)) continue;
      this.#usual.delete(label);
      if (label.parent) replaceMap([label], map);
    }
  }

  /** Labels of which the screen shows more than there is, the nearest first. */
  #findClose(): Wanted[] {
    const { group, camera, canvas } = this.#scene;
    const close: (Wanted & { need: number })[] = [];
    for (const body of itemBodies(group!)) {
      const distance = body.position.distanceTo(camera.position);
      const shown = canvas.height / (2 * Math.tan(halfView) * distance);
      // Cards stand in the scene at half their size.
      const need = shown / (2 * labelScale);
      const { x, y, z } = body.position.clone().project(camera);
      if (need < 1.1 || z > 1 || Math.max(Math.abs(x), Math.abs(y)) > 1.2) continue;
      const labels = labelsOf(body).filter(
        ({ tvlSymbols, tvlPresented }) => !tvlSymbols && !tvlPresented,
      ) as Sign[];
      if (!labels.length || labels.some(({ tvlPlaceholderLabel }) => tvlPlaceholderLabel)) continue;
      const { image } = this.#usual.get(labels[0])?.map ?? labels[0].material.map!;
      const { width, height } = image as HTMLCanvasElement;
      const fits = (resolution: number) => resolution * Math.max(width, height) <= longest;
      const resolution = resolutions.findLast((one) => one < 2 * need && fits(one));
      if (resolution) close.push({ item: body.tvlItem.id, labels, resolution, need });
    }
    return close.sort((one, other) => other.need - one.need).slice(0, most);
  }

  async #draw(diagram: Diagram, wanted: Wanted[], resolution: number): Promise<void> {
    const byItem = new Map(wanted.map((one) => [one.item, one.labels]));
    const wishes = [...byItem.keys()].map((item) => wishFor(diagram.getItem(item)!));
    const isWanted = () => this.#scene.diagram === diagram;
    await this.#pictures.draw(
      diagram,
      wishes,
      resolution,
      ({ item }, { canvas }, isFinal) => {
        const labels = byItem.get(item.id)!;
        if (!isFinal || !labels[0].parent) return;
        for (const label of labels) {
          const map = this.#usual.get(label)?.map ?? label.material.map!;
          this.#usual.set(label, { map, resolution });
        }
        replaceMap(labels, textureOf(canvas));
      },
      isWanted,
    );
  }
}

/** The picture before leaves the graphics card; it comes back when it is shown again. */
function replaceMap(labels: Sign[], map: Texture): void {
  for (const { material } of labels) {
    if (material.map !== map) material.map?.dispose();
    material.map = map;
  }
}

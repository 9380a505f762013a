import type { BufferGeometry, Mesh, MeshBasicMaterial, Sprite } from 'three';
import type { PresentationFocus } from '../../core';
import { luminance } from '../../diagram';
import { standsStill } from '../../widgets';
import type { Workspace } from '../../workspace';
import { halfView } from './camera/measures';
import { labelSize } from './labels/itemLabels';
import { disposeObjects3D, labelsOf, makeSprite, textureOf } from './labels/labelObjects';
import { LabelPictures, type LabelWish } from './labels/labelPictures';
import { wishFor } from './objects/buildScene';
import { isDrawnTogether } from './objects/drawnTogether';
import { findItemBody, type ItemBody, type SceneObject } from './objects/sceneObjects';
import type { Motion, Scene3D } from './scene3D';

/** What is left of the colours: of what belongs to the item, and of all others on light and on dark ground. */
const shades = { child: 0.7, context: 0.55, contextAlone: 0.75, light: 0.55, dark: 0.3 };
/** Milliseconds in which the rest steps back. */
const shadeTime = 600;
/** The description comes when the viewer has nearly arrived. */
const textDelay = 700;
const textTime = 330;
/** How wide a text is that is read from afar: in heights of the picture, and at most of its width. */
const heightShare = 0.53;
const mostShare = 0.8;
/** Over everything else. */
const foremost = 10_000;

type Painted = SceneObject & Mesh<BufferGeometry, MeshBasicMaterial>;

/** How a scene looks while a presentation shows one of its items. */
export class SceneFocus {
  readonly #grix: Workspace;
  readonly #scene: Scene3D;
  readonly #pictures: LabelPictures;
  #focus: PresentationFocus | undefined;
  /** The name with the description, in place of the label. */
  #text: (SceneObject & Sprite) | undefined;
  #motions: Motion[] = [];

  constructor(grix: Workspace, scene: Scene3D) {
    this.#grix = grix;
    this.#scene = scene;
    this.#pictures = new LabelPictures(grix.diagram.drawing.cards);
  }

  /** Flies to an item while the rest steps back. */
  async present(focus: PresentationFocus | undefined, overview: boolean): Promise<void> {
    const moves = this.#grix.diagram.view.animateTransitions !== 0 && !standsStill();
    const text = this.#show(focus, moves, overview);
    if (!focus) return;
    await Promise.all([this.#scene.flights.presentItem3D(focus.item, overview), text]);
  }

  /** The scene was built anew. */
  renew(): void {
    this.#text = undefined;
    if (this.#focus) void this.#show(this.#focus, false, false);
  }

  /** The viewer looks around by himself: he sees everything as it is. */
  release(): void {
    if (this.#focus) void this.#show(undefined, true, false);
  }

  #show(focus: PresentationFocus | undefined, moves: boolean, overview: boolean): Promise<void> {
    for (const motion of this.#motions) this.#scene.motions.delete(motion);
    this.#motions = [];
    this.#removeText();
    this.#focus = focus;
    this.#shade(moves);
    const { group, diagram } = this.#scene;
    const body = focus && group && findItemBody(group, focus.item);
    const item = focus && diagram?.getItem(focus.item);
    if (!body || !item) return Promise.resolve();
    bringForward(body, true);
    const wish = wishFor(item, true);
    return wish.focused || overview ? this.#addText(body, wish, moves, overview) : Promise.resolve();
  }

  #addText(body: ItemBody, wish: LabelWish, moves: boolean, overview: boolean): Promise<void> {
    const { diagram } = this.#scene;
    const focus = this.#focus;
    return new Promise((resolve) => {
      let isDrawn = false;
      let elapsed = moves ? 0 : Number.POSITIVE_INFINITY;
      const appear: Motion = (passed) => {
        elapsed += passed;
        if (!isDrawn && elapsed !== Number.POSITIVE_INFINITY) elapsed = Math.min(elapsed, textDelay);
        const part = Math.max(0, Math.min(1, (elapsed - textDelay) / textTime));
        if (this.#text) this.#text.material.opacity = part;
        for (const label of labelsOf(body) as Painted[]) {
          if (label === (this.#text as SceneObject)) continue;
          label.material.opacity = 1 - part;
          label.visible = part < 1;
        }
        this.#scene.requestRender();
        if (part === 1) resolve();
        return part < 1;
      };
      const attach = (_: unknown, picture: Parameters<typeof labelSize>[0], isFinal: boolean) => {
        isDrawn ||= isFinal;
        if (this.#focus !== focus) return;
        if (this.#text) {
          this.#text.material.map?.dispose();
          this.#text.material.map = textureOf(picture.canvas);
          this.#scene.requestRender();
          return;
        }
        const size = labelSize(picture);
        const larger = overview ? this.#findScale(size.width) : 1;
        const [width, height] = [larger * size.width, larger * size.height];
        const y = body.tvlItem.radius + height / 2;
        const text = makeSprite({ canvas: picture.canvas, width, height, x: 0, y });
        Object.assign(text, { iid: body.tvlItem.id, tvlPresented: true });
        text.material.opacity = 0;
        text.material.fog = false;
        text.material.depthTest = text.material.depthWrite = false;
        text.renderOrder = foremost;
        body.add(text);
        this.#text = text;
      };
      const isWanted = () => this.#focus === focus && this.#scene.diagram === diagram;
      const drawn = this.#pictures.draw(diagram!, [wish], 3, attach, isWanted);
      void drawn.finally(() => {
        isDrawn = true;
        if (!isWanted()) resolve();
      });
      this.#move(appear);
    });
  }

  /** How many times as large a text must be to be read from where all of the scene is seen. */
  #findScale(width: number): number {
    const { camera, measures } = this.#scene;
    const seen = 2 * Math.tan(halfView) * (measures?.start ?? 0) * camera.aspect;
    return Math.max(1, (Math.min(mostShare, heightShare / camera.aspect) * seen) / width);
  }

  #removeText(): void {
    const text = this.#text;
    this.#text = undefined;
    const { group } = this.#scene;
    const body = this.#focus && group && findItemBody(group, this.#focus.item);
    if (text) disposeObjects3D([text]);
    if (body) bringForward(body, false);
  }

  #move(motion: Motion): void {
    this.#motions.push(motion);
    this.#scene.move(motion);
  }

  /** Leads all colours to what they are to be now. */
  #shade(moves: boolean): void {
    const { group } = this.#scene;
    if (!group) return;
    const goals: { object: SceneObject; from: number; to: number }[] = [];
    const add = (object: SceneObject, to: number) => {
      const { tvlShade: from = 1 } = object;
      if (from !== to) goals.push({ object, from, to });
    };
    const shadeOf = this.#findShades();
    for (const object of group.children as SceneObject[]) {
      const { tvlItem, tvlRelationID = -1 } = object;
      if (tvlItem) {
        const shade = shadeOf(tvlItem.id);
        for (const part of [object, ...labelsOf(object)]) add(part, shade);
      } else if (tvlRelationID >= 0) {
        const [from = -1, to = -1] = this.#scene.input.places.itemsOfRelation(tvlRelationID) ?? [];
        add(object, (shadeOf(from) + shadeOf(to)) / 2);
      }
    }
    let elapsed = 0;
    const step: Motion = (passed) => {
      elapsed += passed;
      const part = Math.min(1, elapsed / shadeTime);
      for (const { object, from, to } of goals) paint(object, from + (to - from) * part);
      this.#scene.requestRender();
      return part < 1;
    };
    if (moves) this.#move(step);
    else step(Number.POSITIVE_INFINITY);
  }

  #findShades(): (item: number) => number {
    const focus = this.#focus;
    if (!focus) return () => 1;
    const isLight = luminance(this.#grix.diagram.drawing.background.getBackgroundColor(true)) > 0.5;
    const known = new Map<number, number>();
    for (const id of focus.context)
      known.set(id, focus.children.length ? shades.context : shades.contextAlone);
    for (const id of focus.children) known.set(id, shades.child);
    known.set(focus.item, 1);
    return (item) => known.get(item) ?? (isLight ? shades.light : shades.dark);
  }
}

/** Bodies and lines of one colour share their material: who draws them reads the shade. */
function paint(object: SceneObject, shade: number): void {
  object.tvlShade = shade;
  if (!isDrawnTogether(object)) (object as Painted).material?.color.setScalar(shade);
}

/** Nothing stands before the labels of an item. */
function bringForward(body: ItemBody, on: boolean): void {
  for (const label of labelsOf(body) as Painted[]) {
    const { material, tvlSymbols } = label;
    material.depthTest = material.depthWrite = !on;
    material.opacity = 1;
    label.visible = true;
    label.renderOrder = (on ? foremost : 0) + (tvlSymbols ? 1 : 0);
  }
}

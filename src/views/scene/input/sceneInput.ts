/*
 * Sets up the pointer handling of one scene and the bars, cards and relation handles over it. One
 * ScenePlaces is built first and handed to each helper, so they measure against the same canvas
 * and camera. After that follow() keeps what is open in step with the view, and dispose() takes it
 * down.
 */
import { isPinch, listen, unlisten } from '../../../core';
import type { Workspace } from '../../../workspace';
import { overlaps } from './besideRelation';
import { DragLine } from './dragLine';
import { Picking } from './picking';
import { PointerInput } from './pointerInput';
import { RelationDrag3D } from './relationDrag3D';
import { SceneBars } from './sceneBars';
import { SceneCards } from './sceneCards';
import { ScenePlaces, type SeenScene } from './scenePlaces';
import { SceneSight } from './sceneSight';

/** How a scene is touched, and what stands over it for that. */
export class SceneInput {
  readonly places: ScenePlaces;
  readonly picking: Picking;
  readonly bars: SceneBars;
  readonly relationDrag: RelationDrag3D;
  readonly #cards: SceneCards;
  readonly #line: DragLine;
  readonly #canvas: HTMLCanvasElement;
  readonly #scene: SeenScene;

  constructor(grix: Workspace, scene: SeenScene & { controls: { enabled: boolean; enableZoom: boolean } }) {
    this.#canvas = scene.canvas;
    this.#scene = scene;
    this.places = new ScenePlaces(scene);
    this.picking = new Picking(scene, this.places);
    this.bars = new SceneBars(grix, this.places);
    this.#cards = new SceneCards(grix, this.places, this.bars);
    new PointerInput(grix, scene.canvas, this.places, this.picking, this.bars, this.#cards);
    this.#line = new DragLine(scene.canvas, this.places);
    const { canvas, controls } = scene;
    // With Control or Command the wheel changes the size of the diagram: the viewer stays where he is.
    const leaveZoom = (event: WheelEvent) => {
      // Browsers report a trackpad pinch as a wheel event with ctrlKey set, so a pinch is let
      // through ahead of the key test.
      controls.enableZoom = isPinch(event) || (!event.ctrlKey && !event.metaKey);
    };
    // Capture lets the flag be set before bubbling listeners on the canvas get the same wheel
    // event. dispose() takes the listener off by its suffix.
    listen(canvas, 'wheel.draw3d', leaveZoom, { capture: true, passive: true });
    const { places, picking, bars } = this;
    this.relationDrag = new RelationDrag3D(grix, {
      canvas,
      controls,
      places,
      picking,
      bars,
      cards: this.#cards,
      line: this.#line,
    });
  }

  look(): SceneSight {
    return new SceneSight(this.#scene, this.places, this.picking);
  }

  /** Where an item is seen in the window, with its label. */
  placeOf(item: number): DOMRect | undefined {
    const box = this.places.getItemBox3D(item);
    if (!box || !overlaps(box, this.places.frame)) return undefined;
    // Boxes count from the top of the page, this rectangle from that of the window: top 900 at
    // scrollY 600 becomes 300.
    return new DOMRect(box.left - scrollX, box.top - scrollY, box.width, box.height);
  }

  /** After each frame. */
  follow(): void {
    this.bars.follow();
    this.#cards.follow();
    this.relationDrag.drawRelationHandles3D();
  }

  dispose(): void {
    unlisten(this.#canvas, '.draw3d');
    this.relationDrag.dispose();
    this.#line.remove();
    this.#cards.close();
    // The bars belong to the shell, so each is hidden only while it still shows what this scene
    // opened it for.
    this.bars.hide();
  }
}

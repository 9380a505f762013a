import { type Group, type Mesh, type Object3D, type PerspectiveCamera, type Sprite, Vector3 } from 'three';
import type { Point } from '../../../core';
import type { Diagram } from '../../../diagram';
import { labelsOf } from '../labels/labelObjects';
import {
  findItemBody,
  type ItemBody,
  isItemBody,
  isTube,
  type RelationTube,
  type SceneObject,
} from '../objects/sceneObjects';
import { type Box, boxAround, type MidNormal, midNormalOf } from './besideRelation';

/** As small as an item may look, it can be hit and hung something on. */
const leastSide = 44;

/** What stands in a scene, and who looks at it. */
export interface SeenScene {
  readonly canvas: HTMLCanvasElement;
  readonly camera: PerspectiveCamera;
  readonly group: Group | undefined;
  readonly diagram: Diagram | undefined;
}

/** A tube as it is seen on the page, and where it is in space. */
export interface SeenLine {
  start: Point;
  end: Point;
  worldStart: Vector3;
  worldEnd: Vector3;
}

/** The ends of a relation, as it is drawn. */
export interface RelationEnds3D {
  from: number;
  to: number;
  start: Point;
  end: Point;
}

/** Tells where on the page the items and relations of a scene are seen. */
export class ScenePlaces {
  readonly #scene: SeenScene;

  constructor(scene: SeenScene) {
    this.#scene = scene;
  }

  /** The scene on the page. */
  get frame(): Box {
    const { left, top, width, height } = this.#scene.canvas.getBoundingClientRect();
    return { left: left + window.scrollX, top: top + window.scrollY, width, height };
  }

  /** Undefined behind the viewer, and where it is too far to be seen. */
  #onPage(place: Vector3, frame: Box): Point | undefined {
    const { x, y, z } = place.clone().project(this.#scene.camera);
    if (z > 1) return undefined;
    return { x: frame.left + ((x + 1) / 2) * frame.width, y: frame.top + ((1 - y) / 2) * frame.height };
  }

  /** Pixels of one unit of the scene at a place. */
  #scaleAt(place: Vector3, frame: Box): number {
    const { camera } = this.#scene;
    const halfView = (camera.fov * Math.PI) / 360;
    const distance = camera.getWorldPosition(new Vector3()).distanceTo(place);
    return frame.height / (2 * Math.tan(halfView) * distance);
  }

  findItemObject3D(item: number): ItemBody | undefined {
    const { group } = this.#scene;
    return group && findItemBody(group, item);
  }

  /** The square around an item's body to which tools and lines keep. */
  getItemAnchorRect3D(item: number): Box | undefined {
    const body = this.findItemObject3D(item);
    const { frame } = this;
    const middle = body?.getWorldPosition(new Vector3());
    const at = middle && this.#onPage(middle, frame);
    if (!at) return undefined;
    const side = Math.max(leastSide, 3 * body!.tvlItem.radius * body!.scale.x * this.#scaleAt(middle, frame));
    return { left: at.x - side / 2, top: at.y - side / 2, width: side, height: side };
  }

  getItemScreenCenter3D(item: number): Point | undefined {
    const square = this.getItemAnchorRect3D(item);
    return square && { x: square.left + square.width / 2, y: square.top + square.height / 2 };
  }

  /** An item with its label, as far as it can be seen. */
  getItemBox3D(item: number): Box | undefined {
    const body = this.findItemObject3D(item);
    const middle = body?.getWorldPosition(new Vector3());
    const { frame } = this;
    if (!body || !middle || !this.#onPage(middle, frame)) return undefined;
    return boxAround(this.#cornersOfItem(body).flatMap((corner) => this.#onPage(corner, frame) ?? []));
  }

  /** The sign with an item's name, or its body while that is still to come. */
  getItemScreenRect3D(body: ItemBody, frame = this.frame): Box | undefined {
    const label = labelsOf(body).find(({ visible, tvlSymbols }) => visible && !tvlSymbols);
    const corners = label ? this.#cornersOf(label) : this.#cornersOfBody(body);
    const seen = corners.flatMap((corner) => this.#onPage(corner, frame) ?? []);
    return seen.length === corners.length ? boxAround(seen) : undefined;
  }

  /** Opposite corners in space of all that is drawn of items and relations. */
  cornersOfAll(): Vector3[] {
    const objects = (this.#scene.group?.children ?? []) as SceneObject[];
    const seen = objects.filter(({ visible, tvlRemoved }) => visible && !tvlRemoved);
    return seen.flatMap((object) => {
      if (isItemBody(object)) return this.#cornersOfItem(object);
      return object.tvlBetween ? this.#cornersOf(object) : [];
    });
  }

  #cornersOfItem(body: ItemBody): Vector3[] {
    const labels = labelsOf(body).filter(({ visible, tvlSymbols }) => visible && !tvlSymbols);
    return [...this.#cornersOfBody(body), ...labels.flatMap((label) => this.#cornersOf(label))];
  }

  #cornersOfBody(body: ItemBody): Vector3[] {
    const middle = body.getWorldPosition(new Vector3());
    const { right, up } = this.#viewAxes();
    const reach = body.tvlItem.radius * body.scale.x;
    return [-reach, reach].map((way) => middle.clone().addScaledVector(right, way).addScaledVector(up, way));
  }

  #viewAxes(): { right: Vector3; up: Vector3 } {
    const { elements } = this.#scene.camera.matrixWorld;
    return { right: new Vector3().fromArray(elements, 0), up: new Vector3().fromArray(elements, 4) };
  }

  /** Two opposite corners of a label in space. */
  #cornersOf(label: Object3D): Vector3[] {
    const { center, isSprite } = label as Sprite;
    if (!isSprite) {
      const { geometry } = label as Mesh;
      geometry.computeBoundingBox();
      const { min, max } = geometry.boundingBox!;
      return [min, max].map((corner) => label.localToWorld(corner.clone()));
    }
    const place = label.getWorldPosition(new Vector3());
    const { x: width, y: height } = label.getWorldScale(new Vector3());
    const { right, up } = this.#viewAxes();
    return [0, 1].map((share) =>
      place
        .clone()
        .addScaledVector(right, (share - center.x) * width)
        .addScaledVector(up, (share - center.y) * height),
    );
  }

  tubes(): RelationTube[] {
    return (this.#scene.group?.children ?? [])
      .filter(isTube)
      .filter(({ tvlRemoved, tvlRelationID }) => !tvlRemoved && tvlRelationID !== undefined);
  }

  projectRelationLine3D(tube: RelationTube, frame = this.frame): SeenLine | undefined {
    const worldStart = tube.getWorldPosition(new Vector3());
    const worldEnd = tube.localToWorld(new Vector3(0, tube.tvlLine.length, 0));
    const [start, end] = [this.#onPage(worldStart, frame), this.#onPage(worldEnd, frame)];
    return start && end && { start, end, worldStart, worldEnd };
  }

  #linesOf(relation: number): { tube: RelationTube; line: SeenLine }[] {
    const { frame } = this;
    return this.tubes()
      .filter(({ tvlRelationID }) => tvlRelationID === relation)
      .flatMap((tube) => {
        const line = this.projectRelationLine3D(tube, frame);
        return line ? { tube, line } : [];
      });
  }

  /** The items that a relation joins, as it is drawn. */
  itemsOfRelation(id: number): [from: number, to: number] | undefined {
    const { diagram } = this.#scene;
    const relation = diagram?.getRelation(id);
    return relation && [diagram!.items[relation.fromItem].id, diagram!.items[relation.toItem].id];
  }

  getRelationEnds3D(relation: number): RelationEnds3D | undefined {
    const items = this.itemsOfRelation(relation);
    if (!items) return undefined;
    const [from, to] = items;
    const lines = this.#linesOf(relation);
    // Over a joint a relation takes two tubes.
    const start = lines.find(({ tube }) => tube.tvlLine.from.tvlItem?.id === from)?.line.start;
    const end = lines.find(({ tube }) => tube.tvlLine.to.tvlItem?.id === to)?.line.end;
    return start && end && { from, to, start, end };
  }

  getRelationCenter3D(relation: number): Point | undefined {
    const box = boxAround(this.#linesOf(relation).flatMap(({ line }) => [line.start, line.end]));
    return box && { x: box.left + box.width / 2, y: box.top + box.height / 2 };
  }

  getRelationMidNormal3D(relation: number): MidNormal | undefined {
    const ends = this.getRelationEnds3D(relation);
    return ends && midNormalOf(ends.start, ends.end);
  }
}

/*
 * Shows what is selected while editing: rings hang as children on the bodies of items, and parts
 * of the relation get a coloured copy of their material. updateSelectionHighlight3D compares the
 * wanted state with the tags on each object and changes only what differs, so it can be called
 * repeatedly. scaleHalos then fits the existing rings to the camera and has to run again when the
 * view or a body's size changes.
 */
import {
  CanvasTexture,
  Color,
  type Group,
  type MeshStandardMaterial,
  type PerspectiveCamera,
  Sprite,
  SpriteMaterial,
  SRGBColorSpace,
  Vector3,
} from 'three';
import type { Workspace } from '../../../workspace';
import { disposeObjects3D } from '../labels/labelObjects';
import { itemBodies, type SceneObject } from './sceneObjects';

/** Rings are this wide in radii of their item, and never smaller than that on the screen. */
const ringSize = 3;
/**
 * In pixels of the picture's height.
 */
const leastRing = 44;

const marked = new Color('#1871b9');
const glowing = new Color('#1f5f9f');
const markedThickness = 2.5;

/** A ring that always faces the viewer. */
function createSelectionHalo3D(radius: number): SceneObject {
  const size = 128;
  const canvas = document.createElement('canvas');
  canvas.width = canvas.height = size;
  const context = canvas.getContext('2d')!;
  // The radius is about 56 of 64 pixels, so even the wide stroke, 6.4 to each side, stays inside
  // the canvas.
  context.arc(size / 2, size / 2, 0.44 * size, 0, 2 * Math.PI);
  // Both strokes follow the same circle: the wide white one comes first, and the narrower blue one
  // leaves a white edge on either side of it.
  for (const [color, width] of [
    ['rgba(255,255,255,0.95)', 0.1],
    ['#1871b9', 0.06],
  ] as const) {
    context.strokeStyle = color;
    context.lineWidth = width * size;
    context.stroke();
  }
  const map = new CanvasTexture(canvas);
  map.colorSpace = SRGBColorSpace;
  const halo = new Sprite(new SpriteMaterial({ map, fog: false, toneMapped: false }));
  halo.scale.set(ringSize * radius, ringSize * radius, 1);
  return Object.assign(halo, { tvlHaloSprite: true });
}

/** Rings around the selected items, and the selected relation in blue: where the knowledge base may be edited. */
export function updateSelectionHighlight3D(group: Group, { diagram }: Workspace): void {
  const { selection, view } = diagram;
  // Outside edit mode the set is empty, which takes away the rings that are there.
  const selected = new Set(view.editMode ? selection.items : []);
  for (const object of group.children as SceneObject[]) {
    const item = object.tvlItem;
    if (!item) continue;
    const isWanted = !object.tvlRemoved && selected.has(item.id);
    if (isWanted && !object.tvlHalo) {
      object.tvlHalo = createSelectionHalo3D(item.radius);
      object.add(object.tvlHalo);
    } else if (!isWanted && object.tvlHalo) {
      disposeObjects3D([object.tvlHalo]);
      // Without clearing the tag, the item would count as ringed when selected again.
      object.tvlHalo = undefined;
    }
  }
  const relation = view.editMode ? selection.relation : -1;
  for (const object of group.children as SceneObject[]) {
    if (object.tvlRelationID === undefined) continue;
    markRelation(object, object.tvlRelationID === relation && !object.tvlRemoved);
  }
}

function markRelation(object: SceneObject, isMarked: boolean): void {
  const part = object as SceneObject & { material?: MeshStandardMaterial };
  // Parts without an emissive colour are passed over. The kept material doubles as the flag:
  // marking twice would otherwise store the coloured copy as the usual one.
  if (!part.material?.emissive || !!part.tvlMaterial === isMarked) return;
  // With tvlMaterial set, DrawnTogether leaves the object out at its next update, so it is drawn
  // with this copy.
  if (isMarked) {
    // Others share the material.
    part.tvlMaterial = part.material;
    part.material = part.material.clone();
    part.material.color.copy(marked);
    part.material.emissive.copy(glowing);
  } else {
    // Just the copy is disposed of; the usual material may still be in use elsewhere.
    part.material.dispose();
    part.material = part.tvlMaterial as MeshStandardMaterial;
    part.tvlMaterial = undefined;
  }
  if (!object.tvlLine) return;
  object.tvlThickness = isMarked ? markedThickness : 1;
  // A tube's length runs along its own y, so only its thickness grows.
  object.scale.x = object.scale.z = object.tvlThickness;
}

const place = new Vector3();

/** Keeps rings large enough to be seen from afar. */
export function scaleHalos(group: Group, camera: PerspectiveCamera, height: number): void {
  // The size of one pixel at distance 1. With a field of view of 50 degrees and a height of 800 it
  // is about 0.00117, so at distance 5000 a ring is at least 257 wide. A height of 0 counts as 1.
  const pixel = (2 * Math.tan((camera.fov * Math.PI) / 360)) / Math.max(1, height);
  for (const body of itemBodies(group)) {
    if (!body.tvlHalo) continue;
    const distance = body.getWorldPosition(place).distanceTo(camera.position);
    // Rings hang on bodies, which may be growing.
    const size = Math.max(ringSize * body.tvlItem.radius, leastRing * pixel * distance);
    // The ring inherits its body's scale, so that is divided out; the floor of 0.05 avoids
    // dividing by zero when a body has just begun to grow.
    body.tvlHalo.scale.setScalar(size / Math.max(0.05, body.scale.x));
    body.tvlHalo.updateMatrixWorld();
  }
}

import type { Vector3 } from 'three';
import type { DiagramItem } from '../../../diagram';
import { drawSymbol } from '../../../widgets';
import type { ItemBody, SceneObject } from '../objects/sceneObjects';
import {
  disposeObjects3D,
  labelsOf,
  makePlanes,
  makeSprite,
  type Sign,
  type TextOrientation,
} from './labelObjects';
import type { LabelPicture, LabelWish } from './labelPictures';

/** Pixels of each symbol. */
const symbolPixels = 128;

/** How a label stands in the scene: half as large as its card is in layout units. */
export const labelSize = ({ width, height }: LabelPicture) => ({ width: width / 2, height: height / 2 });

/** Puts a label over an item's body, and its symbols over that, in place of what stood there. */
export function attachLabel(
  body: ItemBody,
  { item, focused }: LabelWish,
  picture: LabelPicture,
  isFinal: boolean,
  orientation: TextOrientation,
): void {
  disposeObjects3D(labelsOf(body).filter(({ tvlPlaceholderLabel }) => tvlPlaceholderLabel));
  const { radius } = body.tvlItem;
  const { width, height } = labelSize(picture);
  const isRoot = item.id === item.diagram.rootId;
  // The root faces the front.
  const away = orientation.radial && !isRoot ? body.position : undefined;
  const label: Sign = { canvas: picture.canvas, width, height, x: 0, y: radius + height / 2 };
  const objects = stand(label, orientation, away);
  // Exported models lead from here to the item's link.
  if (orientation.planes && item.link) objects[1].name = linkName(item);
  const strip = symbolStrip(item, radius, width, height - picture.chipRowHeight / 2);
  const symbols = strip ? stand(strip, orientation, away) : [];
  for (const symbol of symbols) {
    Object.assign(symbol, { tvlSymbols: true });
    symbol.renderOrder = 1;
  }
  for (const object of [...objects, ...symbols]) {
    const isLabel = objects.includes(object);
    Object.assign(object, {
      iid: item.id,
      expanded: isLabel && focused,
      hasDescription: isLabel && item.hasDescription,
      tvlPlaceholderLabel: !isFinal,
    });
    body.add(object);
  }
}

const stand = (sign: Sign, { planes }: TextOrientation, away: Vector3 | undefined): SceneObject[] =>
  planes ? makePlanes(sign, away) : [makeSprite(sign)];

/** Reaches over the label's upper right corner, below the chips. */
function symbolStrip(item: DiagramItem, radius: number, width: number, height: number): Sign | undefined {
  const symbols = item.getValidSymbols();
  if (!symbols.length) return undefined;
  const marked = item.id === item.diagram.rootId && item.diagram.view.markRoot > 0;
  const size = 0.1 * item.getFontScale() * item.after.textSize * (marked ? 1.2 : 1);
  const canvas = document.createElement('canvas');
  canvas.width = symbolPixels * symbols.length;
  canvas.height = symbolPixels;
  const context = canvas.getContext('2d')!;
  for (const [place, symbol] of symbols.entries())
    drawSymbol(context, symbol, place * symbolPixels, symbolPixels);
  const stripWidth = symbols.length * size;
  return {
    canvas,
    width: stripWidth,
    height: size,
    x: width / 2 + 0.35 * size - stripWidth / 2,
    y: radius + height - 0.05 * size,
    front: 0.02 * size,
  };
}

/** Where the item is, and where its link leads, as the pages read it that show exported models. */
function linkName(item: DiagramItem): string {
  const { x, y, z } = item.after;
  const url = item.link.replace(/§if$/, '');
  const bytes = new TextEncoder().encode(JSON.stringify({ x, y, z, url }));
  return `link-${btoa(String.fromCharCode(...bytes))}`;
}

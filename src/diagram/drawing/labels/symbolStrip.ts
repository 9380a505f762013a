import type { SymbolValue } from '../../../../protocol';
import { drawSymbol } from '../../../widgets';
import type { LabelWish } from './labelSizes';

/** An item's symbols side by side over the upper right corner of its card, in the units of the card. */
interface SymbolStrip {
  symbols: SymbolValue[];
  left: number;
  top: number;
  /** Width and height of each. */
  size: number;
}

export function symbolStripOf({ item, textSize }: LabelWish, cardWidth: number): SymbolStrip | undefined {
  const symbols = item.getValidSymbols();
  if (!symbols.length) return undefined;
  const { diagram } = item;
  const marked = item.id === diagram.rootId && diagram.view.markRoot > 0;
  const size = 0.2 * textSize * (marked ? 1.2 : 1);
  // It reaches no further into the card than the blank above its text.
  return {
    symbols,
    size,
    top: 0.05 * textSize - size,
    left: cardWidth + 0.35 * size - symbols.length * size,
  };
}

/** The symbols as a picture, so many pixels high. */
export function paintSymbols(symbols: SymbolValue[], pixels: number): ImageBitmap {
  const canvas = new OffscreenCanvas(symbols.length * pixels, pixels);
  const context = canvas.getContext('2d') as unknown as CanvasRenderingContext2D;
  for (const [i, symbol] of symbols.entries()) drawSymbol(context, symbol, i * pixels, pixels);
  return canvas.transferToImageBitmap();
}

import { escapeHtml, translate } from '../../core';
import { emojiFontStack, quotedEmojiFonts } from './emojiFonts';
import { itemSymbols } from './itemSymbols';
import { traceSvgPath } from './svgPath';
import { isEmojiSymbol, type SymbolValue } from './symbolValue';

const symbolGlyphScale = 1.15;
const symbolGlyphStroke = 1.75;
const badgeStroke = 1.2;

/** Outline of the badge on a grid of 24 × 24: a rounded triangle for shape 1, else a circle. */
function symbolBadgePath(shape?: number): string {
  return shape === 1
    ? 'M13.4 3.4L21.8 18.2C22.5 19.4 21.7 20.6 20.4 20.6H3.6C2.3 20.6 1.5 19.4 2.2 18.2L10.6 3.4C11.2 2.3 12.8 2.3 13.4 3.4Z'
    : 'M12 1.5A10.5 10.5 0 1 1 12 22.5A10.5 10.5 0 1 1 12 1.5Z';
}

/** What a symbol shows, for those who cannot see it. */
export const symbolName = (value: SymbolValue): string =>
  isEmojiSymbol(value) ? value.slice(2) : (translate('symbol_names').split(', ')[Number(value)] ?? '');

/** A symbol as HTML of the given size in px; empty for a number without a symbol. */
export function symbolHtml(value: SymbolValue, size: number): string {
  if (isEmojiSymbol(value)) {
    return (
      `<span class="tvl-symbol-emoji" style="display:inline-block;vertical-align:top;width:${size}px;` +
      `height:${size}px;line-height:${size}px;font-size:${Math.round(0.72 * size)}px;text-align:center;` +
      `font-family:${quotedEmojiFonts}">${escapeHtml(value.slice(2))}</span>`
    );
  }
  const symbol = itemSymbols[value as number];
  if (!symbol) return '';
  const { colour, stroke, fill, shape } = symbol;
  return (
    `<svg width="${size}" height="${size}" viewBox="0 0 24 24" focusable="false">` +
    `<path d="${symbolBadgePath(shape)}" fill="${colour}" stroke="#FFFFFF" stroke-width="${badgeStroke}"/>` +
    `<g transform="translate(12 12) scale(${symbolGlyphScale}) translate(-12 -12)">` +
    (fill ? `<path d="${fill}" fill="#FFFFFF" stroke="none"/>` : '') +
    (stroke
      ? `<path d="${stroke}" fill="none" stroke="#FFFFFF" stroke-width="${symbolGlyphStroke}" ` +
        'stroke-linecap="round" stroke-linejoin="round"/>'
      : '') +
    '</g></svg>'
  );
}

/** Draws a symbol at (x, 0). The badge takes the shadow that is set on the context, the glyph takes none. */
export function drawSymbol(
  context: CanvasRenderingContext2D,
  value: SymbolValue,
  x: number,
  size: number,
): void {
  if (isEmojiSymbol(value)) {
    const emoji = value.slice(2);
    const fontSize = Math.round(0.86 * size);
    context.save();
    setEmojiFont(context, fontSize);
    context.fillText(emoji, x + size / 2, size / 2 - emojiBaselineOffset(emoji) * fontSize);
    context.restore();
    return;
  }
  const symbol = itemSymbols[value as number];
  if (!symbol) return;
  context.save();
  context.translate(x, 0);
  context.scale(size / 24, size / 24);
  traceSvgPath(context, symbolBadgePath(symbol.shape));
  context.fillStyle = symbol.colour;
  context.fill();
  context.shadowColor = 'transparent';
  context.strokeStyle = '#FFFFFF';
  context.lineWidth = badgeStroke;
  context.stroke();
  context.translate(12, 12);
  context.scale(symbolGlyphScale, symbolGlyphScale);
  context.translate(-12, -12);
  if (symbol.fill) {
    traceSvgPath(context, symbol.fill);
    context.fillStyle = '#FFFFFF';
    context.fill();
  }
  if (symbol.stroke) {
    traceSvgPath(context, symbol.stroke);
    context.lineWidth = symbolGlyphStroke;
    context.lineCap = 'round';
    context.lineJoin = 'round';
    context.stroke();
  }
  context.restore();
}

function setEmojiFont(context: CanvasRenderingContext2D, size: number): void {
  context.font = `${size}px ${emojiFontStack}`;
  context.textAlign = 'center';
  context.textBaseline = 'middle';
  context.fillStyle = '#000000';
}

const emojiOffsetCache = new Map<string, number>();

/**
 * How far the middle of an emoji's ink lies below the middle of the line, as a part of the font size. Fonts
 * differ in this; taking it off centres what one sees.
 */
function emojiBaselineOffset(emoji: string): number {
  let offset = emojiOffsetCache.get(emoji);
  if (offset === undefined) {
    offset = measureBaselineOffset(emoji);
    emojiOffsetCache.set(emoji, offset);
  }
  return offset;
}

function measureBaselineOffset(emoji: string): number {
  const size = 128;
  const canvas = document.createElement('canvas');
  canvas.width = size;
  canvas.height = size;
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) return -0.035;
  setEmojiFont(context, size / 2);
  context.fillText(emoji, size / 2, size / 2);
  const pixels = context.getImageData(0, 0, size, size).data;
  let top = -1;
  let bottom = -1;
  for (let row = 0; row < size; row++) {
    for (let column = 0; column < size; column++) {
      if (pixels[(row * size + column) * 4 + 3]! > 40) {
        if (top < 0) top = row;
        bottom = row;
        break;
      }
    }
  }
  return top < 0 ? -0.035 : ((top + bottom + 1) / 2 - size / 2) / (size / 2);
}

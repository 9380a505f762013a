/*
 * Rebuilds a pasted style attribute from the declarations that notes have. filterInlineStyle
 * splits the style, lets translate turn each declaration into none or one in the notes' own
 * wording, and collects the results by property. Colours are judged last, because text can only be
 * measured once its background is settled.
 */
import { parseCssColor, type Rgba, splitStyleDeclarations } from '../css';
import { isBlockTag } from '../nodes';
import { fontSizeSteps } from '../selection';
import { isDefaultHighlight } from '../tables/tableCommands';
import { isTablePart, keepsStyle } from './pasteRules';

const active = /(?:var|expression|url|calc|attr)\s*\(|javascript:|behavior|-moz-binding/i;
/**
 * Has no sign, so a hanging indent such as -18pt doesn't match, while 36pt and 1.5em do.
 */
const length = /^\d*\.?\d+(?:px|pt|em|rem|in|cm|mm|%)?$/;
/**
 * Matches 0 0 0 40px, with or without px after the zeros.
 */
const indentation = /^(?:0(?:px)? ){3}40px$/;
const drawnBorder = /\bborder[^;]*\b(?:solid|double|dashed|dotted)\b/i;
/**
 * A size survives only when written exactly as one of the editor's factors followed by em; 14px is
 * dropped.
 */
const sizes = new Set(fontSizeSteps.map((factor) => `${factor}em`));

/**
 * Relative luminance as WCAG defines it, from 0 for black to 1 for white.
 */
function relativeLuminance([red, green, blue]: readonly number[]): number {
  const [r, g, b] = [red!, green!, blue!].map((part) => {
    const value = part / 255;
    return value <= 0.03928 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * r! + 0.7152 * g! + 0.0722 * b!;
}

/**
 * Sorting puts the lighter colour on top, so the order of arguments doesn't matter. Black on white
 * gives 1.05 / 0.05 = 21, equal colours give 1.
 */
function contrastRatio(first: readonly number[], second: readonly number[]): number {
  const [light, dark] = [relativeLuminance(first), relativeLuminance(second)].sort((a, b) => b - a);
  return (light! + 0.05) / (dark! + 0.05);
}

const rgbToHex = (color: readonly number[]): string =>
  `#${color
    .slice(0, 3)
    .map((part) => Math.min(255, Math.max(0, part)).toString(16).padStart(2, '0'))
    .join('')}`;

/**
 * Channels less than 40 apart count as grey: 200, 210, 230 does, pure yellow doesn't.
 */
const isGrey = (color: readonly number[]): boolean =>
  Math.max(...color.slice(0, 3)) - Math.min(...color.slice(0, 3)) < 40;

/** A highlight that somebody set, not the paper of a web page, light or dark. */
function readableBackground(value: string): Rgba | null {
  const color = parseCssColor(value);
  if (!color || color[3] < 0.1) return null;
  // The editor's own highlight passes before the brightness limits are applied.
  if (isDefaultHighlight(value)) return color;
  const luminance = relativeLuminance(color);
  // White goes as bright and grey, while yellow, at about 0.93, stays for its hue. Dark colours go
  // whatever their hue: pure blue has only 0.07.
  return luminance < 0.2 || (luminance > 0.8 && isGrey(color)) ? null : color;
}

function readableText(value: string, background: Rgba | null): string | null {
  const color = parseCssColor(value);
  // Without a kept highlight the text is measured against white. Light grey #cccccc reaches about
  // 1.6 there and is dropped.
  if (!color || color[3] < 0.5 || contrastRatio(color, background ?? [255, 255, 255]) < 2.5) return null;
  // Black and the dark greys of pages are the colour of text, which notes have themselves.
  const isInk = relativeLuminance(color) < (isGrey(color) ? 0.05 : 0.01);
  // #333333 has a luminance of about 0.03 and is ink, so it is dropped; navy, at about 0.016, has
  // a hue and stays. On a kept highlight even black is written out.
  return background || !isInk ? rgbToHex(color) : null;
}

const backgroundText = (color: Rgba): string =>
  color[3] < 1 ? `rgba(${color.slice(0, 3).join(',')},${Math.round(color[3] * 100) / 100})` : rgbToHex(color);

/**
 * Expects lower case. 600 and above are bold, 500 is normal.
 */
const isBold = (value: string): boolean => /\bbold(?:er)?\b/.test(value) || Number(value) >= 600;

/** What one declaration says in a note; nothing when notes don't have it. */
function translate(tag: string, property: string, value: string): [property: string, value: string][] {
  const lower = value.toLowerCase();
  switch (property) {
    case 'font':
      // Only the slant is taken from the shorthand; keepWeights has read its weight before.
      return /\b(?:italic|oblique)\b/.test(lower) ? [['font-style', 'italic']] : [];
    case 'background':
      // Taken only if the whole value is a colour. It shares the entry of background-color, so the
      // later of the two wins.
      return parseCssColor(value) ? [['background-color', value]] : [];
    case 'font-weight':
      return [[property, isBold(lower) ? 'bold' : 'normal']];
    case 'font-style':
      return /^(?:italic|oblique)/.test(lower) ? [[property, 'italic']] : [];
    case 'text-decoration':
    case 'text-decoration-line': {
      // The fixed order turns any spelling into underline, line-through or both, separated by a
      // space, where stylesToElements splits them.
      const lines = ['underline', 'line-through'].filter((line) => lower.includes(line));
      return lines.length ? [['text-decoration', lines.join(' ')]] : [];
    }
    case 'vertical-align': {
      const isPlace = /^(?:top|middle|bottom|baseline)$/.test(lower);
      const fits =
        /^(?:super|sub)$/.test(lower) ||
        (isPlace && (isTablePart(tag) || tag === 'img')) ||
        (tag === 'img' && /^text-(?:top|bottom)$/.test(lower));
      return fits ? [[property, lower]] : [];
    }
    case 'text-align': {
      // Browsers write "start" on all that they copy, which says nothing.
      const side = lower === 'end' ? 'right' : lower;
      const fits = /^(?:left|right|center|justify)$/.test(side) && (isBlockTag(tag) || isTablePart(tag));
      return fits ? [[property, side]] : [];
    }
    case 'color':
    case 'background-color':
      // Passed on unjudged, since text and background have to be weighed together.
      return [[property, value]];
    case 'font-size':
      return sizes.has(lower) ? [[property, lower]] : [];
    case 'margin-left':
    case 'padding-left': {
      if (keepsStyle(tag, property)) return [[property, value]];
      // Lists and their items are left out, so a pasted indent doesn't add to that of the list.
      const fits = isBlockTag(tag) && !/^(?:li|[uo]l)$/.test(tag) && !isTablePart(tag);
      return fits && length.test(lower) && Number.parseFloat(lower) > 0 ? [[property, value]] : [];
    }
    default: {
      // So browsers indent, by a quote that is none.
      const isIndentation = tag === 'blockquote' && property === 'margin' && indentation.test(lower);
      return isIndentation || keepsStyle(tag, property) ? [[property, value]] : [];
    }
  }
}

/** The part of a pasted style that notes keep, "" for nothing; the font colour comes from old markup. */
export function filterInlineStyle(tag: string, style: string, fontColor: string | null = null): string {
  const kept = new Map<string, string>();
  // The font colour goes first, so a colour in the style overrides it, as the map keeps the last
  // value of a name.
  for (const [property, value] of splitStyleDeclarations(fontColor ? `color:${fontColor};${style}` : style)) {
    if (active.test(value)) continue;
    for (const [name, text] of translate(tag, property, value)) kept.set(name, text);
  }
  // What has a bar is a quote, however far it is indented.
  if (tag === 'blockquote' && drawnBorder.test(style)) kept.delete('margin');
  // An absent colour is passed as empty text and ends, like a refused one, without an entry.
  const background = readableBackground(kept.get('background-color') ?? '');
  if (background) kept.set('background-color', backgroundText(background));
  else kept.delete('background-color');
  const color = readableText(kept.get('color') ?? '', background);
  if (color) kept.set('color', color);
  else kept.delete('color');
  return [...kept].map((pair) => pair.join(':')).join(';');
}

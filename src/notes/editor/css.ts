/**
 * Turns CSS text into plain data: a colour into its numbers, a style attribute into pairs of
 * property and value. The two parsers share no state, and what they can't read raises no error:
 * the one gives null, the other leaves the declaration out.
 */
export type Rgba = [red: number, green: number, blue: number, alpha: number];

const namedColors: Record<string, [number, number, number]> = {
  black: [0, 0, 0],
  white: [255, 255, 255],
  red: [255, 0, 0],
  green: [0, 128, 0],
  blue: [0, 0, 255],
  yellow: [255, 255, 0],
  orange: [255, 165, 0],
  gray: [128, 128, 128],
  grey: [128, 128, 128],
  silver: [192, 192, 192],
  maroon: [128, 0, 0],
  navy: [0, 0, 128],
  purple: [128, 0, 128],
  teal: [0, 128, 128],
  olive: [128, 128, 0],
  lime: [0, 255, 0],
  aqua: [0, 255, 255],
  cyan: [0, 255, 255],
  fuchsia: [255, 0, 255],
  magenta: [255, 0, 255],
  windowtext: [0, 0, 0],
  window: [255, 255, 255],
};

/**
 * Groups 1 to 3 are the channels, 4 the alpha and 5 its percent sign, so both rgb(1, 2, 3) and
 * rgb(1 2 3 / 50%) match.
 */
const rgbText =
  /^rgba?\(\s*([\d.]+)(?:\s*,\s*|\s+)([\d.]+)(?:\s*,\s*|\s+)([\d.]+)(?:\s*[,/]\s*([\d.]+)(%?))?\s*\)$/;

/** The colours that documents write: #rgb, #rrggbb, rgb(), rgba() and the common names. */
export function parseCssColor(text: string): Rgba | null {
  const color = text.trim().toLowerCase();
  const digits = /^#([0-9a-f]{3}|[0-9a-f]{6})$/.exec(color)?.[1];
  if (digits) {
    // Short digits are doubled one by one: f80 becomes ff8800, which unpacks to 255, 136, 0.
    const packed = Number.parseInt(digits.length === 3 ? digits.replace(/./g, '$&$&') : digits, 16);
    return [packed >> 16, (packed >> 8) & 255, packed & 255, 1];
  }
  const parts = rgbText.exec(color);
  if (parts) {
    const [red, green, blue] = parts.slice(1, 4).map((part) => Math.round(Number(part)));
    const alpha = parts[4] === undefined ? 1 : Number(parts[4]) / (parts[5] ? 100 : 1);
    return [red!, green!, blue!, alpha];
  }
  // The check for own keys keeps inherited names such as constructor out. The spread makes a new
  // array, so callers can't alter the table.
  return Object.hasOwn(namedColors, color) ? [...namedColors[color]!, 1] : null;
}

/** Properties and values of a style attribute, in their order. */
export function splitStyleDeclarations(style: string): [property: string, value: string][] {
  const declarations: string[] = [''];
  let quote = '';
  let depth = 0;
  for (const char of style) {
    if (quote) {
      if (char === quote) quote = '';
    } else if (char === '"' || char === "'") {
      quote = char;
    } else if (char === '(') {
      depth++;
    } else if (char === ')') {
      // Kept from going below 0, or a stray bracket would stop all later semicolons from dividing.
      depth = Math.max(0, depth - 1);
    } else if (char === ';' && depth === 0) {
      // Reached only outside quotes and brackets, so url(data:image/png;base64,AAAA) stays in one
      // piece.
      declarations.push('');
      continue;
    }
    declarations[declarations.length - 1] += char;
  }
  return declarations.flatMap((declaration): [string, string][] => {
    const colon = declaration.indexOf(':');
    // Without a colon the index is -1, the property comes out empty and the piece is dropped.
    // Later colons stay in the value.
    const property = declaration.slice(0, Math.max(0, colon)).trim().toLowerCase();
    const value = declaration
      .slice(colon + 1)
      .replace(/!\s*important/gi, '')
      .trim();
    return property && value ? [[property, value]] : [];
  });
}

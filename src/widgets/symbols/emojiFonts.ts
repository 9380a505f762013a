/** Fonts that follow the text font wherever emoji are drawn or shown. */
export const emojiFontStack =
  '"Segoe UI Emoji", "Apple Color Emoji", "Noto Color Emoji", "Segoe UI Symbol", sans-serif';

/** In single quotes, so that the list can stand inside a style attribute. */
export const quotedEmojiFonts = emojiFontStack.replaceAll('"', "'");

export function withEmojiFonts(fontFamily: string): string {
  return `${fontFamily}, ${quotedEmojiFonts}`;
}

import { withEmojiFonts } from '../../../widgets';

const serif = /^(?:book antiqua|bookman|garamond|georgia|palatino|times)/i;
const fixedWidth = /^(?:andale mono|courier)/i;

/**
 * The chosen font with its substitutes. They come before the emoji fonts, which have blanks and digits of their
 * own that would show wherever the chosen font is missing.
 */
export function labelFontFamily(name: string): string {
  let family = families.get(name);
  if (!family) {
    family = familyOf(name);
    families.set(name, family);
  }
  return family;
}

const families = new Map<string, string>();

function familyOf(name: string): string {
  const substitute = serif.test(name) ? 'serif' : fixedWidth.test(name) ? 'monospace' : 'sans-serif';
  return withEmojiFonts(
    name === 'Verdana' ? `Verdana, "DejaVu Sans", ${substitute}` : `${name}, ${substitute}`,
  );
}

let ownFont = '';

/** The font of the interface, in which the chips of a label are written. */
export function interfaceFont(): string {
  ownFont ||= getComputedStyle(document.documentElement).getPropertyValue('--font').trim() || 'sans-serif';
  return ownFont;
}

import { hexToRgb, type Rgb } from '../../core';

const known = new Map<string, Rgb>();

/** A colour of the interface in the present scheme, light or dark, as the style sheet has it. */
function tokenColor(name: string, light: Rgb, dark: Rgb): Rgb {
  if (typeof document === 'undefined') return light;
  const isDark = document.documentElement.classList.contains('tvl-ui-darkmode');
  const key = `${name} ${isDark}`;
  let color = known.get(key);
  if (!color) {
    const token = getComputedStyle(document.documentElement).getPropertyValue(name).trim();
    color = hexToRgb(token) ?? (isDark ? dark : light);
    known.set(key, color);
  }
  return color;
}

/** The colour behind the diagram. */
export const pageColor = (): Rgb => tokenColor('--page', [255, 255, 255], [15, 20, 28]);

/** The colour of what is selected or being drawn. */
export const accentColor = (): Rgb => tokenColor('--accent', [37, 99, 235], [125, 168, 255]);

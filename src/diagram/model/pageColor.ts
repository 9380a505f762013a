import { hexToRgb, type Rgb } from '../../core';

let known: { dark: boolean; color: Rgb } | undefined;

/** The colour behind the diagram in the present scheme, as the style sheet has it. */
export function pageColor(): Rgb {
  if (typeof document === 'undefined') return [255, 255, 255];
  const dark = document.documentElement.classList.contains('tvl-ui-darkmode');
  if (known?.dark !== dark) {
    const token = getComputedStyle(document.documentElement).getPropertyValue('--page').trim();
    known = { dark, color: hexToRgb(token) ?? (dark ? [15, 20, 28] : [255, 255, 255]) };
  }
  return known.color;
}

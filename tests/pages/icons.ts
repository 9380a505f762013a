/*
 * Writes the same captioned drawings into each section: those with an index first, then the ones
 * that have only a name, then the item symbols.
 */
import { iconIndexMap, iconSvg, namedIconSvg, svgIcons } from '../../src/widgets/icons';
import { itemSymbols, symbolHtml } from '../../src/widgets/symbols';

/** Every drawing of the interface, large and at 20 px, on light and on dark ground. */
function cell(drawing: string, caption: string): string {
  return `<figure>${drawing}${drawing}<figcaption>${caption}</figcaption></figure>`;
}

const indexed = iconIndexMap.map(([first, , name]) => cell(iconSvg(first), `${first} ${name}`));
/**
 * Drawings that an index entry already uses are left out, so they don't appear twice.
 */
const others = Object.keys(svgIcons)
  .filter((name) => !iconIndexMap.some(([, , used]) => used === name))
  .map((name) => cell(namedIconSvg(name), name));
const symbols = itemSymbols.map((_, index) => cell(symbolHtml(index, 64), `symbol ${index}`));

for (const section of document.querySelectorAll('section')) {
  section.innerHTML = [...indexed, ...others, ...symbols].join('');
}

import { svgIcons } from './drawings';
import { iconIndexMap } from './iconIndex';

let iconLookup: string[] | undefined;

function unfoldIndexMap(): string[] {
  const names: string[] = [];
  for (const [first, last, name] of iconIndexMap) {
    for (let index = first; index <= last; index++) names[index] = name;
  }
  return names;
}

/** The SVG element of an icon index, ready to be put into a control. An unknown index gives an empty one. */
export function iconSvg(index: number): string {
  iconLookup ??= unfoldIndexMap();
  return iconElement(svgIcons[iconLookup[index] ?? 'empty']);
}

/** The SVG element of a drawing that is asked for by its name. */
export function namedIconSvg(name: string): string {
  return iconElement(svgIcons[name]);
}

function iconElement(drawing = ''): string {
  return `<svg width="23" height="23" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" focusable="false">${drawing}</svg>`;
}

import { signs } from './signs';

/** All drawings of the interface by name: what stands inside the SVG element that `iconSvg` builds. */
export const svgIcons: Readonly<Record<string, string>> = { ...signs };

import { diagram } from './diagram';
import { formats } from './formats';
import { layouts } from './layouts';
import { shapes } from './shapes';
import { signs } from './signs';
import { text } from './text';
import { things } from './things';

/** All drawings of the interface by name: what stands inside the SVG element that `iconSvg` builds. */
export const svgIcons: Readonly<Record<string, string>> = {
  ...signs,
  ...things,
  ...text,
  ...diagram,
  ...layouts,
  ...shapes,
  ...formats,
};

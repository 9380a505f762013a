import { translate } from '../../core';
import type { GalleryItem, SideGallery } from '../../widgets';

/** An entry that does something. It closes the panels that float over the diagram, unless it keeps them open. */
export interface Entry {
  /** Class of the section that it is added to; without one it stands between the sections. */
  section?: string;
  id: string;
  /** Key of its text. */
  text: string;
  /** Resting icon, if it has one; the highlighted one is the next. */
  icon?: number;
  run: () => unknown;
  keepOpen?: boolean;
}

/** A setting that is on or off. */
interface Switch {
  section?: string;
  id: string;
  text: string;
  icon: number;
  on?: boolean;
  change: (on: boolean) => unknown;
}

/** Any panel with sections; hosts bring lists of their own. */
type Panel = Pick<SideGallery, 'addEntry'>;

export const addCommand = (panel: Panel, { section, id, text, icon, run, keepOpen }: Entry): GalleryItem => {
  const look = { id, text: translate(text), iconindex: icon, synchron: false };
  return panel.addEntry({ ...look, keepOpen, onClick: () => void run() }, section)!;
};

export const addSwitch = (
  panel: Panel,
  { section, id, text, icon, on = false, change }: Switch,
): GalleryItem => {
  const look = { id, text: translate(text), iconindex: icon, synchron: false };
  return panel.addEntry({ ...look, selected: Number(on), onClick: (_, now) => void change(now) }, section)!;
};

export function setShown({ element }: Pick<GalleryItem, 'element'>, shown: boolean): void {
  element.style.display = shown ? '' : 'none';
}

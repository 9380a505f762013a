import { translate } from '../../core';
import type { GalleryItem, SideGallery } from '../../widgets';

/** An entry that does something. It closes the panels that float over the diagram, unless it keeps them open. */
export interface Entry {
  id: string;
  /** Key of its text. */
  text: string;
  /** Resting icon; the highlighted one is the next. */
  icon: number;
  run: () => unknown;
  keepOpen?: boolean;
}

/** A setting that is on or off. */
export interface Switch {
  id: string;
  text: string;
  icon: number;
  on?: boolean;
  change: (on: boolean) => unknown;
}

/** Any panel with sections; hosts bring lists of their own. */
type Panel = Pick<SideGallery, 'addgalleryitemtosection'>;

const addEntry = (
  panel: Panel,
  section: string,
  { id, text, icon }: Pick<Entry, 'id' | 'text' | 'icon'>,
  selected: number,
  click: (element: HTMLElement, selected: boolean) => void,
  keepOpen?: boolean,
): GalleryItem =>
  panel.addgalleryitemtosection(
    section,
    id,
    translate(text),
    '',
    icon,
    icon + 1,
    selected,
    true,
    false,
    click,
    keepOpen,
  )!;

export const addCommand = (panel: Panel, section: string, { run, keepOpen, ...entry }: Entry): GalleryItem =>
  addEntry(panel, section, entry, -1, () => void run(), keepOpen);

export const addSwitch = (
  panel: Panel,
  section: string,
  { on = false, change, ...entry }: Switch,
): GalleryItem => addEntry(panel, section, entry, Number(on), (_, selected) => void change(selected));

export function setShown({ element }: Pick<GalleryItem, 'element'>, shown: boolean): void {
  element.style.display = shown ? '' : 'none';
}

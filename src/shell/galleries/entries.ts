import { translate } from '../../core';
import type { GalleryItem, SideGallery } from '../../widgets';

/** A command in a side panel. It closes the panels that float over the diagram, unless it keeps them open. */
export interface Command {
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

export const addCommand = (
  panel: SideGallery,
  section: string,
  { id, text, icon, run, keepOpen }: Command,
): GalleryItem =>
  panel.addgalleryitemtosection(
    section,
    id,
    translate(text),
    '',
    icon,
    icon + 1,
    -1,
    true,
    false,
    () => void run(),
    keepOpen,
  )!;

export const addSwitch = (
  panel: SideGallery,
  section: string,
  { id, text, icon, on = false, change }: Switch,
): GalleryItem =>
  panel.addgalleryitemtosection(
    section,
    id,
    translate(text),
    '',
    icon,
    icon + 1,
    Number(on),
    true,
    false,
    (_, selected) => void change(selected),
  )!;

export function setShown({ element }: GalleryItem, shown: boolean): void {
  element.style.display = shown ? '' : 'none';
}

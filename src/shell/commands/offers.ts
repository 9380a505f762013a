import type { SideGallery } from '../../widgets';
import type { Entry } from '../galleries/entries';
import type { Command } from './command';

/** A guided tour as the help panel and the welcome card offer it. */
export interface OfferedTour {
  id: string;
  /** Key of its title. */
  title: string;
  /** Its resting icon, and the highlighted one. */
  icons: readonly [number, number];
  start: () => unknown;
}

/** What add-ons offer in panels, bars and menus; each list in the order in which it is shown. */
export interface Offers {
  /** On an item: in the panel for editing, and in the menu beside the item. */
  onItems: Command[];
  besideItem: Command[];
  /** Texts that become items, or make them. */
  insert: Entry[];
  /** Files that are imported and exported. */
  files: Entry[];
  /** Each fills the panel for tools from where the last one stopped; what it returns brings its entries up to date. */
  tools: ((panel: SideGallery) => () => void)[];
  tours: OfferedTour[];
}

/*
 * Fills a side panel with buttons for going back and forward, a switch, and a list that runs from
 * the current history entry to older ones. The constructor builds the fixed parts, and update
 * brings them in line with core.browseHistory. Nothing here listens to the history, so update has
 * to be called whenever it changes.
 */
import { callDesktop, escapeHtml, getSetting, setSetting, translate } from '../../core';
import type { GalleryItem, GallerySection, SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { addCommand, addSwitch, setShown } from '../galleries/entries';
import { uncoverDiagram } from '../galleries/uncoverDiagram';
import { browseByPress } from '../keyboard/browse';

const section = 'id-navigation-browse';
const longest = 10;

/** The panel with the way back: buttons through the history, and the items visited last. */
export class NavigationGallery {
  readonly #grix: Workspace;
  readonly #back: GalleryItem;
  readonly #forward: GalleryItem;
  readonly #alwaysLoad: GalleryItem;
  readonly #visited: GallerySection;

  constructor(grix: Workspace, panel: SideGallery) {
    this.#grix = grix;
    panel.addgallery();
    panel.addgallerysection(section, translate('browse_history'), true);
    // Here older is the number of steps into the past, which makes 1 the way back and -1 the way
    // forward.
    const command = (id: string, text: string, icon: number, older: number) =>
      addCommand(panel, { section, id, text, icon, run: () => browseByPress(grix, older), keepOpen: true });
    this.#back = command('id-browse-back', 'browse_back', 4, 1);
    this.#forward = command('id-browse-forward', 'browse_forward', 6, -1);
    this.#alwaysLoad = addSwitch(panel, {
      section,
      id: 'id-browse-always-load',
      text: 'browse_always_load',
      icon: 96,
      on: getSetting('browsealwaysload'),
      change: (on) => setSetting('browsealwaysload', on),
    });
    this.#visited = panel.addgallerysection('id-navigation-last-viewed', translate('last_viewed'), true);
    this.#visited.element.classList.add('tvl-gallery-radiolist');
    this.update();
  }

  update(): void {
    const { browseHistory } = this.#grix.core;
    this.#back.setenabled(browseHistory.canGoBack);
    this.#forward.setenabled(browseHistory.canGoForward);
    this.#alwaysLoad.setselected(getSetting('browsealwaysload'));
    this.#visited.clear();
    setShown(this.#visited, browseHistory.history.length > 0);
    // A negative curpos is taken as 0. With 12 entries and curpos 3 the slice runs from 3 to 13
    // and yields the nine entries 3 to 11.
    const first = Math.max(0, browseHistory.curpos);
    for (const [offset, { n: name }] of browseHistory.history.slice(first, first + longest).entries()) {
      const index = first + offset;
      // The offset counts from first, the index from the start of the history; with curpos 3,
      // offset 2 is entry 5. If curpos is negative, no row is current.
      const isCurrent = index === browseHistory.curpos;
      this.#visited.addEntry({
        id: `id-last-viewed-item-${index}`,
        text: escapeHtml(name),
        iconindex: 6,
        hilightallabove: true,
        selected: isCurrent ? 1 : -1,
        notclickable: isCurrent,
        synchron: false,
        // Rows begin at the current entry, so a row's offset is also the number of steps back to
        // it.
        onClick: () => this.#goTo(offset),
      });
    }
  }

  #goTo(older: number): void {
    uncoverDiagram(this.#grix);
    browseByPress(this.#grix, older);
    // Read only after browseByPress has been called, since the host is to be told the root that
    // the history has then, not the one before.
    const i = this.#grix.core.browseHistory.getCurrentHistoryRoot();
    callDesktop({ action: 'onitemselected', i, r: -1, search: '', setasroot: 1, redraw: 1 });
  }
}

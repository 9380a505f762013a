import type { Grix } from '../../../component';

/** Web addresses in notes can be imported by a click, in place of being opened. */
export class ClickedPages {
  readonly #grix: Grix;
  on = false;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  /** Opens the import for a link that was clicked; false when the link is to be followed. */
  take(address: string): boolean {
    const { options, diagram, exchange } = this.#grix;
    if (!options.webpageimport || !this.on || !/^https?:\/\//i.test(address.trim())) return false;
    exchange.showWebPageImportDialog(diagram.selection.getCurrentItemID(), address.trim());
    return true;
  }
}

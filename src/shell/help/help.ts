import { isApplePlatform, nativeHost, translate } from '../../core';
import { Dialog, openDialogs, tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import './help.css';

/** The pages that explain the application; they come with it, in a folder that the host names. */
export class Help {
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  showAbout(): void {
    this.#showPage('about_knowledge_base', 'about_url', 600);
  }
  showShortcuts(): void {
    this.#showPage('shortcuts', 'shortcuts_url', 780);
  }

  #showPage(title: string, page: string, width: number): void {
    if (openDialogs().length) return;
    tvltooltip.close();
    const frame = document.createElement('iframe');
    frame.title = translate(title);
    frame.src = this.#grix.options.htmldir + translate(page);
    const dialog = new Dialog({
      id: 'tvl-help-dialog',
      title: translate(title),
      content: frame,
      width,
      buttons: [{ text: translate('ok') }],
    });
    frame.addEventListener('load', () => {
      const { contentDocument: shown } = frame;
      // Some hosts keep the documents of frames to themselves.
      if (shown) fitPage(shown, () => dialog.close());
      frame.classList.add('tvl-loaded');
    });
  }
}

/** Shows a page as the application looks, with the keys that there are here. */
function fitPage(page: Document, close: () => void): void {
  const { classList } = page.documentElement;
  classList.toggle('tvl-dark', document.body.classList.contains('tvl-ui-darkmode'));
  classList.toggle('tvl-apple', isApplePlatform());
  for (const row of page.querySelectorAll<HTMLElement>('.native')) row.hidden = !nativeHost();
  page.addEventListener('keydown', ({ key }) => {
    if (key === 'Escape') close();
  });
}

declare global {
  interface Window {
    showAboutDialog(): void;
    showShortcutsDialog(): void;
  }
}

import { translate } from '../../core';
import type { SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';

const tourSection = 'id-help-assistant';

/** The panel that leads to the pages of the help and to the guided tours. */
export function fillHelpGallery({ presentation, shell }: Workspace, panel: SideGallery): void {
  const { tours } = presentation;
  panel.addgallery();
  const add = (id: string, text: string, icon: number, run: () => void) =>
    panel.addgalleryitem(id, translate(text), '', icon, icon + 1, -1, true, false, run);
  add('id-help-shortcuts', 'shortcuts', 426, () => shell.help.showShortcuts());
  if (tours.offered.length) panel.addgallerysection(tourSection, translate('help_assistant'), true);
  for (const { gi, id, ti, ic } of tours.offered) {
    const start = () => void tours.startHelpTour(id);
    panel.addgalleryitemtosection(tourSection, gi, translate(ti), '', ...ic, -1, true, false, start);
  }
  add('id-help-about', 'help_about', 144, () => shell.help.showAbout());
}

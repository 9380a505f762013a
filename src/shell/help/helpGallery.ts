/*
 * Fills one side panel from top to bottom: the entry for the shortcuts, a section with one entry
 * per offered tour, and the entry for the about page. The pages open through the shell's help,
 * while each tour brings its own start.
 */
import { translate } from '../../core';
import type { SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { addCommand } from '../galleries/entries';

const tourSection = 'id-help-assistant';

/** The panel that leads to the pages of the help and to the guided tours. */
export function fillHelpGallery({ shell }: Workspace, panel: SideGallery): void {
  const { help, offers } = shell;
  panel.addgallery();
  addCommand(panel, {
    id: 'id-help-shortcuts',
    text: 'shortcuts',
    icon: 426,
    run: () => help.showShortcuts(),
  });
  // With no tours offered, the section and its title are left out, and the loop below adds
  // nothing.
  if (offers.tours.length) panel.addgallerysection(tourSection, translate('help_assistant'), true);
  for (const { id, title, icons, start } of offers.tours) {
    const [iconindex, iconhilightindex] = icons;
    const look = { id: `id-help-${id}`, text: translate(title), iconindex, iconhilightindex };
    panel.addEntry({ ...look, synchron: false, onClick: () => void start() }, tourSection);
  }
  addCommand(panel, {
    id: 'id-help-about',
    text: 'help_about',
    icon: 144,
    run: () => help.showAbout(),
  });
}

import type { Grix } from '../../component';
import { translate } from '../../core';
import type { SideGallery } from '../../widgets';

/** The panel that leads to the pages of the help. */
export function fillHelpGallery({ shell }: Grix, panel: SideGallery): void {
  panel.addgallery();
  const add = (id: string, text: string, icon: number, run: () => void) =>
    panel.addgalleryitem(id, translate(text), '', icon, icon + 1, -1, true, false, run);
  add('id-help-shortcuts', 'shortcuts', 426, () => shell.help.showShortcuts());
  add('id-help-about', 'help_about', 144, () => shell.help.showAbout());
}

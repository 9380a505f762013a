import { launchFileOrUrl } from '../../../core';
import type { Workspace } from '../../../workspace';
import { linkAddress } from '../../drawing/labels/linkButton';
import { loadAsRoot } from '../../loading/navigation';
import type { DiagramItem } from '../../model/diagramItem';

/** Opens the link of an item: another item, a document inside the application, a file or an address. */
export function openItemLink(grix: Workspace, item: DiagramItem): void {
  const address = linkAddress(item);
  const target = /^itemid:\/\/(.*)$/i.exec(address)?.[1];
  if (target !== undefined) {
    if (/^\d+$/.test(target)) {
      grix.shell.savedViews.applyForRoot(Number(target));
      void loadAsRoot(grix, Number(target));
    }
    return;
  }
  const isFile = /^file:\/\//i.test(address);
  const opensInside = address !== item.link;
  if (opensInside && !isFile) grix.editing.documents.openDocument(address);
  else launchFileOrUrl(address, isFile);
}

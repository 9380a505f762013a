import { loadAsRoot } from '../interaction/loadAsRoot';
import type { DiagramItem } from '../model/diagramItem';

/** Marks addresses that open inside the application. */
const insideMark = /§if$/;

/** The item's link without that mark. */
export const linkAddress = ({ link }: DiagramItem): string => link.replace(insideMark, '');

/** Opens the link of an item: another item, a document inside the application, a file or an address. */
export function openItemLink(item: DiagramItem): void {
  const { grix } = item.diagram;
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
  if (insideMark.test(item.link) && !isFile) grix.editing.openDocument(address);
  else grix.editing.launchFileOrUrl(address, isFile);
}

import { getFileTypeIcon } from '../../../core';
import { IconBtn } from '../../../widgets';
import type { DiagramItem } from '../../model/diagramItem';

/** The item's link without the mark of addresses that open inside the application. */
export const linkAddress = ({ link }: DiagramItem): string => link.replace(/§if$/, '');

/** Size of its icon at zoom 1. */
export const linkIconSize = (textSize: number): number => Math.trunc(0.14 * textSize);

/** The round button of an item's link, with the icon of the kind of file or address. */
export function linkButton(item: DiagramItem): IconBtn {
  const address = linkAddress(item);
  const { icon, color } = getFileTypeIcon(address);
  const element = document.createElement('div');
  element.dataset.pid = String(item.id);
  element.title = address;
  return new IconBtn(element, {
    iconindex: icon,
    iconhilightindex: icon + 1,
    iconhilightbackgroundcolor: color,
    link: address,
    onclick: () => item.diagram.view.onLink(item),
    onMouseDown: () => {},
  });
}

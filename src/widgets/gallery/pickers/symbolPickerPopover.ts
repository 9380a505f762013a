import type { SymbolValue } from '../../symbols';
import { IconPickerGalleryItem } from './iconPickerGalleryItem';

let host: HTMLElement | undefined;

/**
 * Opens the symbol picker at an element. `onChange` receives a copy of the selection after every choice.
 * @param parent what the picker is put into, for example the dialog of the anchor; else the page
 */
export function openSymbolPickerPopover(
  anchor: Element,
  selection: readonly SymbolValue[],
  onChange: (selection: SymbolValue[]) => void,
  parent: HTMLElement | null = null,
): void {
  host?.remove();
  host = document.createElement('div');
  host.className = 'tvl-sidegallery-modern';
  host.style.cssText = 'position: absolute; left: 0; top: 0; width: 0; height: 0; overflow: visible';
  (parent ?? document.body).append(host);
  const element = document.createElement('div');
  host.append(element);
  const picker = new IconPickerGalleryItem(element, {
    id: 'id-symbol-picker-popover',
    selectedicons: [...selection],
    anchor,
    oniconselected: (chosen) => onChange([...chosen]),
  });
  element.querySelector<HTMLElement>('.tvl-expandable-header')!.style.display = 'none';
  picker.setexpanded(true, 0);
}

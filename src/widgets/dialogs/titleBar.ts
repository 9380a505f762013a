import { translate } from '../../core';
import { iconSvg } from '../icons';
import { closeButton } from '../toolkit';

const icons = { loose: 214, fastened: 216 } as const;

/** The bar by which a tabbed dialog is moved, with its close button and, when `onPin` is given, a pin. */
export function createTitleBar(
  title: string,
  onClose: () => void,
  onPin?: (pinned: boolean) => void,
): HTMLElement {
  const bar = document.createElement('div');
  bar.className = 'tvl-tabbed-dialog-header ui-dialog-titlebar';
  const text = document.createElement('span');
  text.className = 'ui-dialog-title';
  text.innerHTML = title;
  bar.append(text);
  if (onPin) bar.append(createPin(onPin));
  bar.append(closeButton(onClose));
  return bar;
}

function createPin(onPin: (pinned: boolean) => void): HTMLElement {
  const pin = document.createElement('button');
  pin.type = 'button';
  pin.className = 'tvl-tabbed-dialog-pin ui-dialog-titlebar-close';
  pin.title = pin.ariaLabel = translate('pin');
  pin.ariaPressed = 'false';
  const icon = document.createElement('span');
  icon.className = 'tvl-dialog-titlebar-icon';
  icon.innerHTML = iconSvg(icons.loose);
  pin.append(icon);
  // The focus stays in the text, which one goes on to write.
  pin.addEventListener('mousedown', (event) => event.preventDefault());
  pin.addEventListener('click', () => {
    const pinned = pin.classList.toggle('ui-state-active');
    pin.ariaPressed = String(pinned);
    icon.innerHTML = iconSvg(pinned ? icons.fastened : icons.loose);
    onPin(pinned);
  });
  return pin;
}

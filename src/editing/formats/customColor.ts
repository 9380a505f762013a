import { hexToRgb, listen, type Rgb, rgbComponentsToHex, translate } from '../../core';
import { commitPending, discardPending } from './formatPopup';

/** There the system's colour picker reports every step as a change; the choice ends when the field is left. */
const isAppleTouchDevice = (): boolean =>
  /iPad|iPhone|iPod/.test(navigator.userAgent) ||
  (navigator.platform === 'MacIntel' && navigator.maxTouchPoints > 1);

/** The button that opens the system's colour picker. `choose` gets the colour when the choice has ended. */
export function createCustomColor(
  className: string,
  current: () => Rgb | undefined,
  choose: (color: Rgb) => void,
): HTMLElement {
  const button = document.createElement('label');
  button.className = `tvl-ctx-button tvl-ctx-button-custom ${className}`;
  const input = document.createElement('input');
  input.type = 'color';
  input.className = 'tvl-ctx-color-input';
  const spot = document.createElement('span');
  spot.className = 'tvl-ctx-pending-color';
  spot.hidden = true;
  button.append(input, spot, translate('custom_color_btn'));

  let pending: string | undefined;
  let before = input.value;
  const setPending = (color: string | undefined) => {
    pending = color;
    spot.hidden = color === undefined;
    spot.style.backgroundColor = color ?? '';
  };
  const commit = () => {
    const color = hexToRgb(pending ?? '');
    setPending(undefined);
    input.blur();
    if (color) choose(color);
  };
  const onApple = isAppleTouchDevice();

  listen(input, 'pointerdown', () => {
    setPending(undefined);
    const color = current();
    if (color) input.value = rgbComponentsToHex(...color);
    before = input.value;
  });
  listen(input, 'input', () => setPending(input.value));
  listen(input, 'change', () => {
    setPending(input.value);
    if (!onApple) commit();
  });
  listen(input, 'blur', () => {
    if (onApple && pending !== undefined) commit();
    else setPending(undefined);
  });
  listen(input, commitPending, () => {
    if (onApple && pending !== undefined) commit();
  });
  listen(input, discardPending, () => {
    if (pending !== undefined) input.value = before;
    setPending(undefined);
  });
  // Its keys are its own, not those of the diagram.
  listen(input, 'keydown', (event) => event.stopPropagation());
  return button;
}

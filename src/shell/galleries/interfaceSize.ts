/*
 * Lets the user try out a scale for the interface, previewed through the zoom of the page body.
 * The wanted scale lives only in the closure of one call until OK sends it to the native host;
 * `core.interfaceScale` follows in the callback of that message. Closing the dialog removes the
 * preview.
 */
import { formatPercent, isAndroidHost, makeElement, sendNativeAction, translate } from '../../core';
import { Dialog } from '../../widgets';
import type { Workspace } from '../../workspace';
import './interfaceSize.css';

const smallest = 0.3;
const largest = 3;
const step = 0.05;

/** The dialog in which beside a native host the size of all controls is chosen. The page shows it at once. */
export function showSettingsDialog({ core, shell }: Workspace): void {
  shell.galleries.closeUnpinned();
  const present = core.interfaceScale;
  let scale = present;
  const form = document.createElement('form');
  const percent = document.createElement('span');
  percent.className = 'tvl-user-interface-size';
  const line = document.createElement('p');
  line.append(translate('ui_size'), ' ', percent);
  form.append(line);

  const show = (wanted: number) => {
    // Rounding to hundredths keeps repeated steps from piling up floating-point remainders. The
    // limits apply afterwards: 0.32 less one step is 0.27, which becomes 0.3.
    scale = Math.min(largest, Math.max(smallest, Math.round(wanted * 100) / 100));
    percent.textContent = formatPercent(scale);
    // The page already stands at `present`, so only the ratio is applied: going from 1.25 to 1.5
    // needs a zoom of 1.2.
    document.body.style.setProperty('zoom', String(scale / present));
  };
  for (const [id, text, change] of [
    ['tvl-decrease-user-interface', 'decrease_ui', () => scale - step],
    ['tvl-increase-user-interface', 'increase_ui', () => scale + step],
    ['tvl-reset-user-interface', 'reset_ui', () => 1],
  ] as const) {
    const button = makeElement(`ui-button ${id}`, translate(text), 'button');
    button.type = 'button';
    button.addEventListener('click', () => show(change()));
    form.append(button);
  }
  show(present);

  const keep = () => {
    sendNativeAction({ action: 'setuserinterfacescalefact', scalefact: scale }, () => {
      core.interfaceScale = scale;
      window.scaleView?.();
      if (isAndroidHost()) location.reload();
    });
  };
  new Dialog({
    id: 'tvl-settings-dialog',
    title: translate('settings'),
    content: form,
    width: 500,
    place: 'top left',
    buttons: [{ text: translate('ok'), click: keep }, { text: translate('cancel') }],
    onclose: () => document.body.style.removeProperty('zoom'),
  });
}

declare global {
  interface Window {
    /** Set by hosts that scale the page themselves. */
    scaleView?: () => void;
  }
}

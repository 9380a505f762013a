import { getSetting } from '../../core';

/** Shows the interface light or dark, as the user set it for this device. */
export function applyInterfaceScheme(): void {
  const dark = getSetting('userinterfacescheme') === 'd';
  for (const root of [document.documentElement, document.body]) {
    root.classList.toggle('tvl-ui-darkmode', dark);
  }
}

import { showNotice, translate } from '../../core';

/**
 * Offers who may have left a dialog by mistake to go on with what was written there. What belongs to a guided tour goes
 * with it.
 */
export function offerToContinue(reopen: () => void): void {
  if (document.querySelector('.tvl-assistant-overlay')) return;
  showNotice(translate('changes_not_saved'), { text: translate('continue_editing'), click: reopen });
}

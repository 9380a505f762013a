import { showNotice, translate } from '../../core';

let withdraw = () => {};

/**
 * Offers who may have left a dialog by mistake to go on with what was written there. What belongs to a guided tour goes
 * with it.
 */
export function offerToContinue(reopen: () => void): void {
  if (document.querySelector('.tvl-assistant-overlay')) return;
  const click = () => {
    reopen();
    // What has made room for it is still to be saved.
    withdraw = () => {};
  };
  withdraw = showNotice(translate('changes_not_saved'), { text: translate('continue_editing'), click });
}

/** Whoever saves another dialog misses nothing, and would take the sentence for that one. */
export const withdrawOffer = (): void => withdraw();

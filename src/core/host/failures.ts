import type { ChangingActionName } from '../../../protocol';
import { isMissingPart, tellMissingPart } from '../page/missingParts';
import { isNoticeShown, showNotice } from '../page/notice';
import { translate } from '../text/translate';
import { HostError } from './hostError';

/** Whether the timeline has to ask again afterwards. */
export const modifiesData = (action = ''): boolean =>
  action === 'undoredo' || action === 'sortrelations' || /^(?:new|update|delete|import|upload)/.test(action);

type ModifyingName = `${'new' | 'update' | 'delete' | 'import'}${string}` | 'undoredo' | 'sortrelations';
const otherChanges: Record<Exclude<ChangingActionName, ModifyingName>, true> = {
  attachrecord: true,
  combineundoactionsupto: true,
  setdiagramproperty: true,
  setlearnprogress: true,
};

/** Whether anything that is stored may change. */
export const isChangingAction = (action: string): boolean =>
  modifiesData(action) || Object.hasOwn(otherChanges, action);

/** Whether something that the user entered is lost with the request. */
const storesSomething = (action = ''): boolean =>
  (modifiesData(action) && action !== 'undoredo') ||
  // The next undo position is asked for before several changes.
  /^(?:set(?!userdatabaseid)|attachrecord|copy|getnextundopos|shrink|save)/.test(action);

/** Says why an action failed, as the user is told. */
export function explainFailure(action: string | undefined, { kind, status }: HostError): string {
  if (kind === 'full') return translate('storage_full');
  if (kind === 'unreachable')
    return translate(storesSomething(action) ? 'change_not_answered' : 'host_not_answering');
  if (status === 413) return translate('too_large');
  if (status === 423) return translate('write_protected');
  if (storesSomething(action)) return translate(status === 404 ? 'no_longer_there' : 'change_not_saved');
  return translate(status === 404 ? 'knowledge_base_gone' : 'request_failed');
}

/** What the user was told last: no longer true once the same action succeeds. */
let told = { action: '', text: '', takeBack: () => {} };

/** Tells the user that an action failed; also for callers who find the refusal in the reply. */
export function tellFailure(action = '', error = new HostError('refused', 'The host did not do it.')): void {
  // That a change was not saved matters more than a list that doesn't come, either.
  if (storesSomething(told.action) && !storesSomething(action) && isNoticeShown(told.text)) return;
  const text = explainFailure(action, error);
  told = { action, text, takeBack: showNotice(text) };
}

/** The action has succeeded: that it failed before is no longer true. */
export function takeBackFailure(action: string | undefined): void {
  if (action === told.action) told.takeBack();
}

/** The page shows what is stored: the knowledge base is there, and nobody has to guess whether a change was saved. */
export function takeBackGuess(): void {
  const guesses = [translate('change_not_answered'), translate('knowledge_base_gone')];
  if (guesses.includes(told.text)) told.takeBack();
}

/** Tells a failure that was left to whoever has a screen, once; also that a part of the page could not be loaded. */
export function tellUntold(error: unknown): void {
  tellMissingPart(error);
  if (!(error instanceof HostError) || error.untold === undefined) return;
  const action = error.untold;
  error.untold = undefined;
  tellFailure(action, error);
}

/** Says why something did not work where that is known, because the host or a part of the page is missing; else the text. */
export function tellReason(error: unknown, otherwise: string): void {
  if (error instanceof HostError || isMissingPart(error)) tellUntold(error);
  else showNotice(otherwise);
}

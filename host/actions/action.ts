import type { ActionName, Actions } from '../../protocol';
import type { Fields } from '../fields';
import { changeStep } from '../store/history';
import type { Store } from '../store/store';

/** Carries out one action on an open knowledge base. */
export type Action<Name extends ActionName> = (store: Store, fields: Fields) => Actions[Name]['reply'];

/** An action that makes one undo step under the label and view that the request carries. */
export function changing<Reply>(
  work: (store: Store, fields: Fields) => Reply,
  options: { always?: boolean } = {},
): (store: Store, fields: Fields) => Reply {
  return (store, fields) => changeStep(store, stepOf(fields), () => work(store, fields), options);
}

export function stepOf(fields: Fields) {
  return { label: fields.text('undotext') ?? '', before: fields.text('undoproperties') ?? '' };
}

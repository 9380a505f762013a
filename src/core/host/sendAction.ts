import type {
  ActionName,
  ActionReply,
  Actions,
  ChangingActionName,
  NativeRequest,
  OutdatedReply,
} from '../../../protocol';
import { pause } from '../page/pause';
import { continueWaits, endWaits, openWaits } from '../page/waitScreen';
import { isChangingAction, modifiesData, takeBackFailure, tellFailure } from './failures';
import { HostError } from './hostError';
import { exchange, type HostRequest } from './transports';

type TypedRequest<Name extends ActionName> = { action: Name } & Actions[Name]['request'];

/** Set by every request that changes the knowledge base; the timeline clears it when it asks again. */
export let dataModified = false;
export function clearDataModified(): void {
  dataModified = false;
}

/** Grows when another knowledge base is opened: answers about the one left are no longer wanted. */
let visit = 0;
export function leaveKnowledgeBase(): void {
  visit++;
}
export const knowledgeBasesLeft = (): number => visit;

/** Whether the page needs an answer: null, the empty reply of some hosts, is none. */
const asksSomething = (action = ''): boolean => /^(?:map$|get(?!remotefile)|list|search)/.test(action);

/** Whether the host has done nothing because the ground of the request has changed. */
const isOutdated = ({ ground }: HostRequest, reply: unknown): boolean =>
  ground !== undefined && (reply as Partial<OutdatedReply> | null)?.g !== undefined;

/** Return true when the user was told already. */
export type FailureCallback = (error: HostError) => unknown;

/** Leaves the failure to whoever has a screen: `withWaitScreen` tells it, and so does a page where nobody caught it. */
export const leaveToCaller: FailureCallback = () => 'untold';

/**
 * Asks the host and hands its answer to the callback, on some hosts before this returns. When it fails the user
 * reads why, unless the failure callback returns true. Without such a callback the wait screens that were opened
 * for this request end by themselves.
 */
export function sendAction<Name extends Exclude<ActionName, ChangingActionName>>(
  request: TypedRequest<Name>,
  reply?: (reply: ActionReply<Name>) => void,
  failure?: FailureCallback,
): void {
  send(request, reply as ((value: unknown) => void) | undefined, failure);
}

/**
 * The same to wait for, for what changes nothing in the open knowledge base. A failure that nobody catches ends the steps
 * silently: the user was told.
 * @param unwanted ends the request, as a failure, when nobody waits for its answer any more
 */
export const requestAction = <Name extends Exclude<ActionName, ChangingActionName>>(
  request: TypedRequest<Name>,
  failure?: FailureCallback,
  unwanted?: AbortSignal,
): Promise<ActionReply<Name>> => requestChange(request, failure, unwanted);

const openChanges = new Set<Promise<unknown>>();

/** Resolves when the host has answered all changes, those that followed from its answers among them. */
export async function untilChangesAnswered(): Promise<void> {
  while (openChanges.size) {
    await Promise.allSettled(openChanges);
    await pause();
  }
}

/** The same for every action. Changes go through `knowledge`, which stands on it; only a tour whose knowledge base was left sends its own. */
export function requestChange<Name extends ActionName>(
  request: TypedRequest<Name>,
  failure?: FailureCallback,
  unwanted?: AbortSignal,
): Promise<ActionReply<Name>> {
  const answer = makeRequest(request, failure, unwanted);
  if (isChangingAction(request.action)) {
    openChanges.add(answer);
    const forget = () => void openChanges.delete(answer);
    answer.then(forget, forget);
  }
  return answer;
}

function makeRequest<Name extends ActionName>(
  request: TypedRequest<Name>,
  failure?: FailureCallback,
  unwanted?: AbortSignal,
): Promise<ActionReply<Name>> {
  return new Promise((resolve, reject) => {
    const fail = (error: HostError) => {
      reject(error);
      return failure?.(error);
    };
    // Native hosts go on to the end.
    unwanted?.addEventListener('abort', () => reject(new HostError('left', 'Nobody waits any more.')));
    send(request, resolve as (value: unknown) => void, fail, reject, unwanted);
  });
}

/** Commands and notices of native hosts, which have no typed reply. */
export const sendNativeAction = (request: NativeRequest, reply?: (value: unknown) => void): void =>
  send(request, reply);

function send(
  fields: { action?: string },
  reply?: (value: unknown) => void,
  failure?: FailureCallback,
  giveUp?: (error: HostError) => void,
  unwanted?: AbortSignal,
): void {
  const request = fields as HostRequest;
  if (modifiesData(request.action)) dataModified = true;
  const ownVisit = visit;
  const waits = openWaits();

  const next = (step: () => void) => {
    if ('database' in request && ownVisit !== visit) {
      endWaits(waits);
      giveUp?.(new HostError('left', 'Another knowledge base was opened.'));
      return;
    }
    try {
      continueWaits(waits, step);
    } catch (error) {
      endWaits(waits);
      throw error;
    }
  };

  const fail = (error: HostError) =>
    next(() => {
      if (!failure) {
        endWaits(waits);
        giveUp?.(error);
      }
      const answer = failure?.(error);
      if (answer === 'untold') error.untold = request.action;
      else if (answer !== true) tellFailure(request.action, error);
    });

  exchange(
    request,
    (value) => {
      if (value === null && asksSomething(request.action)) {
        fail(new HostError('refused', `An empty reply to "${request.action}".`));
        return;
      }
      if (isOutdated(request, value)) {
        next(() => giveUp?.(new HostError('outdated', 'Something else was stored in between.')));
        return;
      }
      const { e, sq = {} } = (value ?? {}) as { e?: unknown; sq?: unknown };
      if (e === 'storage_full') {
        fail(Object.assign(new HostError('full', 'The storage is full.'), { quota: sq }));
        return;
      }
      takeBackFailure(request.action);
      next(() => reply?.(value));
    },
    fail,
    unwanted,
  );
}

/** A search as one types: the answer comes with the text that was searched. Without one, `n` is not 0. */
export function sendSearchAction<Name extends 'search' | 'searchtemplate' | 'searchdata'>(
  request: TypedRequest<Name> & { search?: string },
  callback: (reply: ActionReply<Name>, search: string) => void,
): void {
  const search = request.search ?? '';
  const answer = (reply: unknown) => callback(reply as ActionReply<Name>, search);
  send(request, answer, undefined, () => answer({ n: -1, h: [] }));
}

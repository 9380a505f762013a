import type { ErrorReply } from '../../../protocol';
import { newGuid } from '../data/lists';
import { cleanReply, mayHoldMarkup, sanitizeHtmlFields, sanitizeJsonResponse } from '../html/replyCleaner';
import { pause } from '../page/pause';
import { base64ToUtf8 } from '../text/text';
import { changeUnanswered, sendOnce } from './changeMarks';
import { HostError } from './hostError';
import { isLongReply, parseLongReply } from './longReply';
import { desktopInterface, isDesktopHost, nativeHost } from './nativeHost';
import { toForm } from './requestForm';

export interface HostRequest {
  action?: string;
  [field: string]: unknown;
}

const timeLimit = 60_000;

/** Where the web host of a component answers, and the knowledge base that the component has open there. */
export interface WebHost {
  readonly address: string;
  database: string;
}

/** Each component of the page has its own; the newest comes first. */
const webHosts: WebHost[] = [];

/** `baseurl` is the host's address without its last part, `scriptextension` the ending of that part. */
export function addWebHost(baseurl: string, scriptextension: string, database: string): WebHost {
  const host = { address: `${baseurl}processaction${scriptextension}`, database };
  webHosts.unshift(host);
  return host;
}

/** Where requests about a knowledge base go; without one to the host that was added last. */
export function webAddress(database?: unknown): string {
  const host = webHosts.find((each) => each.database === String(database)) ?? webHosts[0];
  return host?.address ?? 'processaction.php';
}

const asText = (request: HostRequest): string => JSON.stringify(request);

/** What native hosts are told, or do for the page: some have nothing to answer to that but an empty text. */
const isNotice = (action = ''): boolean =>
  /^(?:on|launch|load|select|send|shellexecute|fullscreen|seteditmode|setuserinterface|diagramready)/.test(
    action,
  );

function parse(text: string, { action }: HostRequest): unknown {
  if (!text && isNotice(action)) return null;
  try {
    return JSON.parse(text);
  } catch {
    throw new HostError('refused', `No readable reply to "${action}".`);
  }
}

type TextCallback = (text: string | null) => void;
type Failed = (error: unknown) => void;

/** Asks or tells the Windows application around the page, which answers at once; "" where there is none. */
export function callDesktop(request: HostRequest): unknown {
  if (!isDesktopHost()) return '';
  const text = desktopInterface()!.AjaxForCPP!(asText(request));
  return cleanReply(parse(text, request), request.action);
}

/** The other native hosts: the callback gets the cleaned text of the reply. */
function ajaxForStore(request: HostRequest, callback: TextCallback, failed: Failed = () => {}): void {
  const ask = async () => window.TavrelControler!.Controler.ActionControler.processAction(asText(request));
  ask().then((text) => callback(sanitizeJsonResponse(text, request.action)), failed);
}

function ajaxForAndroid(request: HostRequest, callback: TextCallback, failed: Failed = () => {}): void {
  setTimeout(() => {
    let text: string;
    try {
      text = window.JSInterface!.processAction(asText(request));
    } catch (error) {
      failed(error);
      return;
    }
    callback(sanitizeJsonResponse(text, request.action));
  }, 1);
}

const appleCallbacks = new Map<string, TextCallback>();

export function ajaxForApple(request: HostRequest, callback: TextCallback): void {
  const callbackID = newGuid();
  appleCallbacks.set(callbackID, (text) => callback(text && sanitizeJsonResponse(text, request.action)));
  window.webkit?.messageHandlers?.processAction?.postMessage(asText({ ...request, callbackID }));
}

/** The Apple host answers with the id of the request and the reply as base64 of its UTF-8 bytes. */
export function ajaxCallbackForApple(callbackID: string, base64?: string | null): void {
  const callback = appleCallbacks.get(callbackID);
  appleCallbacks.delete(callbackID);
  callback?.(base64 ? base64ToUtf8(base64) : null);
}

interface WebReply {
  /** Status of a refusal. */
  refusal?: number | undefined;
  /** The value of a long reply, which is parsed and cleaned in pieces. */
  long?: unknown;
  text: string;
}

/** Why the host refuses, in its own words. */
function readRefusal(text: string, status: number): string {
  try {
    return (JSON.parse(text) as Partial<ErrorReply>).error ?? `Status ${status}.`;
  } catch {
    return `Status ${status}.`;
  }
}

async function fetchReply(
  address: string,
  body: URLSearchParams | Blob,
  action?: string,
  unwanted?: AbortSignal,
): Promise<WebReply> {
  const tooLong = AbortSignal.timeout(timeLimit);
  const signal = unwanted ? AbortSignal.any([unwanted, tooLong]) : tooLong;
  const response = await fetch(address, { method: 'POST', body, signal });
  if (!response.ok || !isLongReply(response)) {
    return { refusal: response.ok ? undefined : response.status, text: await response.text() };
  }
  const content = await response.blob();
  const long = await parseLongReply(content, (part) => sanitizeHtmlFields(part, action)).catch(() => null);
  return { long, text: long ? '' : await content.text() };
}

/** Changes that make something new would make it twice. All others come to the same when they are done again. */
const makesSomething = ({ action = '', ground, once }: HostRequest): boolean =>
  // What builds on a ground is made anew after another look at it.
  ground === undefined && once === undefined && /^(?:new|import|attach)/.test(action);

/** Resolves when the host has turned to another knowledge base, or has not. */
let turning: Promise<unknown> | undefined;

/** Until it has answered, nobody knows which knowledge base a request would reach. */
async function turnHost(request: HostRequest): Promise<unknown> {
  const answer = post(request);
  turning = answer;
  try {
    return await answer;
  } finally {
    if (turning === answer) turning = undefined;
  }
}

async function untilTurned(database: unknown): Promise<void> {
  while (turning) {
    await turning.catch(() => {});
    // Whoever wanted it tells the page first.
    await pause();
  }
  if (!webHosts.some((host) => host.database === String(database)))
    throw new HostError('left', 'Another knowledge base was opened.');
}

async function askWeb(request: HostRequest, unwanted?: AbortSignal): Promise<unknown> {
  if (/^(?:setuserdatabaseid|deletedatabase)$/.test(request.action ?? '')) return turnHost(request);
  if (turning && 'database' in request) await untilTurned(request.database);
  if (!('undoproperties' in request)) return post(request, unwanted);
  const send = (once: unknown) => post({ ...request, once }, unwanted);
  try {
    if (!makesSomething(request)) return await send(request.once ?? newGuid());
    // The view may be another one by the next time.
    return await sendOnce(() => JSON.stringify({ ...request, undoproperties: '' }), send);
  } catch (error) {
    if ((error as HostError).kind === 'unreachable') changeUnanswered.announce(request.database);
    throw error;
  }
}

async function post(request: HostRequest, unwanted?: AbortSignal): Promise<unknown> {
  const { action } = request;
  const address = webAddress(request.database);
  const form = toForm(request);
  const ask = async () => fetchReply(address, form instanceof Promise ? await form : form, action, unwanted);
  const askAgain = (error: Error) => {
    // A change may be done although its answer got lost: the host knows it again.
    if (request.once && error.name !== 'TimeoutError') return ask();
    throw error;
  };
  const unreachable = (error: unknown) => {
    throw new HostError('unreachable', String(error));
  };
  const { refusal, long, text } = await ask().catch(askAgain).catch(unreachable);
  if (refusal) throw new HostError(refusal === 507 ? 'full' : 'refused', readRefusal(text, refusal), refusal);
  if (long) return long;
  const reply = parse(text, request);
  return mayHoldMarkup(text) ? cleanReply(reply, action) : reply;
}

/**
 * Sends a request to the host that is present. Some answer before this returns, so the outcome goes to
 * callbacks; exactly one of them is called. On the web `unwanted` ends it as a failure.
 */
export function exchange(
  request: HostRequest,
  reply: (value: unknown) => void,
  failure: (error: HostError) => void,
  unwanted?: AbortSignal,
): void {
  const take = (getValue: () => unknown) => {
    let value: unknown;
    try {
      value = getValue();
    } catch (error) {
      failure(error instanceof HostError ? error : new HostError('unreachable', String(error)));
      return;
    }
    reply(value);
  };
  const takeText: TextCallback = (text) => take(() => (text === null ? null : parse(text, request)));
  const failed: Failed = (error) => failure(new HostError('unreachable', String(error)));

  switch (nativeHost()) {
    case 'desktop':
      take(() => callDesktop(request));
      break;
    case 'store':
      ajaxForStore(request, takeText, failed);
      break;
    case 'android':
      ajaxForAndroid(request, takeText, failed);
      break;
    case 'apple':
      ajaxForApple(request, takeText);
      break;
    default:
      askWeb(request, unwanted).then(reply, failure);
  }
}

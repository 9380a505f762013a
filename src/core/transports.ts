import { newGuid } from './lists';
import { desktopInterface, isDesktopHost, nativeHost } from './nativeHost';
import { cleanReply, sanitizeJsonResponse } from './replyCleaner';
import { base64ToUtf8 } from './text';

export interface HostRequest {
  action?: string;
  [field: string]: unknown;
}

/** Why a request brought no answer. */
export type FailureKind = 'unreachable' | 'refused' | 'full' | 'left';

export class HostError extends Error {
  override readonly name = 'HostError';
  readonly kind: FailureKind;
  /** Status of a web reply. */
  readonly status: number | undefined;

  constructor(kind: FailureKind, message: string, status?: number) {
    super(message);
    this.kind = kind;
    this.status = status;
  }
}

const timeLimit = 60_000;
let address = 'processaction.php';

/** Where the web host answers: an address without its last part, and the ending of that part. */
export function setWebHost(baseurl: string, scriptextension: string): void {
  address = `${baseurl}processaction${scriptextension}`;
}

export const webAddress = (): string => address;

export const filterHostReply = sanitizeJsonResponse;

const asText = (request: HostRequest): string => JSON.stringify(request);

/** Windows desktop: the reply is there when the call returns; "" without that host. */
export function ajaxForCPP(request: HostRequest): unknown {
  if (!isDesktopHost()) return '';
  return read(desktopInterface()!.AjaxForCPP!(asText(request)), request);
}

/** Windows store: the callback gets the cleaned text of the reply. */
export function ajaxForStore(request: HostRequest, callback: (text: string) => void): void {
  storeReply(request).then(
    (text) => callback(filterHostReply(text, request.action)),
    () => {},
  );
}

const storeReply = async (request: HostRequest): Promise<string> =>
  window.TavrelControler!.Controler.ActionControler.processAction(asText(request));

export function ajaxForAndroid(request: HostRequest, callback: (text: string) => void): void {
  setTimeout(() => {
    callback(filterHostReply(window.JSInterface!.processAction(asText(request)), request.action));
  }, 1);
}

type AppleCallback = (text: string | null) => void;
const appleCallbacks = new Map<string, AppleCallback>();

export function ajaxForApple(request: HostRequest, callback: AppleCallback): void {
  postToApple(request, (text) => callback(text === null ? null : filterHostReply(text, request.action)));
}

function postToApple(request: HostRequest, callback: AppleCallback): void {
  const callbackID = newGuid();
  appleCallbacks.set(callbackID, callback);
  window.webkit?.messageHandlers?.processAction?.postMessage(asText({ ...request, callbackID }));
}

/** The Apple host answers with the id of the request and the reply as base64 of its UTF-8 bytes. */
export function ajaxCallbackForApple(callbackID: string, base64?: string | null): void {
  const callback = appleCallbacks.get(callbackID);
  appleCallbacks.delete(callbackID);
  callback?.(base64 ? base64ToUtf8(base64) : null);
}

function read(text: string, request: HostRequest): unknown {
  let reply: unknown;
  try {
    reply = JSON.parse(text);
  } catch {
    throw new HostError('refused', `No readable reply to "${request.action}".`);
  }
  return cleanReply(reply, request.action);
}

/** One field per key; a list gives one field "key[]" per element. */
function toForm(request: HostRequest): URLSearchParams {
  const form = new URLSearchParams();
  for (const [key, value] of Object.entries(request)) {
    if (Array.isArray(value)) for (const element of value) form.append(`${key}[]`, String(element));
    else if (value !== undefined && value !== null) form.append(key, String(value));
  }
  return form;
}

async function askWeb(request: HostRequest): Promise<unknown> {
  let status: number | undefined;
  let text: string;
  try {
    const response = await fetch(address, {
      method: 'POST',
      body: toForm(request),
      signal: AbortSignal.timeout(timeLimit),
    });
    if (!response.ok) status = response.status;
    text = await response.text();
  } catch (error) {
    throw new HostError('unreachable', String(error));
  }
  if (status) throw new HostError(status === 507 ? 'full' : 'refused', `Status ${status}.`, status);
  return read(text, request);
}

/**
 * Sends a request to the host that is present. Some answer before this returns, so the outcome goes to
 * callbacks; exactly one of them is called.
 */
export function exchange(
  request: HostRequest,
  reply: (value: unknown) => void,
  failure: (error: HostError) => void,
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
  const takeText = (text: string) => take(() => read(text, request));
  const takeError = (error: unknown) => failure(new HostError('unreachable', String(error)));

  switch (nativeHost()) {
    case 'desktop':
      take(() => ajaxForCPP(request));
      break;
    case 'store':
      storeReply(request).then(takeText, takeError);
      break;
    case 'android':
      setTimeout(() => take(() => read(window.JSInterface!.processAction(asText(request)), request)), 1);
      break;
    case 'apple':
      postToApple(request, (text) => take(() => (text === null ? null : read(text, request))));
      break;
    default:
      askWeb(request).then(reply, failure);
  }
}

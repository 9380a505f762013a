import { requestAction } from './sendAction';

/** The browser has few connections to the host, and changes need them, too: in this tab and in others. */
const atOnce = 4;
let running = 0;
/** What somebody waits for comes before what the page loads by itself. */
const urgent: (() => void)[] = [];
const others: (() => void)[] = [];

interface RemoteRequest {
  /** As a data address, in place of text. */
  asBytes?: boolean;
  inBackground?: boolean;
  signal?: AbortSignal;
}

/**
 * Fetches a web address through the host; null when it can't be had. Rejects with status 504 when nothing at all
 * came from there.
 */
export async function fetchRemoteFile(
  url: string,
  { asBytes = false, inBackground = false, signal }: RemoteRequest,
): Promise<string | null> {
  if (running < atOnce) running++;
  else await new Promise<void>((begin) => (inBackground ? others : urgent).push(begin));
  try {
    signal?.throwIfAborted();
    const request = { action: 'getremotefile', url, isbinary: asBytes ? 1 : 0 } as const;
    const reply = await requestAction(request, () => true, signal);
    return typeof reply === 'string' ? reply : null;
  } finally {
    const begin = urgent.shift() ?? others.shift();
    if (begin) begin();
    else running--;
  }
}

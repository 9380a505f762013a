import type { ReplyMessage } from './longReplyWorker';

/** Replies of so many bytes are read beside the page. */
const long = 2 ** 20;

export const isLongReply = ({ headers }: Response): boolean => Number(headers.get('content-length')) > long;

/**
 * Reads a record in JSON, however long its lists are, without keeping the page from living on. Every part is cleaned
 * by itself. Rejects when the text is no such record, or the browser starts no worker.
 */
export function parseLongReply(text: Blob, clean: (part: object) => unknown): Promise<unknown> {
  const worker = new Worker(new URL('./longReplyWorker.ts', import.meta.url), { type: 'module' });
  const reply: Record<string, unknown> = {};
  return new Promise((resolve, reject) => {
    worker.onerror = () => reject(new Error('The worker did not start.'));
    worker.onmessage = ({ data }: MessageEvent<ReplyMessage>) => {
      if (!data) {
        resolve(reply);
      } else if ('error' in data) {
        reject(new Error(data.error));
      } else {
        const { key, json, isPiece } = data;
        const part = { [key]: JSON.parse(json) };
        clean(part);
        const list = reply[key];
        if (isPiece && Array.isArray(list)) for (const element of part[key]) list.push(element);
        else reply[key] = part[key];
      }
    };
    worker.postMessage(text);
  }).finally(() => worker.terminate());
}

/** So many elements of a list go to the page at a time. */
const pieceLength = 2000;

/** A part of the reply as JSON: a value, or some elements of a list that follow those before. */
interface ReplyPart {
  key: string;
  json: string;
  isPiece: boolean;
}

/** Parts of a reply, then undefined; or what is wrong with it. */
export type ReplyMessage = ReplyPart | { error: string } | undefined;

const send = (message: ReplyMessage) => postMessage(message);

addEventListener('message', async ({ data }: MessageEvent<Blob>) => {
  try {
    const reply: Record<string, unknown> = JSON.parse(await data.text());
    if (typeof reply !== 'object' || Array.isArray(reply)) throw new TypeError('No record.');
    for (const [key, value] of Object.entries(reply)) {
      if (!Array.isArray(value)) {
        send({ key, json: JSON.stringify(value), isPiece: false });
        continue;
      }
      for (let start = 0; start < value.length || start === 0; start += pieceLength) {
        send({ key, json: JSON.stringify(value.slice(start, start + pieceLength)), isPiece: true });
      }
    }
    send(undefined);
  } catch (error) {
    send({ error: String(error) });
  }
});

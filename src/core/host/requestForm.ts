import { inPieces } from '../page/inPieces';

/** So many characters of a form are written at a time. */
const piece = 2 ** 16;
/** For each part of a file the page waits a moment: so many pieces become one. */
const together = 32;
/** Forms from this length on hold up the page when the browser writes them. */
const long = 2 ** 18;

/** One field per key; a list gives one field "key[]" per element. */
function listFields(request: object): [name: string, value: string][] {
  return Object.entries(request).flatMap(([key, value]) => {
    if (Array.isArray(value)) return value.map((element): [string, string] => [`${key}[]`, String(element)]);
    return value === undefined || value === null ? [] : [[key, String(value)]];
  });
}

const encode = (text: string): string => new URLSearchParams([['', text]]).toString().slice(1);

/** A request as web hosts take it. */
export function toForm(request: object): URLSearchParams | Promise<Blob> {
  const fields = listFields(request);
  const length = fields.reduce((sum, [, value]) => sum + value.length, 0);
  return length < long ? new URLSearchParams(fields) : writeForm(fields);
}

async function writeForm(fields: [name: string, value: string][]): Promise<Blob> {
  const form: Blob[] = [];
  let texts: string[] = [];
  const write = (text: string) => {
    texts.push(text);
    if (texts.length < together) return;
    form.push(new Blob(texts));
    texts = [];
  };
  for (const [index, [name, value]] of fields.entries()) {
    write(`${index ? '&' : ''}${encode(name)}=`);
    // No piece ends within a character.
    await inPieces(value.matchAll(new RegExp(`.{1,${piece}}`, 'gsu')), ([text]) => write(encode(text)));
  }
  return new Blob([...form, ...texts], { type: 'application/x-www-form-urlencoded;charset=UTF-8' });
}

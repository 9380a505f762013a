import { inPieces } from './inPieces';

/** So many characters of a form are written at a time. */
const piece = 2 ** 16;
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
  const form: (Blob | string)[] = [];
  for (const [name, value] of fields) {
    form.push(`${form.length ? '&' : ''}${encode(name)}=`);
    // No piece ends within a character.
    await inPieces(value.matchAll(new RegExp(`.{1,${piece}}`, 'gsu')), ([text]) => {
      form.push(new Blob([encode(text)]));
    });
  }
  return new Blob(form, { type: 'application/x-www-form-urlencoded;charset=UTF-8' });
}

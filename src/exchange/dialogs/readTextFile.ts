/** What the text says itself of its encoding, in the way of XML. */
const declared = /^\s*<\?xml[^>]*\sencoding=["']([\w-]+)["']/i;

/** What a web page says of its encoding. Who saves a page anew as UTF-8 often leaves what stood there. */
const declaredInPage = /<meta[^>]+charset\s*=\s*["']?\s*(?!utf)([\w-]+)/i;

function encodingOf(bytes: Uint8Array): string {
  const [a, b, c, d] = bytes;
  if (a === 0xff && b === 0xfe) return 'utf-16le';
  if (a === 0xfe && b === 0xff) return 'utf-16be';
  // Without a mark plain letters in two bytes give themselves away by their zeros.
  if (b === 0 && d === 0 && a && c) return 'utf-16le';
  if (a === 0 && c === 0 && b && d) return 'utf-16be';
  const start = new TextDecoder('latin1').decode(bytes.subarray(0, 200));
  return declared.exec(start)?.[1] ?? 'utf-8';
}

function decodeAs(encoding: string, bytes: Uint8Array, fatal: boolean): string | undefined {
  try {
    return new TextDecoder(encoding, { fatal }).decode(bytes);
  } catch {
    return undefined;
  }
}

/** The text of a file as whatever program wrote it: older spreadsheets still use the letters of Windows. */
function decodeText(bytes: Uint8Array): string {
  const text = decodeAs(encodingOf(bytes), bytes, true) ?? decodeAs('utf-8', bytes, true);
  if (text !== undefined) return text;
  const head = new TextDecoder('latin1').decode(bytes.subarray(0, 4000));
  const encoding = declaredInPage.exec(head)?.[1] ?? 'windows-1252';
  return decodeAs(encoding, bytes, false) ?? decodeAs('windows-1252', bytes, false) ?? '';
}

/** So much of a file tells whether it is text. */
const telling = 50_000;

/** Whether a decoded file was written to be read; workbooks, pictures and archives are full of control characters. */
export function isText(text: string): boolean {
  const start = text.slice(0, telling);
  // biome-ignore lint/suspicious/noControlCharactersInRegex: these are what is looked for.
  const others = start.match(/[\0-\x08\x0e-\x1a\x1c-\x1f]/g)?.length ?? 0;
  return others <= start.length / 100;
}

export const decodeBase64 = (base64: string): string =>
  decodeText(Uint8Array.from(atob(base64), (char) => char.charCodeAt(0)));

export const readTextFile = async (file: Blob): Promise<string> =>
  decodeText(new Uint8Array(await file.arrayBuffer()));

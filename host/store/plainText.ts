const entities = new Map(
  Object.entries({
    amp: '&',
    lt: '<',
    gt: '>',
    quot: '"',
    apos: "'",
    nbsp: ' ',
    shy: '',
    ndash: '–',
    mdash: '—',
    hellip: '…',
    bull: '•',
    middot: '·',
    lsquo: '‘',
    rsquo: '’',
    sbquo: '‚',
    ldquo: '“',
    rdquo: '”',
    bdquo: '„',
    laquo: '«',
    raquo: '»',
    euro: '€',
    copy: '©',
    reg: '®',
    trade: '™',
    deg: '°',
    times: '×',
    divide: '÷',
    plusmn: '±',
    szlig: 'ß',
    aelig: 'æ',
    AElig: 'Æ',
    oslash: 'ø',
    Oslash: 'Ø',
    iquest: '¿',
    iexcl: '¡',
  }),
);

/** Accented letters are a letter and the name of its accent: "uuml", "Eacute". */
const accents = new Map(
  Object.entries({
    uml: '\u0308',
    acute: '\u0301',
    grave: '\u0300',
    circ: '\u0302',
    tilde: '\u0303',
    ring: '\u030a',
    cedil: '\u0327',
  }),
);

function decodeEntities(text: string): string {
  return text.replace(/&(?:#(\d{1,7})|#x([0-9a-f]{1,6})|([a-z]{2,8}));/gi, (whole, decimal, hex, name) => {
    if (name) {
      const accent = accents.get(name.slice(1));
      return entities.get(name) ?? (accent ? (name[0] + accent).normalize('NFC') : whole);
    }
    const code = decimal ? Number(decimal) : Number.parseInt(hex, 16);
    return code > 0 && code <= 0x10ffff ? String.fromCodePoint(code) : whole;
  });
}

const valueOrEnd = /=\s*["']|>/g;

/** The index behind the tag that begins at `start`; a ">" inside a quoted value does not end it. */
function endOfTag(html: string, start: number): number {
  valueOrEnd.lastIndex = start;
  for (let found = valueOrEnd.exec(html); found; found = valueOrEnd.exec(html)) {
    const behind = valueOrEnd.lastIndex;
    if (found[0] === '>') return behind;
    const closed = html.indexOf(found[0].at(-1)!, behind);
    if (closed >= 0) valueOrEnd.lastIndex = closed + 1;
  }
  return html.length;
}

const breaking =
  /^<\/?(?:br|p|div|li|ul|ol|tr|table|h[1-6]|blockquote|pre|hr|dt|dd|section|article|figure)\b/i;

/** The text of HTML: tags removed, entities decoded, a line break where a block begins or ends. */
export function htmlToText(html: string): string {
  let text = '';
  let at = 0;
  while (at < html.length) {
    const tag = html.indexOf('<', at);
    if (tag < 0) {
      text += html.slice(at);
      break;
    }
    text += html.slice(at, tag);
    if (html.startsWith('<!--', tag)) {
      const end = html.indexOf('-->', tag + 4);
      at = end < 0 ? html.length : end + 3;
      continue;
    }
    const head = html.slice(tag, tag + 12);
    if (!/^<[a-z/!?]/i.test(head)) {
      text += '<';
      at = tag + 1;
      continue;
    }
    at = endOfTag(html, tag);
    const silent = /^<(script|style)\b/i.exec(head)?.[1];
    if (silent) {
      const close = new RegExp(`</${silent}`, 'gi');
      close.lastIndex = at;
      const found = close.exec(html);
      at = found ? endOfTag(html, found.index) : html.length;
    } else if (breaking.test(head)) {
      text += '\n';
    }
  }
  return decodeEntities(text)
    .replace(/[ \t\r\f]{2,}|[\t\r\f]/g, ' ')
    .replace(/ ?\n[ \n]*/g, '\n')
    .trim();
}

/** A name, description or label on one line without markup; HTML is what begins with "<html>". */
export function plainText(stored: string): string {
  const text = stored.startsWith('<html>') ? htmlToText(stored) : stored;
  return text.replace(/\s+/g, ' ').trim();
}

/** What names are compared and searched by. */
export function searchKey(plain: string): string {
  return plain.toLowerCase();
}

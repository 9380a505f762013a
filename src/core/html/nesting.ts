/** Browsers show no deeper levels, but need more time for each that is open. */
const deepest = 500;

const list = (names: string): string[] => names.split(' ');

const empty = new Set(list('area base br col embed frame hr img input link meta param source track wbr'));
/** What stands in these is no markup. */
const textOnly = new Set(list('iframe noembed noframes script style textarea title xmp'));
const blocks = new Set(
  list(
    'address article aside blockquote center dd details dialog dir div dl dt fieldset figcaption figure footer ' +
      'form h1 h2 h3 h4 h5 h6 header hgroup hr li listing main menu nav ol p plaintext pre search section ' +
      'summary table ul',
  ),
);
/** Nothing that is open around such an element ends in it. */
const walls = new Set(list('applet button caption html marquee object table td template th'));

type Stop = (name: string) => boolean;
const atWall: Stop = (name) => walls.has(name);
const atTable: Stop = (name) => name === 'table';
const atBlock: Stop = (name) =>
  walls.has(name) || (blocks.has(name) && !['address', 'div', 'p'].includes(name));
const atOnce: Stop = () => true;

const inTables = new Set(list('table caption tbody td tfoot th thead tr'));
/** There a tag may end itself. */
const isDrawing = (name: string): boolean => name === 'svg' || name === 'math';

/** Elements that may be left open: the next one of the same kind ends them, unless something stands between. */
const kinds: [names: string[], stop: Stop][] = [
  [list('li'), atBlock],
  [list('dd dt'), atBlock],
  [list('td th caption'), atTable],
  [list('tr'), atTable],
  [list('tbody tfoot thead'), atTable],
  [list('h1 h2 h3 h4 h5 h6'), atOnce],
  [list('a'), atOnce],
  [list('nobr'), atOnce],
  [list('button'), atOnce],
  [list('option'), atOnce],
];
const kindOf = new Map(kinds.flatMap((kind) => kind[0].map((name) => [name, kind] as const)));

/** Ends the last open element of these names with all that is open in it. */
function end(open: string[], names: readonly string[], stop: Stop): void {
  for (let place = open.length - 1; place >= 0; place--) {
    if (names.includes(open[place]!)) open.length = place;
    else if (!stop(open[place]!)) continue;
    return;
  }
}

const tag = /<!--|<(\/?)([a-z][^\s/>]*)/gi;
const valueOrEnd = /=\s*["']|>/g;

/** The index behind a tag; a ">" inside a quoted value does not end it. */
function endOfTag(html: string, start: number): number {
  valueOrEnd.lastIndex = start;
  for (let found = valueOrEnd.exec(html); found; found = valueOrEnd.exec(html)) {
    if (found[0] === '>') return valueOrEnd.lastIndex;
    const closed = html.indexOf(found[0].at(-1)!, valueOrEnd.lastIndex);
    if (closed >= 0) valueOrEnd.lastIndex = closed + 1;
  }
  return html.length;
}

/**
 * Leaves out the tags of elements that lie too deep in others; their text stays. A page of a hundred thousand levels
 * would take minutes to read.
 */
export function limitNesting(html: string): string {
  if (html.length < 3 * deepest) return html;
  const open: string[] = [];
  const kept: string[] = [];
  let from = 0;
  tag.lastIndex = 0;
  for (let found = tag.exec(html); found; found = tag.exec(html)) {
    const name = found[2]?.toLowerCase();
    const behind = name ? endOfTag(html, tag.lastIndex) : html.indexOf('-->', found.index + 2) + 3;
    if (behind < found.index) break;
    tag.lastIndex = behind;
    if (!name || empty.has(name)) continue;
    if (found[1]) {
      end(open, [name], inTables.has(name) ? atTable : atWall);
    } else if (textOnly.has(name)) {
      const close = new RegExp(`</${name}`, 'gi');
      close.lastIndex = behind;
      if (!close.test(html)) break;
      tag.lastIndex = close.lastIndex;
    } else if (html[behind - 2] !== '/' || !open.some(isDrawing)) {
      if (blocks.has(name)) end(open, ['p'], atWall);
      end(open, ...(kindOf.get(name) ?? [[], atOnce]));
      if (open.length < deepest) {
        open.push(name);
        continue;
      }
      kept.push(html.slice(from, found.index));
      from = behind;
    }
  }
  return from ? kept.join('') + html.slice(from) : html;
}

/** Foreign HTML as a document that runs and loads nothing. */
export const parsePage = (html: string): Document =>
  new DOMParser().parseFromString(limitNesting(html), 'text/html');

/**
 * Selectors as screenplays write them: those of style sheets, and `:visible`, `:contains(text)`, `:eq(n)`, `:first`,
 * `:last` and `:has(selector)`, each of which picks among what was found so far. They only ever look for elements.
 */
type Place = Element | Document;
type Step = (found: Place[]) => Element[];

const anyForm = /:(?:visible|contains|eq|first|last|has)(?![\w-])/;
const form = /:(visible|contains|eq|first|last|has|not)(?![\w-])(\()?/y;
/** Inside of texts, attributes and escapes no sign means anything. */
const piece =
  /\\[\s\S]|"(?:\\[\s\S]|[^"\\])*"|'(?:\\[\s\S]|[^'\\])*'|\[(?:"[^"]*"|'[^']*'|[^\]"'])*\]|[\s\S]/y;
const letter = /\\[\s\S]|[\s\S]/y;
const quotedArgument = /\s*(?:"(?:\\[\s\S]|[^"\\])*"|'(?:\\[\s\S]|[^'\\])*')\s*\)/y;

/** Whether an element takes up space on the page and can be seen there. */
export const isVisible = (element: Element): boolean =>
  element.checkVisibility({ visibilityProperty: true }) && element.getClientRects().length > 0;

/** All elements that match, in the order of the page; none for a text that can't be read as a selector. */
export function findElements(selector: string, within: Place = document): HTMLElement[] {
  try {
    return search(selector, within) as HTMLElement[];
  } catch {
    return [];
  }
}

/** The first element that matches. */
export const findElement = (selector: string, within?: Place): HTMLElement | undefined =>
  findElements(selector, within)[0];

function search(selector: string, within: Place): Element[] {
  if (!('matches' in within) && !anyForm.test(selector)) return [...within.querySelectorAll(selector)];
  const found = readList(selector).map((steps) =>
    steps.reduce<Place[]>((found, step) => step(found), [within]),
  );
  return inOrder(found.flat() as Element[]);
}

const inOrder = (elements: Element[]): Element[] =>
  [...new Set(elements)].sort((one, other) =>
    one.compareDocumentPosition(other) & Node.DOCUMENT_POSITION_FOLLOWING ? -1 : 1,
  );

/** Leads to other elements, by a selector that may begin with a sign such as ">". */
const goOn =
  (way: string): Step =>
  (found) =>
    inOrder(
      found.flatMap((from) => {
        if (!('matches' in from)) return [...from.querySelectorAll(way)];
        if (!/^\s*[+~]/.test(way)) return [...from.querySelectorAll(`:scope ${way}`)];
        const parent = from.parentElement;
        const place = [...(parent?.children ?? [])].indexOf(from) + 1;
        return [...(parent?.querySelectorAll(`:scope>:nth-child(${place})${way}`) ?? [])];
      }),
    );

const keep =
  (test: (element: Element) => boolean): Step =>
  (found) =>
    (found as Element[]).filter(test);

const forms: Record<string, (argument: string) => Step> = {
  visible: () => keep(isVisible),
  contains: (argument) => {
    const text = readText(argument);
    return keep(({ textContent }) => textContent.includes(text));
  },
  eq: (argument) => {
    if (!/^\s*-?\d+\s*$/.test(argument)) throw new SyntaxError(argument);
    return (found) => (found as Element[]).slice(Number(argument)).slice(0, 1);
  },
  first: () => (found) => (found as Element[]).slice(0, 1),
  last: () => (found) => (found as Element[]).slice(-1),
  has: (argument) => keep((element) => search(argument, element).length > 0),
  not: (argument) => (found) => {
    const unwanted = new Set(found[0] ? search(argument, found[0].ownerDocument!) : []);
    return (found as Element[]).filter((element) => !unwanted.has(element));
  },
};

/** The text of an argument, which may stand in quotation marks. */
const readText = (argument: string): string =>
  argument
    .replace(/^\s*(["'])([\s\S]*)\1\s*$/, '$2')
    .replace(/\\(?:([\da-f]{1,6})\s?|([\s\S]))/gi, (_, code?: string, sign?: string) =>
      code ? String.fromCodePoint(Number.parseInt(code, 16)) : sign!,
    );

/** Reads selectors with commas between them, each into the steps that lead to its elements. */
function readList(text: string): Step[][] {
  const list: Step[][] = [[]];
  /** What browsers read by themselves: after a form first more about the same elements, then the way to others. */
  let plain = '';
  let isWay = true;
  const endPlain = () => {
    const selector = plain;
    const steps = list.at(-1)!;
    if (isWay && (selector.trim() || steps.length === 0)) steps.push(goOn(selector));
    else if (selector) steps.push(keep((element) => element.matches(selector)));
    plain = '';
    isWay = false;
  };
  let at = 0;
  while (at < text.length) {
    form.lastIndex = at;
    const [start, name, bracket] = form.exec(text) ?? [];
    if (start) {
      if (isWay && /(?:^|[\s>+~])$/.test(plain)) plain += '*';
      endPlain();
      at += start.length;
      const end = bracket ? findClosing(text, at, name === 'contains') : at;
      list.at(-1)!.push(forms[name!]!(text.slice(at, end)));
      at = bracket ? end + 1 : end;
      continue;
    }
    let sign = readAt(piece, text, at);
    if (sign === '(') sign = text.slice(at, findClosing(text, at + 1) + 1);
    at += sign.length;
    if (sign === ',') {
      endPlain();
      list.push([]);
      isWay = true;
      continue;
    }
    if (!isWay && /^[\s>+~]$/.test(sign)) {
      endPlain();
      isWay = true;
    }
    plain += sign;
  }
  endPlain();
  return list;
}

function readAt(pattern: RegExp, text: string, at: number): string {
  pattern.lastIndex = at;
  return pattern.exec(text)?.[0] ?? '';
}

/** Where the bracket closes that was opened before `from`. In a text without quotation marks an apostrophe is a letter. */
function findClosing(text: string, from: number, isText = false): number {
  const pattern = isText && !readAt(quotedArgument, text, from) ? letter : piece;
  let depth = 1;
  for (let at = from; at < text.length; ) {
    const sign = readAt(pattern, text, at);
    if (sign === '(') depth++;
    if (sign === ')' && --depth === 0) return at;
    at += sign.length;
  }
  throw new SyntaxError(text);
}

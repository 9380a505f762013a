import './formulas.css';
import { tellMissingPart } from '../page/missingParts';

type Typesetter = typeof import('katex').default;

/** Typeset formulas that know their source. */
export const typesetFormulas = 'math[alttext],fmath[alttext]';
/** The sources of formulas, shown in front of them for editing. */
export const formulaSources = 'span.mathformula';
/** From behind the opening bracket. */
const sources = { '(': /((?:\\[^)]|[^\\])+?)\\\)/y, '[': /((?:\\[^\]]|[^\\])+?)\\\]/y };

/** Fonts that nearly every formula needs: what is measured without them comes out wrong. */
const firstFonts = ['KaTeX_Main', 'KaTeX_Math', 'KaTeX_Size1', 'KaTeX_Size2'];

let typesetter: Typesetter | undefined;
let loading: Promise<void> | undefined;

function isEnclosed(text: string, open: string, close: string): boolean {
  const start = text.indexOf(open);
  return start >= 0 && text.lastIndexOf(close) > start + open.length;
}

/** Whether a text holds TeX between \( and \) or between \[ and \]. */
export const hasFormula = (text: string): boolean =>
  isEnclosed(text, '\\(', '\\)') || isEnclosed(text, '\\[', '\\]');

interface FoundFormula {
  source: string;
  start: number;
  end: number;
  block: boolean;
}

/** The formulas in a text. Where one has no end, neither has any later one of its kind: none is looked for then. */
export function* findFormulas(text: string, protectEscapes = true): Generator<FoundFormula> {
  const starts = protectEscapes ? /\\\\|\\([([])/g : /\\([([])/g;
  const endless = new Set<string>();
  for (let found = starts.exec(text); found; found = starts.exec(text)) {
    const bracket = found[1] as keyof typeof sources | undefined;
    if (!bracket || endless.has(bracket)) continue;
    const pattern = sources[bracket];
    pattern.lastIndex = starts.lastIndex;
    const source = pattern.exec(text)?.[1];
    if (source === undefined) {
      endless.add(bracket);
      continue;
    }
    starts.lastIndex = pattern.lastIndex;
    yield { source, start: found.index, end: pattern.lastIndex, block: bracket === '[' };
  }
}

/** Brings in the typesetter. Wait for it before measuring labels with formulas. */
export function loadTypesetter(): Promise<void> {
  loading ??= Promise.all([import('katex'), import('katex/dist/katex.min.css')]).then(
    async ([module]) => {
      await Promise.allSettled(firstFonts.map((font) => document.fonts.load(`16px ${font}`)));
      typesetter = module.default;
    },
    (error) => {
      // Without it formulas stay readable as text; the next one tries again.
      loading = undefined;
      tellMissingPart(error);
    },
  );
  return loading;
}

/**
 * Shows the formulas in an element's text, at once when the typesetter is there. With `protectEscapes` a double
 * backslash in front of a bracket makes it an ordinary one.
 */
export async function renderMath(element: Element | null | undefined, protectEscapes = false): Promise<void> {
  if (!element) return;
  mathToText(element);
  if (!hasFormula(element.textContent ?? '')) return;
  if (!typesetter) await loadTypesetter();
  if (typesetter) typeset(element, typesetter, protectEscapes);
}

/** Shows the formulas in the way that browsers know without a style sheet or fonts, for documents that leave the page. */
export async function showMathMl(element: Element): Promise<void> {
  await renderMath(element);
  for (const formula of element.querySelectorAll('fmath[alttext]')) {
    const displayMode = formula.classList.contains('ma-block');
    const options = { displayMode, throwOnError: false, output: 'mathml' } as const;
    formula.outerHTML = typesetter!.renderToString(formula.getAttribute('alttext')!, options);
  }
}

/** Typesets what formulas there are in a text that shows some already. False: there was nothing to do. */
export function typesetNewFormulas(element: Element): boolean {
  return typesetter !== undefined && typeset(element, typesetter, true);
}

function findText(element: Element): Text[] {
  const walker = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const nodes: Text[] = [];
  while (walker.nextNode()) {
    const node = walker.currentNode as Text;
    const passed = `script, style, textarea, ${formulaSources}, ${typesetFormulas}`;
    if (!node.parentElement?.closest(passed)) nodes.push(node);
  }
  return nodes;
}

function typeset(element: Element, katex: Typesetter, protectEscapes: boolean): boolean {
  const text = findText(element).map(({ data }) => data);
  if (!hasFormula(text.join(''))) return false;
  element.normalize();
  let found = false;
  for (const node of findText(element)) {
    const parts: (string | Element)[] = [];
    let end = 0;
    for (const { source, start, end: after, block } of findFormulas(node.data, protectEscapes)) {
      const shown = show(source, block, katex);
      if (!shown) continue;
      parts.push(node.data.slice(end, start), shown);
      end = after;
    }
    if (parts.length === 0) continue;
    // With the caret in an empty text Firefox would write elsewhere.
    node.replaceWith(...[...parts, node.data.slice(end)].filter(Boolean));
    found = true;
  }
  return found;
}

/** Browsers crash on boxes in boxes of a few hundred levels. */
const deepest = 200;
/** In em: a longer line would keep the page busy for good. */
const longest = 500;

function isTooDeep(element: Element): boolean {
  let level = [...element.children];
  for (let depth = 0; depth < deepest && level.length; depth++) {
    level = level.flatMap(({ children }) => [...children]);
  }
  return level.length > 0;
}

/** Undefined when it has to stay text. */
function show(source: string, block: boolean, katex: Typesetter): Element | undefined {
  const element = document.createElement('fmath');
  element.setAttribute('alttext', source);
  element.setAttribute('role', 'math');
  element.setAttribute('aria-label', source);
  if (block) element.classList.add('ma-block');
  const options = { displayMode: block, throwOnError: false, output: 'html', maxSize: longest } as const;
  try {
    katex.render(source, element, options);
  } catch {
    return undefined;
  }
  return isTooDeep(element) ? undefined : element;
}

/** A typeset formula as it was written. */
export const sourceOf = (element: Element): string => {
  const source = element.getAttribute('alttext') ?? '';
  return element.classList.contains('ma-block') ? `\\[${source}\\]` : `\\(${source}\\)`;
};

/**
 * Marks what was typeset behind a source: browsers may part the two. No text that is loaded has it, as the cleaner
 * doesn't know it.
 */
const sourced = 'behindsource';

const isMatch = (node: Node | null, selector: string): node is Element =>
  node?.nodeType === 1 && (node as Element).matches(selector);

/** Whether it is a typeset formula that only shows its source. Once that is gone, it stands for nothing. */
export const isBehindSource = (node: Node): boolean =>
  isMatch(node, typesetFormulas) &&
  (node.hasAttribute(sourced) || isMatch(node.previousSibling, formulaSources));

export const hasLostSource = (formula: Element): boolean =>
  formula.hasAttribute(sourced) && !isMatch(formula.previousSibling, formulaSources);

/** The text nodes of an element as it was written: without what is typeset behind its source. */
export function* writtenText(element: Element): Generator<Text> {
  const what = NodeFilter.SHOW_TEXT | NodeFilter.SHOW_ELEMENT;
  const walker = element.ownerDocument.createTreeWalker(element, what, (node) =>
    isBehindSource(node) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_ACCEPT,
  );
  while (walker.nextNode()) if (walker.currentNode.nodeType === 3) yield walker.currentNode as Text;
}

export function showMissingSources(element: Element): void {
  for (const math of element.querySelectorAll('math, fmath')) {
    math.setAttribute('contenteditable', 'false');
    if (!math.hasAttribute('alttext')) continue;
    if (!isBehindSource(math)) {
      const span = element.ownerDocument.createElement('span');
      span.className = 'mathformula';
      span.textContent = sourceOf(math);
      math.before(span);
    }
    math.setAttribute(sourced, '');
  }
}

/** Puts in the place of a source what is written in it: breaks and pictures, too, but no formats. */
export function releaseSource(source: Element): void {
  for (const format of source.querySelectorAll(':not(:empty)')) format.replaceWith(...format.childNodes);
  source.replaceWith(...source.childNodes);
}

/** Turns formulas back into text, taking over what the user changed in their sources. */
export function mathToText(element: Element): void {
  // From the end: one that stands behind another would come behind its source.
  for (const math of [...element.querySelectorAll(typesetFormulas)].reverse()) {
    if (isBehindSource(math)) math.remove();
    else math.replaceWith(sourceOf(math));
  }
  for (const source of element.querySelectorAll(formulaSources)) releaseSource(source);
}

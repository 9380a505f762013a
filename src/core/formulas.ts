import './formulas.css';

type Typesetter = typeof import('katex').default;

const rendered = 'math[alttext],fmath[alttext]';
const sources = 'span.mathformula';
const formula = String.raw`\\\(((?:\\[^)]|[^\\])+?)\\\)|\\\[((?:\\[^\]]|[^\\])+?)\\\]`;

/** Fonts that nearly every formula needs: what is measured without them comes out wrong. */
const firstFonts = ['KaTeX_Main', 'KaTeX_Math', 'KaTeX_Size1', 'KaTeX_Size2'];

let typesetter: Typesetter | undefined;
let loading: Promise<void> | undefined;

/** Whether a text holds TeX between \( and \) or between \[ and \]. */
export const hasFormula = (text: string): boolean => /\\\([\s\S]+?\\\)|\\\[[\s\S]+?\\\]/.test(text);

/** Brings in the typesetter. Wait for it before measuring labels with formulas. */
export function loadTypesetter(): Promise<void> {
  loading ??= Promise.all([import('katex'), import('katex/dist/katex.min.css')]).then(
    async ([module]) => {
      await Promise.allSettled(firstFonts.map((font) => document.fonts.load(`16px ${font}`)));
      typesetter = module.default;
    },
    () => {
      // Without it formulas stay readable as text; the next one tries again.
      loading = undefined;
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

function typeset(element: Element, katex: Typesetter, protectEscapes: boolean): void {
  element.normalize();
  const walker = element.ownerDocument.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const nodes: Text[] = [];
  while (walker.nextNode()) {
    const node = walker.currentNode as Text;
    if (!node.parentElement?.closest('script, style, textarea')) nodes.push(node);
  }
  for (const node of nodes) {
    const parts: (string | Element)[] = [];
    let end = 0;
    for (const match of node.data.matchAll(
      new RegExp((protectEscapes ? String.raw`\\\\|` : '') + formula, 'g'),
    )) {
      const source = match[1] ?? match[2];
      if (source === undefined) continue;
      parts.push(node.data.slice(end, match.index), show(source, match[2] !== undefined, katex));
      end = match.index + match[0].length;
    }
    if (parts.length) node.replaceWith(...parts, node.data.slice(end));
  }
}

function show(source: string, block: boolean, katex: Typesetter): Element {
  const element = document.createElement('fmath');
  element.setAttribute('alttext', source);
  element.setAttribute('role', 'math');
  element.setAttribute('aria-label', source);
  if (block) element.classList.add('ma-block');
  katex.render(source, element, { displayMode: block, throwOnError: false, output: 'html' });
  return element;
}

const delimited = (element: Element): string => {
  const source = element.getAttribute('alttext') ?? '';
  return element.classList.contains('ma-block') ? `\\[${source}\\]` : `\\(${source}\\)`;
};

/** Puts the source of every formula in front of it, for editing. */
export function showMathSources(element: Element): void {
  for (const span of element.querySelectorAll(sources)) span.remove();
  for (const math of element.querySelectorAll('math, fmath')) {
    math.setAttribute('contenteditable', 'false');
    if (!math.hasAttribute('alttext')) continue;
    const span = element.ownerDocument.createElement('span');
    span.className = 'mathformula';
    span.textContent = delimited(math);
    math.before(span);
  }
}

/** Turns formulas back into text, taking over what the user changed in their sources. */
export function mathToText(element: Element): void {
  for (const math of element.querySelectorAll(rendered)) {
    const source = math.previousElementSibling;
    if (source?.matches(sources)) {
      source.replaceWith(source.textContent ?? '');
      math.remove();
    } else {
      math.replaceWith(delimited(math));
    }
  }
  for (const span of element.querySelectorAll(sources)) span.replaceWith(span.textContent ?? '');
}

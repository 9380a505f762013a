import { hasFormula, loadTypesetter, mathToText, renderMath, showMathSources } from '../../core';
import { blockOf } from './lines';
import { isText } from './nodes';
import type { NoteEditor } from './noteEditor';

const renderDelay = 600;
const typeset = 'math[alttext], fmath[alttext]';
const sourcePattern = /\\\([\s\S]+?\\\)|\\\[[\s\S]+?\\\]/g;

/** The typesetter's styles came into the page with its first formula; the frame needs them too. */
function shareFormulaStyles(page: Document): void {
  if (page.querySelector('[data-formulas]')) return;
  for (const sheet of document.styleSheets) {
    let rules: CSSRuleList;
    try {
      rules = sheet.cssRules;
    } catch {
      continue;
    }
    if (![...rules].some((rule) => rule.cssText.startsWith('.katex'))) continue;
    const copy = page.importNode(sheet.ownerNode as Element, true) as HTMLLinkElement;
    if (sheet.href) copy.href = sheet.href;
    copy.dataset.formulas = '';
    page.head.append(copy);
  }
}

/** Text nodes that count as text: not those of typeset formulas. */
function* textsOf(element: Element): Generator<Text> {
  const walker = element.ownerDocument.createTreeWalker(
    element,
    NodeFilter.SHOW_ELEMENT | NodeFilter.SHOW_TEXT,
    (node) => ((node as Element).matches?.(typeset) ? NodeFilter.FILTER_REJECT : NodeFilter.FILTER_ACCEPT),
  );
  while (walker.nextNode()) if (isText(walker.currentNode)) yield walker.currentNode;
}

const textOf = (element: Element): string => [...textsOf(element)].map(({ data }) => data).join('');

/** Shows the formulas of one editor, beside their sources while it is edited. */
export class Formulas {
  readonly #editor: NoteEditor;
  readonly #touched = new Set<HTMLElement>();
  #timer: ReturnType<typeof setTimeout> | undefined;

  constructor(editor: NoteEditor) {
    this.#editor = editor;
  }

  /** Typesets the whole text, after it was loaded or the view changed. */
  async showAll(): Promise<void> {
    const { body } = this.#editor;
    this.#touched.clear();
    if (!hasFormula(body.textContent ?? '') && !body.querySelector(typeset)) return;
    await loadTypesetter();
    this.#render(body);
  }

  /** The line at the caret was changed: its formulas follow after a pause. */
  touch(): void {
    const { body, range } = this.#editor;
    if (!range) return;
    const block = blockOf(body, range.startContainer);
    this.#touched.add(block);
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => void this.#showTouched(), renderDelay);
  }

  stop(): void {
    clearTimeout(this.#timer);
  }

  async #showTouched(): Promise<void> {
    const changed = [...this.#touched].filter((block) => block.isConnected && this.#isStale(block));
    this.#touched.clear();
    if (changed.length === 0) return;
    await loadTypesetter();
    if (this.#editor.isComposing) {
      for (const block of changed) this.#touched.add(block);
      return;
    }
    for (const block of changed) if (block.isConnected) this.#render(block);
  }

  /** Its formulas are no longer those that its text holds. */
  #isStale(block: HTMLElement): boolean {
    const shown = [...block.querySelectorAll(typeset)].map((math) => {
      const source = math.getAttribute('alttext');
      return math.classList.contains('ma-block') ? `\\[${source}\\]` : `\\(${source}\\)`;
    });
    const written = textOf(block).match(sourcePattern) ?? [];
    return shown.join('\n') !== written.join('\n');
  }

  #render(element: HTMLElement): void {
    const editor = this.#editor;
    const caret = editor.editable ? this.#caretIn(element) : -1;
    editor.decorate(() => {
      mathToText(element);
      void renderMath(element, true);
      if (editor.editable) showMathSources(element);
    });
    if (element.querySelector(typeset)) shareFormulaStyles(editor.document);
    if (caret >= 0) this.#setCaret(element, caret);
  }

  /** Characters of text in front of the caret; -1 when it isn't here, or when something is selected. */
  #caretIn(element: HTMLElement): number {
    const { range } = this.#editor;
    if (!range?.collapsed || !element.contains(range.startContainer)) return -1;
    let count = 0;
    for (const text of textsOf(element)) {
      if (text === range.startContainer) return count + range.startOffset;
      if (range.comparePoint(text, 0) >= 0) break;
      count += text.length;
    }
    return count;
  }

  #setCaret(element: HTMLElement, position: number): void {
    let count = 0;
    for (const text of textsOf(element)) {
      if (position <= count + text.length) {
        this.#editor.document.getSelection()?.collapse(text, position - count);
        return;
      }
      count += text.length;
    }
  }
}

/** Two formulas to begin with, one in the line and one on its own. */
export const mathExample =
  String.raw` \(\sum_{i=0}^{j}\frac{1+\sqrt[n]{2\cdot 3}}{\vec{3}+4_1^2}\begin{pmatrix}\alpha & \beta \\ c & d\end{pmatrix}\) ` +
  String.raw`\[\frac{1}{2+3}\] `;

import {
  findFormulas,
  formulaSources,
  hasFormula,
  hasLostSource,
  loadTypesetter,
  renderMath,
  sourceOf,
  typesetFormulas,
  writtenText,
} from '../../core';
import { typesetWritten } from './formulaWriting';
import { blockOf } from './lines';
import type { NoteEditor } from './noteEditor';

const renderDelay = 600;

/** The typesetter's styles came into the page with its first formula; the frame needs them too. */
export function shareFormulaStyles(page: Document): void {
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

/** Sources and what was typeset from them no longer stand beside each other. */
function isParted(block: Element): boolean {
  const formulas = [...block.querySelectorAll(typesetFormulas)];
  return formulas.length !== block.querySelectorAll(formulaSources).length || formulas.some(hasLostSource);
}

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
    if (!hasFormula(body.textContent ?? '') && !body.querySelector(typesetFormulas)) return;
    await loadTypesetter();
    this.#render(body);
  }

  /** What is selected was changed, or the line at the caret: formulas follow after a pause, and parted ones at once. */
  touch(): void {
    const { body, range } = this.#editor;
    if (!range) return;
    const block = blockOf(body, range.commonAncestorContainer);
    this.#touched.add(block);
    clearTimeout(this.#timer);
    this.#timer = setTimeout(() => void this.#showTouched(), isParted(block) ? 0 : renderDelay);
  }

  stop(): void {
    clearTimeout(this.#timer);
  }

  async #showTouched(): Promise<void> {
    const { body } = this.#editor;
    const parts = [...body.querySelectorAll(`${formulaSources}, ${typesetFormulas}`)];
    // What was selected may have reached over several lines.
    for (const block of new Set(parts.map((part) => blockOf(body, part)))) {
      if (isParted(block)) this.#touched.add(block);
    }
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
    if (isParted(block)) return true;
    const shown = [...block.querySelectorAll(typesetFormulas)].map(sourceOf);
    const text = Array.from(writtenText(block), ({ data }) => data).join('');
    const written = Array.from(findFormulas(text), ({ start, end }) => text.slice(start, end));
    return shown.join('\n') !== written.join('\n');
  }

  #render(element: HTMLElement): void {
    const editor = this.#editor;
    const typeset = () => (editor.editable ? typesetWritten(element) : void renderMath(element));
    editor.dress(element, typeset);
    if (element.querySelector(typesetFormulas)) shareFormulaStyles(editor.document);
  }
}

/** Two formulas to begin with, one in the line and one on its own. */
export const mathExample =
  String.raw` \(\sum_{i=0}^{j}\frac{1+\sqrt[n]{2\cdot 3}}{\vec{3}+4_1^2}\begin{pmatrix}\alpha & \beta \\ c & d\end{pmatrix}\) ` +
  String.raw`\[\frac{1}{2+3}\] `;

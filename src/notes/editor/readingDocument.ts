import { hasFormula, readingFont, renderMath } from '../../core';
import { noteEditorStyles } from './editorStyles';
import { shareFormulaStyles } from './formulas';

const mark = 'tvl-textnote-styles';

/** Gives a document that is read in a frame the look of notes, where it has none of its own, and sets its formulas. */
export async function prepareForReading(page: Document): Promise<void> {
  if (!page.body || !page.head || page.getElementById(mark)) return;
  const style = page.createElement('style');
  style.id = mark;
  style.textContent = noteEditorStyles(readingFont, '15px');
  page.head.prepend(style);
  if (!hasFormula(page.body.textContent ?? '')) return;
  await renderMath(page.body);
  shareFormulaStyles(page);
}

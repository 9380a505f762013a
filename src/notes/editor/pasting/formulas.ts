import { isBlockTag } from '../nodes';

/**
 * Many pages hold a formula twice: for screen readers, which know MathML, and beside it as it is seen, hidden from
 * them. Text that was copied shows both.
 */
export function dropFormulaCopies(content: Element): void {
  for (const { parentElement: holder } of content.querySelectorAll('math')) {
    if (!holder || isBlockTag(holder.localName) || holder.childElementCount > 1) continue;
    for (const copy of [holder.previousElementSibling, holder.nextElementSibling])
      if (copy?.matches('[aria-hidden="true"]')) copy.remove();
  }
}

/** Makes a formula text again where its source is known; of any other one only the looks go. */
export function cleanFormula(math: Element): void {
  const annotation = math.querySelector('annotation[encoding*="tex" i]');
  const source = math.getAttribute('alttext') ?? annotation?.textContent;
  if (source?.trim()) {
    const isBlock = math.matches('.ma-block, [display="block"]');
    math.replaceWith(isBlock ? `\\[${source}\\]` : `\\(${source}\\)`);
    return;
  }
  for (const element of [math, ...math.querySelectorAll('*')]) {
    for (const { name } of [...element.attributes]) {
      if (/^on|href|^(?:src|style|class|id)$/i.test(name)) element.removeAttribute(name);
    }
  }
}

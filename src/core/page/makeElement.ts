/** An element that isn't on the page yet, by default a `div`. */
export function makeElement<Tag extends keyof HTMLElementTagNameMap = 'div'>(
  className: string,
  text = '',
  tag = 'div' as Tag,
): HTMLElementTagNameMap[Tag] {
  const element = document.createElement(tag);
  if (className) element.className = className;
  element.textContent = text;
  return element;
}

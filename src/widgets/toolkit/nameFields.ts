const LABEL = 'tvl-property-page-text-label';
const FIELD = 'input, textarea, select, [contenteditable="true"]';

/** Gives fields that have no name of their own, for screen readers, that of the text label before them. */
export function nameFields(container: Element): void {
  let label = '';
  for (const element of container.querySelectorAll(`.${LABEL}, ${FIELD}`)) {
    if (element.classList.contains(LABEL)) {
      label = element.textContent?.trim() ?? '';
    } else if (label && !element.ariaLabel && !(element as HTMLInputElement).labels?.length) {
      element.ariaLabel = label;
    }
  }
}

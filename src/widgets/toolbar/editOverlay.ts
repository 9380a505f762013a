/** A panel's clear cover, shown while a dialog edits, so that nothing beneath it reacts. */
export function createEditOverlay(): HTMLElement {
  const overlay = document.createElement('div');
  overlay.className = 'editoverlay';
  overlay.style.display = 'none';
  return overlay;
}

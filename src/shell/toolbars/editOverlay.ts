/** Whether a dialog or the bar for a new relation is editing. */
export const isEditing = (component: Element): boolean =>
  [...component.querySelectorAll('.editoverlay')].some((overlay) => overlay.checkVisibility());

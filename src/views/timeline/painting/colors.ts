/** What the style sheet says of the drawing. */
export interface TimelineStyle {
  text: string;
  soft: string;
  ground: string;
  grid: string;
  bar: string;
  selected: string;
  root: string;
  today: string;
  weekend: string;
  /** The font of all labels. */
  font: string;
}

const roles = ['text', 'soft', 'ground', 'grid', 'bar', 'selected', 'root', 'today', 'weekend'] as const;

export function readTimelineColors(element: HTMLElement): TimelineStyle {
  const style = getComputedStyle(element);
  const colors = roles.map((role) => [role, style.getPropertyValue(`--timeline-${role}`).trim()]);
  return { ...Object.fromEntries(colors), font: `${style.fontSize} ${style.fontFamily}` };
}

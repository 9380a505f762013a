import { translate } from '../../core';

type CalloutStyle = 'card' | 'bubble' | 'spotlight' | 'glass' | 'pins';
export type Side = 'right' | 'left' | 'bottom' | 'top';

/** What a callout points at. The first of these that is there counts. */
export interface CalloutTarget {
  selector?: string;
  /** The frame in which that is, or what holds the frame. */
  iifs?: string;
  itemId?: number | string;
  /** Part of its name; `hitIndex` counts the items that have it. */
  itemName?: string;
  hitIndex?: number;
  /** The line from one item to another, by parts of their names. */
  line?: { from: string; to: string };
  /** The head of a column or lane of a board. */
  kanban?: { col?: string; lane?: string };
  /** A point of the window. */
  x?: number;
  y?: number;
}

/** HTML, which is cleaned before it is shown, or elements that the application itself has made. */
export type CalloutText = string | Node;

export interface CalloutButton {
  label: string;
  primary?: boolean;
  /** False: the callout stays. */
  closes?: boolean;
  onClick?(callout: Callout): void;
}

/** What scripts and agents may say about a callout. Lengths are numbers of pixels or CSS texts. */
export interface CalloutOptions {
  /** A callout takes the place of the open one with the same id. */
  id?: string;
  style?: CalloutStyle;
  /** One of `calloutColors`, or any CSS colour. */
  color?: string;
  number?: number | string;
  kicker?: CalloutText;
  title?: CalloutText;
  text?: CalloutText;
  tag?: CalloutText;
  icon?: string;
  dot?: boolean;
  target?: CalloutTarget;
  placement?: Side | 'auto';
  /** False: it stands at an edge of the window and points at nothing. */
  anchor?: boolean;
  /** Selector of what it keeps clear of. */
  avoid?: string;
  dock?: 'bottom' | 'bottom-right' | 'top';
  /** Selector of dialogs before which a callout at the lower edge gives way to the top. */
  flip?: string;
  /**
   * It makes room for the hand and for what other callouts point at, at the other edge if need be; these keep clear of it
   * and of what this selector matches.
   */
  besides?: string;
  /** False: no ring around the point that a bubble is about. */
  ring?: boolean;
  /** Milliseconds for which it can be seen. */
  duration?: number;
  /** Pixels between it and its target. */
  distance?: number;
  x?: number;
  y?: number;
  closable?: boolean;
  scale?: number;
  width?: number | string;
  fontSize?: number | string;
  titleFontSize?: number | string;
  kickerFontSize?: number | string;
  padding?: number | string;
  borderRadius?: number | string;
  backgroundColor?: string;
  textColor?: string;
  titleColor?: string;
  boxShadow?: string;
  fontFamily?: string;
  opacity?: number | string;
  steps?: number;
  step?: number;
  buttons?: CalloutButton[];
  legendHeadline?: CalloutText;
  className?: string;
  /** Called whenever it goes, for whatever reason. */
  onClose?(callout: Callout): void;
}

/** The colours that have a name: on light ground, and on dark. */
const calloutColors: Record<string, { solid: string; bright: string }> = {
  blue: { solid: '#1565C0', bright: '#2E86FF' },
  orange: { solid: '#E65100', bright: '#FF8A34' },
  green: { solid: '#2E7D32', bright: '#2ECC87' },
  purple: { solid: '#7B1FA2', bright: '#B07CFF' },
  red: { solid: '#C62828', bright: '#FF6B6B' },
};

export function calloutColor({ color, style }: CalloutOptions): string {
  const name = color || 'blue';
  const known = Object.hasOwn(calloutColors, name) ? calloutColors[name] : undefined;
  return known?.[style === 'glass' ? 'bright' : 'solid'] ?? name;
}

const styles: readonly unknown[] = ['card', 'bubble', 'spotlight', 'glass', 'pins'] satisfies CalloutStyle[];
const texts = ['kicker', 'title', 'text', 'tag', 'legendHeadline'] as const;
const numbers = ['x', 'y', 'distance', 'duration', 'scale', 'steps', 'step'] as const;

export type CompleteOptions = CalloutOptions & { style: CalloutStyle };

/** An open callout. */
export interface Callout {
  readonly id: string;
  readonly number: number | string;
  readonly color: string;
  readonly options: CompleteOptions;
}

/** Puts in the texts that are named by their key, and a style that can be shown: a pin needs something to stick in. */
export function completeOptions(given: CalloutOptions): CompleteOptions {
  const isShown = styles.includes(given.style) && !(given.style === 'pins' && given.anchor === false);
  const options: CompleteOptions = { ...given, style: isShown ? given.style! : 'card' };
  for (const key of numbers) options[key] = readNumber(options[key]);
  for (const key of texts) {
    const text = options[key];
    if (typeof text === 'string' && text.startsWith('T:')) options[key] = translate(text.slice(2));
  }
  return options;
}

/** A number, also one that was written as text; undefined for anything else. */
export function readNumber(value: unknown): number | undefined {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}

/** A CSS length. A bare number means pixels. */
export function readLength(value: unknown): string | undefined {
  const number = readNumber(value);
  if (number !== undefined) return `${number}px`;
  return typeof value === 'string' && value.trim() ? value : undefined;
}

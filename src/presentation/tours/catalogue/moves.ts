import type { Side } from '../../callouts/calloutOptions';
import type { ScreenplayAction } from '../../screenplay/action';
import { okOf } from '../../screenplay/macros/dialogSteps';
import { expand, openPanel } from '../../screenplay/macros/steps';
import type { TourText } from '../texts';
import type { HelpTourStep } from '../tour';

export { expand, openPanel };

/** Flowcharts have items that are named by what they do. */
type Name = TourText | 'pc_call_command' | 'pc_function' | 'pc_return';

/** A text by its key, in the user's language when the step is played. */
export const said = <Key extends Name>(key: Key): `T:${Key}` => `T:${key}`;

export interface HintTarget {
  selector?: string;
  /** What holds the frame in which that is. */
  iifs?: string;
  itemName?: string;
  line?: { from: string; to: string };
  kanban?: { col: string } | { lane: string };
}
export const item = (name: Name): HintTarget => ({ itemName: said(name) });
export const line = (from: Name, to: Name): HintTarget => ({ line: { from: said(from), to: said(to) } });
export const column = (name: TourText): HintTarget => ({ kanban: { col: said(name) } });

/** Until the next hint comes, so much earlier does the next action begin. */
const overlap = 500;

/**
 * A bubble that points at something for so many milliseconds. The next action waits for most of that, unless it says
 * otherwise.
 */
export const hint = (
  text: TourText,
  target: string | HintTarget,
  placement: Side,
  duration: number,
  wait = duration - overlap,
): ScreenplayAction => ({
  a: 'sco',
  co: {
    id: 'ha-hint',
    style: 'bubble',
    color: 'orange',
    closable: false,
    ring: false,
    avoid: '.tvl-sidegallery',
    duration,
    text: said(text),
    target: typeof target === 'string' ? { selector: target } : target,
    placement,
  },
  wa: wait,
});

/** For hints that would hide what they speak of on a small screen, where the card says enough. */
export const onLargeScreens = (step: ScreenplayAction): ScreenplayAction => ({ ...step, narrow: false });

/** Lets a bubble keep clear of the timeline in place of the side panels. */
export const besideTimeline = (step: ScreenplayAction): ScreenplayAction => ({
  ...step,
  co: { ...(step.co as object), avoid: '.tvl-timeline' },
});

/** A bubble beside a dialog. On a phone that leaves no room for one. */
export const besideDialog = (
  text: TourText,
  dialog: string,
  duration: number,
  wait: number,
): ScreenplayAction => onLargeScreens(hint(text, dialog, 'left', duration, wait));

/** Gives all bubbles of a step its title. */
export const titled = (title: string, steps: readonly ScreenplayAction[]): ScreenplayAction[] =>
  steps.map((each) =>
    each.a === 'sco' ? { ...each, co: { ...(each.co as object), title: `T:${title}` } } : each,
  );

type Lead = Extract<TourText, `ha_${string}`>;
type More = Omit<HelpTourStep, 'ti' | 'as' | 'sp'>;

const titleOf = (lead: Lead): string => lead.replace(/^ha_/, 'ha_t_');

/** A step by the key of its text; that of its title follows from it. */
export function step(lead: Lead, steps: readonly ScreenplayAction[], more: More = {}): HelpTourStep {
  const ti = titleOf(lead);
  return { ti, as: lead, sp: titled(ti, steps), ...more };
}

/** A step whose screenplay is made when it begins. */
export const prepared = (lead: Lead, spf: HelpTourStep['spf'], more: More = {}): HelpTourStep => ({
  ti: titleOf(lead),
  as: lead,
  spf,
  ...more,
});

export const macro = (name: string, ...parameters: unknown[]): ScreenplayAction => ({
  m: name,
  p: parameters,
});

export const pause = (time: number): ScreenplayAction => ({ wa: time });

export const click = (selector: string, wait = 500, more: ScreenplayAction = {}): ScreenplayAction => ({
  a: 'ci',
  i: selector,
  wa: wait,
  ...more,
});

/** A click after which the diagram is drawn anew, within so many milliseconds. */
export const clickAndDraw = (
  selector: string,
  limit?: number,
  wait = 500,
  more: ScreenplayAction = {},
): ScreenplayAction =>
  click(selector, wait, { waudr: true, ...(limit !== undefined && { wto: limit }), ...more });

export const closePanel = (button: string): ScreenplayAction => ({
  a: 'csg',
  sg: `${button}-gallery`,
  mbv: `${button}-gallery`,
});

/**
 * Lets the user see what a choice in a panel has done to the diagram. On a phone the panel lies over it: there it is closed
 * meanwhile, and these steps open it again.
 */
export const lookAtDiagram = (
  button: string,
  time: number,
  ...opens: readonly ScreenplayAction[]
): ScreenplayAction[] => [
  { ...closePanel(button), narrow: true },
  pause(time),
  ...opens.map((each) => ({ ...each, narrow: true })),
];

const quickBar = '.quickaccesstoolbar';
export const quick = (button: string): string => `${quickBar} ${button}`;
export const goBack = (wait = 1500): ScreenplayAction =>
  clickAndDraw(quick('.id-browse-back-quick'), 5000, wait);

export const closeTimeline = click(quick('.id-timeline'), 500, { mbs: quick('.id-timeline') });

/** Confirms a dialog that brings something in, and waits until that is drawn. */
export const confirmImport = (dialog: string, limit?: number): ScreenplayAction =>
  clickAndDraw(okOf(dialog), limit, 1300);

/** Brings the hand to the bar of an item on the timeline, so that one looks there. */
export const goToBar = (name: TourText): ScreenplayAction => ({
  a: 'tlmi',
  in: said(name),
  tip: false,
  wa: 400,
});

/** Shows a kanban board as a whole; on a phone one could read nothing then. */
export const wholeBoard = (room?: number): ScreenplayAction[] => [
  { a: 'kbfit', ...(room !== undefined && { room }), wa: 800, narrow: false },
  { a: 'dfit', detail: true, wa: 800, narrow: true },
];

const view = '.id-viewmode';
const diagramSection = '.id-viewmode-diagram';

/** Switches something in the diagram section of the view panel on or off. The panel stays open where that was needed. */
export function switchInView(entry: string, on: boolean, wait = 500): ScreenplayAction[] {
  const isOther = on ? { mnbs: entry } : { mbs: entry };
  return [
    { ...openPanel(view), ...isOther },
    { ...expand(diagramSection), ...isOther },
    clickAndDraw(entry, 2000, wait, isOther),
  ];
}

/** Opens the view panel where the layouts are. */
export const openLayouts = [openPanel(view), expand(diagramSection), expand('.id-diagram-layout')];
export const chooseLayout = (entry: string, wait = 500): ScreenplayAction => clickAndDraw(entry, 1500, wait);

/** Moves the diagram so that all of it is seen, or else its middle. */
export const inSight: ScreenplayAction = { a: 'dfit', detail: true, wa: 800 };

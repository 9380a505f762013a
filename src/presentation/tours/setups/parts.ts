import type { ScreenplayAction } from '../../screenplay/action';
import { click, closeTimeline, hint, macro, onLargeScreens, pause } from '../catalogue/moves';
import type { TourText } from '../texts';

export const diagramWithoutTimeline: readonly ScreenplayAction[] = [
  closeTimeline,
  macro('clickQuickAccessToolbar', '.id-show-diagramview'),
];

/** Waits for a dialog, and until one has seen it. */
export const waitFor = (selector: string): ScreenplayAction => ({
  ...macro('waitUntilVisible', selector),
  wa: 400,
});

/** A text that may hold quotation marks, for a selector that looks for it between single ones. */
export const escapeSelectorQuote = (text: string): string => text.replace(/[\\']/g, '\\$&');

/** Lets the user read a text before it is brought in. */
export const showText = (dialog: string, text: string, explanation: TourText): ScreenplayAction[] => {
  const field = `${dialog} .tvl-text-input`;
  return [
    waitFor(field),
    { a: 'ttd', i: field, t: text, pt: true, wa: 600 },
    onLargeScreens(hint(explanation, field, 'right', 7000)),
    { ...pause(4000), narrow: true },
  ];
};

/** Opens an import of the editing panel, and shows where it stands. */
export const openInsert = (entry: string, explanation: TourText): ScreenplayAction[] => [
  macro('showSideGallery', '.id-editmode'),
  click('.id-insert>a', 500, { mbh: '.id-insert>div' }),
  onLargeScreens(hint(explanation, entry, 'right', 3500, 2500)),
  click(entry, 300),
];

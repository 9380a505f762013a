import type { Grix } from '../../../component';
import { translate } from '../../../core';
import type { ScreenplayAction } from '../../screenplay/action';
import { besideDialog, click, goToBar, hint, macro, said } from '../catalogue/moves';
import { escapeSelectorQuote, waitFor } from './parts';

const dialog = '.id-edit-item-dialog';
const line = '.tvl-timeline';
const calendar = '#ui-datepicker-div';
const usualHeight = 180;
const daysAhead = 30;

/** Turns the calendar from today's month to that of a later day, and chooses that. */
export function chooseDay(today: Date, days: number): ScreenplayAction[] {
  const day = new Date(today.getFullYear(), today.getMonth(), today.getDate() + days);
  const months = 12 * (day.getFullYear() - today.getFullYear()) + day.getMonth() - today.getMonth();
  const ofMonth = `[data-month='${day.getMonth()}'][data-year='${day.getFullYear()}']`;
  return [
    ...Array.from({ length: months }, () => click(`${calendar} .ui-datepicker-next`, 800)),
    click(`${calendar} td[data-handler='selectDay']${ofMonth} a:eq(${day.getDate() - 1})`, 1200),
  ];
}

export const timelineSetups = {
  /** In a high panel nothing lacks room. */
  timelineOverflow({ views: { timeline } }: Grix): ScreenplayAction[] {
    if (timeline.height > usualHeight) timeline.setTimelineHeight(usualHeight);
    return [hint('ha_h_tl_overflow', line, 'top', 7500, 1500), { a: 'tlo', tw: 3000, wa: 3000 }];
  },

  timelineDates: (): ScreenplayAction[] => [
    macro('clickItemToolbarByItemName', said('ha_s_marketing'), '.id-edit-item'),
    waitFor(dialog),
    click('.tvl-tabbed-dialog-tabs .id-edit-item-dates', 800),
    besideDialog('ha_h_tl_dates', dialog, 14_000, 2500),
    click(`${dialog} [data-udkey='due'] .tvl-ud-date`, 1200),
    ...chooseDay(new Date(), daysAhead),
    click(`${dialog} .id-edit-item-priority .tvl-selectlistbtn`, 800),
    click(
      `.ui-menu:visible .ui-menu-item-wrapper:contains('${escapeSelectorQuote(translate('option_high'))}')`,
      1200,
    ),
    click('.id-edit-ok', 1500, { waudr: true }),
    { a: 'tlsi', in: said('ha_s_marketing'), fit: 1.3, dur: 1500, wa: 600 },
    goToBar('ha_s_marketing'),
    hint('ha_h_tl_dates_marks', line, 'top', 7000),
  ],
} satisfies Record<string, (grix: Grix) => ScreenplayAction[]>;

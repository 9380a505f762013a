/*
 * Describes the help tour about the timeline. The second step opens the timeline, and the steps
 * after it rely on it being there, since they point at its bars, buttons and grid. The names of
 * sample items tie an action on a bar to the same item in the diagram. The range is set twice,
 * around the whole campus at first and around the foundation before that is dragged.
 */
import type { TourText } from '../texts';
import type { HelpTour } from '../tour';
import {
  besideTimeline,
  click,
  clickAndDraw,
  closePanel,
  expand,
  goBack,
  goToBar,
  hint,
  item,
  openPanel,
  prepared,
  quick,
  said,
  step,
} from './moves';

/**
 * The button that opens the timeline; the timeline itself is `line`. It is clicked under `mnbs`,
 * because a click on it would close a timeline that is open already.
 */
const timeline = quick('.id-timeline');
/**
 * A selector here, not the helper of the same name in `moves.ts` that makes a target for hints.
 */
const line = '.tvl-timeline';
const zoomIn = '.tvl-timeline-zoombtn:first';
const view = '.id-viewmode';
const fields = '.id-with-user-data';
/**
 * Merged into the clicks on the zoom and today buttons of the timeline, which are played as a
 * mousedown.
 */
const press = { et: 'mousedown' };

/** On a phone the card stands at the other end of the window. */
const onTimeline = { narrowTop: true };

/**
 * Slower than `goToBar`, so that one can read what appears. The waits in the step with the bars
 * come to 1500 + 3 × 2500 = 9000 ms, just as long as its bubble lasts.
 */
const pointAt = (name: TourText) => ({ a: 'tlmi', in: said(name), dur: 1500, wa: 2500 });

/**
 * The two hints with `ha_h_tl_count` exclude each other through `narrow`, so one of them plays in
 * a given window. In the drag step the whole bar is moved by 5 days and then its end alone by 4,
 * which puts the start 5 days later and the end 9.
 */
export const timelineTour: HelpTour = {
  ti: 'ha_tour_timeline',
  cleanup: true,
  loadsTarget: true,
  // The user may have chosen other fields for his own dates.
  view: { timelineStart: null, timelineEnd: null, timelineHeight: 180 },
  steps: [
    prepared('ha_tl_setup', 'timelineSetup', { zoom: 'detail', zoomAt: 'end' }),
    step('ha_tl_open', [
      hint('ha_h_tl_open', timeline, 'bottom', 3500),
      clickAndDraw(timeline, 2000, 800, { mnbs: timeline }),
      // Among all that the user has a date for, the weeks of this plan are a dot.
      { a: 'tlsi', in: said('ha_s_campus'), fit: 1.15, dur: 1500, wa: 400 },
      { ...hint('ha_h_tl_count', '.tvl-timeline-infotext', 'top', 5500), narrow: false },
      // There is no room for their number on a phone.
      { ...hint('ha_h_tl_count', '.tvl-timeline-span', 'top', 5500), narrow: true },
    ]),
    step(
      'ha_tl_bars',
      [
        hint('ha_h_tl_bars', line, 'top', 9000, 1500),
        pointAt('ha_s_construction'),
        pointAt('ha_s_permit'),
        pointAt('ha_s_opening'),
      ],
      onTimeline,
    ),
    prepared('ha_tl_overflow', 'timelineOverflow', onTimeline),
    step(
      'ha_tl_zoom',
      [
        hint('ha_h_tl_zoom', '.tvl-timeline-grid', 'top', 8000, 2000),
        click(zoomIn, 1200, press),
        click(zoomIn, 1500, press),
        click('.tvl-timeline-todaybtn', 2000, press),
      ],
      onTimeline,
    ),
    step(
      'ha_tl_sync',
      [
        { a: 'si', in: said('ha_s_opening'), wa: 1500 },
        goToBar('ha_s_opening'),
        hint('ha_h_tl_sync', line, 'top', 5000),
      ],
      onTimeline,
    ),
    step(
      'ha_tl_jump',
      [
        hint('ha_h_tl_jump', line, 'top', 4000, 2500),
        { a: 'tlci', in: said('ha_s_foundation'), dc: false, waudr: true, wto: 5000, wa: 1000 },
        hint('ha_h_tl_jump_root', item('ha_s_foundation'), 'right', 5500),
        goBack(),
      ],
      onTimeline,
    ),
    step(
      'ha_tl_fields',
      [
        openPanel(view),
        expand('.id-viewmode-diagram'),
        besideTimeline(hint('ha_h_tl_fields_switch', fields, 'right', 3500)),
        clickAndDraw(fields, 2000, 800, { mnbs: fields }),
        closePanel(view),
        besideTimeline(hint('ha_h_tl_fields', item('ha_s_construction'), 'right', 6000)),
      ],
      onTimeline,
    ),
    prepared('ha_tl_dates', 'timelineDates', onTimeline),
    step(
      'ha_tl_drag',
      [
        { a: 'si', in: said('ha_s_foundation'), wa: 600 },
        { a: 'tlsi', in: said('ha_s_foundation'), fit: 3, dur: 1500, wa: 600 },
        goToBar('ha_s_foundation'),
        hint('ha_h_tl_drag', line, 'top', 7000, 2500),
        { a: 'tldr', in: said('ha_s_foundation'), days: 5, waudr: true, wto: 5000, wa: 1500 },
        hint('ha_h_tl_drag_edge', line, 'top', 7000, 2500),
        { a: 'tldr', in: said('ha_s_foundation'), edge: 'end', days: 4, waudr: true, wto: 5000, wa: 1500 },
      ],
      onTimeline,
    ),
    step('ha_tl_try', [], { ui: true, ...onTimeline }),
    step('ha_tl_end', [], onTimeline),
  ],
};

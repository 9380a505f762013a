/*
 * Describes the help tour about relations, from drawing a line to labelling, styling, hiding and
 * following it. The steps build on one another: the line from permit to foundation that the second
 * step draws is labelled in the third and pointed at again while focusing. The line from sensors
 * to datacenter is made later, and it is the one that gets a colour, a pattern and a width. The
 * focus step jumps to three items in turn, and the step after it goes back three times.
 */
import type { HelpTour } from '../tour';
import {
  click,
  clickAndDraw,
  closePanel,
  expand,
  goBack,
  hint,
  inSight,
  item,
  line,
  lookAtDiagram,
  macro,
  openPanel,
  pause,
  prepared,
  quick,
  said,
  step,
} from './moves';

const dialog = '.id-edit-relation-dialog';
const view = '.id-viewmode';
const format = '.id-format-diagram';
/**
 * The toggle step clicks this twice, first under `mbs` to switch it off and then under `mnbs` to
 * switch it on. These are the conditions that `switchInView` uses, and the lines are shown again
 * at the end.
 */
const crossLinks = '.id-with-cross-links';
/**
 * Both ends of the line to be styled, in the form in which an `ort` action takes them.
 */
const fromSensors = { inf: said('ha_s_sensors'), int: said('ha_s_datacenter') };

/**
 * A list, because it is played in two places: first to reach the switch, then through
 * `lookAtDiagram`, which has closed the panel on a phone and opens it there with copies of these
 * steps.
 */
const openCrossLinks = [openPanel(view), expand('.id-viewmode-diagram')];
/** On a phone the panel closes with each choice that shows in the diagram. */
const openFormat = openPanel(format);

/** Around a new line the whole diagram is shown, but on a phone that line would be at the edge. */
const lineInSight = [
  { ...inSight, narrow: false },
  { ...pause(1000), narrow: true },
];

/**
 * The jump has up to 5000 ms to be drawn, and the fit must follow it, since it works on the new
 * diagram. The type of the parameter is taken from `said`, as `Name` is not exported.
 */
const focus = (name: Parameters<typeof said>[0]) => [
  { a: 'fn', in: said(name), waudr: true, wto: 5000, wa: 500 },
  inSight,
];

/**
 * The empty strings in the macros hold places. The tests compare the number of parameters with the
 * highest place in a macro, so none can be left out. In the label step, `waitUntilVisible` has to
 * stand between the click that opens the dialog and the macro that fills it.
 */
export const relationsTour: HelpTour = {
  ti: 'ha_tour_relations',
  cleanup: true,
  view: { stretch: 0.85 },
  steps: [
    prepared('ha_rel_setup', 'relationsSetup', { zoom: 'detail', zoomAt: 'end' }),
    step('ha_rel_create', [
      hint('ha_h_rel_create', item('ha_s_foundation'), 'right', 3500),
      macro('newRelationByItemNames', false, said('ha_s_permit'), said('ha_s_foundation')),
      ...lineInSight,
    ]),
    step('ha_rel_label', [
      { a: 'ort', inf: said('ha_s_permit'), int: said('ha_s_foundation'), wa: 800 },
      hint('ha_h_rel_toolbar', '.relationtoolbar', 'left', 3500),
      click('.relationtoolbar .id-edit-relation'),
      macro('waitUntilVisible', dialog),
      hint('ha_h_rel_label', dialog, 'left', 9000, 2500),
      {
        ...macro(
          'editRelationDialogContent',
          said('ha_rel_label_req'),
          '',
          said('ha_rel_label_dep'),
          '',
          '',
          '',
        ),
        wa: 2000,
      },
    ]),
    step('ha_rel_iot', [
      hint('ha_h_rel_iot', item('ha_s_datacenter'), 'top', 3500),
      {
        ...macro('newRelationByItemNames', false, said('ha_s_sensors'), said('ha_s_datacenter')),
        wa: 1000,
      },
      macro(
        'editRelationByItemNames',
        said('ha_s_sensors'),
        said('ha_s_datacenter'),
        said('ha_rel_label_data'),
        '',
        '',
        '',
        '',
        '',
      ),
      ...lineInSight,
    ]),
    step('ha_rel_style', [
      // A click brings it into the middle, also where it is selected already.
      { a: 'ort', ...fromSensors, wa: 600 },
      openFormat,
      expand(`${format}-relation`),
      hint('ha_h_rel_style', '.id-relation-color>a', 'right', 3500),
      expand('.id-relation-color'),
      clickAndDraw('.id-relation-color .tvl-colorpicker-color-field:eq(51)', 5000, 1000),
      openFormat,
      expand('.id-relation-line-style'),
      clickAndDraw('.id-relation-line-style .id-dotted-line', 5000, 1000),
      openFormat,
      expand('.id-relation-line-width'),
      clickAndDraw('.id-relation-line-width .id-thick-line', 5000, 1000),
      { ...closePanel(format), wa: 1500 },
    ]),
    step('ha_rel_toggle', [
      ...openCrossLinks,
      hint('ha_h_rel_toggle', crossLinks, 'right', 4500, 3000),
      clickAndDraw(crossLinks, 1500, 500, { mbs: crossLinks }),
      ...lookAtDiagram(view, 2500, ...openCrossLinks),
      clickAndDraw(crossLinks, 1500, 1000, { mnbs: crossLinks }),
      closePanel(view),
      inSight,
    ]),
    step('ha_rel_focus', [
      hint('ha_h_rel_focus', item('ha_s_legal'), 'top', 3500),
      ...focus('ha_s_legal'),
      ...focus('ha_s_foundation'),
      hint('ha_h_rel_focus_label', line('ha_s_permit', 'ha_s_foundation'), 'right', 5000),
      ...focus('ha_s_permit'),
      hint('ha_h_rel_focus_label2', line('ha_s_permit', 'ha_s_foundation'), 'right', 5000),
    ]),
    step('ha_rel_nav', [
      hint('ha_h_rel_nav', quick('.id-browse-back-quick'), 'bottom', 6000, 2500),
      goBack(1800),
      goBack(1800),
      goBack(500),
      inSight,
    ]),
    step('ha_rel_try', [], { ui: true, narrowTop: true }),
    step('ha_rel_end', []),
  ],
};

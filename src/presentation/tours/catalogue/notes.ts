/*
 * Describes the help tour about notes as an ordered list of steps. Steps made with `step` carry
 * their screenplay here, while those made with `prepared` name a setup that makes theirs when they
 * begin. The order matters: the panel opened in the second step is where the later hints and
 * clicks look for the note.
 */
import type { HelpTour } from '../tour';
import {
  click,
  clickAndDraw,
  closePanel,
  goBack,
  hint,
  item,
  openPanel,
  prepared,
  said,
  step,
} from './moves';

const panel = '.id-textnote-gallery';
const note = `${panel} .textnote`;
/** Lets the notes follow the selection. */
const sync = `${panel} .tvl-sidegalleryheader .tvl-toolbarbtn`;
/**
 * The click on the actions button has the same `mnbs` condition as the one on this entry, so the
 * menu is not opened when there is nothing to switch.
 */
const highlight = '.id-highlight-item-names';
const editing = `${panel} .id-text-note-edit-mode`;
/**
 * Lies inside the frame of the note, so it is used together with `iifs: note`.
 */
const link = "a[href^='itemid://']:first";

export const notesTour: HelpTour = {
  ti: 'ha_tour_notes',
  cleanup: true,
  loadsTarget: true,
  steps: [
    prepared('ha_nt_setup', 'notesSetup', { zoom: 'detail', zoomAt: 'end' }),
    step('ha_nt_panel', [
      { ...openPanel('.id-textnote'), wa: 1000 },
      click(sync, 500, { mnbs: sync }),
      click(`${panel} .id-actions`, 600, { mnbs: highlight }),
      click(highlight, 800, { mnbs: highlight }),
      hint('ha_h_nt_panel', `${panel} .tvl-sidegalleryheader`, 'right', 6000),
    ]),
    step('ha_nt_rich', [hint('ha_h_nt_rich', { iifs: note, selector: 'table' }, 'right', 6000)]),
    prepared('ha_nt_hilite', 'notesHighlight'),
    step('ha_nt_sync', [
      { a: 'si', in: said('ha_s_construction'), wa: 1200 },
      hint('ha_h_nt_sync', sync, 'right', 6000),
    ]),
    prepared('ha_nt_write', 'notesWrite'),
    prepared('ha_nt_links', 'notesLink'),
    step('ha_nt_save', [
      clickAndDraw(editing, 2000, 800, { mbs: editing }),
      hint('ha_h_nt_save', { iifs: note, selector: link }, 'bottom', 5000),
    ]),
    prepared('ha_nt_extract', 'notesExtract'),
    step('ha_nt_navigate', [
      hint('ha_h_nt_navigate', { iifs: note, selector: link }, 'bottom', 3500),
      clickAndDraw(link, 5000, 1000, { iifs: note }),
      hint('ha_h_nt_navigate_root', item('ha_s_datacenter'), 'bottom', 6000),
      goBack(),
      // There it would lie over the items among which one is to choose.
      { ...closePanel('.id-textnote'), narrow: true },
    ]),
    step('ha_nt_try', [], { ui: true }),
    step('ha_nt_end', []),
  ],
};

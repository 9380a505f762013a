import type { Grix } from '../../../component';
import { htmlToText, translate } from '../../../core';
import type { ScreenplayAction } from '../../screenplay/action';
import { itemByName } from '../../screenplay/items';
import {
  besideDialog,
  click,
  closePanel,
  hint,
  item,
  macro,
  onLargeScreens,
  openPanel,
  pause,
  said,
} from '../catalogue/moves';
import { dataCenterNoteHtml } from '../samples/campusNotes';
import { say } from '../samples/graphParts';
import { escapeSelectorQuote, waitFor } from './parts';

const panel = '.id-textnote-gallery';
const note = `${panel} .textnote`;
const frame = `${note} > iframe`;
const links = '.tvl-insert-hyperlink-dialog';
const linkTarget = `${links} .tvl-selectitem`;
const newItem = '.tvl-popup-frame:visible .id-new-textnote-item';

const inNote = (a: string, more: ScreenplayAction): ScreenplayAction => ({
  a,
  iifs: frame,
  i: 'body',
  ...more,
});
const select = (key: Parameters<typeof said>[0]) => inNote('st', { t: translate(key), wa: 800 });

export const noteSetups = {
  /** One has to be there before it can be shown. */
  async introNotes(grix: Grix): Promise<ScreenplayAction[]> {
    const name = said('ha_s_datacenter');
    const found = itemByName(grix, name);
    const html = dataCenterNoteHtml();
    const text = { html, text: htmlToText(html), name: '', description: '' };
    if (found) await grix.knowledge.notes.write(found.id, text, translate('text_note_header1'));
    // The dates have been seen, and need much room.
    await grix.views.changeSettings({ userData: 0 });
    return [
      { a: 'si', in: name, wa: 800 },
      { ...openPanel('.id-textnote'), wa: 1500 },
      onLargeScreens(hint('ha_h_intro_notes', panel, 'right', 5000, 0)),
      pause(4500),
      closePanel('.id-textnote'),
    ];
  },

  notesHighlight: () => [
    hint('ha_h_nt_hilite', { iifs: note, selector: 'ul' }, 'right', 3500, 2500),
    // Pointing at a name shows what it is about; a click would lead there.
    click(`.autohilite a:contains('${escapeSelectorQuote(say('ha_s_construction'))}'):first`, 800, {
      iifs: frame,
      et: 'mouseover',
    }),
    hint('ha_h_nt_hilite_tip', '.ttip', 'right', 5500),
  ],

  notesWrite: () => [
    { a: 'si', in: said('ha_s_foundation'), wa: 1200 },
    onLargeScreens(hint('ha_h_nt_write', note, 'right', 7000, 1200)),
    inNote('tt', { t: say('ha_nt_write_text'), wa: 1500 }),
  ],

  notesLink: () => [
    select('ha_nt_link_word'),
    click(`${panel} .id-edit`, 600),
    click('.tvl-popup-frame:visible .id-insert-hyperlink', 500),
    waitFor(linkTarget),
    besideDialog('ha_h_nt_links', links, 8000, 1500),
    click(linkTarget, 300),
    { a: 'ttd', i: linkTarget, t: say('ha_nt_link_term'), wa: 300 },
    { a: 'kd', i: linkTarget, kc: 40, wa: 1500 },
    click(
      `.ui-menu:visible .ui-menu-item-wrapper:contains('${escapeSelectorQuote(say('ha_s_datacenter'))}')`,
      1500,
    ),
    { ...macro('clickButton', `${links}+.ui-dialog-buttonpane button:first`), wa: 2500 },
  ],

  notesExtract: () => [
    select('ha_nt_extract_term'),
    hint('ha_h_nt_extract', `${panel} .id-actions`, 'right', 4000, 1500),
    click(`${panel} .id-actions`, 600),
    click(newItem, 1500, { waudr: true }),
    hint('ha_h_nt_extract_item', item('ha_nt_extract_term'), 'right', 6000),
  ],
} satisfies Record<string, (grix: Grix) => ScreenplayAction[] | Promise<ScreenplayAction[]>>;

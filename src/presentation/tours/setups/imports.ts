import { translate } from '../../../core';
import type { ScreenplayAction } from '../../screenplay/action';
import { okOf } from '../../screenplay/macros/dialogSteps';
import {
  besideDialog,
  click,
  closePanel,
  confirmImport,
  expand,
  hint,
  inSight,
  item,
  onLargeScreens,
  openPanel,
  said,
} from '../catalogue/moves';
import { say } from '../samples/graphParts';
import { importSampleCsv } from '../samples/solarPower';
import type { TourText } from '../texts';
import { escapeSelectorQuote, showText, waitFor } from './parts';

const notes = '.id-textnote';
const panel = `${notes}-gallery`;
const note = `${panel} .textnote`;
const frame = `${note} > iframe`;
const writing = `${panel} .id-text-note-edit-mode`;
const actions = `${panel} .id-actions`;
const automatic = '.tvl-popup-frame .id-auto-create-item';
const files = '.id-knowledgebase';
const articles = '.tvl-import-wikipedia-articles-dialog';
const csv = '.tvl-import-csv-dialog';
const json = '.tvl-export-json-dialog';

const exchange = (entry: string) => `${files}-gallery ${entry}`;
const openExchange: ScreenplayAction[] = [openPanel(files), expand(exchange('.id-import-export'))];
const select = (term: TourText): ScreenplayAction => ({
  a: 'st',
  iifs: frame,
  i: 'body',
  t: translate(term),
  mu: true,
  waudr: true,
  wto: 5000,
  wa: 1500,
});
/** Takes a field over by a key behind the text, unless that stands there already. */
const fill = (field: string, text: string, wait = 400): ScreenplayAction => ({
  a: 'tt',
  i: `${articles} ${field}`,
  t: text,
  tc: true,
  mnhv: text,
  wa: wait,
});

export const importSetups = {
  importNote: () => [
    { a: 'si', in: said('ha_s_imp_cells'), wa: 800 },
    { ...openPanel(notes), wa: 1000 },
    onLargeScreens(hint('ha_h_imp_paste', note, 'right', 5000, 1500)),
    { a: 'tt', iifs: frame, i: 'body', t: say('ha_s_imp_note'), pt: true, tc: true, wa: 2500 },
    click(writing, 1500, { mbs: writing }),
    onLargeScreens(hint('ha_h_imp_saved', note, 'right', 5000)),
  ],

  importAutoCreate: () => [
    // The note is saved first.
    waitFor(actions),
    hint('ha_h_imp_auto', actions, 'right', 4000, 1500),
    click(actions, 600),
    click(automatic, 1000, { mnbs: automatic }),
    select('ha_s_imp_term1'),
    hint('ha_h_imp_auto_item', item('ha_s_imp_term1'), 'right', 5000),
    select('ha_s_imp_term2'),
    select('ha_s_imp_term3'),
    click(actions, 600),
    click(automatic, 800, { mbs: automatic }),
    click(actions, 500, { mbv: automatic }),
  ],

  /** Without an answer it breaks off where it would point at the article, or when the dialog comes back. */
  importWikipedia: () => {
    const name = escapeSelectorQuote(say('ha_s_imp_wiki_term'));
    const article = `${articles} .tvl-title:contains('${name}')`;
    const others = `${articles} label:has(.tvl-title:contains('${name}')) ~ label`;
    return [
      { a: 'oit', in: said('ha_s_imp_grid'), wa: 500 },
      hint('ha_h_imp_wiki_btn', '.itemtoolbar .id-import-wikipedia-article', 'bottom', 3500, 2500),
      click('.itemtoolbar .id-import-wikipedia-article', 500),
      waitFor(`${articles} .tvl-search-text`),
      besideDialog('ha_h_imp_wiki_search', articles, 9000, 800),
      fill('.tvl-language-code', translate('wikipedia_lc')),
      fill('.tvl-max-results', '3'),
      fill('.tvl-search-text', say('ha_s_imp_wiki_term'), 600),
      waitFor(article),
      { ...hint('ha_h_imp_wiki_none', `${articles} .tvl-search-results`, 'right', 5000), mbh: article },
      { ...hint('ha_h_imp_wiki_pick', `${articles} .tvl-search-results`, 'right', 6000, 1200), mbv: article },
      click(article, 600, { et: 'mouseover' }),
      ...[0, 1].map((place) => click(`${others}:eq(${place}) input`, 600, { mbv: `${others}:eq(${place})` })),
      confirmImport(articles, 20_000),
      { mbh: articles, wb: 1000 },
      hint('ha_h_imp_wiki_item', item('ha_s_imp_wiki_term'), 'right', 5500),
    ];
  },

  importCsv: () => [
    { ...closePanel(notes), wa: 600 },
    ...openExchange,
    hint('ha_h_imp_csv_menu', exchange('.id-import-csv-data'), 'right', 3500, 2500),
    click(exchange('.id-import-csv-data'), 500),
    ...showText(csv, importSampleCsv(), 'ha_h_imp_csv_text'),
    confirmImport(csv, 20_000),
    closePanel(files),
    // The table has put its first module in the middle. What it joins is known by now.
    { a: 'fn', in: said('ha_s_imp_cells'), wa: 600 },
    inSight,
  ],

  importExport: () => [
    ...openExchange,
    hint('ha_h_imp_export_menu', exchange('.id-export-json-data'), 'right', 4500, 3500),
    click(exchange('.id-export-json-data'), 500),
    waitFor(`${json} .tvl-update-preview`),
    click(`${json} .tvl-update-preview`, 1500),
    hint('ha_h_imp_export_preview', `${json} .tvl-text-output`, 'right', 6000),
    click(okOf(json).replace(':first', ':last'), 800),
    closePanel(files),
  ],
} satisfies Record<string, () => ScreenplayAction[]>;

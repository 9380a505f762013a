import { layoutIds } from '../../../diagram';
import type { HelpTour } from '../tour';
import { hint, item, prepared, said, step } from './moves';

export const importTour: HelpTour = {
  ti: 'ha_tour_import',
  cleanup: true,
  view: { layout: layoutIds.radialStraight, crossLinks: 1, expandItems: 0, userData: 0 },
  steps: [
    prepared('ha_imp_setup', 'importSetup', { zoom: 'detail', zoomAt: 'end' }),
    step('ha_imp_outline', [
      hint('ha_h_imp_outline', item('ha_s_imp_cells'), 'right', 5500),
      hint('ha_h_imp_crosslink', item('ha_s_imp_battery'), 'right', 5500),
    ]),
    prepared('ha_imp_note', 'importNote'),
    prepared('ha_imp_auto', 'importAutoCreate'),
    prepared('ha_imp_wiki', 'importWikipedia', { req: 'wikipedia' }),
    step(
      'ha_imp_article',
      [
        { a: 'si', in: said('ha_s_imp_wiki_term'), wa: 1000 },
        hint(
          'ha_h_imp_article',
          { iifs: '.id-textnote-gallery .textnote', selector: 'p:first' },
          'right',
          6000,
        ),
      ],
      { req: 'wikipedia', needs: 'ha_s_imp_wiki_term' },
    ),
    prepared('ha_imp_csv', 'importCsv'),
    step('ha_imp_merge', [
      hint('ha_h_imp_merge', item('ha_s_imp_mono'), 'right', 5500),
      hint('ha_h_imp_shared', item('ha_s_imp_facade'), 'right', 5500),
    ]),
    prepared('ha_imp_export', 'importExport'),
    step('ha_imp_try', [], { ui: true }),
    step('ha_imp_end', [], { req: 'wikipedia' }),
    { ...step('ha_imp_end_nowiki', [], { req: '!wikipedia' }), ti: 'ha_t_imp_end' },
  ],
};

/*
 * Plays macros against the example and compares what can then be seen with a table of
 * expectations. A row pairs macro calls with the few values they should lead to; the calls go
 * through playMacros, then look gathers the state from the diagram's model, the visible elements
 * of the page and stateOf. The rows share one session and build on each other, so a single one
 * can't be run alone. The phone test opens a session of its own, because its screen and touch
 * settings are given at opening.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import { calm, settled, stateOf } from './diagramPlaces';
import type { Session } from './driver';
import { hurry } from './hurry';
import { openExample } from './openExample';
import { type MacroCall, playMacros } from './playMacros';

let session: Session;
beforeAll(async () => {
  session = await openExample({ reducedMotion: 'reduce' });
  await hurry(session.page);
});
// An error in the page during some row shows here, after the last one, and not at the row that
// caused it.
afterAll(async () => {
  expect(session.errors).toEqual([]);
  await session.close();
});

/** What one sees of the application. */
async function look() {
  const { page } = session;
  const seen = await page.evaluate(() => {
    const { diagram, presentation, shell, views, session } = window.app!;
    const { layout, zoom, stretch, rotation, perspective } = diagram.view;
    const visible = (selector: string) => window.scripts.findElements(`${selector}:visible`);
    // Takes the first match even if it is hidden, unlike visible: rows read expanded and
    // categories while no panel is open.
    const isOn = (selector: string) =>
      window.callControl(window.scripts.findElements(selector)[0], 'isselected');
    // Without a visible timeline this is undefined, and range and years are undefined with it
    // instead of failing.
    const timeline = visible('.tvl-timeline')[0];
    const range = timeline && (window.callControl(timeline, 'getrange') as { from: number; to: number });
    // Some values are reduced first. A panel's class id-viewmode-gallery gives id-viewmode, and a
    // class without such a part gives nothing. Items count only if they have a radius after the
    // move and aren't disappearing. Twelve hours are added to each end of the timeline before its
    // year is read, so an end that lies at 23:00 on 31 December 1599 by local time still gives
    // 1600.
    return {
      ...{ layout, zoom, stretch, rotation, perspective },
      panels: visible('.tvl-sidegallery').flatMap(
        ({ className }) => /id-[\w-]+(?=-gallery)/.exec(className) ?? [],
      ),
      sidebar: visible('.id-sidebar').length > 0,
      isPinned: shell.galleries.isPinned('id-viewmode'),
      dialog: visible('.tvl-dialog, .tvl-tabbed-dialog').length > 0,
      undo: session.undoLabels.length,
      multiSelect: diagram.selection.multiSelect,
      expanded: isOn('.id-expand-items'),
      categories: isOn('.id-show-categories'),
      views: shell.savedViews.list.map(({ n }) => n),
      savedView: shell.savedViews.selected,
      items: diagram.view.drawn!.items.filter(({ after, disappearing }) => after.radius > 0 && !disappearing)
        .length,
      listed: visible('.id-items-in-category-gallery .tvl-gallery-item').map(
        ({ textContent }) => textContent,
      ),
      mode: views.shown.traits.displayMode,
      columns: visible('.tvl-tableviewcolumn').length,
      years: range && [range.from, range.to].map((time) => new Date(time + 43_200_000).getFullYear()),
      presented: diagram.view.drawn!.getItem(session.presenting.focus?.item ?? -1)?.text,
      callouts: visible('.tvl-callout').map(({ textContent }) => textContent),
      picture: presentation.media.screenplayGetMediaOverlay()?.id,
    };
  });
  // Spread last, stateOf wins where a name is in both. Rows find root, selected and relation
  // there, as seen has none of them.
  return { ...seen, ...(await stateOf(page)) };
}

/**
 * Partial lets a row name just the values it is about; toMatchObject ignores the rest, so another
 * change stays unnoticed until a row names it.
 */
type Seen = Partial<Awaited<ReturnType<typeof look>>>;
/**
 * The buttons of such a dialog aren't inside it but in the div that follows it, so the path begins
 * at the dialog and steps to its neighbour.
 */
const dialogButton = (dialog: string) => `.${dialog} + div>div>button:first-child`;
/**
 * A picture of 9 by 9 that needs no request; the encoding keeps quotes, spaces and angle brackets
 * from breaking the address.
 */
const picture = `data:image/svg+xml,${encodeURIComponent('<svg xmlns="http://www.w3.org/2000/svg" width="9" height="9"/>')}`;

/** In this order: what one row has changed, the next ones find. */
const rows: [calls: MacroCall[], seen: Seen][] = [
  [[['clickButton', '.id-sidebar .tvl-sidegalleryheader td:last-child>*']], { sidebar: false }],
  [[['showSidebar']], { sidebar: true }],
  [[['pinSideGallery', '.id-viewmode']], { panels: ['id-viewmode'], isPinned: true }],
  [[['closeSideGallery', '.id-viewmode']], { panels: [] }],

  [
    [
      ['execInsertCommand', '.id-outlinedtext'],
      ['waitUntilVisible', '.tvl-insert-example'],
      ['clickButton', '.tvl-insert-example'],
      ['clickButton', dialogButton('tvl-insert-outlinedtext-dialog')],
      ['waitUntilInvisible', '.tvl-insert-outlinedtext-dialog'],
    ],
    { undo: 1 },
  ],
  [[['execUndoCommand', 0]], { undo: 0, panels: [], root: 'The Solar System' }],
  [[['enableMultiSelect', true]], { multiSelect: true, panels: ['id-editmode'] }],
  [[['disableMultiSelect']], { multiSelect: false, panels: [] }],
  [
    [
      ['clickItemToolbarByItemName', 'Moons', '.id-edit-item'],
      ['clickButton', '.id-edit-cancel'],
      ['execItemCommand', '.id-edit-item'],
      ['waitUntilVisible', '.id-edit-item-dialog'],
    ],
    { dialog: true, selected: ['Moons'] },
  ],
  [[['clickButton', '.id-edit-cancel']], { dialog: false }],

  [[['setLayoutMode', '.id-flowchart-topbottom', true]], { layout: 2, panels: ['id-viewmode'] }],
  [[['setLayoutMode', '.id-mindmap-circular-straight']], { layout: 1, panels: [] }],
  [[['selectDiagramMode', '.id-expand-items', true]], { expanded: true, panels: ['id-viewmode'] }],
  [[['selectDiagramMode', '.id-expand-items', false]], { expanded: true, panels: [] }],
  [[['setShowLabels', '.id-show-categories', false]], { categories: true, panels: [] }],
  [[['setZoom', 20, true]], { zoom: expect.closeTo(1.3), panels: ['id-viewmode'] }],
  [[['resetZoom', false]], { zoom: 1, panels: [] }],
  [[['setDistance', 20, true]], { stretch: expect.closeTo(1.4) }],
  [[['resetDistance', true]], { stretch: 1 }],
  [[['setRotation', 20, true]], { rotation: 30 }],
  [[['resetRotation', true]], { rotation: 0 }],
  [[['setPerspective', 20, true]], { perspective: 10 }],
  [[['resetPerspective']], { perspective: 0, panels: [] }],

  [[['saveView', 'Near', true, false]], { views: ['Near'] }],
  [[['saveView', 'Far']], { views: ['Far', 'Near'] }],
  [[['restoreView', 1]], { savedView: 1 }],
  [[['itemCategoryFilter', 3]], { items: 47 }],
  [[['toggleItemCategoryFilter', 'Giant planet']], { items: 51 }],
  [[['relationCategoryFilter', 0]], { panels: ['id-viewmode'] }],

  [
    [['showCategoryItems', 'Sun']],
    {
      panels: ['id-items-in-category'],
      listed: expect.arrayContaining(['Corona', 'Sunspots']),
    },
  ],
  [[['selectCategory', 'Giant planet']], { listed: ['Jupiter', 'Neptune', 'Saturn', 'Uranus'] }],
  [[['clickCategoryListItem', 'Saturn']], { selected: ['Saturn'] }],
  [
    [
      ['closeSideGallery', '.id-items-in-category'],
      ['clickItemToolbarByItemName', 'Saturn', '.id-edit-item'],
      ['clickButton', '.tvl-tabbed-dialog-tabs .id-edit-item-category'],
      ['selectItemCategoryInDialog', 'Moon'],
      ['selectItemTagInDialog', 'Water'],
      ['clickButton', '.id-edit-ok'],
      ['showCategoryItems', 'Giant planet'],
    ],
    { listed: ['Jupiter', 'Neptune', 'Uranus'] },
  ],
  [[['selectCategory', 'Water']], { listed: expect.arrayContaining(['Saturn']) }],

  [
    [
      ['closeSideGallery', '.id-items-in-category'],
      ['clickItemToolbar', 0, -1, '.id-edit-item'],
      ['clickButton', '.id-edit-cancel'],
    ],
    { selected: ['The Solar System'] },
  ],
  // The bar of another item is open, and the menu in which the command is isn't.
  [
    [
      ['clickItemToolbarByItemName', 'Titan', '.id-item-more'],
      ['clickItemToolbarByItemName', 'Moons', '.id-import-wikipedia-article'],
    ],
    { dialog: true, selected: ['Moons'] },
  ],
  [[['clickButton', '.tvl-import-wikipedia-articles-dialog + div button:last']], { dialog: false }],
  [
    [
      ['clickRelationToolbarByItemNames', 'The Solar System', 'Moons', '.id-edit-relation'],
      ['clickButton', '.id-edit-relation-dialog .id-edit-cancel'],
    ],
    { relation: 38 },
  ],
  [[['clickRelationToolbar', 0, 1, -1, '.id-edit-relation']], { dialog: true, relation: 1 }],
  [[['clickButton', '.id-edit-relation-dialog .id-edit-cancel']], { dialog: false }],

  [[['searchItemName', 'Titan']], { selected: ['Titan'] }],
  [[['searchItemNameAndClick', 'Ur', 'Uranus']], { selected: ['Uranus'] }],
  [[['clickQuickAccessToolbar', '.id-show-tableview']], { mode: 1, columns: 1 }],
  [[['openFirstTableViewColumnChilds']], { columns: 9 }],
  [[['closeLastTableViewColumn']], { columns: 8 }],
  [[['closeFirstTableViewColumn']], { columns: 7 }],
  [[['clickQuickAccessToolbar', '.id-show-diagramview']], { mode: 0 }],

  [
    [
      ['clickQuickAccessToolbarDirect', '.id-timeline'],
      ['timelineRange', 1600, '1700', 100],
    ],
    { years: [1600, 1700] },
  ],
  [[['timelineScrollToItem', 'Isaac Newton', 1]], { years: [1643, 1727] }],
  [[['timelineBrowseToItem', 'Isaac Newton']], { root: 'Isaac Newton' }],

  [[['presentItem', 'Johannes', 0, 'He found how planets move.']], { presented: 'Johannes Kepler' }],
  [[['presentAndSpeakItem', 'Newton', 0]], { presented: 'Isaac Newton' }],
  [
    [
      [
        'showCalloutOnElement',
        'one',
        'bubble',
        'green',
        '',
        '',
        'See more',
        '.quickaccesstoolbar .id-timeline',
        'bottom',
      ],
      ['showCalloutOnItem', 'two', 'card', '', '', '', 'A person', 'Johannes', 'bottom'],
    ],
    { callouts: [expect.stringContaining('See more'), expect.stringContaining('A person')] },
  ],
  [[['hideCallout', 'one']], { callouts: [expect.stringContaining('A person')] }],
  [[['hideAllCallouts']], { callouts: [] }],
  [[['showMediaOverlay', 'dot', picture, 'none', 100]], { picture: 'dot' }],
  [[['showRepositoryOverlay', 'stored', 1, 'none', 100]], { picture: 'stored' }],
  [[['hideMediaOverlay']], { picture: undefined }],
];

// The %j prints the calls as JSON, so each test is named by its macros. The shared state shows in
// neighbouring rows: the outlined text raises undo to 1, and execUndoCommand with 0 in the next
// row brings it back to 0.
it.each(rows)('%j', async (calls, seen) => {
  // A final true in calls such as setLayoutMode or selectDiagramMode keeps the panel open: with
  // .id-expand-items both true and false end in expanded, but panels holds id-viewmode in the
  // first case and nothing in the second.
  await playMacros(session, ...calls);
  await settled(session.page);
  await calm(session.page);
  // Asks again until the row fits or the time is up, because panels and dialogs may close a little
  // later than the macro ends.
  await expect.poll(look).toMatchObject(seen);
});

it('leaves no panel over the diagram of a phone, and finds the search behind its button', async () => {
  const phone = await openExample({
    viewport: { width: 390, height: 844 },
    ...{ hasTouch: true, isMobile: true, reducedMotion: 'reduce' },
  });
  const { page } = phone;
  await hurry(page);
  // The first two calls leave the id-viewmode panel open on the large screen, as their rows above
  // show; here nothing may be left of it.
  await playMacros(
    phone,
    ['pinSideGallery', '.id-viewmode'],
    ['setLayoutMode', '.id-flowchart-topbottom', true],
    ['searchItemNameAndClick', 'Ti', 'Titan'],
  );
  expect(await page.locator('.tvl-sidegallery[class*="-gallery "]').locator('visible=true').count()).toBe(0);
  expect(await page.evaluate(() => window.app!.diagram.view.layout)).toBe(2);
  // Ti is only the text typed; Titan is the entry to be clicked, and it must end up as the
  // selected item.
  expect(await stateOf(page)).toMatchObject({ selected: ['Titan'] });
  // Checked here, since afterAll looks at the shared session alone.
  expect(phone.errors).toEqual([]);
  await phone.close();
});

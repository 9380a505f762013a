/*
 * Tests the agent commands that change or report the view: settings, undo, browsing, panels,
 * fitting, the 3D camera, whiteboards and kanban cards. A command is sent with ask, or with
 * sendCommand where a refusal is expected, and its answer is compared with what look reads from
 * the running app and with the events that told returns. All tests share one page and build on the
 * state the earlier ones left, so many end by putting back the layout, mode or panel they changed.
 */
import type { Request } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import type { AgentTool } from '../protocol';
import { askAgent, sendCommand } from './agentCommands';
import { idsOf, isLoad } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;
beforeAll(async () => {
  session = await openExample({ reducedMotion: 'reduce' });
  // The sink is set once for all tests. It looks up window.told at each event, so events land in
  // whichever array was put there last.
  await session.page.evaluate(() =>
    window.app!.agent.setEventSink((name, data) => window.told.push([name, data])),
  );
});
// Each test starts with an empty list of events. Without void, the callback would return window
// itself, which evaluate would then have to carry out of the page.
beforeEach(() => session.page.evaluate(() => void Object.assign(window, { told: [] })));
afterAll(async () => {
  // The 409 is provoked by a test below, which answers a request with that status. Other errors
  // still fail the run.
  expect(session.errors.filter((text) => !text.includes('409'))).toEqual([]);
  await session.close();
});

const ask = (tool: AgentTool, args: object = {}, more = {}) => askAgent(session.page, tool, args, more);
const told = () => session.page.evaluate(() => window.told as [event: string, data: object][]);
/**
 * Picks plain values, since evaluate can only hand over data that can be serialised. Two results
 * can therefore be compared to show that a command changed nothing.
 */
const look = () =>
  session.page.evaluate(() => {
    // This session is the app's own. The callback runs in the page, where the outer variable of
    // that name does not exist.
    const { diagram, views, session } = window.app!;
    const { layout, layout3D, maxItems, crossLinks, childDecrease, labels, zoom } = diagram.view;
    const { displayMode } = views.shown.traits;
    const columns = diagram.view.kanban?.cv;
    const [undo] = session.undoLabels;
    const { root } = session;
    return {
      layout,
      layout3D,
      maxItems,
      crossLinks,
      childDecrease,
      labels,
      zoom,
      displayMode,
      undo,
      root,
      columns,
    };
  });

it.each<[AgentTool, object, code: string, message: string]>([
  ['tvl_set_diagram', {}, 'INVALID_ARGS', 'properties darf nicht leer sein.'],
  ['tvl_set_diagram', { properties: { constructor: 1 } }, 'INVALID_ARGS', 'constructor'],
  ['tvl_set_diagram', { properties: { mi: 'many' } }, 'INVALID_ARGS', 'mi kann nicht "many" sein.'],
  ['tvl_set_view_options', {}, 'INVALID_ARGS', 'hiddenRelationCount und itemShift.'],
  ['tvl_set_view_options', { crossLinks: false, decreaseChildElements: 'no' }, 'INVALID_ARGS', 'levelWise'],
  ['tvl_set_layout', { layout: 'x' }, 'INVALID_ARGS', 'layout muss eine Zahl sein.'],
  ['tvl_set_layout', { layout: 19 }, 'NOT_SUPPORTED', 'tvl_set_whiteboard_mode'],
  ['tvl_set_layout', { layout: 21 }, 'INVALID_ARGS', 'layout kann nicht 21 sein.'],
  ['tvl_set_display_mode', { mode: '4d' }, 'INVALID_ARGS', 'mode muss diagram, table oder 3d sein.'],
  ['tvl_select_nodes', { itemIds: ['x'] }, 'INVALID_ARGS', 'itemIds'],
  ['tvl_select_nodes', { itemIds: [99999] }, 'ITEM_NOT_FOUND', 'tvl_focus_node'],
  ['tvl_undo', { toLabel: 'Nothing' }, 'ITEM_NOT_FOUND', '"Nothing" in der Rückgängig-Liste'],
  ['tvl_batch', { steps: [{ cmd: 'tvl_undo', args: {} }] }, 'ACTION_FAILED', 'Abbruch in Schritt 0.'],
  ['tvl_browse', { action: 'up' }, 'INVALID_ARGS', 'action muss back, forward, goto oder list sein.'],
  ['tvl_browse', { action: 'goto', index: 50 }, 'INVALID_ARGS', 'index muss zwischen 0 und'],
  ['tvl_restore_bookmark', { name: 'Nowhere' }, 'ITEM_NOT_FOUND', 'Lesezeichen nicht gefunden: Nowhere'],
  ['tvl_toggle_ui_panel', { panel: 'toString' }, 'ITEM_NOT_FOUND', 'nicht vorhanden: toString'],
  ['tvl_toggle_ui_panel', { panel: 'help', section: 'id-insert' }, 'ITEM_NOT_FOUND', '"id-insert"'],
  ['tvl_adjust_view', { zoom: 'large' }, 'INVALID_ARGS', 'zoom muss eine Zahl sein.'],
  ['tvl_fit_view', { goal: 'best' }, 'INVALID_ARGS', 'goal muss all, labelHeight oder coverage sein.'],
  ['tvl_set_camera_3d', { position: { x: 1 } }, 'INVALID_ARGS', 'position braucht x, y und z'],
  ['tvl_get_camera_3d', {}, 'NOT_SUPPORTED', 'erst in die 3D-Ansicht wechseln'],
  ['tvl_create_whiteboard', { name: ' ' }, 'INVALID_ARGS', 'name erforderlich.'],
  ['tvl_set_whiteboard_mode', { state: 'on' }, 'INVALID_ARGS', 'state muss enter oder leave sein.'],
  ['tvl_set_whiteboard_mode', { whiteboardId: 1 }, 'ITEM_NOT_FOUND', 'Kein Whiteboard mit der ID 1.'],
  ['tvl_dissolve_whiteboard', {}, 'NOT_SUPPORTED', 'Es ist keine Fläche offen.'],
  ['tvl_move_kanban_card', { itemId: -1 }, 'INVALID_ARGS', 'itemId ungültig.'],
  ['tvl_move_kanban_card', { itemId: 1 }, 'INVALID_ARGS', 'newStatusCategory oder newLaneTag'],
])('%s refuses %j, and changes nothing', async (tool, args, code, message) => {
  // Taken anew for each row, as the state to compare with is simply the one the page is in.
  const before = await look();
  const reply = await sendCommand(session.page, tool, args);
  expect(reply).toMatchObject({ ok: false, error: { code, message: expect.stringContaining(message) } });
  // The state holds the label of the newest undo step, so a step with another label would show up
  // here as well. The empty list means that no event was sent either.
  expect([await look(), await told()]).toEqual([before, []]);
});

describe('settings of the view', () => {
  it.each<[AgentTool, args: object, answer: object, seen: object, event: object | undefined]>([
    [
      'tvl_set_diagram',
      { properties: { mi: 30, tv: 2 } },
      { applied: ['mi', 'tv'], warning: expect.stringContaining('tvl_set_display_mode') },
      { maxItems: 30, displayMode: 0, undo: 'AI: Format diagram' },
      { properties: ['mi', 'tv'] },
    ],
    [
      'tvl_set_diagram',
      { properties: { mi: null, tv: null } },
      { applied: ['mi', 'tv'] },
      { maxItems: 100 },
      { properties: ['mi', 'tv'] },
    ],
    // Lists are understood where the knowledge base keeps a text.
    [
      'tvl_set_diagram',
      { properties: { kbcv: ['Moon', 'Sun'] } },
      { applied: ['kbcv'] },
      { columns: '["Moon","Sun"]' },
      { properties: ['kbcv'] },
    ],
    [
      'tvl_set_view_options',
      { crossLinks: false, decreaseChildElements: 'levelWise', allLabels: false, noteTag: true },
      {
        applied: ['crossLinks', 'decreaseChildElements', 'allLabels', 'noteTag'],
        options: { crossLinks: false, markRootItem: true, decreaseChildElements: 'levelWise', noteTag: true },
      },
      {
        crossLinks: 0,
        childDecrease: 2,
        labels: { noteTag: true, categories: false },
        undo: 'AI: Change view',
      },
      { options: ['crossLinks', 'decreaseChildElements', 'allLabels', 'noteTag'] },
    ],
    // What labels carry is a matter of the browser.
    [
      'tvl_set_view_options',
      { categories: true },
      { applied: ['categories'], options: { categories: true } },
      { labels: { noteTag: true, categories: true }, undo: 'AI: Change view' },
      undefined,
    ],
    [
      'tvl_set_layout',
      { layout: '3' },
      { layout: 3, threeD: false, whiteboardLeft: false },
      { layout: 3, undo: 'AI: Layout' },
      { layout: 3, threeD: false },
    ],
    [
      'tvl_set_layout',
      { layout: 4, threeD: true },
      { layout: 4, threeD: true },
      { layout: 3, layout3D: 4 },
      { layout: 4, threeD: true },
    ],
    [
      'tvl_set_display_mode',
      { mode: 'table' },
      { displayMode: 1 },
      { displayMode: 1, undo: 'AI: Switch view' },
      { displayMode: 1 },
    ],
    ['tvl_set_display_mode', { mode: 'diagram' }, { displayMode: 0 }, { displayMode: 0 }, { displayMode: 0 }],
  ])('%s %j', async (tool, args, answer, seen, event) => {
    // The rows run in order, each on top of the last: null brings maxItems from 30 back to 100,
    // and the flat layout stays 3 while the row for 3D sets layout3D to 4.
    expect(await ask(tool, args)).toMatchObject(answer);
    expect(await look()).toMatchObject(seen);
    // The list is compared as a whole, so a second event for the same command would fail, as would
    // one for a row that expects none.
    expect(await told()).toEqual(event ? [['view_changed', event]] : []);
    // The view shows it already: nothing is loaded for it once more.
    const requests: Request[] = [];
    // Listening starts after the command has been answered. The measuring that follows is a round
    // trip to the page, in which a load still to come can show itself.
    session.page.on('request', (request) => requests.push(request));
    await ask('tvl_measure_view');
    expect(requests.filter(isLoad)).toEqual([]);
  });

  it('come back when they are undone, down to a step that is named', async () => {
    const { undo } = (await ask('tvl_get_undo_history')) as { undo: { label: string }[] };
    // The newest step comes first and the named one is undone too, hence the 1: with four steps
    // above it, its index is 4 and five are undone.
    const steps = undo.findIndex(({ label }) => label === 'AI: Change view') + 1;
    expect(await ask('tvl_undo', { toLabel: 'AI: Change view' })).toEqual({ steps, direction: 'undo' });
    // These are the values from before the named step, so the layouts set after it are gone as
    // well.
    expect(await look()).toMatchObject({ layout: 0, layout3D: 0, crossLinks: 1, childDecrease: 0 });
    // Asking for more steps than there are is no error. The redo stops at the end and reports how
    // many it made, and with nothing left it reports 0.
    expect(await ask('tvl_undo', { direction: 'redo', steps: 99 })).toEqual({ steps, direction: 'redo' });
    expect(await look()).toMatchObject({ layout: 3, layout3D: 4, crossLinks: 0 });
    expect(await ask('tvl_undo', { direction: 'redo' })).toEqual({ steps: 0, direction: 'redo' });
    // Leaves the flat layout at 0, which tests further down expect to find.
    await ask('tvl_undo', { toLabel: 'AI: Change view' });
  });
});

it('tells what could not be stored, or not be undone any more', async () => {
  const { page } = session;
  const before = await look();
  // Answers just the requests whose body names the action and passes the others on, so the rest of
  // the page keeps working. The route stays until unroute is called with the same pattern.
  const answerWith = async (action: string, reply: { status?: number; body: string }) => {
    await page.route('**/processaction.php*', (route) => {
      const isMeant = route.request().postData()?.includes(`action=${action}`);
      return isMeant ? route.fulfill(reply) : route.fallback();
    });
  };
  await answerWith('setdiagramproperty', { status: 409, body: '{"error":"Not now."}' });
  expect(await sendCommand(page, 'tvl_set_layout', { layout: 3 })).toMatchObject({
    error: { code: 'ACTION_FAILED', message: 'setdiagramproperty fehlgeschlagen.', detail: 'Not now.' },
  });
  // The failure goes to the agent with its detail. The user gets no notice of something he did not
  // do, and the view is as it was.
  expect(await page.locator('.tvl-notice').count()).toBe(0);
  expect(await look()).toEqual(before);
  // The route has to go first, or the next change of layout would be refused like this one.
  await page.unroute('**/processaction.php*');

  await ask('tvl_set_layout', { layout: 3 });
  await answerWith('undoredo', { body: JSON.stringify({ uc: { n: '<b>Titan</b>' } }) });
  // The name arrives with markup and is handed on as plain text: <b>Titan</b> becomes Titan.
  expect(await sendCommand(page, 'tvl_undo')).toMatchObject({
    error: { code: 'ACTION_FAILED', detail: { name: 'Titan' } },
  });
  expect(await page.locator('.ui-dialog:visible').count()).toBe(0);
  await page.unroute('**/processaction.php*');
  // With the real answers back, this takes away the layout 3 set above.
  await ask('tvl_undo');
});

it('goes back and forth among items, also while the user has a note that is not saved', async () => {
  const { page } = session;
  const [moons, titan] = await idsOf(page, 'Moons', 'Titan');
  // An id may be a number or its text, and one that is not drawn is listed without spoiling the
  // rest. In the table of refusals 99999 stood alone, and there the whole command failed.
  expect(await ask('tvl_select_nodes', { itemIds: [moons, `${titan}`, 99999] })).toEqual({
    selected: 2,
    notDrawn: [99999],
  });
  // The id given as text has become a number, as toEqual would tell the two apart.
  expect(await page.evaluate(() => window.app!.diagram.selection.items)).toEqual([moons, titan]);
  expect(await ask('tvl_select_nodes', { itemIds: [] })).toEqual({ selected: 0, cleared: true });
  // At three times the size Titan may lie outside the page, so being in view afterwards is the
  // work of the selection.
  await ask('tvl_adjust_view', { zoom: 3 });
  await ask('tvl_select_nodes', { itemIds: [titan] });
  const [seen] = ((await ask('tvl_measure_view', { items: [titan] })) as { items: object[] }).items;
  expect(seen).toMatchObject({ inView: true });
  await ask('tvl_adjust_view', { reset: true });
  await ask('tvl_select_nodes', { itemIds: [moons] });

  // Saved while item 1 is the root and the notes are closed. Both matter when it is restored
  // below.
  await ask('tvl_save_bookmark', { name: 'Everything' });
  await ask('tvl_focus_node', { itemId: moons });
  await page.click('.id-sidebar .id-textnote');
  await page.evaluate(() => window.app!.views.whenStill());
  // The panel must show the note of Moons before anything is typed, or the text could end up with
  // another item.
  await page.locator('.id-textnote-gallery .tvl-sidegalleryheader-title', { hasText: 'Moons' }).waitFor();
  // The editor lives in a frame of its own, and the click puts the keyboard there.
  await page.frameLocator('.textnote iframe').locator('body').click();
  await page.keyboard.type('Written meanwhile');
  // Without an action it goes back. Position counts from the newest place, so 1 is one step
  // behind, and index 0 further down leads to Moons again.
  expect(await ask('tvl_browse')).toMatchObject({ moved: true, position: 1, rootItemId: 1 });
  expect(await told()).toContainEqual(['view_changed', { rootItemId: 1 }]);
  // The text was never saved by hand, so finding it here shows that leaving the item stored it.
  expect(await ask('tvl_get_node', { itemId: moons })).toMatchObject({
    note: expect.stringContaining('Written meanwhile'),
  });
  expect(await ask('tvl_browse', { action: 'goto', index: 0 })).toMatchObject({ rootItemId: moons });
  expect(await look()).toMatchObject({ root: moons });
  // At the newest place there is nowhere to go, which is answered with moved false and not with an
  // error.
  expect(await ask('tvl_browse', { action: 'forward' })).toMatchObject({ moved: false });
  const restored = { bookmarkRestored: 'Everything', index: 0, rootItemId: 1 };
  expect(await ask('tvl_restore_bookmark', { name: 'Everything' })).toEqual(restored);
  expect(await look()).toMatchObject({ root: 1 });
  // The view was saved without the notes, but he is writing there.
  const notes = { panel: 'textnote', state: 'closed' };
  expect(await page.locator('.id-textnote-gallery').isVisible()).toBe(true);
  expect(await ask('tvl_toggle_ui_panel', { ...notes, state: 'close' })).toEqual(notes);
});

it('opens panels and their sections', async () => {
  const { page } = session;
  const viewmode = { panel: 'viewmode' };
  const section = 'id-viewmode-labels';
  const isSeen = (selector: string) => page.locator(selector).isVisible();
  // Without a state the command toggles, so a closed panel opens. With the state open, as in the
  // next call, an open panel stays open.
  expect(await ask('tvl_toggle_ui_panel', viewmode)).toEqual({ ...viewmode, state: 'open' });
  const open = await ask('tvl_toggle_ui_panel', { ...viewmode, section, state: 'open' });
  expect(open).toEqual({ ...viewmode, state: 'open', section, sectionState: 'open' });
  expect(await isSeen(`.${section} .id-show-note-tag`)).toBe(true);
  expect(await ask('tvl_toggle_ui_panel', { ...viewmode, state: 'close' })).toMatchObject({
    state: 'closed',
  });
  expect(await isSeen('.id-viewmode-gallery')).toBe(false);
});

it.each([
  ['closes', 'search', '.id-search-items-gallery input', { panel: 'search' }],
  ['gives its place to another', 'categories', '.id-select-category input', { panel: 'help', state: 'open' }],
])('lets who types in a panel finish before it %s', async (_, panel, field, args) => {
  const { page } = session;
  await ask('tvl_toggle_ui_panel', { panel, state: 'open' });
  // Filling with an empty text clears the field and puts the focus there, which the typing on the
  // keyboard needs.
  await page.fill(field, '');
  await page.keyboard.type('Moons');
  // Not awaited, so that the command is pending while the user types on. Ten characters at 60 ms
  // keep him busy for about 600 ms, and a panel closed in that time would cut the text short.
  const done = ask('tvl_toggle_ui_panel', args);
  await page.keyboard.type(' of Saturn', { delay: 60 });
  await done;
  expect(await page.inputValue(field)).toBe('Moons of Saturn');
  expect(await page.isVisible(field)).toBe(false);
  // The second row leaves the help open. After the first it is closed already, and closing it
  // again does no harm.
  await ask('tvl_toggle_ui_panel', { panel: 'help', state: 'close' });
});

describe('what is in sight', () => {
  type Report = {
    inView: number;
    drawn: number;
    label: { medianHeight: number };
    zoom: number;
    rounds: number;
  };
  const frame = (args = {}) => ask('tvl_fit_view', args) as Promise<unknown> as Promise<Report>;

  it('is fitted to the free part of the page, on which labels can be read', async () => {
    const preview = await ask('tvl_fit_view', { goal: 'coverage' }, { dryRun: true });
    expect(preview).toEqual({ wouldFit: 'coverage', dryRun: true });
    // The zoom is limited: 9 is asked for and 3 is what comes out. The answer gives the values
    // that apply, with stretch under the name distance.
    const adjusted = await ask('tvl_adjust_view', { zoom: 9, stretch: 1.5, rotation: 30 });
    expect(adjusted).toEqual({ adjusted: true, zoom: 3, distance: 1.5, rotation: 30, perspective: 0 });
    expect(await ask('tvl_adjust_view', { reset: true })).toMatchObject({
      zoom: 1,
      distance: 1,
      rotation: 0,
    });
    // Labels this large leave no room for everything, so some items fall outside the view, in
    // contrast to the default goal below, which has to show all that is drawn.
    const large = await frame({ goal: 'labelHeight', labelHeight: 60 });
    expect(Math.abs(large.label.medianHeight - 60)).toBeLessThan(4);
    expect(large.inView).toBeLessThan(large.drawn);
    const whole = await frame();
    expect([whole.inView, whole.rounds > 0]).toEqual([whole.drawn, true]);
    // Fitting what already fits needs no round and leaves the zoom alone, so repeated calls do not
    // make the view drift.
    expect(await frame()).toMatchObject({ rounds: 0, zoom: whole.zoom });
    // Finds items whose position lies to the left of or above the part of the page that is free.
    // Opening a panel makes that part smaller but does not move the items, so they count as
    // covered until the view is fitted again.
    const findCovered = () =>
      session.page.evaluate(() => {
        const { places } = window.app!.views;
        const { left, top } = places.getFreeViewportRect();
        return places.measureView('all').items!.filter(({ x, y }) => x < left || y < top);
      });
    expect(await findCovered()).toEqual([]);
    await ask('tvl_toggle_ui_panel', { panel: 'search', state: 'open' });
    expect(await findCovered()).not.toEqual([]);
    await frame();
    expect(await findCovered()).toEqual([]);
    await ask('tvl_toggle_ui_panel', { panel: 'search', state: 'closed' });
  });

  it('is measured at once, or when nothing loads any more', async () => {
    const [titan] = await idsOf(session.page, 'Titan');
    const { items } = (await ask('tvl_measure_view', { items: [titan] })) as {
      items: { cx: number; cy: number }[];
    };
    // The point is the centre of Titan itself, so Titan must come first among the nearest.
    const near = { nearestTo: { x: items[0]!.cx, y: items[0]!.cy }, waitUntilIdle: true };
    const { nearest, ...report } = await ask('tvl_measure_view', near);
    // Matching an array with an object checks just its first entry and its length. Which four
    // follow is left open.
    expect((nearest as { id: number }[]).map(({ id }) => id)).toMatchObject({ 0: titan, length: 5 });
    expect(report).toMatchObject({ busy: false, timedOut: false });
    // Something lasts, such as an import of the user's.
    await session.page.evaluate('tvl_disableScreenAndWait("Importing", 0)');
    // The wait ends after 300 ms with a report that says busy and timed out, so a long import does
    // not turn measuring into a failure.
    const late = await ask('tvl_measure_view', { waitUntilIdle: true, timeoutMs: 300 });
    expect(late).toMatchObject({ busy: true, timedOut: true });
    // Without this the page would stay busy, and later waits for idleness would time out.
    await session.page.evaluate('tvl_enableScreenAndStopWait()');
  });

  it('is seen in space, where the camera can be placed and held', async () => {
    // The view stays in 3D for the next test too, which takes its picture there and then returns
    // to the diagram.
    await ask('tvl_set_display_mode', { mode: '3d' });
    await session.page.evaluate(() => window.app!.views.whenStill());
    const whole = await frame({ follow: true });
    expect(whole).toMatchObject({ inView: whole.drawn, rounds: 1 });
    const near = await frame({ goal: 'labelHeight', labelHeight: 60, follow: false });
    // The tolerance is twice that of the flat diagram, 8 instead of 4.
    expect(Math.abs(near.label.medianHeight - 60)).toBeLessThan(8);
    const position = { x: 0, y: 100, z: 900 };
    expect(await ask('tvl_set_camera_3d', { position, lock: true })).toEqual({
      camera3DUpdated: true,
      locked: true,
    });
    expect(await ask('tvl_get_camera_3d')).toMatchObject({ position, locked: true });
    // A rotation without a position turns the camera where it stands, so the position set before
    // must still be reported.
    const rotation = { x: 0, y: 0.5, z: 0 };
    await ask('tvl_set_camera_3d', { rotation, lock: false });
    const turned = (await ask('tvl_get_camera_3d')) as { rotation: { y: number }; locked: boolean };
    expect(turned).toMatchObject({ position, locked: false, rotation: { y: expect.closeTo(0.5, 2) } });
  });

  it('comes as a picture, with what the graphics card draws', async () => {
    // A size below the smallest one is raised: 100 is asked for and the picture is 320 wide.
    const picture = (await ask('tvl_capture_view', { maxSize: 100, quality: 2 })) as { data: string };
    expect(picture).toMatchObject({
      mimeType: 'image/jpeg',
      width: 320,
      displayMode: 2,
      layers: 1,
    });
    // The page decodes the picture, and two pixels near its lower edge are read, 10 from the left
    // and 10 from the right. The red value is enough to tell white from dark, and the wide limits
    // leave room for what JPEG changes.
    const colors = await session.page.evaluate(async (data) => {
      const image = new Image();
      image.src = `data:image/jpeg;base64,${data}`;
      await image.decode();
      const context = Object.assign(document.createElement('canvas'), { width: 320, height: 206 }).getContext(
        '2d',
      )!;
      context.drawImage(image, 0, 0);
      return [10, 310].map((x) => context.getImageData(x, 195, 1, 1).data[0]!);
    }, picture.data);
    // The bar at the side is white, and space is dark.
    expect(colors[0]).toBeGreaterThan(230);
    expect(colors[1]).toBeLessThan(60);
    await ask('tvl_set_display_mode', { mode: 'diagram' });
  });
});

it('makes whiteboards, leaves them, and turns diagrams into them and back', async () => {
  const preview = await ask('tvl_create_whiteboard', { name: 'Plan' }, { dryRun: true });
  expect(preview).toEqual({ wouldCreateWhiteboard: 'Plan', dryRun: true });
  // The given undoLabel is used as it is, as look shows below, without the "AI: " that other steps
  // carry.
  const made = await ask(
    'tvl_create_whiteboard',
    { name: 'Plan', category: 'Board' },
    { undoLabel: 'A plan' },
  );
  const whiteboardId = made.whiteboardId as number;
  expect(made).toEqual({ whiteboardId, name: 'Plan', mode: true });
  expect(await ask('tvl_get_node', { itemId: whiteboardId })).toMatchObject({
    category: 'Board',
    tags: ['#board'],
  });
  expect(await look()).toMatchObject({ root: whiteboardId, layout: 19, undo: 'A plan' });
  // Leaving with returnToPreviousRoot leads back to item 1 and its layout 0, where the whiteboard
  // was created from.
  const left = await ask('tvl_set_whiteboard_mode', { state: 'leave', returnToPreviousRoot: true });
  expect(left).toEqual({ mode: false, whiteboardId: -1, layout: 0, rootItemId: 1 });
  // Leaving twice is harmless: the answer says so, and no second event is sent.
  const again = await ask('tvl_set_whiteboard_mode', { state: 'leave' });
  expect(again).toEqual({ mode: false, whiteboardId: -1, alreadyLeft: true });
  // Without arguments the command enters the whiteboard that was left last.
  expect(await ask('tvl_set_whiteboard_mode')).toEqual({ mode: true, whiteboardId });
  expect(await ask('tvl_set_layout', { layout: 0 })).toMatchObject({ whiteboardLeft: true });
  // The conversion takes the root item, so item 1 has to be the root first.
  await ask('tvl_focus_node', { itemId: 1 });
  expect(await ask('tvl_convert_to_whiteboard', {}, { dryRun: true })).toMatchObject({
    wouldConvertToWhiteboard: 1,
  });
  expect(await ask('tvl_convert_to_whiteboard')).toEqual({ whiteboardId: 1, mode: true, converted: true });
  expect(await sendCommand(session.page, 'tvl_convert_to_whiteboard')).toMatchObject({
    error: { code: 'NOT_SUPPORTED', message: expect.stringContaining('bereits eine Fläche') },
  });
  expect(await ask('tvl_dissolve_whiteboard')).toEqual({ itemId: 1, mode: false });
  expect(await look()).toMatchObject({ root: 1, layout: 0 });
  // Setting the layout accounts for both whiteboard_left and the first view_changed, and focusing
  // item 1 for the second. The dry runs, the repeated leaving and the refused conversion add
  // nothing.
  expect((await told()).map(([name]) => name)).toEqual([
    'whiteboard_entered',
    'whiteboard_left',
    'whiteboard_entered',
    'whiteboard_left',
    'view_changed',
    'view_changed',
    'whiteboard_entered',
    'whiteboard_dissolved',
  ]);
});

it('moves cards of a kanban board to another column and lane', async () => {
  const [titan] = await idsOf(session.page, 'Titan');
  const card = { itemId: titan };
  // The card already carries the tag of the lane it will move to. The move takes A away and must
  // not add B a second time, so A, X, B becomes X, B.
  await ask('tvl_update_node', { ...card, tags: ['A', 'X', 'B'] });
  const move = { ...card, newStatusCategory: 'Done', newLaneTag: 'B', oldLaneTag: 'A' };
  const would = { wouldMoveCard: titan, toCategory: 'Done', toLane: 'B', dryRun: true };
  expect(await ask('tvl_move_kanban_card', move, { dryRun: true })).toEqual(would);
  expect(await ask('tvl_move_kanban_card', move)).toMatchObject(card);
  expect(await ask('tvl_get_node', card)).toMatchObject({ category: 'Done', tags: ['X', 'B'] });
  // With a category alone the card changes its column, and its tags stay as they are.
  await ask('tvl_move_kanban_card', { ...card, newStatusCategory: 'Moon' });
  expect(await ask('tvl_get_node', card)).toMatchObject({ category: 'Moon', tags: ['X', 'B'] });
});

it('answers behind other windows, too', async () => {
  const { page } = session;
  await page.evaluate(() => {
    const { requestAnimationFrame } = window;
    // An own property hides the one the document inherits. It is configurable, so deleting it
    // later brings the real value back.
    Object.defineProperty(document, 'hidden', { configurable: true, value: true });
    // Takes a callback and never runs it, as happens to a page that is not shown. A command that
    // waited for the next frame would hang here.
    window.requestAnimationFrame = () => 0;
    document.dispatchEvent(new Event('visibilitychange'));
    // The function stays in the page because it holds the original requestAnimationFrame, which
    // cannot be handed out through evaluate.
    Object.assign(window, {
      comeBack() {
        Reflect.deleteProperty(document, 'hidden');
        window.requestAnimationFrame = requestAnimationFrame;
        document.dispatchEvent(new Event('visibilitychange'));
      },
    });
  });
  const [titan] = await idsOf(page, 'Titan');
  for (const mode of ['3d', 'table', 'diagram']) {
    expect(await ask('tvl_set_display_mode', { mode })).toHaveProperty('displayMode');
    expect(await ask('tvl_fit_view', { goal: 'labelHeight', labelHeight: 40 })).toHaveProperty('rounds');
    // In the table the root item is selected instead of Titan, while the two kinds of diagram use
    // Titan.
    expect(await ask('tvl_select_nodes', { itemIds: [mode === 'table' ? 1 : titan] })).toMatchObject({
      selected: 1,
    });
    expect(await ask('tvl_measure_view', { waitUntilIdle: true })).toMatchObject({ timedOut: false });
    expect(await ask('tvl_capture_view', { maxSize: 400 })).toMatchObject({ width: 400 });
  }
  expect(await ask('tvl_toggle_ui_panel', { panel: 'help' })).toMatchObject({ state: 'open' });
  expect(await ask('tvl_set_layout', { layout: 7 })).toMatchObject({ layout: 7 });
  // Undoes the disguise, so that the page draws again before it is closed.
  await page.evaluate(() => (window as unknown as { comeBack(): void }).comeBack());
});

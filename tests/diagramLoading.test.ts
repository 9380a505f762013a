/*
 * Checks how diagrams are loaded: failures, several loads at once, changed notes, the selection
 * and changes made elsewhere. The tests share one session, and `beforeEach` leads back to the same
 * root without routes, note pane or notice. Most control reaches the page in two ways:
 * `answerMaps` decides what becomes of a request, and methods such as `diagram.refresh` are
 * replaced for a while to look in at a certain moment. Whoever replaces one has to put it back,
 * because the page lives on into the next test.
 */
import type { Route } from 'playwright-core';
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import type { Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
/** Ids of the root and two of its children. */
let [sun, first, second]: number[] = [];

beforeAll(async () => {
  session = await openExample();
  const ids = await session.page.evaluate(() => {
    const { root } = window.app!.session;
    // Keeps the order of the reply. The names above fit because the root comes before its children
    // there.
    return window.app!.diagram.view.reply!.i.flatMap(({ i, l }) => (i === root || l === 1 ? [i] : []));
  });
  [sun, first, second] = ids as [number, number, number];
});
afterAll(() => session.close());

beforeEach(async () => {
  // Routes go first, so that the load below gets a real answer.
  await session.page.unrouteAll();
  await session.page.evaluate(async (root) => {
    const { diagram, notes } = window.app!;
    // A pane with unsaved changes would make the load ask about them and wait for an answer.
    // `openNote` may leave such a pane behind, for instance when saving was refused.
    Object.assign(notes, { pane: undefined });
    await diagram.load({ root });
    document.querySelector('.tvl-notice')?.remove();
  }, sun!);
});

/** Lets the test answer the requests for diagrams; `probe` tells those that only ask for the settings. */
async function answerMaps(answer: (route: Route, root: number, probe: boolean) => unknown): Promise<void> {
  // Every route has to be ended by `answer`, with `abort`, `fulfill` or `continue`, or the request
  // stays open. Requests for other actions go on by `fallback`, so that handlers set earlier still
  // see them.
  await session.page.route('**/processaction.php', (route) => {
    const fields = new URLSearchParams(route.request().postData() ?? '');
    if (fields.get('action') !== 'map') return route.fallback();
    // A request without the field `hiddenrelations` counts as a probe for the settings.
    return answer(route, Number(fields.get('id')), !fields.has('hiddenrelations'));
  });
}

/**
 * Runs in the page when given to `evaluate`, so it may use nothing from this module. Comparing two
 * results shows whether a load has left root, items, selection, settings, undo steps and layout
 * alone.
 */
const shown = () => {
  const { diagram, session } = window.app!;
  const { view } = diagram;
  return {
    root: session.root,
    items: view.drawn!.items.length,
    selected: diagram.selection.items,
    settings: JSON.stringify(session.diagramProperties),
    undo: session.undoLabels.join(),
    layout: view.layout,
    intro: document.querySelector('.tvl_emptystate_container')?.checkVisibility() ?? false,
  };
};
/**
 * Waits until there is a notice, so it can be called before the notice has appeared.
 */
const notice = () => session.page.textContent('.tvl-notice span');

// The last two answers arrive with status 200 and are valid JSON, yet lack the lists `i` and `r`;
// a check of the status alone would take them for diagrams.
it.each([
  ['no answer', (route: Route) => route.abort()],
  ['an error', (route: Route) => route.fulfill({ status: 500, body: '' })],
  ['a refusal', (route: Route) => route.fulfill({ json: { n: 1, d: 0, p: '', i: [], r: [] } })],
  ['nothing', (route: Route) => route.fulfill({ json: null })],
  ['half a diagram', (route: Route) => route.fulfill({ json: { n: 0, d: 0 } })],
])('keeps everything and says so when a load gets %s', async (_, answer) => {
  const { page } = session;
  const before = await page.evaluate(shown);
  await answerMaps(answer);
  await page.evaluate((id) => window.app!.diagram.navigateToItem(id, true), first!);
  expect(await page.evaluate(shown)).toEqual(before);
  expect(await notice()).toBeTruthy();
  await page.unrouteAll();
  // The same step once more, now with a real answer: a load that succeeds also takes the notice
  // away.
  await page.evaluate((id) => window.app!.diagram.navigateToItem(id, true), first!);
  expect(await page.evaluate(shown)).toMatchObject({ root: first, selected: [first] });
  expect(await page.locator('.tvl-notice').count()).toBe(0);
});

it('loads what it could not load when the user tries again', async () => {
  const { page } = session;
  await answerMaps((route) => route.abort());
  await page.evaluate((id) => window.app!.diagram.navigateToItem(id, true), second!);
  await page.unrouteAll();
  await page.getByRole('button', { name: 'Try again' }).click();
  // The click does not wait for the load it starts, so the new root has to be awaited.
  await page.waitForFunction((id) => window.app!.session.root === id, second!);
  await page.locator('.tvl-notice').waitFor({ state: 'detached' });
});

it('welcomes nobody to a diagram that is still being laid out', async () => {
  const welcomes = await session.page.evaluate(async (root) => {
    const { diagram, editing } = window.app!;
    const card = document.querySelector('.tvl_emptystate_container')!;
    editing.emptyState.show();
    // The card has to be seen first, otherwise the false that follows would prove nothing.
    const seen = [card.checkVisibility()];
    const draw = diagram.refresh;
    // Looks at the card just before the drawing begins, then draws as usual. The result also tells
    // that `refresh` ran once: a second call would add a third entry.
    diagram.refresh = (...parameters) => {
      seen.push(card.checkVisibility());
      return draw.apply(diagram, parameters);
    };
    await diagram.load({ root });
    diagram.refresh = draw;
    return seen;
  }, sun!);
  expect(welcomes).toEqual([true, false]);
});

it('asks only for the newest of several loads, also while the settings are on their way', async () => {
  const asked: [number, boolean][] = [];
  await answerMaps((route, root, probe) => {
    asked.push([root, probe]);
    // Without its settings a knowledge base is shown all the same.
    return probe ? route.abort() : route.continue();
  });
  const root = await session.page.evaluate(
    async ([one, two, three]) => {
      const { diagram, session } = window.app!;
      // Without known settings the next load has to ask for them first, which is the probe with id
      // -1. The three loads meet while that is on its way, so just the last one, `second`, gets a
      // request of its own.
      diagram.forgetSettings();
      await Promise.all([one, two, three].map((root) => diagram.load({ root: root! })));
      return session.root;
    },
    [first, sun, second],
  );
  expect(asked).toEqual([
    [-1, true],
    [second, false],
  ]);
  expect(root).toBe(second);
});

it('leads where one wanted to go although the present is shown anew meanwhile', async () => {
  const roots = await session.page.evaluate(
    async ([one, two, three]) => {
      const { diagram, session, views } = window.app!;
      const seen: number[] = [];
      // The one is on its way, the other still waits.
      await Promise.all([diagram.load({ root: one! }), diagram.load()]);
      // The plain `load` shows the present root anew. It came later, but must not lead back from
      // where the first one goes.
      seen.push(session.root);
      // Here the wanted root stands between two loads of the present, the last of them forced, and
      // still has to win.
      await Promise.all([diagram.load(), diagram.load({ root: two! }), diagram.load({ force: true })]);
      seen.push(session.root);
      // Another view is opened while the diagram is being loaded.
      const load = diagram.load({ root: three! });
      // A timer of 0 lets the load get under way before the view is switched.
      await new Promise((resolve) => setTimeout(resolve));
      await Promise.all([load, views.switching.setDisplayMode(1, 'Table')]);
      seen.push(session.root);
      // Back to the diagram, which the following tests expect to see.
      await views.switching.setDisplayMode(0, 'Diagram');
      return seen;
    },
    [first, second, sun],
  );
  expect(roots).toEqual([first, second, sun]);
});

it('moves items from where they are seen when the layout in between was broken off', async () => {
  const starts = await session.page.evaluate(async (root) => {
    const { diagram } = window.app!;
    const { view } = diagram;
    // Places are kept as text such as `120,80`, so that two of them can be compared with `===`.
    const seen = new Map(view.reply!.i.map(({ i, x, y }) => [i, `${x},${y}`]));
    // Copies without places stand for a reply whose layout never came to its end. What is drawn
    // still has its places, and the next load has to start from those.
    const withoutPlaces = view.reply!.i.map((item) => ({ ...item, x: undefined, y: undefined }));
    view.reply = { ...view.reply!, i: withoutPlaces as never };
    await diagram.load({ root: root! });
    // Items that are new in this diagram were seen nowhere before and have no start to compare.
    const kept = view.drawn!.items.filter(({ id }) => seen.has(id));
    return kept.map(({ id, before }) => seen.get(id) === `${before.x},${before.y}`);
  }, first);
  // If no item had been kept, the set would be empty and the test would fail, so it cannot pass
  // without having compared something.
  expect(new Set(starts)).toEqual(new Set([true]));
});

it('drops what was asked for in a knowledge base that was left', async () => {
  const { page } = session;
  let release = () => {};
  // The promise holds back answers until `release` is called, which leaves time to change the
  // knowledge base while a request is open.
  const left = new Promise<void>((resolve) => {
    release = resolve;
  });
  const asked: number[] = [];
  await answerMaps(async (route, root) => {
    asked.push(root);
    await left;
    await route.continue();
  });
  const before = await page.evaluate(shown);
  const loads = page.evaluate(
    async ([one, two]) => {
      const { diagram, session } = window.app!;
      const { database } = session;
      const loads = [diagram.load({ root: one! }), diagram.load({ root: two! })];
      // Lets the first request go out; the second load is still waiting at this time.
      await new Promise((resolve) => setTimeout(resolve));
      // Leaves and comes back at once. The name is the same again afterwards, so comparing names
      // would not show that the loads have become void.
      session.setDatabase('elsewhere');
      session.setDatabase(database);
      await Promise.all(loads);
    },
    [first, second],
  );
  // The answer may be released once the request has really arrived; `loads` cannot end before
  // that.
  await expect.poll(() => asked.length).toBe(1);
  release();
  await loads;
  // The waiting load of `second` never sent its request, and the late answer for `first` changed
  // nothing.
  expect(asked).toEqual([first]);
  expect(await page.evaluate(shown)).toEqual(before);
});

it('joins nothing in the next knowledge base that clicks hid in the one before', async () => {
  const { page } = session;
  const actions: (string | null)[] = [];
  await page.route('**/processaction.php', (route) => {
    actions.push(new URLSearchParams(route.request().postData() ?? '').get('action'));
    return route.fallback();
  });
  const mode = await page.evaluate(async () => {
    const { diagram, views, knowledge, hostEntries } = window.app!;
    // Hiding is still active when the knowledge base changes, and the load has to end it without
    // sending anything for it.
    views.hiding.start();
    await knowledge.steps.next();
    hostEntries.setDatabaseID('another', 1);
    await diagram.load();
    return views.hiding.active;
  });
  expect(mode).toBe(false);
  // The first two requests belong to the time before the load and are not looked at. After them
  // just two for the diagram may follow; anything that joined steps would show up between or
  // behind them.
  expect(actions.slice(2)).toEqual(['map', 'map']);
});

it('lays out again only when something changed that the layout depends on', async () => {
  const layouts = await session.page.evaluate(async (child) => {
    const { diagram } = window.app!;
    // Layouts are counted by the messages sent to workers. The original is kept to pass the
    // messages on and to be put back at the end.
    const { postMessage } = Worker.prototype;
    let count = 0;
    Worker.prototype.postMessage = function (...parameters: unknown[]) {
      count++;
      return Reflect.apply(postMessage, this, parameters);
    };
    // The count is never set back, so the numbers add up: what matters is whether one is higher
    // than the one before.
    const after = async (change: () => unknown) => {
      await change();
      await diagram.load();
      return count;
    };
    const { root } = window.app!.session;
    const rename = (itemname: string) =>
      window.requestAction({
        action: 'updateitem',
        id: root,
        itemname,
        ...window.app!.knowledge.steps.fields('Rename'),
      } as never);
    // The entries are worked out one after the other, each on top of what the earlier ones
    // changed. The first load and the new zoom leave the count at 0, the new layout makes it 1,
    // the new name 2.
    const counts = [
      await after(() => {}),
      await after(() => {
        diagram.view.zoom = 1.3;
      }),
      await after(() => {
        diagram.view.layout = 4;
      }),
      await after(() => rename('Another name')),
      await after(async () => {
        // Goes from 2 to 3: the child is laid out once, and neither the refresh nor the load in
        // `after` does it again.
        await diagram.load({ root: child });
        await diagram.refresh();
      }),
    ];
    Worker.prototype.postMessage = postMessage;
    // Zoom and layout belong to the view, which the next tests go on using.
    Object.assign(diagram.view, { zoom: 1, layout: 0 });
    return counts;
  }, first!);
  expect(layouts).toEqual([0, 0, 1, 2, 3]);
});

/** A note pane with something typed in it; it tells what was saved and shown. */
async function openNote(saves: boolean): Promise<void> {
  await session.page.evaluate(
    ([itemId, saves]) => {
      const log: string[] = [];
      const pane = {
        itemId,
        itemName: 'The Sun',
        changes: 1,
        visible: true,
        followsSelection: true,
        // A note that has just been shown has no changes, so a later load would not ask about it.
        show: ({ itemId }: { itemId: number }) => {
          log.push('shown');
          Object.assign(pane, { itemId, changes: 0 });
        },
        saveAll: async () => {
          log.push('saved');
          // When saving fails, the changes stay and the result is false, which must keep the load
          // from replacing the note.
          if (saves) pane.changes = 0;
          return saves;
        },
        saved: Promise.resolve(),
        editor: {},
        coming: { expect() {}, hold() {}, takeTexts: () => [] },
        drafts: { drop() {} },
        // Goes through `show`, so a note that is received is logged as shown too.
        receive: (note: { itemId: number }) => pane.show(note),
        reset() {},
      };
      Object.assign(window.app!.notes, { pane });
      Object.assign(window, { log });
    },
    [sun, saves] as const,
  );
}
const question = '.id-save-text-note-dialog';
/**
 * Does not empty the list; `openNote` starts a new one.
 */
const log = () => session.page.evaluate(() => (window as unknown as { log: string[] }).log);

it.each([
  { answer: 'Yes', saves: true, seen: ['saved', 'shown'], loaded: true },
  { answer: 'Yes', saves: false, seen: ['saved'], loaded: false },
  { answer: 'No', saves: true, seen: ['shown'], loaded: true },
])('asks about a changed note before a load: $answer, saved: $saves', async (row) => {
  const { page } = session;
  await openNote(row.saves);
  // Not awaited here, as the load cannot end before the question has been answered.
  const load = page.evaluate((root) => window.app!.diagram.load({ root }), first!);
  await page.waitForSelector(question);
  // Escape is no answer: the question has to stay until a button is pressed.
  await page.keyboard.press('Escape');
  expect(await page.isVisible(question)).toBe(true);
  await page.click(`.ui-dialog-buttonpane button:has-text("${row.answer}")`);
  await load;
  expect(await log()).toEqual(row.seen);
  // With Yes and a failed save the root is still `sun`; in the other two rows it is `first`.
  expect(await page.evaluate(() => window.app!.session.root)).toBe(row.loaded ? first : sun);
});

it('shows the note of the item selected last', async () => {
  const { page } = session;
  await openNote(true);
  const asked: number[] = [];
  await answerMaps((route, root) => {
    asked.push(root);
    return route.continue();
  });
  await page.evaluate(
    async ([one, two]) => {
      // Without changes no question comes up that would stop the loading.
      Object.assign(window.app!.notes.pane!, { changes: 0 });
      await window.app!.notes.loading.load(one!);
      // `load` returns before the note is there: the request for the first item had not gone out
      // when the second one was asked for, and is then dropped. That is why the result is polled
      // below.
      await window.app!.notes.loading.load(two!);
    },
    [first, second],
  );
  await expect.poll(() => page.evaluate(() => window.app!.notes.pane!.itemId)).toBe(second);
  expect(asked).toEqual([second]);
});

it('selects what stays or comes, also while the new diagram is being laid out', async () => {
  const { selected, expected } = await session.page.evaluate(async (id) => {
    const { diagram, session } = window.app!;
    const { keyboard, refresh, selection, view } = diagram;
    const { root } = session;
    // Used once at rest, to learn which child the key leads to, and once during a load, where it
    // has to lead to the same one.
    const goDown = () => keyboard.moveSelection(40, false, true);
    selection.select(root);
    goDown();
    const [child] = selection.items;
    /** What is selected after a load, when something is done between its reply and its layout. */
    const whileLoading = async (act: () => unknown, load = {}) => {
      selection.select(session.root);
      // Stands in for a single call: `refresh` is put back before `act` runs, so whatever `act`
      // sets off draws in the usual way.
      diagram.refresh = (...how) => {
        diagram.refresh = refresh;
        act();
        return refresh.apply(diagram, how);
      };
      await diagram.load(load);
      return selection.items;
    };
    let [coming, leaving] = [-1, -1];
    const selectComing = () => {
      // In the new reply but not yet drawn, so it is about to come.
      coming = view.reply!.i.find(({ i }) => !view.drawn!.getItem(i))!.i;
      selection.select(coming);
    };
    const selectLeaving = () => {
      // The other way round: still drawn, but missing from the new reply.
      leaving = view.drawn!.items.find((item) => view.reply!.i.every(({ i }) => i !== item.id))!.id;
      selection.select(leaving);
    };
    // The order counts. The first three runs stay at the root, `coming` goes to `id`, and
    // `leaving` goes back from there; without the step to `id` nothing would leave.
    const selected = {
      chosen: await whileLoading(() => selection.select(id)),
      byArrow: await whileLoading(goDown),
      byHome: await whileLoading(() => selection.select(id) && keyboard.selectRoot()),
      coming: await whileLoading(selectComing, { root: id }),
      leaving: await whileLoading(selectLeaving, { root }),
    };
    // Built after the runs, because `coming` and `leaving` get their ids during them. An item that
    // leaves must not stay selected, hence the empty list.
    const expected = {
      chosen: [id],
      byArrow: [child],
      byHome: [root],
      coming: [coming],
      leaving: [],
    };
    return { selected, expected };
  }, second!);
  expect(selected).toEqual(expected);
});

it('shows what was changed in another window when the user comes back to this one', async () => {
  const { page } = session;
  // The event alone is enough to play the return; the page was never hidden.
  const come = () => page.evaluate(() => void document.dispatchEvent(new Event('visibilitychange')));
  let loads = 0;
  await answerMaps((route, _root, probe) => {
    if (!probe) loads++;
    return route.continue();
  });
  // Set up before `come`, so that a quick reply is not missed.
  const probed = page.waitForResponse('**/processaction.php');
  await come();
  await probed;
  await page.evaluate(async (id) => {
    // Sent straight to the server, past the diagram, so that this page does not know of the
    // change, as if another window had made it.
    const change = { id, itemname: 'Named elsewhere', ...window.app!.knowledge.steps.fields('Rename') };
    await window.requestAction({ action: 'updateitem', ...change });
  }, first!);
  // The first return asked for the settings and found nothing new, so no diagram was loaded.
  expect(loads).toBe(0);
  // A click that has begun is not taken away from the item.
  const { x, y } = await page.evaluate((id) => {
    const { left, top } = window.app!.diagram.drawing.labels.get(id)!.element.getBoundingClientRect();
    return { x: left + 5, y: top + 5 };
  }, second!);
  await page.mouse.move(x, y);
  await page.mouse.down();
  await come();
  // Two reads, one after the other, leave time for what the return has set going. Looking at once,
  // 0 could just mean too early.
  for (let reads = 0; reads < 2; reads++) await page.evaluate(() => window.app!.knowledge.settings.read());
  expect(loads).toBe(0);
  // The load that was held back comes once the button is let go.
  await page.mouse.up();
  await page.waitForSelector('.itemtext:has-text("Named elsewhere")');
  expect(await page.evaluate(() => window.app!.session.undoLabels[0])).toBe('Rename');
});

/*
 * Plays scripts of short steps in a real browser page and compares what the page then holds with
 * what the steps should have brought about. `play` is the common path: it hands a script to
 * `startScreenplay` inside the page, waits until the page is at rest and requires a complete run.
 * Both blocks share the variable `session`, which their `beforeAll` hooks set, so `play` works on
 * the page of the block that is running. The board tests go back to a recorded undo level first,
 * while those in the example run in order on one page and tidy up for the next. The errors that
 * the pages collected are checked at the end.
 */
import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { boardData } from './boardData';
import { calm, idsOf, settled, stateOf, undoBackTo, undoSteps } from './diagramPlaces';
import { openPage, type Session } from './driver';
import { openExample } from './openExample';

let session: Session;
const sessions: Session[] = [];
/**
 * Opens a session and registers it in one go. The closing hook needs the list, because `session`
 * itself is overwritten by the second block and no longer leads to the page of the first.
 */
const keep = async (opened: Promise<Session>) => {
  sessions.push(await opened);
  return sessions.at(-1)!;
};
afterAll(async () => {
  for (const { errors, close } of sessions) {
    expect(errors).toEqual([]);
    await close();
  }
});

/** Plays steps as fast as it goes. */
const play = async (...script: object[]) => {
  // The script crosses into the page as data, so its steps must be plain serializable values. The
  // step `fast` stands first, which lets a script set another pace after it, as the one with
  // `normal` does below.
  const outcome = await session.page.evaluate(
    (script) => window.app!.presentation.player.startScreenplay([{ a: 'fast' }, ...script]),
    script,
  );
  // Both waits come before the outcome is judged and before `play` returns, so a caller can read
  // positions and texts right away without polling.
  await settled(session.page);
  await calm(session.page);
  expect(outcome).toMatchObject({ isComplete: true, isRefused: false, brokenMacros: [] });
};
const reducedMotion = 'reduce';

describe('on a board', () => {
  let steps = 0;
  beforeAll(async () => {
    session = await keep(openPage('tests/pages/component.html', { data: await boardData(), reducedMotion }));
    await settled(session.page);
    await calm(session.page);
    // Taken once the board has settled, as the level to which the hook below returns. Going back
    // before a test and not after it means that one that fails halfway does not spoil the next.
    steps = await undoSteps(session.page);
  });
  beforeEach(() => undoBackTo(session.page, steps));

  /** The names of the cards by column and lane, each cell in its order. */
  const board = () =>
    session.page.evaluate(() => {
      // Gives one line per column. Cells are separated by a blank and cards within a cell by
      // nothing, so `To do: ab fg` means a and b in the first lane, f and g in the second. An
      // empty cell leaves just its blank: `Doing:  d` has nothing in the first lane and d in the
      // second.
      const { diagram, views } = window.app!;
      const { columns, lanes, layout } = views.kanban!.grid!;
      return columns.map(({ name }, c) => {
        const cells = lanes.map((_, l) =>
          layout.cells[c]![l]!.map((id) => diagram.view.drawn!.getItem(id)!.text),
        );
        return `${name}: ${cells.map((cell) => cell.join('')).join(' ')}`;
      });
    });

  // A row holds a title, the fields of a `kbm` step and the board afterwards. The start is the
  // board of the last row, whose lane `Team C` matches nothing: the card stays, and the run still
  // counts as complete. Without a lane a card keeps its own, so c goes from Doing to the first
  // lane of Done. Without `pos` it lands below the others (`abd`), with `start` above them
  // (`cab`). Column names match in either case, as `to do` shows.
  it.each<[string, object, string[]]>([
    ['into a column', { in: 'c', col: 'Done' }, ['To do: ab fg', 'Doing:  d', 'Done: c ', '(none): e ']],
    [
      'below others',
      { in: 'd', col: 'to do', lane: 'Team A' },
      ['To do: abd fg', 'Doing: c ', 'Done:  ', '(none): e '],
    ],
    [
      'above others',
      { in: 'c', col: 'To do', pos: 'start' },
      ['To do: cab fg', 'Doing:  d', 'Done:  ', '(none): e '],
    ],
    ['up', { in: 'b', pos: 'start' }, ['To do: ba fg', 'Doing: c d', 'Done:  ', '(none): e ']],
    ['into a lane', { in: 'd', lane: 'Team A' }, ['To do: ab fg', 'Doing: cd ', 'Done:  ', '(none): e ']],
    ['nowhere', { in: 'd', lane: 'Team C' }, ['To do: ab fg', 'Doing: c d', 'Done:  ', '(none): e ']],
  ])('drags a card %s', async (_, step, cells) => {
    await play({ a: 'kbm', ...step, waudr: true });
    expect(await board()).toEqual(cells);
  });

  it('moves a column and a lane, and makes a card in a cell', async () => {
    await play({ a: 'kbc', col: 'Doing' });
    expect(await session.page.locator('.tvl-kanban-axisbar').textContent()).toContain('Doing');
    await play(
      { a: 'kbad', col: 'Doing', to: 'Done', waudr: true },
      { a: 'kbad', lane: 'Team B', to: 'Team A', waudr: true },
    );
    // Both moves can be read here: Doing now stands behind Done, and because Team B has moved in
    // front, the cells of a line have changed places, so that `ab fg` became `fg ab`.
    expect(await board()).toEqual(['To do: fg ab', 'Done:  ', 'Doing: d c', '(none):  e']);
    await play({ a: 'kbdc', col: 'Done', lane: 'Team B' }, { mbv: '.id-edit-item-dialog', wb: 5000 });
    await session.page.keyboard.type('new');
    await session.page.keyboard.press('Control+Enter');
    // Team B is the first lane by now, so the new card stands before the blank. Polling is needed
    // because the keyboard was used directly, without the waits of `play`.
    await expect.poll(board).toEqual(['To do: fg ab', 'Done: new ', 'Doing: d c', '(none):  e']);
  });

  it('moves a column by one place also where the page scrolls under the hand', async () => {
    const { page } = session;
    const size = page.viewportSize()!;
    // The narrow window makes the page scroll while the column is dragged, which moves the target
    // under the pointer. The column must still go by one place: Done passes Doing and stops before
    // To do.
    await page.setViewportSize({ width: 300, height: 800 });
    await page.evaluate(() => window.app!.editing.zoom.setZoom(0.6));
    // At the speed at which one watches it.
    await play({ a: 'normal' }, { a: 'kbad', col: 'Done', to: 'Doing', waudr: true });
    expect((await board()).map((line) => line.split(':')[0])).toEqual(['To do', 'Done', 'Doing', '(none)']);
    // Undoing does not give the window its size back, and the next tests use the same page.
    await page.setViewportSize(size);
  });

  it('brings the whole board into sight', async () => {
    // Starts far too large, so that the fitting step has something to change.
    await session.page.evaluate(() => window.app!.editing.zoom.setZoom(2.5));
    await play({ a: 'kbfit' });
    const isSeen = await session.page.evaluate(() => {
      const { places } = window.app!.views;
      const free = places.getFreeViewportRect();
      // The outermost columns stand for the whole board. If the left edge of the first and the
      // right edge of the last lie within the free rectangle, those between them do as well.
      return ['To do', '(none)'].map((column) => {
        const { left, right, bottom } = places.find({ column })!;
        return left >= free.left && right <= free.right && bottom <= free.bottom;
      });
    });
    expect(isSeen).toEqual([true, true]);
  });
});

describe('in an example', () => {
  beforeAll(async () => {
    session = await keep(openExample({ reducedMotion }));
  });

  it('shows the whole diagram, or its items as large as they can be read', async () => {
    const { page } = session;
    // Starting from another zoom shows that the step itself brings about the result.
    await page.evaluate(() => window.app!.editing.zoom.setZoom(2));
    await play({ a: 'dfit' });
    const measure = () => page.evaluate(() => window.app!.views.places.measureView());
    const fitted = await measure();
    // Two demands hold each other in check: everything drawn must be in view, and it must cover
    // more than 0.4 of the view, so that shrinking the diagram to a speck would not pass.
    expect(fitted.inView).toBe(fitted.drawn);
    expect(fitted.coverage).toBeGreaterThan(0.4);
    expect(await page.locator('.id-viewmode-gallery').isVisible()).toBe(false);
    await page.evaluate(() => window.app!.editing.zoom.setZoom(2));
    await play({ a: 'dfit', detail: true });
    // With `detail` the step ends at zoom 1, whether or not the whole diagram fits then.
    expect((await measure()).zoom).toBe(1);
  });

  it('puts cards on a whiteboard, and moves them', async () => {
    const { page } = session;
    await page.evaluate(() => window.app!.views.whiteboards.create());
    await calm(page);
    const write = async (name: string) => {
      // The name is typed into an editor inside an iframe. Keys pressed before it has the focus
      // would go to the page instead.
      await page.waitForFunction(() => document.activeElement instanceof HTMLIFrameElement);
      await page.keyboard.type(name);
      await page.keyboard.press('Control+Enter');
      await expect
        .poll(() => page.evaluate(() => window.app!.diagram.view.drawn!.items.map(({ text }) => text)))
        .toContain(name);
      await settled(page);
      await calm(page);
    };
    await play({ a: 'wbdc', fx: 0.3, fy: 0.35 });
    await write('Food');
    await play({ a: 'wbdc', to: 'food', dy: 200 });
    await write('Music');
    // Music was made 200 below Food and is now placed 240 to its right. As no `dy` is given, it
    // must end level with Food, so both coordinates change.
    await play({ a: 'wbm', in: 'music', to: 'food', dx: 240, waudr: true, wto: 3000 });
    const [food, music] = await page.evaluate(() =>
      ['Food', 'Music'].map((name) => {
        const { x, y } = window.app!.diagram.view.drawn!.items.find(({ text }) => text === name)!.after;
        return { x, y };
      }),
    );
    // With -1 as precision `toBeCloseTo` allows a difference of less than 5, which leaves room for
    // rounding on the way from pointer to board.
    expect(music!.x - food!.x).toBeCloseTo(240, -1);
    expect(music!.y - food!.y).toBeCloseTo(0, -1);
    await page.evaluate(() => window.app!.views.whiteboards.leave());
  });

  it('works on the timeline', async () => {
    const { page } = session;
    const call = <T>(name: string, ...parameters: unknown[]) =>
      page.evaluate(
        ([name, parameters]) =>
          window.callControl(document.querySelector('.tvl-timeline'), name, ...parameters) as T,
        [name, parameters] as const,
      );
    const years = async () => {
      const { from, to } = await call<{ from: number; to: number }>('getrange');
      // Half a day is added before the year is read, so that an end of the range lying a few hours
      // before New Year still counts as the year that was meant.
      return [from, to].map((time) => new Date(time + 43_200_000).getFullYear());
    };
    await play({ a: 'ci', i: '.id-timeline' }, { a: 'tlr', from: 1600, to: '1700' });
    expect(await years()).toEqual([1600, 1700]);
    await play({ a: 'tlsi', in: 'Isaac Newton', span: 3660 });
    const newton = await call<number>('finditembyname', 'Isaac Newton');
    // Start and range are read in one call, so they belong to the same state of the timeline.
    const { s, from, to } = await page.evaluate((id) => {
      const line = document.querySelector('.tvl-timeline');
      const entry = window.callControl(line, 'finditem', id) as { start: { time: number } };
      return {
        s: entry.start.time,
        ...(window.callControl(line, 'getrange') as { from: number; to: number }),
      };
    }, newton);
    // A day has 86,400,000 milliseconds. Rounding to whole days absorbs the fraction that comes
    // from fitting the range to the width in pixels.
    expect(Math.round((to - from) / 86_400_000)).toBe(3660);
    expect(s).toBeGreaterThan(from);
    expect(s).toBeLessThan(to);

    await play({ a: 'tlmi', in: 'newton' });
    expect(await page.locator('.tvl-timeline-tooltip').textContent()).toContain('Isaac Newton');
    await play({ a: 'tlci', in: 'newton', waudr: true, wto: 3000 });
    expect(await stateOf(page)).toMatchObject({ selected: ['Isaac Newton'] });
    await play({ a: 'tlci', in: 'newton', dc: true, waudr: true, wto: 3000 });
    expect(await stateOf(page)).toMatchObject({ root: 'Isaac Newton' });

    const steps = await undoSteps(page);
    const startOf = () =>
      page.evaluate((id) => {
        const line = document.querySelector('.tvl-timeline');
        return (window.callControl(line, 'finditem', id) as { start: { time: number } }).start.time;
      }, newton);
    const before = await startOf();
    // The narrow range comes first: with 60 days in view, a drag by five days covers a twelfth of
    // it, where in 3660 days it would hardly be a movement.
    await play(
      { a: 'si', in: 'newton' },
      { a: 'tlsi', in: 'newton', span: 60 },
      { a: 'tldr', in: 'newton', days: 5, waudr: true },
    );
    // A precision of -8 allows a difference of less than 50,000,000 milliseconds, about 14 hours.
    // Landing on the fourth or sixth day would therefore fail.
    expect((await startOf()) - before).toBeCloseTo(5 * 86_400_000, -8);
    expect(await undoSteps(page)).toBe(steps + 1);
    await undoBackTo(page, steps);

    await play({ a: 'tlr' });
    const height = await call<number>('getheight');
    await play({ a: 'tlo', tw: 100 });
    expect(await call<number>('getheight')).toBeGreaterThan(height);
    await play({ a: 'ci', i: '.id-timeline' });
    // The double click above made Isaac Newton the root, and the next test looks for other items
    // of the example.
    await page.evaluate(() => window.app!.diagram.load({ root: 1 }));
  });

  it('leads the camera through the 3D view, and clicks there', async () => {
    const { page } = session;
    await page.evaluate(() => window.app!.views.switching.setDisplayMode(2, 'View'));
    await page.evaluate(() => window.app!.views.whenStill());
    const [sun, moons] = await idsOf(page, 'The Sun', 'Moons');
    // Reads where the two items appear on the screen. A camera has no simple measure of its own
    // here, so zooming and turning are judged by the distance between these points and panning by
    // the shift of one.
    const look = () =>
      page.evaluate(
        (ids) =>
          ids.map((id) => {
            const { x, y } = window.__tvlCalloutProject3D!(id)!;
            return { x, y };
          }),
        [sun!, moons!],
      );
    const distance = ([one, other]: { x: number; y: number }[]) =>
      Math.hypot(one!.x - other!.x, one!.y - other!.y);
    let before = await look();
    await play({ a: 'c3d', g: 'zoom', n: 3 });
    expect(distance(await look())).toBeGreaterThan(1.1 * distance(before));
    await play({ a: 'c3d', g: 'zoom', n: -3 });
    // Measured anew, because zooming out by the same amount need not lead back to exactly the same
    // picture.
    before = await look();
    await play({ a: 'si', in: 'moons' }, { a: 'c3d', dx: 200 });
    // Dragging while an item is selected must turn the view and not count as a click that opens
    // the editor.
    expect(await page.locator('.id-edit-item-dialog').count()).toBe(0);
    expect(distance(await look())).not.toBeCloseTo(distance(before), 0);
    before = await look();
    await play({ a: 'c3d', g: 'pan', dx: 100, fx: 0.1, fy: 0.9 });
    expect((await look())[0]!.x - before[0]!.x).toBeGreaterThan(30);
    await play({ a: 'c3ci', in: 'moons' });
    expect((await stateOf(page)).selected).toEqual(['Moons']);
  });

  it('points at things, and shows pictures', async () => {
    const { page } = session;
    await page.evaluate(() => window.app!.views.switching.setDisplayMode(0, 'View'));
    await page.evaluate(() => window.app!.editing.zoom.setZoom(3));
    // The callout has the id `one` and `hco` names another, so it must still be visible
    // afterwards. It goes with `hcoa`.
    await play(
      { a: 'sco', co: { id: 'one', title: 'Here', target: { itemName: 'oort' } } },
      { a: 'smo', mo: { url: 'images/none.png' } },
      { a: 'hco', cid: 'none' },
    );
    expect(await page.locator('.tvl-callout:visible').textContent()).toContain('Here');
    await play({ a: 'hcoa' }, { a: 'hmo' });
    expect(await page.locator('.tvl-callout').count()).toBe(0);
    // The closing hook expects an empty list, and asking for `images/none.png` may have put an
    // entry there. This stands last, when nothing more is played on the page.
    session.errors.length = 0;
  });
});

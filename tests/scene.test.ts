/*
 * Measures the 3D scene from inside the page: which items have bodies, where the camera stands,
 * what the canvases of the labels hold and how much the renderer keeps. One session in display
 * mode 2 serves all tests in turn, so whatever a test leaves behind is where the next one begins;
 * several therefore put root, settings or undo steps back. Where a scene at rest is needed, a
 * helper first ends the motions and waits for labels and frames. The last test takes the graphics
 * context away, so it has to stay last.
 */
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { SceneObject } from '../src/views/scene/objects/sceneObjects';
import { idsOf, undoBackTo, undoSteps } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;

const load = (root: number) =>
  session.page.evaluate((root) => window.app!.diagram.load({ root, scroll: true }), root);

/** What the scene shows, once it has come to rest with all its labels. */
const atRest = () =>
  session.page.evaluate(async () => {
    const scene = window.app!.views.scene!.scene!;
    // The moves end with the next frame, however slowly frames come here.
    for (const motion of scene.motions) motion(Number.POSITIVE_INFINITY);
    // The order matters: the labels have to be ready before the render is requested, and the
    // counts are read a frame later, because the renderer counts geometries and textures only once
    // it has used them.
    await scene.ready;
    await new Promise(requestAnimationFrame);
    scene.requestRender();
    await new Promise(requestAnimationFrame);
    const { geometries, textures } = scene.renderer.info.memory;
    const objects = scene.group!.children as { tvlItem?: { id: number }; tvlRemoved?: boolean }[];
    // Children without an item, such as relations, add nothing. A body left over from an earlier
    // root would show up as a surplus id.
    const items = objects.flatMap(({ tvlItem }) => tvlItem?.id ?? []);
    return { items, geometries, textures, camera: scene.camera.position.toArray() };
  });
/**
 * Items with radius 0 are left out, since they are not expected to have a body in the scene.
 */
const drawnItems = () =>
  session.page.evaluate(() =>
    window.app!.diagram.view.drawn!.items.flatMap(({ id, after }) => (after.radius > 0 ? [id] : [])),
  );

beforeAll(async () => {
  // Every pixel is drawn by the processor here.
  session = await openExample({ viewport: { width: 500, height: 350 } });
  await session.page.evaluate(() => window.app!.views.switching.setDisplayMode(2, ''));
  await session.page.waitForFunction(() => window.app!.views.scene?.scene?.group);
});
afterAll(async () => {
  // Errors are checked once for the whole session, so one reported during any test shows up here.
  expect(session.errors).toEqual([]);
  await session.close();
});

it('keeps only what the present scene needs, however often the root changes', async () => {
  const first = await atRest();
  // Sorting without a comparison function goes by text, 10 before 9. That does no harm, as both
  // sides are sorted alike.
  expect(first.items.toSorted()).toEqual((await drawnItems()).toSorted());
  const [root, ...others] = first.items;
  const { page } = session;
  await load(others[0]);
  // The handle holds a weak reference. A handle to the group itself would keep it alive, and the
  // check at the end could never succeed.
  const group = await page.evaluateHandle(() => new WeakRef(window.app!.views.scene!.scene!.group!));
  for (const other of others.slice(1, 5)) await load(other);
  expect((await atRest()).items.toSorted()).toEqual((await drawnItems()).toSorted());
  await load(root);
  const last = await atRest();
  expect(last.items.toSorted()).toEqual(first.items.toSorted());
  // Back at the first root the counts must be the same as at the start; geometries or textures of
  // the roots in between that were not released would raise them.
  expect([last.geometries, last.textures]).toEqual([first.geometries, first.textures]);
  const memory = await page.context().newCDPSession(page);
  // Asks the browser to collect garbage before each look. One collection need not be enough, so
  // this is polled for up to ten seconds.
  const isGone = async () => {
    await memory.send('HeapProfiler.collectGarbage');
    return group.evaluate((group) => group.deref() === undefined);
  };
  await expect.poll(isGone, { timeout: 10_000 }).toBe(true);
});

it('draws also the labels that only the browser can draw', async () => {
  await atRest();
  const empty = await session.page.evaluate(() => {
    const { group } = window.app!.views.scene!.scene!;
    const names: number[] = [];
    group!.traverse((object) => {
      const { iid, material } = object as { iid?: number; material?: { map: { image: HTMLCanvasElement } } };
      if (iid === undefined || !material) return;
      const { image } = material.map;
      // One row of pixels through the middle will do. A canvas on which nothing was drawn yields
      // only zeros, and then the id of its item is reported.
      const { data } = image.getContext('2d')!.getImageData(0, image.height >> 1, image.width, 1);
      if (!data.some((part) => part > 0)) names.push(iid);
    });
    return names;
  });
  expect(empty).toEqual([]);
});

it('shows the name of an item in its place, whoever draws it', async () => {
  const { page } = session;
  /** The size of the label, and between which rows its text stands. */
  const look = async (link: string) => {
    const id = await page.evaluate(async (link) => {
      const { diagram } = window.app!;
      const record = diagram.view.reply!.i.find(({ n }) => n === 'Moons')!;
      // Nothing else stands on its card.
      Object.assign(record, { u: link, d: 0, a: -1, ti: -1, tg: [], mr: 0, hr: 0 });
      // Has the changed record drawn without loading, since a fresh reply would replace it.
      await diagram.changeView({});
      return record.i;
    }, link);
    await atRest();
    return page.evaluate((id) => {
      const { group } = window.app!.views.scene!.scene!;
      const label = group!.getObjectsByProperty('iid', id)[0] as unknown as {
        material: { map: { image: HTMLCanvasElement } };
      };
      const { image } = label.material.map;
      const { width, height } = image;
      const { data } = image.getContext('2d')!.getImageData(0, 0, width, height);
      // The colour of the card, taken from the middle row. A pixel has four bytes, so an offset of
      // 40 is the eleventh pixel from the left, and three bytes are its red, green and blue.
      const ground = data.slice(4 * width * (height >> 1) + 40, 4 * width * (height >> 1) + 43);
      const isText = (_: unknown, row: number) => {
        // Leaves out 20 bytes, that is five pixels, at both ends of the row, so that the edge of
        // the card is not taken for text.
        const pixels = data.subarray(4 * (row * width + 20), 4 * ((row + 1) * width - 20));
        // Compares only the red part, every fourth byte. A difference of more than 60 counts as
        // text, less may be shading.
        return pixels.some((part, index) => index % 4 === 0 && Math.abs(part - ground[0]) > 60);
      };
      const rows = Array.from({ length: height }, isText);
      // Width, height, first and last row with text. Without any text the last two are -1.
      return [width, height, rows.indexOf(true), rows.lastIndexOf(true)];
    }, id);
  };
  const painted = await look('');
  const drawn = await look('https://example.org');
  await look('');
  // Each of the four numbers may be off by at most 2: a first row of 20 against 22 passes, against
  // 23 fails.
  expect(drawn.map((part, index) => Math.abs(part - painted[index]))).toEqual(
    painted.map(() => expect.toSatisfy((distance: number) => distance <= 2)),
  );
});

it('shows the chips of labels as soon as they are switched on', async () => {
  const { page } = session;
  const switchTo = (on: boolean) => page.evaluate((on) => window.app!.shell.setLabelSettings(on), on);
  /** How high the labels of all items are together. */
  const height = async () => {
    await atRest();
    return page.evaluate(() => {
      let sum = 0;
      window.app!.views.scene!.scene!.group!.traverse((object) => {
        const { iid, tvlSymbols } = object as { iid?: number; tvlSymbols?: boolean };
        // The symbols carry an item id too, but they are not labels and would spoil the sum.
        if (iid !== undefined && !tvlSymbols) sum += object.scale.y;
      });
      // Rounding removes tiny differences between two runs, so that the height after switching off
      // can be compared exactly.
      return Math.round(sum);
    });
  };
  const plain = await height();
  await switchTo(true);
  expect(await height()).toBeGreaterThan(plain);
  await switchTo(false);
  expect(await height()).toBe(plain);
});

it('gives a label that is seen from close by as many pixels as the screen shows of it', async () => {
  await atRest();
  const { page } = session;
  // Puts the camera 45 units in front of the root, looking at it, and returns a handle to its
  // label. The wait below then watches this very label and not a successor.
  const label = await page.evaluateHandle(() => {
    const { group, camera, controls, diagram } = window.app!.views.scene!.scene!;
    type Part = { tvlItem?: { id: number }; iid?: number; tvlSymbols?: boolean };
    const root = group!.children.find((part) => (part as Part).tvlItem?.id === diagram!.rootId)!;
    controls.target.copy(root.position);
    camera.position.copy(root.position).setZ(root.position.z + 45);
    controls.update();
    return root.children.find((part) => (part as Part).iid !== undefined && !(part as Part).tvlSymbols)!;
  });
  await page.waitForFunction((label) => {
    const { scene } = window.app!.views.scene!;
    const { map } = (label as unknown as { material: { map: { image: HTMLCanvasElement } } }).material;
    // The width of the label in screen pixels. Half the opening angle is 180 / 7.2 = 25 degrees,
    // so at distance 45 the canvas shows about 42 units from top to bottom. On a canvas 350 pixels
    // high a label 12 units wide covers about 100, and its image must then be wider than 90.
    const pixels = (label.scale.x * scene!.canvas.height) / (2 * Math.tan(Math.PI / 7.2) * 45);
    return map.image.width > 0.9 * pixels;
  }, label);
  // Back where it began.
  await page.evaluate(() => window.app!.views.scene!.scrollTo(window.app!.session.root, -1));
});

it('leaves the viewer where he is when the same surroundings are loaded again', async () => {
  const { page } = session;
  // Turned a little first, because a camera in its initial position could not show whether the
  // second load resets it.
  await page.evaluate(() => window.app!.views.scene!.scene!.turnBy(1));
  const { camera, items } = await atRest();
  const root = await page.evaluate(() => window.app!.session.root);
  await load(root);
  expect((await atRest()).camera).toEqual(camera.map((part) => expect.closeTo(part, 3)));
  const other = items.find((item) => item !== root)!;
  await load(other);
  const there = (await atRest()).camera;
  // Passes if at least one coordinate differs by half a unit or more, so rounding alone cannot
  // satisfy it.
  expect(there).not.toEqual(camera.map((part) => expect.closeTo(part, 0)));
  // On his way to a new place he is not held up by that.
  await load(root);
  // Loading does not wait for the camera to arrive, so the second load of the same root comes
  // while it may still be on its way. It must end up where an undisturbed move ended.
  await load(other);
  await load(other);
  expect((await atRest()).camera).toEqual(there.map((part) => expect.closeTo(part, 3)));
  // In an upright window everything is seen from farther away.
  const distance = async () => Math.hypot(...(await atRest()).camera);
  // Half as wide at the same height. The distance is measured from the origin of the scene, and
  // the old size must bring the old distance back.
  await page.setViewportSize({ width: 250, height: 350 });
  await expect.poll(distance).toBeGreaterThan(Math.hypot(...there) + 10);
  await page.setViewportSize({ width: 500, height: 350 });
  await expect.poll(distance).toBeCloseTo(Math.hypot(...there));
});

it('turns to a new item that would stand out of sight', async () => {
  const { page } = session;
  // Remembered so that the new item can be undone at the end and later tests find the map as it
  // was.
  const steps = await undoSteps(page);
  await load(1);
  await atRest();
  const [near] = await idsOf(page, 'The Sun');
  await page.evaluate((near) => window.app!.views.scene!.scrollTo(near, 0, 0), near);
  await atRest();
  const [made] = await page.evaluate(async () => {
    const { diagram, editing } = window.app!;
    const far = diagram.view.drawn!.items.find(({ text }) => text === 'Spacecraft')!.id;
    const item = await editing.creation.createItem({ parent: far, name: 'New' });
    return [item!.itemId];
  });
  await expect
    .poll(async () => {
      await atRest();
      return page.evaluate((made) => {
        // An item without a place gets a rectangle that starts at -1, so it counts as out of sight
        // and the poll goes on.
        const { left, top, right, bottom } = window.app!.views.scene!.placeOf(made) ?? new DOMRect(-1);
        return left >= 0 && top >= 0 && right <= innerWidth && bottom <= innerHeight;
      }, made);
    })
    .toBe(true);
  await undoBackTo(page, steps);
});

it('keeps relations of the same two items apart, also while they move', async () => {
  const { page } = session;
  // Three relations between the same two items, one of them in the opposite direction, which must
  // not fall on top of the others either.
  await page.evaluate(() =>
    window.app!.exchange.importJsonGraph(
      {
        nodes: ['Day', 'Night'].map((label, id) => ({ id, label })),
        edges: [
          { source: 0, target: 1, label: 'ends in' },
          { source: 1, target: 0, label: 'leads to' },
          { source: 0, target: 1, label: 'is warmer than' },
        ],
      },
      { undoText: 'Day and night' },
    ),
  );
  /** The least distance between the middles of two lines, and between two labels. */
  const apart = () =>
    page.evaluate(() => {
      const { group } = window.app!.views.scene!.scene!;
      const parts = (group!.children as SceneObject[]).filter((part) => part.tvlRelationID !== undefined);
      // Takes every pair once: three points give three distances. Fewer than two points give
      // infinity, which would pass as far apart.
      const least = (points: SceneObject['position'][]) =>
        Math.min(...points.flatMap((a, i) => points.slice(i + 1).map((b) => a.distanceTo(b))));
      // A line runs along its own y axis from its origin, so at length 40 its middle is (0, 20,
      // 0), which is then turned into a place in the scene. The cloned position serves only as a
      // vector to fill.
      const middles = parts.flatMap((part) =>
        part.tvlLine ? part.localToWorld(part.position.clone().set(0, part.tvlLine.length / 2, 0)) : [],
      );
      return [least(middles), least(parts.filter((part) => !part.tvlLine).map(({ position }) => position))];
    });
  await atRest();
  const [lines, labels] = await apart();
  expect(lines).toBeGreaterThan(2);
  expect(labels).toBeGreaterThan(10);
  const [other] = await idsOf(page, 'Night');
  // Deliberately measured without waiting for rest, hence the lower limit of 1 in place of 2 and
  // 10.
  await load(other);
  // However far it has come by now.
  expect(Math.min(...(await apart()))).toBeGreaterThan(1);
  // With this setting the lines are expected to coincide, so the least distance between their
  // middles is 0. It is set back afterwards for the later tests.
  await page.evaluate(() => window.app!.views.setDiagramProperties({ sdrao: 1 }, ''));
  await atRest();
  expect((await apart())[0]).toBeCloseTo(0);
  await page.evaluate(() => window.app!.views.setDiagramProperties({ sdrao: 0 }, ''));
});

it('breaks no word beside a large emoji that the page does not break', async () => {
  const { page } = session;
  const steps = await undoSteps(page);
  const widths = await page.evaluate(async () => {
    const { diagram, editing, views, session } = window.app!;
    const cell = 'display:table-cell;vertical-align:middle';
    const ids: number[] = [];
    // The second word is the first with two more letters. Unbroken, it needs a wider label; broken
    // into two lines, it would not, and the comparison of widths below would fail.
    for (const word of ['Greenhouseplan', 'Greenhouseplants']) {
      const emoji = `<span style="${cell};font-size:3em">🏗️</span>`;
      const name = `<html><span style="display:inline-table">${emoji}<span style="${cell}">${word}</span></span></html>`;
      // Collects the ids in the order of the words, on which the comparison of the two widths
      // relies.
      const created = ({ itemId }: { itemId: number }) => ids.push(itemId);
      await editing.creation.createItem({ parent: session.root, name, atOnce: true, created });
    }
    await diagram.whenDrawn();
    const bodies = views.scene!.scene!.group!.children as SceneObject[];
    return ids.map((id) => {
      const label = bodies.find(({ tvlItem }) => tvlItem?.id === id)!.children[0]!;
      return label.scale.x;
    });
  });
  expect(widths[1]).toBeGreaterThan(widths[0]! + 1);
  await undoBackTo(page, steps);
});

it('says so when virtual reality is refused', async () => {
  const { page } = session;
  await page.evaluate(() => {
    // Stands in for a browser that offers virtual reality but refuses the session. Since the
    // promise of the switch is returned to the test, the refusal must be caught inside; otherwise
    // the evaluation itself would fail.
    const requestSession = () => Promise.reject(new DOMException('Not now', 'NotAllowedError'));
    const xr = { isSessionSupported: async () => true, requestSession };
    Object.defineProperty(navigator, 'xr', { value: xr, configurable: true });
    return window.app!.views.scene!.toggleImmersiveVR();
  });
  await page.locator('.tvl-notice', { hasText: 'Virtual reality' }).waitFor();
});

it('shows the diagram again when the graphics card gives up', async () => {
  const { page } = session;
  // Makes the browser drop the graphics context, as a failing card would. The page has to change
  // to a flat view by itself, with item texts in the document, and tell the user why.
  await page.evaluate(() => window.app!.views.scene!.scene!.renderer.forceContextLoss());
  await page.waitForFunction(
    () => window.app!.views.shown.traits.flat && document.querySelector('.itemtext'),
  );
  expect(await page.textContent('.tvl-notice')).toContain('3D');
});

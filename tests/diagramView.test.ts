/*
 * Measures in a browser page how the diagram of the example looks and moves, through label boxes,
 * scroll positions, canvas pixels and screenshots. The tests share one session, and before each of
 * them a few view settings are reset and the diagram is loaded again. Window size, replaced
 * methods, added items and media settings are not part of that reset, so a test that touches them
 * puts them back itself. Most of the work runs inside page.evaluate, where window.app gives access
 * to the running program, and plain values come back for the assertions.
 */
import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { changedShare } from './comparePictures';
import { calm, idsOf } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';
import type {} from './pages/component';

let session: Session;
beforeAll(async () => {
  session = await openExample();
});
afterAll(() => session.close());
// Object.assign replaces just the settings named here. Others, such as expandItems, keep what an
// earlier test gave them, so a test that changes those has to end on the usual value.
beforeEach(() =>
  session.page.evaluate(async () => {
    const { diagram } = window.app!;
    Object.assign(diagram.view, { layout: 0, zoom: 1, rotation: 0, perspective: 0, maxItems: 100 });
    await diagram.load({ scroll: true });
  }),
);

it.each([
  ['a flowchart', { layout: 2 }],
  ['a smaller diagram', { maxItems: 9 }],
])('leads the root to its place in %s without a detour', async (_, settings) => {
  const { way, distance } = await session.page.evaluate(async (settings) => {
    const { diagram, session } = window.app!;
    // The middle of the label's lower edge in window coordinates, so that scrolling counts as well
    // as movement within the drawing.
    const place = () => {
      const box = diagram.drawing.labels.get(session.root)!.element.getBoundingClientRect();
      return { x: box.left + box.width / 2, y: box.bottom };
    };
    // The first place is taken before the settings change, as the distance is measured from what
    // was on screen before.
    const places = [place()];
    let moving = true;
    const follow = () => {
      places.push(place());
      if (moving) requestAnimationFrame(follow);
    };
    Object.assign(diagram.view, settings);
    // Sampling is requested before the load starts, so the first frames of the transition are
    // recorded too.
    requestAnimationFrame(follow);
    await diagram.load({ duration: 300, scroll: true });
    // A frame that is already requested still calls follow once more. The sums below are taken in
    // the same turn, before it can run, so its place does not count.
    moving = false;
    places.push(place());
    const apart = (a: (typeof places)[0], b: (typeof places)[0]) => Math.hypot(a.x - b.x, a.y - b.y);
    // Since slice(1) drops the first place, index points at the predecessor of next. Places (0,0),
    // (3,4), (3,10) give 5 + 6 = 11 for the way, while the direct distance is about 10.4. A detour
    // makes the first number outgrow the second.
    const way = places.slice(1).reduce((sum, next, index) => sum + apart(places[index]!, next), 0);
    return { way, distance: apart(places[0]!, places.at(-1)!) };
  }, settings);
  // Labels stand on whole pixels, which adds a little in each frame.
  expect(way).toBeLessThan(distance + 60);
});

it('leaves the root where it is when a change makes the diagram grow', async () => {
  const ways = await session.page.evaluate(async () => {
    const { diagram, session } = window.app!;
    const place = () => {
      const box = diagram.drawing.labels.get(session.root)!.element.getBoundingClientRect();
      return { x: (box.left + box.right) / 2, y: box.bottom };
    };
    const before = place();
    const ways: number[] = [];
    // Growing and shrinking back are both compared with the place before the first load, so a
    // drift that is not taken back shows in the second number. Ending on 0 also restores the
    // setting for later tests.
    for (const expandItems of [1, 0]) {
      diagram.view.expandItems = expandItems;
      // This load gets no scroll option, unlike the one before each test.
      await diagram.load({ duration: 100 });
      const { x, y } = place();
      ways.push(Math.hypot(x - before.x, y - before.y));
    }
    return ways;
  });
  // Pages scroll by whole pixels.
  expect(Math.max(...ways)).toBeLessThan(2);
});

it('shows all of a diagram that fits into the window, also after something was added', async () => {
  const { page } = session;
  const free = await page.evaluate(async () => {
    const { diagram, editing, session } = window.app!;
    const toolbar = document.querySelector('.quickaccesstoolbar')!;
    /** Space between the labels and the edges of what is free of the window. */
    const measure = () => {
      const labels = [...document.querySelectorAll('.itemtext')].map((label) =>
        label.getBoundingClientRect(),
      );
      const { left, right, bottom } = diagram.page.getBoundingClientRect();
      // The smallest distance of all labels to the toolbar above and to the three other edges. It
      // turns negative as soon as one label crosses one of them, so a single number per state is
      // enough.
      return Math.min(
        ...labels.map((label) => label.top - toolbar.getBoundingClientRect().bottom),
        ...labels.map((label) => Math.min(label.left - left, right - label.right, bottom - label.bottom)),
      );
    };
    const free: number[] = [];
    for (const maxItems of [9, 14]) {
      diagram.view.maxItems = maxItems;
      await diagram.load({ scroll: true });
      free.push(measure());
    }
    const root = session.root;
    // The limit rises from 14 to 20 before three items are added, so that they do not have to push
    // others out of the diagram.
    diagram.view.maxItems = 20;
    for (let i = 0; i < 3; i++) {
      await editing.creation.createItem({ parent: root, name: `Another ${i}`, atOnce: true });
      free.push(measure());
    }
    // Takes back the three creations from the loop. The count must match it, because later tests
    // work on the same example.
    await editing.undo.undoRedo(true, 3);
    return free;
  });
  expect(Math.min(...free)).toBeGreaterThanOrEqual(0);
});

it('opens a diagram that is too high with its root in the middle of what the toolbar leaves free', async () => {
  const { page } = session;
  // Kept to restore the window at the end, since the page is shared with the other tests.
  const size = page.viewportSize()!;
  await page.setViewportSize({ ...size, height: 500 });
  await calm(page);
  const away = await page.evaluate(async () => {
    const { diagram } = window.app!;
    Object.assign(diagram.view, { maxItems: 60, layout: 0 });
    await diagram.load({ scroll: true });
    // The place is read from the layout of the drawn diagram rather than from the label's element.
    const { after, record } = diagram.view.drawn!.getItem(diagram.view.drawn!.rootId)!;
    const { top, bottom } = diagram.page.getBoundingClientRect();
    const toolbar = document.querySelector('.quickaccesstoolbar')!.getBoundingClientRect();
    // Here y is taken as the lower edge of the root, so half its height leads to the middle. With
    // top 64, y 400, height 40 and scrollTop 150 that is 64 + 400 - 20 - 150 = 294 in the window.
    // A toolbar ending at 88 and a page ending at 500 have their middle at 294 too, which gives 0.
    const middle = top + after.y - record.extentHeight! / 2 - diagram.page.scrollTop;
    return middle - (toolbar.bottom + bottom) / 2;
  });
  expect(Math.abs(away)).toBeLessThan(2);
  await page.setViewportSize(size);
  await calm(page);
});

it('keeps the symbols of the topmost card clear of the toolbar', async () => {
  const free = await session.page.evaluate(async () => {
    const { diagram, session } = window.app!;
    diagram.view.layout = 4;
    await diagram.load({ scroll: true });
    // The box of the symbols is measured, not that of the whole card.
    const symbols = diagram.drawing.labels.get(session.root)!.element.querySelector('.tvl-item-symbols')!;
    const toolbar = document.querySelector('.quickaccesstoolbar')!;
    return symbols.getBoundingClientRect().top - toolbar.getBoundingClientRect().bottom;
  });
  expect(free).toBeGreaterThanOrEqual(0);
});

it('keeps the root in sight when a phone is turned', async () => {
  const { page } = session;
  const size = page.viewportSize()!;
  // Starting upright makes the first pass of the loop a real turn, to 844 by 390, and the second
  // one the turn back.
  await page.setViewportSize({ width: 390, height: 844 });
  await calm(page);
  for (const [width, height] of [
    [844, 390],
    [390, 844],
  ] as const) {
    await page.setViewportSize({ width, height });
    await calm(page);
    const root = await page.evaluate(() => {
      const { diagram, session } = window.app!;
      // A DOMRect has its numbers in getters of its prototype. toJSON copies them into a plain
      // object that can leave the page.
      return diagram.drawing.labels.get(session.root)!.element.getBoundingClientRect().toJSON();
    });
    expect(root.left).toBeGreaterThan(0);
    expect(root.right).toBeLessThan(width);
    expect(root.top).toBeGreaterThan(64);
    expect(root.bottom).toBeLessThan(height);
  }
  await page.setViewportSize(size);
});

it('keeps the memory of a moving diagram on displays that are scaled by a fraction', async () => {
  // The scale factor is fixed when a page is opened, so this test needs a session of its own and
  // closes it at the end.
  const scaled = await openExample({ deviceScaleFactor: 1.25 });
  const sizes = await scaled.page.evaluate(() => {
    const { drawing, page } = window.app!.diagram;
    const { scrollLeft: x, scrollTop: y } = page;
    // Setting the width or height of a canvas allocates its memory anew. Equal sizes collapse to
    // one entry in the set, so one entry means that the size stayed the same during the 40 frames.
    const sizes = new Set<string>();
    for (let way = 0; way < 40; way++) {
      // The steps end between device pixels: 7.3 times 1.25 is 9.125, and 3.1 times 1.25 is 3.875.
      // A size derived from rounded edges would then differ by a pixel from frame to frame.
      drawing.lookAt({ x: x + 7.3 * way, y: y + 3.1 * way });
      // The progress runs from 0 to 780 and so stays below 1000, where a transition ends.
      drawing.drawFrame(20 * way);
      const { width, height } = drawing.elements.diagram;
      sizes.add(`${width} ${height}`);
    }
    return [...sizes];
  });
  expect(sizes).toHaveLength(1);
  await scaled.close();
});

it('draws everything that passes the window on the way to another centre', async () => {
  const { page } = session;
  const size = page.viewportSize()!;
  await page.setViewportSize({ width: 600, height: 400 });
  const [root] = await idsOf(page, 'Rocky Planets');
  const missing = await page.evaluate(async (root) => {
    const { diagram, session } = window.app!;
    const { drawing } = diagram;
    const canvas = drawing.elements.diagram;
    const pixels = () => canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height).data;
    // The replacements below call these originals with drawing as this. Calling the method by its
    // name there would end in endless recursion.
    const own = { setOut: drawing.setOut, lookAt: drawing.lookAt, drawFrame: drawing.drawFrame };
    let course: Parameters<typeof drawing.setOut>;
    let place: Parameters<typeof drawing.lookAt>;
    const missing: number[] = [];
    drawing.setOut = (...way) => {
      // The course is remembered because the comparison in drawFrame drops it and has to set it
      // again.
      course = way;
      return own.setOut.apply(drawing, way);
    };
    drawing.lookAt = (...at) => {
      place = at;
      own.lookAt.apply(drawing, at);
    };
    drawing.drawFrame = (progress, options) => {
      // Where frames take long, shadows are left out.
      session.diagramProperties.swm = 0;
      own.drawFrame.call(drawing, progress, options);
      // Frames at the very end of the transition are drawn but not compared.
      if (progress >= 999) return;
      // These pixels come from the frame as the transition draws it, with its course known.
      const drawn = pixels();
      // Without its course nothing of the diagram is left out.
      own.lookAt.call(drawing);
      // The second picture has to be taken from the same place as the first, or the comparison
      // would count the shift between them.
      own.lookAt.apply(drawing, place);
      own.drawFrame.call(drawing, progress, options);
      const whole = pixels();
      // Counts colour and opacity values, four to a pixel, that differ by more than 40 of 255.
      // Smaller differences, as at smoothed edges, are ignored.
      missing.push(drawn.filter((value, index) => Math.abs(value - whole[index]!) > 40).length);
      // Gives the drawing its course back before the next frame. setOut returns an iterator, of
      // which this runs the first step.
      own.setOut.apply(drawing, course).next();
    };
    // Long enough for some frames on a machine that has much else to do.
    await diagram.load({ root, duration: 1200, scroll: true });
    // Puts the originals back before the evaluation ends, as the following tests use the same
    // drawing.
    Object.assign(drawing, own);
    delete session.diagramProperties.swm;
    return missing;
  }, root!);
  // With an empty list Math.max gives -Infinity and the next check would pass without a single
  // comparison.
  expect(missing.length).toBeGreaterThan(3);
  expect(Math.max(...missing)).toBeLessThan(100);
  await page.setViewportSize(size);
});

it('draws all that there is room for when the diagram is made much smaller', async () => {
  const { page } = session;
  const size = page.viewportSize()!;
  await page.setViewportSize({ width: 420, height: 320 });
  await page.evaluate(() => {
    // The large zoom makes the later step down to a scale of 0.1 a big one. The setup of the next
    // test sets it back to 1.
    window.app!.diagram.view.zoom = 3;
    return window.app!.diagram.load({ scroll: true });
  });
  const countBare = () =>
    page.evaluate(() => {
      const { surface, view } = window.app!.diagram;
      const { left, top } = surface.querySelector('.tvl-tiles')!.getBoundingClientRect();
      const tiles = [...surface.querySelectorAll<HTMLElement>('.tvl-tiles > canvas')]
        .filter((tile) => tile.checkVisibility({ visibilityProperty: true }))
        .map((tile) => tile.getBoundingClientRect());
      const scale = 0.1;
      // Counts the items whose place, once scaled, lies on no visible tile. With the tiles
      // starting at 10, an item at 500 is looked for at 10 + 0.1 * 500 = 60.
      return view.drawn!.items.filter(({ after }) => {
        const [x, y] = [left + scale * after.x, top + scale * after.y];
        return !tiles.some((tile) => x >= tile.left && x <= tile.right && y >= tile.top && y <= tile.bottom);
      }).length;
    });
  await page.evaluate(() => window.app!.diagram.drawing.scaling.show(0.1));
  // The tiles may be filled over several frames, so the count is asked for again until it reaches
  // 0.
  await expect.poll(countBare).toBe(0);
  await page.evaluate(() => window.app!.diagram.drawing.scaling.end());
  await page.setViewportSize(size);
});

it('leaves cards alone while it gets ready to move', async () => {
  const { page } = session;
  const size = page.viewportSize()!;
  const [root] = await idsOf(page, 'Rocky Planets');
  // Another size of the window needs other pictures.
  await page.setViewportSize({ width: size.width - 100, height: size.height });
  await page.evaluate((root) => window.app!.diagram.load({ root, duration: 0, scroll: true }), root!);
  await calm(page);
  const away = await page.evaluate(() => {
    const { drawing, view } = window.app!.diagram;
    return view.drawn!.items.map((item) => {
      // An item without a card counts as 0 and cannot fail the test. For the others the middle of
      // the card must match the layout: left 380 and width 60 give 410, the x the item should
      // have.
      const card = drawing.labels.get(item.id);
      return card ? Math.abs(card.left + card.width / 2 - item.after.x) : 0;
    });
  });
  expect(Math.max(...away)).toBeLessThan(2);
  await page.setViewportSize(size);
});

it('shows no sign of waiting while the diagram moves', async () => {
  const signs = await session.page.evaluate(async () => {
    const { diagram } = window.app!;
    const { drawFrame } = diagram.drawing;
    const signs = new Set<boolean | undefined>();
    // The wrapper looks at the page just before a frame is drawn. The original was taken off its
    // object and therefore needs call to get its this.
    diagram.drawing.drawFrame = (progress, options) => {
      // A missing element gives undefined rather than false. The expected [false] thus demands
      // that the sign exists and is hidden in each frame of the movement.
      if (progress < 1000) signs.add(document.querySelector('.waitanim')?.checkVisibility());
      drawFrame.call(diagram.drawing, progress, options);
    };
    await diagram.load({ root: diagram.view.reply!.i[1]!.i, duration: 200 });
    diagram.drawing.drawFrame = drawFrame;
    // Goes back to item 1 as the root, which the setup before each test does not do.
    await diagram.load({ root: 1, scroll: true });
    return [...signs];
  });
  expect(signs).toEqual([false]);
});

it('goes straight to the new diagram when the system asks for less motion', async () => {
  const { page } = session;
  const countFrames = (root: number) =>
    page.evaluate(async (root) => {
      const { diagram } = window.app!;
      const { drawFrame } = diagram.drawing;
      const drawn: number[] = [];
      diagram.drawing.drawFrame = (progress, options) => {
        drawn.push(progress);
        drawFrame.call(diagram.drawing, progress, options);
      };
      await diagram.load({ root, duration: 200, scroll: true });
      diagram.drawing.drawFrame = drawFrame;
      // The frame at 1000 shows the finished diagram and is drawn without a transition as well, so
      // it is left out of the count.
      return drawn.filter((progress) => progress < 1000).length;
    }, root);
  const [sun] = await idsOf(page, 'The Sun');
  // The first load moves the diagram to another root. The second asks for the root that is already
  // shown.
  expect(await countFrames(sun!)).toBeGreaterThan(0);
  // Nobody waits for a transition in which nothing moves.
  expect(await countFrames(sun!)).toBe(0);
  await page.emulateMedia({ reducedMotion: 'reduce' });
  // The root changes again, from the Sun back to item 1, so without the reduced motion there would
  // be frames to count.
  expect(await countFrames(1)).toBe(0);
  await page.emulateMedia({ reducedMotion: null });
});

it('still scrolls to the item it was to show when the window changes meanwhile', async () => {
  const place = await session.page.evaluate(async () => {
    const { diagram, session } = window.app!;
    // From this corner the root gets to the middle only if the scrolling asked for below takes
    // place.
    diagram.page.scrollTo(0, 0);
    diagram.view.layout = 2;
    const load = diagram.refresh({ target: session.root, scroll: true, relayout: true });
    // Both are started before either is awaited, so that the fitting falls into the running
    // refresh.
    await Promise.all([load, window.app!.fit()]);
    const { x } = diagram.view.drawn!.getItem(session.root)!.after;
    // The place of the root as a share of the visible width: x 900 with scrollLeft 400 in a page
    // 1000 wide gives 0.5. The check allows a difference below 0.05.
    return (x - diagram.page.scrollLeft) / diagram.page.clientWidth;
  });
  expect(place).toBeCloseTo(0.5, 1);
});

it('goes on turning when it is stopped and started again at once', async () => {
  const frames = await session.page.evaluate(async () => {
    const { diagram } = window.app!;
    const run = diagram.rotation.start();
    // Stop and the second start follow in the same turn, before the first run can notice that it
    // was stopped.
    diagram.rotation.stop();
    void diagram.rotation.start();
    let frames = 0;
    // Counts the frames that the page gets within 700 milliseconds.
    for (const end = performance.now() + 700; performance.now() < end; frames++) {
      await new Promise(requestAnimationFrame);
    }
    diagram.rotation.stop();
    // Waits for the first run as well. If its promise stayed open, the test would time out here.
    await run;
    diagram.view.rotation = 0;
    return frames;
  });
  expect(frames).toBeGreaterThan(3);
});

it('turns the diagram step by step and keeps the angle', async () => {
  const { turned, rotation, finished } = await session.page.evaluate(async () => {
    const { diagram } = window.app!;
    const { view } = diagram;
    const angle = () => {
      const [root, item] = view.drawn!.items;
      // The direction from the root to the second item in degrees. Root (100,100) and item
      // (100,200) give atan2(100, 0), which is 90, as y grows downwards.
      return (180 * Math.atan2(item!.after.y - root!.after.y, item!.after.x - root!.after.x)) / Math.PI;
    };
    const start = angle();
    const rotation = diagram.rotation.start();
    // Lets some frames pass until the turn is large enough to be told from rounding.
    while (Math.abs(angle() - start) < 3) await new Promise(requestAnimationFrame);
    view.rotating = false;
    // Angles jump from 180 to -180. A turn from 170 to -175 gives -345, and with 360 added and the
    // remainder taken it is 15.
    const turned = (angle() - start + 360) % 360;
    await rotation;
    return { turned, rotation: view.rotation, finished: view.rotationFinished };
  });
  expect(rotation).toBeGreaterThan(0);
  // The setup starts at rotation 0, so the stored angle must equal the measured turn, to within
  // half a degree.
  expect(turned).toBeCloseTo(rotation, 0);
  expect(finished).toBe(true);
});

it.each([
  ['as it is', {}],
  ['turned', { rotation: 60 }],
  ['tilted and small', { perspective: 60, zoom: 0.7 }],
])('takes pictures in which every label is where the page shows it: %s', async (_, settings) => {
  const { page } = session;
  await page.evaluate(async (settings) => {
    const { diagram } = window.app!;
    Object.assign(diagram.view, settings);
    await diagram.load({ scroll: true });
    diagram.selection.select(-1);
  }, settings);
  // The root's label, without the symbols at its right.
  const label = await page.evaluate(() => {
    const { diagram, session } = window.app!;
    const box = diagram.drawing.labels.get(session.root)!.element.getBoundingClientRect();
    // Whole pixels, so that the screenshot and the pictures are cut along the same pixel borders.
    return { x: Math.round(box.x), y: Math.round(box.y), width: 60, height: Math.floor(box.height) };
  });
  const seen = await page.screenshot({ clip: label });
  const differences = await page.evaluate(
    async ([seen, label]) => {
      const { diagram, views } = window.app!;
      const corner = diagram.surface.getBoundingClientRect();
      const { width, height } = label;
      // The label was measured in the window, while takePicture is given places relative to the
      // surface.
      const part = { left: label.x - corner.x, top: label.y - corner.y };
      const picture = await views.shown.takePicture({ ...part, width, height });
      // The same card where it stands when another item is in the middle.
      const [root, next] = diagram.view.drawn!.items;
      const other = (await diagram.makeDiagramAround(next!.id))!;
      const { x, y } = other.getItem(root!.id)!.after;
      // Shifts the cut by as much as the root stands elsewhere in the other diagram. If its x goes
      // from 500 to 620, the cut moves right by 120, and both pictures should show the same card.
      const place = { left: part.left + x - root!.after.x, top: part.top + y - root!.after.y };
      const moved = await views.shown.takePicture({ diagram: other, ...place, width, height });
      const image = new Image();
      image.src = `data:image/png;base64,${seen}`;
      await image.decode();
      const pixels = (source: CanvasImageSource) => {
        const canvas = new OffscreenCanvas(label.width, label.height);
        const context = canvas.getContext('2d')!;
        context.drawImage(source, 0, 0);
        return context.getImageData(0, 0, label.width, label.height).data;
      };
      const seenPixels = pixels(image);
      return [picture, moved].map((canvas) => {
        const own = pixels(canvas);
        // The mean difference of the colour values, from 0 for equal pictures to 255.
        return seenPixels.reduce((sum, value, index) => sum + Math.abs(value - own[index]!), 0) / own.length;
      });
    },
    [seen.toString('base64'), label] as const,
  );
  expect(Math.max(...differences)).toBeLessThan(2);
});

it('gives names in pictures the room they need when they were made bold', async () => {
  const sizes = await session.page.evaluate(async () => {
    const { diagram, session, views } = window.app!;
    const { element } = diagram.drawing.labels.get(session.root)!;
    // If the filter never met the root's label, copy would stay the element itself, and the width
    // would not have grown.
    let copy = element as HTMLElement;
    // The picture is not awaited yet: the boxes below are read while the copies are still laid out
    // in the document.
    const picture = views.shown.takePicture({
      fast: false,
      filter: (label, own) => {
        if (label !== element) return;
        copy = own;
        own.dataset.tvlRecenterW = '';
        own.querySelector<HTMLElement>('.itemheader')!.style.font = '900 2em serif';
      },
    });
    const boxOf = (part: Element) => part.getBoundingClientRect();
    const layer = boxOf(copy.closest('.textlayer')!);
    const [before, after, text] = [element, copy, copy.querySelector('.itemheader > span')!].map(boxOf);
    const surface = boxOf(diagram.drawing.elements.textLayer);
    // The middle of a card relative to the layer that holds it, which makes the copy comparable
    // with the original although their layers may stand in different places.
    const middle = ({ x, width }: DOMRect, { x: start }: DOMRect) => x + width / 2 - start;
    await picture;
    return {
      moved: middle(after!, layer) - middle(before!, surface),
      wider: after!.width - before!.width,
      left: after!.width - text!.width,
    };
  });
  expect(Math.abs(sizes.moved)).toBeLessThan(1);
  expect(sizes.wider).toBeGreaterThan(10);
  expect(sizes.left).toBeGreaterThan(0);
});

it.each([
  ['whole', 'Record'],
  ['cut', 'A name that is much too long for a chip'],
])('writes on chips in pictures what the page shows: %s names', async (_, name) => {
  const { page } = session;
  const clip = await page.evaluate(async (name) => {
    const { diagram, session, shell } = window.app!;
    // The reply is changed in memory alone: the first category gets the name under test, and the
    // root gets that category.
    const { i: items, it: categories } = diagram.view.reply!;
    categories![0]!.tn = name;
    items.find(({ i }) => i === session.root)!.ti = categories![0]!.ti;
    await diagram.changeView({});
    shell.setLabelSettings(true, ['categories']);
    const { element } = diagram.drawing.labels.get(session.root)!;
    const { x, y, width, height } = element.querySelector('.tvl-bk-blue')!.getBoundingClientRect();
    return { x: Math.round(x), y: Math.round(y), width: Math.floor(width), height: Math.floor(height) };
  }, name);
  const seen = await page.screenshot({ clip });
  const drawn = await page.evaluate(async ({ x, y, ...size }) => {
    const { diagram, shell, views } = window.app!;
    const corner = diagram.surface.getBoundingClientRect();
    const picture = await views.shown.takePicture({
      ...size,
      left: x - corner.x,
      top: y - corner.y,
      // Firefox leaves the texts on a zoomed page a trace less room than they need.
      filter(label, copy) {
        const [from, to] = [label, copy].map((one) => one.querySelector<HTMLElement>('.tvl-bk-blue span'));
        // A measured width of 80.3 becomes 80 - 0.4 = 79.6 pixels, slightly less than the text had
        // on the page.
        if (from && to) to.style.width = `${Math.round(from.getBoundingClientRect().width) - 0.4}px`;
      },
    });
    shell.setLabelSettings(false, ['categories']);
    // Cuts off the head of the data URL and leaves the base64 part, which is compared with the
    // screenshot.
    return picture.toDataURL().split(',')[1]!;
  }, clip);
  const share = await changedShare(page, seen, Buffer.from(drawn, 'base64'));
  expect(share).toBeLessThan(0.005);
});

it('cleans up and says so when a picture fails', async () => {
  const seen = await session.page.evaluate(async () => {
    const { diagram, views } = window.app!;
    const { drawPicture } = diagram.drawing;
    diagram.drawing.drawPicture = () => {
      throw new Error('Out of memory');
    };
    let restored = false;
    const geometry = { width: 500, height: 500, apply() {}, restore: () => (restored = true) };
    // The catch turns the failure into its message. A picture that succeeded would leave a canvas
    // here and fail the comparison below.
    const failure = await views.shown.takePicture({ geometry }).catch((error: Error) => error.message);
    // Put back before the checks, since later pictures need the real method.
    diagram.drawing.drawPicture = drawPicture;
    const left = document.querySelectorAll('.screenshotlayer').length;
    return { failure, restored, left, notice: document.querySelector('.tvl-notice span')?.textContent };
  });
  expect(seen).toMatchObject({ failure: 'Out of memory', restored: true, left: 0 });
  expect(seen.notice).toMatch(/picture could not be drawn/);
});

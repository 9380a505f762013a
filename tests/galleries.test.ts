import type { Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type * as Widgets from '../src/widgets';
import { openPage, type Session, useFingers } from './driver';

/** What tests/pages/galleries.ts puts on the window. */
declare const widgets: typeof Widgets;
declare const calls: unknown[][];
declare const panels: Record<'sidebar' | 'view' | 'format' | 'notes', Widgets.SideGallery>;
declare const panZoom: Widgets.PanZoom;

let session: Session;
let page: Page;

beforeEach(async () => {
  session = await openPage('tests/pages/widgets.html');
  page = session.page;
});
afterEach(async () => {
  expect(session.errors.filter((text) => !text.includes('404'))).toEqual([]);
  await session.close();
});

const takeCalls = () => page.evaluate(() => calls.splice(0));
const settled = () => page.waitForFunction(() => document.querySelector('.tvl-resizing') === null);
const leftOf = (selector: string) =>
  page
    .locator(selector)
    .first()
    .evaluate((e) => e.getBoundingClientRect().left);

test('a panel slides over the diagram, pushes it aside while pinned, and closes its group', async () => {
  await page.evaluate(() => panels.view.setpinned(false));
  await settled();
  expect(await leftOf('.diagram')).toBe(100);
  await takeCalls();

  await page.click('.id-format');
  await settled();
  expect(await page.locator('.id-viewmode-gallery').isVisible()).toBe(false);
  expect(await leftOf('.id-format-gallery')).toBe(100);
  expect(await leftOf('.diagram')).toBe(100);
  expect(await takeCalls()).toEqual([['sidebar', 'id-format', true], ['close'], ['closed']]);

  await page.click('.id-format-gallery [title="Keep open"]');
  await settled();
  expect(await leftOf('.diagram')).toBe(388);
  expect(await takeCalls()).toEqual([['pin', true], ['remainder']]);

  await page.click('.id-format-gallery [title="Close"]');
  await settled();
  expect(await leftOf('.diagram')).toBe(100);
  expect(await takeCalls()).toEqual([['close'], ['remainder'], ['closed']]);
  expect(await page.evaluate(() => panels.format.ispinned())).toBe(false);
});

test('a panel that is still closing makes room for the next one', async () => {
  await page.click('.id-viewmode-gallery [title="Close"]');
  await page.evaluate(() => panels.format.show(true, 500));
  await settled();
  expect(await page.locator('.id-viewmode-gallery').isVisible()).toBe(false);
  expect([await leftOf('.id-format-gallery'), await leftOf('.diagram')]).toEqual([100, 100]);
  expect(await takeCalls()).toEqual([['close'], ['remainder'], ['closed']]);
});

test('every control that the keyboard reaches has a name', async () => {
  await page.evaluate(() => panels.format.showpinned(true));
  const findNameless = () =>
    page.evaluate(() =>
      [...document.querySelectorAll<HTMLElement>('input, button, [role="slider"], .tvl-pressable')]
        .filter((e) => e.checkVisibility() && !(e.ariaLabel || e.title || e.textContent?.trim()))
        .map((e) => e.outerHTML.slice(0, 120)),
    );
  expect(await findNameless()).toEqual([]);
  for (const entry of ['.id-item-color', '.id-shape', '.id-symbols']) {
    await page.click(`${entry} > a`);
    expect(await findNameless()).toEqual([]);
    await page.keyboard.press('Escape');
  }
});

test('long words break inside their panel', async () => {
  const overflow = await page.evaluate(() => {
    const word = 'Donaudampfschifffahrtsgesellschaftskapitän';
    panels.format.showpinned(true);
    panels.format.addgallerysection('id-long', word, true);
    panels.format.addslidergalleryitemtosection('id-long', '', word, '', -1, -1, 0, 100, 5, 50, ' %');
    panels.format.addcolorpickergalleryitemtosection('id-long', '', word, '', true);
    panels.format.addpropertysheettosection('id-long', '')!.adddescription(word);
    const body = panels.format.element.querySelector('.tvl-sidegallerybody')!;
    return body.scrollWidth - body.clientWidth;
  });
  expect(overflow).toBe(0);
});

test('a plain action closes the unpinned panels first; a switch leaves them open', async () => {
  await page.evaluate(() => panels.view.setpinned(false));
  await settled();
  await takeCalls();
  await page.click('.id-light-cards');
  await page.locator('.id-viewmode-gallery').waitFor();
  expect(await takeCalls()).toEqual([['id-light-cards', true]]);
  await page.click('.id-undo');
  expect(await page.locator('.id-viewmode-gallery').isVisible()).toBe(false);
  expect(await takeCalls()).toEqual([['close'], ['closed'], ['undo', false]]);
});

test('the width of a resizable panel is dragged, bounded, announced and kept', async () => {
  const widthKey = 'tvl_sidegallery_width_id-textnote-gallery';
  await page.evaluate(() => panels.notes.show(true, 0));
  await takeCalls();
  const parent = 1400 - 388;
  const grip = (await page.locator('.tvl-sidegalleryresizergrip').boundingBox())!;
  await page.mouse.move(grip.x + 2, grip.y + 10);
  await page.mouse.down();
  await page.mouse.move(388 + parent / 2, 300, { steps: 3 });
  expect(await page.evaluate(() => panels.notes.getwidth())).toMatch(/^(49|50)(\.\d)?%$/);
  expect(await leftOf('.diagram')).toBeCloseTo(388 + parent / 2, -1);
  await page.mouse.move(0, 300);
  await page.mouse.up();
  const smallest = Math.round((200 / parent) * 1000) / 10;
  expect(await page.evaluate((key) => localStorage.getItem(key), widthKey)).toBe(String(smallest));
  expect((await takeCalls()).at(-1)).toEqual(['remainder']);
  // The bound holds in narrower windows, too.
  await page.setViewportSize({ width: 800, height: 900 });
  expect(await leftOf('.diagram')).toBeCloseTo(388 + 200, 0);
  await page.setViewportSize({ width: 1400, height: 900 });

  const widths = await page.evaluate(() =>
    ['45.5', 250, 0, 'wide', -3].map((width) => {
      panels.notes.setwidth(width);
      return panels.notes.getwidth();
    }),
  );
  expect(widths).toEqual(['45.5%', '100%', '100%', '100%', '100%']);
});

test('buttons toggle and call as their kind says', async () => {
  const results = await page.evaluate(() => {
    const kinds: Widgets.ToolbarBtnOptions[] = [
      { selected: -1, onClick: () => {} },
      { selected: 0, onClick: () => {} },
      { selected: 1 },
      { selected: 0, onClick: () => {}, onMouseDown: () => {} },
      { selected: 0, onClick: () => {}, enabled: false },
    ];
    return kinds.map((options) => {
      const log: string[] = [];
      const element = document.body.appendChild(document.createElement('div'));
      const button = new widgets.ToolbarBtn(element, {
        ...options,
        onClick: options.onClick && ((_, selected) => log.push(`click ${selected}`)),
        onMouseDown: options.onMouseDown && ((_, selected) => log.push(`press ${selected}`)),
      });
      element.dispatchEvent(new MouseEvent('mousedown', { bubbles: true }));
      element.click();
      element.remove();
      return [...log, button.isselected()];
    });
  });
  expect(results).toEqual([
    ['click false', false],
    ['click true', true],
    [false],
    ['press true', 'click true', true],
    [false],
  ]);
});

test('separators stand only between visible cells', async () => {
  const shown = await page.evaluate(() => {
    const bar = new widgets.Toolbar(document.body.appendChild(document.createElement('div')));
    const add = (id: string) =>
      bar.addtoolbartextbutton(id, id, '', false, false, -1, false).element.closest('td')!;
    bar.addseparator();
    const first = add('a');
    bar.addseparator();
    bar.addseparator();
    add('b');
    const last = bar.addseparator();
    const read = () => {
      bar.updateseparators();
      return [...bar.element.querySelectorAll('td')]
        .filter((cell) => getComputedStyle(cell).display !== 'none')
        .map((cell) => cell.textContent || '|')
        .join('');
    };
    const all = read();
    first.style.display = 'none';
    return [all, read(), last.tagName];
  });
  expect(shown).toEqual(['a|b', 'b', 'TD']);
});

test('a popup opens under its button, by mouse and keyboard, and closes with a choice', async () => {
  await page.click('.id-more');
  const frame = page.locator('.tvl-popup-frame').first();
  const button = (await page.locator('.id-more').boundingBox())!;
  const box = (await frame.boundingBox())!;
  expect(box.y).toBeCloseTo(button.y + button.height, 0);
  expect(box.x).toBeCloseTo(Math.min(button.x, 1400 - box.width - 20) - 4, 0);
  await page.click('.id-copy');
  expect(await frame.isVisible()).toBe(false);

  await page.focus('.id-more');
  await page.keyboard.press('Enter');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('Space');
  expect(await frame.isVisible()).toBe(false);
  await page.focus('.id-more');
  await page.keyboard.press('Enter');
  await page.keyboard.press('Escape');
  expect(await frame.isVisible()).toBe(false);
  expect(await page.evaluate(() => document.activeElement?.className)).toContain('id-more');
  const plain = (await takeCalls()).map(([name, selected]) => `${name} ${selected}`);
  expect(plain).toEqual(['more false', 'id-copy false', 'more false', 'id-paste false', 'more false']);

  // Whoever passes the button of another menu doesn't open that, and who stays there does.
  await page.click('.id-more');
  await page.evaluate(() => {
    const other = document.querySelector('.id-fill')!;
    for (const type of ['mouseenter', 'mouseleave']) other.dispatchEvent(new MouseEvent(type));
  });
  expect(await frame.isVisible()).toBe(true);
  await page.hover('.id-fill');
  await page.locator('.id-opacity').waitFor();
  expect(await frame.isVisible()).toBe(false);
});

test('a section is filled when it opens, emptied when it has closed, and closes when disabled', async () => {
  const entries = page.locator('.id-history .tvl-gallery-item');
  expect(await entries.count()).toBe(0);
  await page.click('.id-history > a');
  expect(await entries.count()).toBe(4);
  await entries.nth(2).hover();
  expect(await page.locator('.id-history .tvl-gallery-item-hilighted').count()).toBe(2);
  await page.click('.id-history > a');
  await page.waitForFunction(() => !document.querySelector('.id-history .tvl-gallery-item'));

  const states = await page.evaluate(() => {
    const section = widgets.controlOf(document.querySelector('.id-labels'), widgets.GallerySection)!;
    let expansions = 0;
    section.element.addEventListener('tvlsectionexpanded', () => expansions++);
    section.setenabled(false);
    const closed = section.isexpanded();
    section.setenabled(true);
    const reenabled = section.isexpanded();
    section.setexpanded(true, 0);
    return [closed, reenabled, section.isexpanded(), expansions];
  });
  expect(states).toEqual([false, false, true, 1]);
});

test('a slider shows its value, calls back while dragged, and its label resets it', async () => {
  const label = page.locator('.id-zoom .tvl-slider-value');
  await page.evaluate(() => {
    widgets.controlOf(document.querySelector('.id-zoom'), widgets.SliderGalleryItem)!.setvalue('140');
  });
  expect(await label.textContent()).toBe('140 %');
  expect(await takeCalls()).toEqual([]);
  await page.focus('.id-zoom [role="slider"]');
  await page.keyboard.press('ArrowRight');
  expect(await label.textContent()).toBe('150 %');
  expect(await takeCalls()).toEqual([
    ['id-zoom-slide', 150],
    ['id-zoom-stop', 150],
  ]);
  await page.click('.id-zoom .tvl-slider-label');
  expect(await label.textContent()).toBe('100 %');
});

test('colours are chosen by mouse and keyboard', async () => {
  await page.evaluate(() => panels.format.showpinned(true));
  await page.click('.id-item-color > a');
  const popover = page.locator('.tvl-popover');
  expect(await popover.locator('.tvl-colorpicker-color-field:visible').count()).toBe(200);
  await popover.getByText('Color Palette').click();
  expect(await popover.locator('.tvl-colorpicker-color-field:visible').count()).toBe(280);
  await popover.getByText('RGB Colors').click();
  await popover.locator('.tvl-colorpicker-color-field').nth(17).click();
  await popover.waitFor({ state: 'detached' });
  expect(await takeCalls()).toContainEqual(['color', [230, 23, 23]]);

  await page.focus('.id-item-color > a');
  await page.keyboard.press('Enter');
  await page.keyboard.press('ArrowDown');
  await page.keyboard.press('ArrowLeft');
  await page.keyboard.press('Enter');
  await popover.waitFor({ state: 'detached' });
  expect(await takeCalls()).toEqual([['color', [64, 51, 38]]]);
});

test('a combo box calls back for a new choice only, or for a repeatable one', async () => {
  await page.evaluate(() => panels.format.showpinned(true));
  await takeCalls();
  await page.click('.id-shape > a');
  await page.click('.tvl-popover .id-hexagon');
  expect(await page.locator('.tvl-popover').count()).toBe(0);
  expect(await page.locator('.id-shape .tvl-combobox-value').textContent()).toBe('Hexagon');
  await page.getByRole('button', { name: 'Shape: Hexagon' }).waitFor();
  await page.click('.id-arrows .id-arrows-2');
  await page.click('.id-arrows .id-arrows-2');
  expect(await takeCalls()).toEqual([
    ['shape', 'id-hexagon'],
    ['id-arrows', 'id-arrows-2'],
  ]);

  const result = await page.evaluate(() => {
    const chosen: string[] = [];
    const element = document.body.appendChild(document.createElement('div'));
    const combobox = new widgets.ComboboxGalleryItem(element, { onitemselected: (id) => chosen.push(id) });
    combobox.addcomboboxitem('once', 'Once', '', -1, -1);
    combobox.addcomboboxitem('again', 'Again', '', -1, -1, true);
    for (const id of ['once', 'once', 'again', 'again'])
      element.querySelector<HTMLElement>(`.${id}`)!.click();
    return [chosen, combobox.setselected('again'), combobox.setselected('once')];
  });
  expect(result).toEqual([['once', 'again', 'again'], false, true]);
});

test('symbols are found by the first letters of their words, chosen, remembered and removed', async () => {
  await page.evaluate(() => panels.format.showpinned(true));
  await takeCalls();
  const popover = page.locator('.tvl-popover');
  await page.click('.id-symbols > a');
  // Without the looks that come with the emoji it is narrower.
  const search = popover.locator('.tvl-iconpicker-search');
  expect((await search.locator('input').boundingBox())!.width).toBe((await search.boundingBox())!.width);
  await popover.locator('input').fill('warn');
  await page.keyboard.press('Enter');
  expect(await takeCalls()).toEqual([['symbols', [10, 27, 15]]]);
  await popover.locator('input').fill('arning');
  await popover.getByText('No matching symbol').waitFor();
  await popover.locator('.tvl-iconpicker-chosen-btn').first().click();
  expect(await takeCalls()).toEqual([['symbols', [27, 15]]]);
  await popover.locator('input').fill('');
  await popover.getByText('Emoji', { exact: true }).click();
  await popover.locator('.tvl-emoji-btn').first().click();
  expect(await takeCalls()).toEqual([['symbols', [27, 15, 'e:😀']]]);
  await page.keyboard.press('Escape');

  await page.click('.id-symbols > a');
  await popover.locator('.tvl-emoji-btn').first().waitFor();
  await popover.getByText('Symbols', { exact: true }).click();
  const recent = popover.locator('.tvl-iconpicker-group-recent .tvl-symbolbtn');
  expect(await recent.count()).toBe(1);
  await recent.click();
  expect(await takeCalls()).toEqual([['symbols', [27, 'e:😀']]]);
  expect(await popover.locator('.tvl-symbolbtn-selected').count()).toBe(1);

  const summaries = await page.evaluate(() => {
    const picker = widgets.controlOf(document.querySelector('.id-symbols'), widgets.IconPickerGalleryItem)!;
    const summary = picker.element.querySelector('.tvl-iconpicker-header-selected')!;
    return [
      [1, 2, 3, 4, 5],
      [1, 2, 3, 4, 5, 6, 99],
    ].map((selection) => {
      picker.setselectedicons(selection);
      return `${summary.querySelectorAll('svg').length}${summary.textContent}`;
    });
  });
  expect(summaries).toEqual(['5', '4+2']);
});

test('a selection frame surrounds its target and never gets too small for its handles', async () => {
  const frames = await page.evaluate(() => {
    const host = document.body.appendChild(document.createElement('div'));
    host.style.cssText = 'position: absolute; left: 0; top: 0';
    const selector = new widgets.Selector(host.appendChild(document.createElement('div')));
    const read = (x: number, y: number, width: number, height: number, zoom: number) => {
      selector.show(x, y, width, height, zoom);
      const { style } = selector.element;
      const handle = selector.element.firstElementChild as HTMLElement;
      const frame = selector.element.getBoundingClientRect();
      const corner = handle.getBoundingClientRect();
      return {
        place: [style.left, style.top, style.width, style.height, style.borderWidth].join(' '),
        handle: corner.width,
        onCorner: Math.abs(corner.left + corner.width / 2 - frame.left) < 0.01,
      };
    };
    return [read(100, 100, 10, 10, 1), read(100, 100, 200, 100, 1), read(100, 100, 200, 100, 0.5)];
  });
  expect(frames).toEqual([
    { place: '87px 87px 34px 34px 1px', handle: 9, onCorner: true },
    { place: '99px 99px 200px 100px 1px', handle: 9, onCorner: true },
    { place: '99px 99px 200px 100px 1px', handle: 4.5, onCorner: true },
  ]);
});

test('an image fits its box, zooms at the pointer, and is dragged or swiped', async () => {
  const zoom = () => page.evaluate(() => panZoom.getzoom());
  const drag = async (dx: number, dy = 0) => {
    await page.mouse.move(700, 380);
    await page.mouse.down();
    await page.mouse.move(700 + dx, 380 + dy, { steps: 4 });
    await page.mouse.up();
  };
  await page.waitForFunction(() => panZoom.getzoom() === 0.25);
  await drag(-40);
  await drag(-90, 80);
  expect(await takeCalls()).toEqual([]);
  await drag(-120);
  await drag(120);
  expect(await takeCalls()).toEqual([
    ['swipe', 1],
    ['swipe', -1],
  ]);

  await page.evaluate(() => panZoom.setzoom(1));
  const pointAt = (x: number, y: number) =>
    page.evaluate(
      ([px, py]) => {
        const box = document.querySelector('.picture img')!.getBoundingClientRect();
        return [(px! - box.left) / panZoom.getzoom(), (py! - box.top) / panZoom.getzoom()].map(Math.round);
      },
      [x, y],
    );
  const before = await pointAt(600, 350);
  await page.mouse.move(600, 350);
  await page.keyboard.down('Control');
  await page.mouse.wheel(0, -100);
  await page.waitForFunction(() => panZoom.getzoom() > 1.05);
  const after = await pointAt(600, 350);
  expect(Math.hypot(after[0]! - before[0]!, after[1]! - before[1]!)).toBeLessThan(2);
  await page.keyboard.press('0');
  await page.keyboard.up('Control');
  expect(await zoom()).toBe(0.25);
  await page.evaluate(() => panZoom.setzoom(99));
  expect(await zoom()).toBe(5);
});

test('fingers tap once, scroll bars without pressing them, and pinch images', async () => {
  await session.close();
  session = await openPage('tests/pages/widgets.html#phone', {
    viewport: { width: 900, height: 800 },
    hasTouch: true,
    isMobile: true,
  });
  page = session.page;
  await page.evaluate(() => panels.sidebar.showpinned(true));
  await page.tap('.id-help');
  expect(await takeCalls()).toEqual([['sidebar', 'id-help', true]]);
  await page.tap('.quickaccesstoolbar .id-table');
  expect(await takeCalls()).toEqual([['table', true]]);
  const size = (await page.locator('.id-help').boundingBox())!;
  expect(Math.min(size.width, size.height)).toBeGreaterThanOrEqual(44);

  const touch = await useFingers(page);
  await touch('touchStart', { x: size.x + 20, y: size.y + 20 });
  await touch('touchMove', { x: size.x + 20, y: size.y - 60 });
  await touch('touchEnd');
  expect(await takeCalls()).toEqual([]);

  await page.waitForFunction(() => panZoom.getzoom() === 0.25);
  await touch('touchStart', { x: 350, y: 380 });
  await touch('touchStart', { x: 350, y: 380 }, { x: 450, y: 380 });
  await touch('touchMove', { x: 349, y: 380 }, { x: 450, y: 380 });
  await touch('touchMove', { x: 300, y: 380 }, { x: 500, y: 380 });
  await touch('touchEnd');
  expect(await page.evaluate(() => panZoom.getzoom())).toBeGreaterThan(0.45);
  expect(await takeCalls()).toEqual([]);
});

test('on a phone symbols leave the page in sight, stay for the next choice, and a tap beside them only closes', async () => {
  await session.close();
  const size = { width: 390, height: 844 };
  session = await openPage('tests/pages/widgets.html#phone', {
    viewport: size,
    hasTouch: true,
    isMobile: true,
  });
  page = session.page;
  await page.evaluate(() => panels.format.show(true, 0));
  const popover = page.locator('.tvl-popover');
  const top = async () => (await popover.boundingBox())!.y;
  await page.tap('.id-symbols > a');
  expect(await top()).toBeGreaterThan(300);

  await popover.locator('input').tap();
  expect(await top()).toBeLessThan(100);
  // The on-screen keyboard comes, and goes with the choice.
  await page.setViewportSize({ ...size, height: 500 });
  await popover.locator('input').fill('key');
  await popover.locator('.tvl-symbolbtn:visible').first().tap();
  await page.setViewportSize(size);
  await expect.poll(top, { timeout: 10_000 }).toBeGreaterThan(300);

  const { x, y } = (await page.locator('.id-item-color > a').boundingBox())!;
  await page.touchscreen.tap(x + 20, y + 20);
  await popover.waitFor({ state: 'detached' });
  expect(await page.locator('.id-item-color.tvl-colorpicker-gallery-item-expanded').count()).toBe(0);
});

import { afterAll, beforeAll, beforeEach, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/core';

let session: Session;
beforeAll(async () => {
  session = await openPage('tests/pages/core.html', { hasTouch: true });
});
afterAll(() => session.close());
beforeEach(() =>
  session.page.evaluate(() => {
    document.body.innerHTML = '<button id="button" style="position:fixed;inset:100px">x</button>';
  }),
);

declare global {
  interface Window {
    seen: string[];
  }
}

it('hands a tap to a click handler once, and a swipe not at all', async () => {
  const { page } = session;
  await page.evaluate(() => {
    window.seen = [];
    const button = document.getElementById('button');
    window.core.bindMouseOrTouchEvent(button, 'click.test', (event) => {
      window.seen.push(event.type);
    });
  });
  await page.touchscreen.tap(300, 300);
  await page.evaluate(() => {
    const button = document.getElementById('button')!;
    const send = (type: string, x: number) => {
      const touch = new Touch({ identifier: 1, target: button, pageX: x, pageY: 300, clientX: x });
      const touches = type === 'touchend' ? [] : [touch];
      button.dispatchEvent(new TouchEvent(type, { bubbles: true, touches, changedTouches: [touch] }));
    };
    send('touchstart', 200);
    send('touchmove', 260);
    send('touchend', 260);
  });
  expect(await page.evaluate(() => [window.seen, window.core.touchInputActive])).toEqual([
    ['touchend'],
    true,
  ]);
  await page.mouse.click(300, 300);
  // A real click long after the last touch is not taken for its echo.
  await page.waitForFunction(() => Date.now() > window.core.lastTouchTime + 1100);
  await page.mouse.click(300, 300);
  expect(await page.evaluate(() => [window.seen.at(-1), window.core.touchInputActive])).toEqual([
    'click',
    false,
  ]);
});

it('remembers the first finger when a second one comes down', async () => {
  const fingers = await session.page.evaluate(() => {
    const { activeTouches, bindMouseOrTouchEvent } = window.core;
    const button = document.getElementById('button')!;
    for (const name of ['mousedown', 'mousemove', 'mouseup'] as const) {
      bindMouseOrTouchEvent(button, name, () => {});
    }
    const touch = (identifier: number, pageX: number) =>
      new Touch({ identifier, target: button, pageX, pageY: 300 });
    const send = (type: string, touches: Touch[], changedTouches: Touch[]) =>
      button.dispatchEvent(new TouchEvent(type, { bubbles: true, touches, changedTouches }));
    const [first, second] = [touch(4, 200), touch(9, 300)];
    const seen: number[][] = [];
    const look = () => seen.push([...activeTouches.ids]);
    send('touchstart', [first], [first]);
    send('touchstart', [first, second], [second]);
    look();
    send('touchend', [second], [first]);
    look();
    send('touchcancel', [], [second]);
    look();
    return seen;
  });
  expect(fingers).toEqual([[4, 9], [9], []]);
});

it('binds and releases by owner', async () => {
  const seen = await session.page.evaluate(() => {
    const { listen, unlisten } = window.core;
    const seen: string[] = [];
    const button = document.getElementById('button')!;
    const click = () => {
      const event = new MouseEvent('click', { bubbles: true, cancelable: true });
      button.dispatchEvent(event);
      seen.push(event.defaultPrevented ? 'prevented' : 'allowed');
    };
    listen(document.body, 'click.body', () => seen.push('body'));
    listen(button, 'click.one', () => seen.push('one'));
    listen(button, 'click.two', () => {
      seen.push('two');
      return false;
    });
    click();
    unlisten(button, '.two');
    click();
    unlisten(button, 'click');
    click();
    return seen;
  });
  expect(seen).toEqual(['one', 'two', 'prevented', 'one', 'body', 'allowed', 'body', 'allowed']);
});

it('finds a part of a text across its elements', async () => {
  const found = await session.page.evaluate(() => {
    document.body.innerHTML = '<p><b>Hello</b> wide <i>world</i></p>';
    const paragraph = document.querySelector('p')!;
    return [6, 11].map((start) => String(window.core.findTextRange(paragraph, start, 13)));
  });
  expect(found).toEqual(['wide wo', 'wo']);
});

it('typesets formulas and gives their source back', async () => {
  const result = await session.page.evaluate(async () => {
    const { mathToText, renderMath, showMissingSources } = window.core;
    // The browser would crash on the last one.
    const tower = `\\(${'x^{'.repeat(100)}x${'}'.repeat(100)}\\)`;
    const text = `Let \\(a<b\\), \\\\(no formula\\\\) and \\[\\begin{matrix}1\\\\2\\end{matrix}\\] be ${tower}.`;
    const element = document.createElement('p');
    element.textContent = text;
    document.body.append(element);
    await renderMath(element, true);
    const sources = [...element.querySelectorAll('fmath')].map((math) => math.getAttribute('alttext'));
    const typeset = element.querySelectorAll('.katex').length;
    showMissingSources(element);
    element.querySelector('.mathformula')!.textContent = '\\(a>b\\)';
    mathToText(element);
    return { sources, typeset, same: element.textContent === text.replace('<', '>') };
  });
  expect(result).toEqual({ sources: ['a<b', '\\begin{matrix}1\\\\2\\end{matrix}'], typeset: 2, same: true });
});

it('shows HTML as readable source', async () => {
  const result = await session.page.evaluate(() => {
    const { formatHtmlSource, restoreInlineImages, stashInlineImages } = window.core;
    const html = '<p> One <b>two</b> </p>\n<p>three</p><pre> a  b </pre>';
    const picture = '<img src="data:image/png;base64,AA$&BB"><img src="data:image/gif;base64,C">';
    const short = stashInlineImages(document.body, picture);
    return [
      formatHtmlSource(html),
      formatHtmlSource(html, true),
      short,
      restoreInlineImages(document.body, short) === picture,
      restoreInlineImages(document.body, '<img src="#imageRef3">'),
    ];
  });
  expect(result).toEqual([
    '<p>One <b>two</b></p><p>three</p><pre> a  b </pre>',
    '<p>\n  One <b>two</b>\n</p>\n<p>\n  three\n</p>\n<pre> a  b </pre>',
    '<img src="#imageRef1"><img src="#imageRef2">',
    true,
    '<img >',
  ]);
});

it('takes away only blanks that nobody sees, and all of them at once', async () => {
  const cases = [
    ['<p> Run <code>npm  i</code> now </p>', '<p>Run <code>npm  i</code> now</p>'],
    [
      '<p><code>a</code> <samp>b</samp> <code>c</code> </p>',
      '<p><code>a</code> <samp>b</samp> <code>c</code></p>',
    ],
    ['<li>Press <img> </li> <li><img> twice</li>', '<li>Press <img></li><li><img> twice</li>'],
    ['<p>a <b> b </b> <i> </i> </p> <pre> c </pre> d', '<p>a <b> b</b><i></i></p><pre> c </pre>d'],
    [
      'a <br> <span style="white-space: pre"> b\n c </span> d',
      'a<br><span style="white-space: pre"> b\n c </span> d',
    ],
  ];
  const results = await session.page.evaluate(
    (cases) => cases.map(([html]) => window.core.formatHtmlSource(html!)),
    cases,
  );
  expect(results).toEqual(cases.map(([, expected]) => expected));
  const again = await session.page.evaluate(
    (texts) => texts.map((html) => window.core.formatHtmlSource(window.core.formatHtmlSource(html, true))),
    results,
  );
  expect(again).toEqual(results);
});

it('scrolls smoothly to the end of what there is, and knows where things are', async () => {
  const result = await session.page.evaluate(async () => {
    const { animateScrollTo, clampPopupPosition, offset, scrollToPosition } = window.core;
    document.body.innerHTML =
      '<div style="position:absolute;left:50px;top:20px;width:200px;height:100px;overflow:scroll">' +
      '<p style="margin:0;width:300px;height:900px"><b style="position:relative;top:700px">x</b></p></div>';
    const box = document.querySelector('div')!;
    animateScrollTo(box, 0, 5000, 60);
    await new Promise<void>((resolve) => {
      box.addEventListener('scroll', () => {
        if (box.scrollTop >= box.scrollHeight - box.clientHeight) resolve();
      });
    });
    const bottom = box.scrollTop;
    scrollToPosition(box, 0, 600);
    const place = offset(document.querySelector('b')!);
    const popup = document.createElement('i');
    popup.style.cssText = 'position:absolute;width:50px;height:500px';
    box.append(popup);
    const clamped = clampPopupPosition(null, box, popup, 190, 650);
    return [bottom === 900 - box.clientHeight, place.left, place.top - 20, clamped, box.clientWidth - 50];
  });
  const [atEnd, left, top, clamped, room] = result as [boolean, number, number, number[], number];
  expect([atEnd, left, top]).toEqual([true, 50, 100]);
  expect(clamped).toEqual([room, 600]);
});

it('indents the selected lines of a field, and undo takes back each step', async () => {
  const { page } = session;
  await page.evaluate(() => {
    const area = document.createElement('textarea');
    area.addEventListener('keydown', window.core.handleTabIndent);
    document.body.replaceChildren(area);
    area.focus();
  });
  const area = page.locator('textarea');
  await page.keyboard.type('<b>\nc\n\nd');
  const seen: string[] = [];
  for (const key of [
    'Tab',
    'Control+a',
    'Tab',
    'Shift+Tab',
    'Control+z',
    'Control+z',
    'Control+z',
    'Control+y',
  ]) {
    await page.keyboard.press(key);
    seen.push(await area.inputValue());
  }
  const [typed, tab, lines] = ['<b>\nc\n\nd', '<b>\nc\n\nd\t', '\t<b>\n\tc\n\t\n\td\t'];
  expect(seen).toEqual([tab, tab, lines, tab, lines, tab, typed, tab]);
});

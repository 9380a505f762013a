import { afterAll, beforeAll, beforeEach, describe, expect, it } from 'vitest';
import { openPage, type Session } from './driver';
import type {} from './pages/core';

let session: Session;
beforeAll(async () => {
  session = await openPage('tests/pages/core.html');
});
afterAll(() => session.close());

const reply = '{"r":1,"n":"<html><b onclick=\\"x()\\">Grüße 🚀</b></html>"}';
const answer = { r: 1, n: '<html><b>Grüße 🚀</b></html>' };

describe('native hosts, in the order in which they are looked for', () => {
  it.each(['apple', 'android', 'store', 'desktop'])('%s', async (host) => {
    const result = await session.page.evaluate(
      async ([host, reply]) => {
        const requests: Record<string, unknown>[] = [];
        const answer = (json: string) => {
          requests.push(JSON.parse(json));
          return reply!;
        };
        const { sendAction, utf8ToBase64 } = window.core;
        // Those set up by the cases before stay: the order decides.
        if (host === 'apple') {
          const callback = (window as unknown as { ajaxCallbackForApple(id: unknown, text: string): void })
            .ajaxCallbackForApple;
          const postMessage = (json: string) => {
            const text = utf8ToBase64(answer(json));
            const { callbackID } = requests.at(-1)!;
            for (const id of ['unknown', callbackID, callbackID]) setTimeout(callback, 0, id, text);
          };
          window.webkit = { messageHandlers: { processAction: { postMessage } } };
        }
        if (host === 'android') window.JSInterface = { processAction: answer };
        if (host === 'store') {
          const processAction = async (json: string) => answer(json);
          window.TavrelControler = { Controler: { ActionControler: { processAction } } };
        }
        if (host === 'desktop') Object.assign(window.external, { AjaxForCPP: answer });

        const replies: unknown[] = [];
        await new Promise<void>((resolve) => {
          sendAction({ action: 'getitem', id: 7 }, (value) => {
            replies.push(value);
            setTimeout(resolve, 20);
          });
          replies.push('returned');
        });
        return { replies, fields: requests.map(({ action, id }) => [action, id]) };
      },
      [host, reply],
    );
    const replies = host === 'desktop' ? [answer, 'returned'] : ['returned', answer];
    expect(result).toEqual({ replies, fields: [['getitem', 7]] });
  });
});

it.each(['store', 'android', 'desktop'])(
  'takes an empty text for an answer to a notice on: %s',
  async (host) => {
    const { page } = session;
    await page.reload();
    const outcome = await page.evaluate(async (host) => {
      if (host === 'desktop') Object.assign(window.external, { AjaxForCPP: () => '' });
      else if (host === 'android') window.JSInterface = { processAction: () => '' };
      else window.TavrelControler = { Controler: { ActionControler: { processAction: async () => '' } } };
      const { requestChange, sendNativeAction } = window.core;
      const told = await new Promise((resolve) =>
        sendNativeAction({ action: 'fullscreen', fullscreen: 1 }, resolve),
      );
      // Nobody knows whether it was stored.
      const stored = await requestChange({ action: 'updateitem', id: 1 }).catch(({ kind }) => kind);
      return [told, stored];
    }, host);
    expect(outcome).toEqual([null, 'refused']);
  },
);

describe('the web host', () => {
  let posted: string[];
  beforeEach(async () => {
    posted = [];
    await session.page.unrouteAll();
    await session.page.reload();
    await session.page.route('**/processaction.php', async (route) => {
      const body = route.request().postData() ?? '';
      posted.push(body);
      if (body.includes('action=updateitem')) await route.fulfill({ status: 500, body: 'no JSON' });
      else if (body.includes('action=deleteitem')) await route.fulfill({ status: 404, body: '{}' });
      else if (body.includes('action=newitem')) await route.fulfill({ body: '{"e":"storage_full"}' });
      else await route.fulfill({ body: reply, contentType: 'application/json' });
    });
  });

  it('gets one form field per key and one per element of a list', async () => {
    const value = await session.page.evaluate(() =>
      window.core.requestChange({
        action: 'updateattachments',
        sortedids: [3, 1],
        undotext: 'a & b+c',
        undoproperties: '',
        once: '7',
      }),
    );
    expect(value).toEqual(answer);
    expect(posted).toEqual([
      'action=updateattachments&sortedids%5B%5D=3&sortedids%5B%5D=1&undotext=a+%26+b%2Bc&undoproperties=&once=7',
    ]);
  });

  it.each([
    ['updateitem', /could not be saved/],
    ['newitem', /storage is full/],
    ['deleteitem', /no longer there/],
  ] as const)('never takes a refused %s for done', async (action, sentence) => {
    const { page } = session;
    const outcome = await page.evaluate(async (action) => {
      const { sendAction, showWaitScreen } = window.core;
      const send = sendAction as (request: object, reply: () => void) => void;
      showWaitScreen();
      return new Promise((resolve) => {
        send({ action, id: 1 }, () => resolve('done'));
        const watch = new MutationObserver(() => {
          if (document.querySelector('[role=alert]'))
            resolve([window.core.waitCount, window.core.dataModified]);
        });
        watch.observe(document.body, { childList: true });
      });
    }, action);
    expect(outcome).toEqual([0, true]);
    expect(await page.textContent('[role=alert]')).toMatch(sentence);
  });

  it('never takes an empty reply for an answer', async () => {
    const { page } = session;
    await page.route('**/processaction.php', (route) => route.fulfill({ json: null }), { times: 1 });
    const outcome = await page.evaluate(() =>
      window.core.requestChange({ action: 'getitem', id: 1 }).catch(({ kind }) => kind),
    );
    expect(outcome).toBe('refused');
    expect(await page.textContent('[role=alert]')).toMatch(/did not work/);
  });

  it('says that a search failed until one succeeds', async () => {
    const { page } = session;
    const search = () =>
      page.evaluate(() =>
        window.core.sendSearchAction({ action: 'search', search: 'x', maxsearchresults: 1 }, () => {}),
      );
    const notice = page.locator('[role=alert]');
    await page.route('**/processaction.php', (route) => route.fulfill({ status: 500 }), { times: 1 });
    await search();
    await notice.waitFor();
    await search();
    await notice.waitFor({ state: 'detached' });
  });

  it('says that it is silent until it answers again', async () => {
    const { page } = session;
    const ask = () =>
      page.evaluate(() => window.core.requestChange({ action: 'getitem', id: 1 }).catch(({ kind }) => kind));
    const notice = page.locator('[role=alert]');
    await page.route('**/processaction.php', (route) => route.abort(), { times: 1 });
    expect(await ask()).toBe('unreachable');
    expect(await notice.textContent()).toMatch(/not answering/);
    await ask();
    expect(await notice.count()).toBe(0);
  });

  it('says that a change may be lost until it is made', async () => {
    const { page } = session;
    const ask = (action: 'newrelation' | 'getitem') =>
      page.evaluate(
        (action) => window.core.requestChange({ action, id: 1 } as never).catch(() => {}),
        action,
      );
    const notice = page.locator('[role=alert]');
    await page.route('**/processaction.php', (route) => route.abort(), { times: 1 });
    await ask('newrelation');
    await ask('getitem');
    expect(await notice.textContent()).toMatch(/probably not saved/);
    await ask('newrelation');
    expect(await notice.count()).toBe(0);
  });

  it('ends only the wait screen of the request that failed', async () => {
    const counts = await session.page.evaluate(async () => {
      const { requestChange, sendAction, showWaitScreen, withWaitScreen } = window.core;
      const counts: number[] = [];
      let finish = () => {};
      const long = withWaitScreen(() => new Promise<void>((resolve) => (finish = resolve)));
      await new Promise((resolve) => {
        showWaitScreen();
        // The chain goes on from a reply: its wait screen goes along.
        sendAction({ action: 'getitem', id: 1 }, async () => {
          counts.push(window.core.waitCount);
          (sendAction as (request: object) => void)({ action: 'updateitem', id: 1 });
          while (!document.querySelector('[role=alert]')) await new Promise(requestAnimationFrame);
          resolve(undefined);
        });
      });
      counts.push(window.core.waitCount);
      await withWaitScreen(() => requestChange({ action: 'updateitem', id: 1 })).catch(() => {});
      counts.push(window.core.waitCount);
      finish();
      await long;
      counts.push(window.core.waitCount, document.querySelectorAll('.overlay, .waitbk, .waitanim').length);
      return counts;
    });
    expect(counts).toEqual([2, 1, 1, 0, 0]);
  });

  it('drops replies about a knowledge base that was left', async () => {
    const outcome = await session.page.evaluate(async () => {
      const { leaveKnowledgeBase, requestAction, sendAction } = window.core;
      const seen: string[] = [];
      sendAction({ action: 'getitem', id: 1, database: '1' }, () => seen.push('old'));
      const waiting = requestAction({ action: 'getitem', id: 1, database: '1' }).catch((error) => error.kind);
      const list = requestAction({ action: 'getavailabledatabases' });
      leaveKnowledgeBase();
      await list;
      return [await waiting, seen, document.querySelector('[role=alert]')];
    });
    expect(outcome).toEqual(['left', [], null]);
  });
});

describe('a printed document', () => {
  const html = `<style>h1 { color: rgb(1, 2, 3) }</style><h1>Exam</h1><p>\\(x^2\\)</p>
    <img src="data:," onerror="parent.ran = 1"><script>parent.ran = 1</script>`;

  it('shows its formulas, and runs nothing', async () => {
    const seen = await session.page.evaluate(async (html) => {
      const printed = new Promise((resolve) => {
        new MutationObserver(() => {
          const frame = document.querySelector<HTMLIFrameElement>('.tvl-print-frame');
          const inner = frame?.contentWindow;
          if (!inner) return;
          inner.print = () => {
            const styleOf = (selector: string) => getComputedStyle(inner.document.querySelector(selector)!);
            const formula = styleOf('.katex').fontFamily.split(',')[0];
            resolve({ title: inner.document.title, color: styleOf('h1').color, formula });
          };
        }).observe(document.body, { childList: true });
      });
      await window.core.printDocument(html, 'My exam');
      return { ...((await printed) as object), ran: 'ran' in window };
    }, html);
    expect(seen).toEqual({ title: 'My exam', color: 'rgb(1, 2, 3)', formula: 'KaTeX_Main', ran: false });
  });

  it('goes to an application that prints by itself', async () => {
    const handed = await session.page.evaluate(async (html) => {
      const given: string[] = [];
      const printHtml = (...texts: string[]) => given.push(...texts);
      window.JSInterface = { processAction: () => '', printHtml };
      await window.core.printDocument(html, 'My exam');
      return given;
    }, html);
    expect(handed).toEqual([expect.stringMatching(/<math[\s\S]*<msup>/), 'My exam']);
    expect(handed[0]).not.toMatch(/<script|onerror/);
  });
});

import { afterAll, beforeAll, expect, it } from 'vitest';
import type { AgentTool } from '../protocol';
import { askAgent, sendCommand } from './agentCommands';
import { idsOf } from './diagramPlaces';
import type { Session } from './driver';
import { openExample } from './openExample';

let session: Session;
beforeAll(async () => {
  session = await openExample();
});
afterAll(() => session.close());

const run = (script: unknown, more: object = {}) =>
  sendCommand(session.page, 'tvl_run_screenplay', { script, speed: 'fast', skipSpeech: true, ...more });

it('performs in front of the user at the wanted speed, and leaves the usual one', async () => {
  const { page } = session;
  const pace = () =>
    page.evaluate(() => {
      const { speed, isSilent } = window.app!.presentation.run;
      return [speed, isSilent];
    });
  const playing = run([
    { a: 'spt', t: 'Look' },
    { a: 'stp', t: 'The planets' },
    { a: 'nonsense' },
    { a: 'oit', in: 'No such planet' },
    { a: 'sco', co: { title: 'Here', target: { itemName: 'No such planet' } } },
    { a: 'sco', co: { title: 'Here', target: { itemId: 99_999 } } },
    { a: 'sco', co: { title: 'Here', target: { itemName: 'Mars' } } },
    { wa: 300 },
    { a: 'htp' },
  ]);
  await page.waitForSelector('.tvl-screenplay-text-panel:has-text("The planets")');
  expect(await pace()).toEqual([5, true]);
  expect(await playing).toMatchObject({
    result: { screenplayFinished: true, actions: 9, stepsWithoutEffect: [2, 3, 4, 5] },
  });
  expect(await pace()).toEqual([1, false]);
});

it('says at which step and why it broke off', async () => {
  const { page } = session;
  const rest = { wa: 60_000 };
  expect(await run('spt')).toMatchObject({ error: { code: 'INVALID_ARGS' } });
  expect(await run([{ a: 'hcoa' }, { a: 'ci', i: '.no-such-button' }])).toMatchObject({
    error: {
      code: 'ACTION_FAILED',
      message: expect.stringContaining('script[1]'),
      detail: { step: 1, reason: 'missing', detail: '.no-such-button' },
    },
  });
  const playing = run([rest]);
  await page.waitForFunction(() => window.app!.presentation.run.isRunning);
  await page.keyboard.press('Escape');
  expect(await playing).toMatchObject({ error: { detail: { step: 0, reason: 'cancelled' } } });

  const own = page.evaluate((rest) => window.app!.presentation.player.startScreenplay([rest]), rest);
  await page.waitForFunction(() => window.app!.presentation.run.isRunning);
  expect(await run([])).toMatchObject({ error: { code: 'BUSY' } });
  await page.keyboard.press('Escape');
  await own;
});

it('leaves the item that it presented when a tool moves the view', async () => {
  const { page } = session;
  const [mars] = await idsOf(page, 'Mars');
  const veil = page.locator('.tvl-veil');
  const moves: [AgentTool, object][] = [
    ['tvl_fit_view', {}],
    ['tvl_focus_node', { itemId: mars }],
  ];
  for (const [tool, args] of moves) {
    await run([{ a: 'pi', in: 'Mars' }]);
    await askAgent(page, 'tvl_measure_view');
    expect(await veil.count()).toBe(1);
    await askAgent(page, tool, args);
    await expect.poll(() => veil.count()).toBe(0);
  }
});

it('takes back at once what it has made while it performed', async () => {
  await run([{ a: 'dnc', in: 'Moons', cn: 'Charon', waudr: true, wto: 5000 }]);
  expect(await sendCommand(session.page, 'tvl_undo')).toMatchObject({ ok: true, result: { steps: 1 } });
});

it('goes on in the knowledge base that a step opens', async () => {
  const { page } = session;
  await page.evaluate(async () => {
    const made = await window.requestAction({ action: 'newdatabase', databasename: 'Garden' });
    const button = document.createElement('button');
    button.id = 'open-garden';
    Object.assign(button.style, { position: 'fixed', top: '200px', left: '500px', zIndex: 9999 });
    button.textContent = 'Garden';
    button.addEventListener('click', () => void window.app!.core.files!.open(made.i, 'Garden'));
    document.body.append(button);
  });
  const { currentDatabaseId: databaseId } = await askAgent(page, 'tvl_list_databases');
  await askAgent(page, 'tvl_open_database', { name: 'Garden' });
  await page.evaluate(() => window.app!.knowledge.items.create({ name: 'Bed' }, 'His'));
  await askAgent(page, 'tvl_open_database', { databaseId });
  expect(await run([{ a: 'ci', i: '#open-garden', wa: 1500 }, { a: 'hcoa' }])).toMatchObject({ ok: true });
  expect(await askAgent(page, 'tvl_get_stats')).toMatchObject({ ic: 1 });
  // Its user has made that.
  expect(await sendCommand(page, 'tvl_undo')).toMatchObject({ error: { detail: { undo: ['His'] } } });
});

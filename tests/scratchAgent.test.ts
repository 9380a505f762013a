/*
 * Fits the whole diagram into view by agent commands, with different panels, a layout and 3D, and
 * logs what sticks out of the free area, with a screenshot. It asserts nothing, so it fails only
 * on an error or timeout.
 */
import { it } from 'vitest';
import { askAgent } from './agentCommands';
import { openExample } from './openExample';

it('scratch', async () => {
  const session = await openExample();
  const { page } = session;
  const fit = async (name: string) => {
    const report: any = await askAgent(page, 'tvl_fit_view', { items: 'all' });
    const free = await page.evaluate(() => window.app!.views.places.getFreeViewportRect());
    // One edge is enough: with right at 800, an item at x 780 and 30 wide ends at 810 and is out.
    const out = report.items.filter((i: any) => i.x < free.left || i.y < free.top || i.x + i.w > free.right || i.y + i.h > free.bottom);
    console.log(name, JSON.stringify({ free, bbox: report.bbox, zoom: report.zoom, rounds: report.rounds, inView: report.inView, clipped: report.clipped, out: out.map((i: any) => i.name) }));
    await page.screenshot({ path: `/tmp/shots/${name}.png` });
  };
  await fit('none');
  for (const panel of ['textnote', 'search', 'viewmode', 'sidebar']) {
    await askAgent(page, 'tvl_toggle_ui_panel', { panel, state: 'open' });
    await fit(panel);
    // Closed again so that the next fit has one panel open.
    await askAgent(page, 'tvl_toggle_ui_panel', { panel, state: 'closed' });
  }
  await askAgent(page, 'tvl_timeline', { action: 'show' });
  await fit('timeline');
  await askAgent(page, 'tvl_timeline', { action: 'hide' });
  await askAgent(page, 'tvl_toggle_ui_panel', { panel: 'textnote', state: 'open' });
  await askAgent(page, 'tvl_set_layout', { layout: 3 });
  await fit('layout3');
  await askAgent(page, 'tvl_set_display_mode', { mode: '3d' });
  await fit('3d');
  await session.close();
}, 200_000);

// The diagram in a headless browser: each part measures itself on a page of the tests.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser } from 'playwright-core';
import { build } from 'vite';
import { type Host, startHost } from '../host/server';
import { launchBrowser } from '../tests/browser';
import { benchDrawing } from './diagram/drawing';
import { benchHover } from './diagram/hover';
import { benchKanban } from './diagram/kanban';
import { benchLayouts } from './diagram/layouts';
import { benchLearning } from './diagram/learning';
import { benchLoading } from './diagram/loading';
import { benchMoving } from './diagram/moving';
import { benchScene } from './diagram/scene';
import { benchTable } from './diagram/table';
import { benchTimeline } from './diagram/timeline';

/** Where the parts find their pages: those of single rooms, and the application. */
interface Places {
  browser: Browser;
  kits: Host;
  host: Host;
  /** Folder of the built application. */
  page: string;
}

export async function benchDiagram({ browser, kits, host, page }: Places): Promise<void> {
  const tab = await browser.newPage({ viewport: { width: 1400, height: 900 } });
  await tab.goto(`${kits.address}tests/pages/drawing.html`);
  await benchDrawing(tab);
  await benchHover(tab);
  await tab.goto(`${kits.address}tests/pages/layouts.html`);
  await benchLayouts(tab);
  await tab.close();
  await benchLoading(browser, host, page);
  await benchMoving(browser, host);
  await benchScene(browser, host);
  await benchTable(browser, host);
  await benchKanban(browser, host);
  await benchTimeline(browser, host);
  await benchLearning(browser, host);
}

export async function bench(): Promise<void> {
  const folder = mkdtempSync(join(tmpdir(), 'tavrel-bench-'));
  /** Pages that are built together share their scripts: the application comes in its own, as people load it. */
  const serve = async (pages: string) => {
    const [page, data] = [join(folder, pages), join(folder, `${pages} data`)];
    process.env.TAVREL_PAGES = pages;
    await build({ mode: 'test', logLevel: 'error', build: { outDir: page, emptyOutDir: true } });
    return { page, host: await startHost({ data, page, port: 0 }) };
  };
  const { host: kits } = await serve('drawing,layouts');
  const { page, host } = await serve('component');
  const browser = await launchBrowser();
  try {
    await benchDiagram({ browser, kits, host, page });
  } finally {
    await browser.close();
    await kits.close();
    await host.close();
    rmSync(folder, { recursive: true, force: true });
  }
}

import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Browser, BrowserContextOptions, Page } from 'playwright-core';
import { inject } from 'vitest';
import { type Host, startHost } from '../host/server';
import { launchBrowser } from './browser';

let browser: Promise<Browser> | undefined;

/** The browser of all test files that run one after the other, or the next one when it has crashed. */
function openBrowser(): Promise<Browser> {
  browser ??= launchBrowser().then((opened) =>
    opened.once('disconnected', () => {
      browser = undefined;
    }),
  );
  return browser;
}

/** Closes what tests that failed have left open, so that it doesn't run beside the next ones. */
export async function closeLeftPages(): Promise<void> {
  for (const context of (await browser)?.contexts() ?? []) await context.close();
}

export interface Session {
  page: Page;
  host: Host;
  /** Folder of the knowledge bases of this session. */
  data: string;
  /** Messages of uncaught errors and of the console's error channel. */
  errors: string[];
  close(): Promise<void>;
}

export interface Point {
  x: number;
  y: number;
}

export const by = ({ x, y }: Point, dx: number, dy: number): Point => ({ x: x + dx, y: y + dy });

/** Gives a function that puts fingers on the screen, moves them and, without points, lifts them. */
export async function useFingers(page: Page) {
  const input = await page.context().newCDPSession(page);
  return (type: 'touchStart' | 'touchMove' | 'touchEnd', ...points: Point[]) =>
    input.send('Input.dispatchTouchEvent', {
      type,
      touchPoints: points.map(({ x, y }, id) => ({ x, y, id })),
    });
}

/** Brings a file from outside and drops it. */
export async function dropFile(page: Page, file: string, { x, y }: Point): Promise<void> {
  const input = await page.context().newCDPSession(page);
  const data = { items: [], files: [file], dragOperationsMask: 1 };
  for (const type of ['dragEnter', 'dragOver', 'drop'] as const)
    await input.send('Input.dispatchDragEvent', { type, x, y, data });
}

/** Opens a page of the build ("index.html", or "tests/pages/NAME.html") on a host and data folder of its own. */
export async function openPage(
  path = 'index.html',
  options: BrowserContextOptions & { data?: string } = {},
): Promise<Session> {
  const { data = mkdtempSync(join(tmpdir(), 'tavrel-data-')), ...contextOptions } = options;
  const host = await startHost({ data, page: inject('page'), port: 0 });
  const context = await (await openBrowser()).newContext({
    viewport: { width: 1400, height: 900 },
    locale: 'en-GB',
    ...contextOptions,
  });
  // Once a test begins to catch requests, the browser may still let the next one pass: it catches them from the start.
  await context.route('http://never.invalid/', (route) => route.abort());
  const page = await context.newPage();
  const errors: string[] = [];
  page.on('pageerror', (error) => errors.push(String(error.stack ?? error)));
  page.on('console', (message) => {
    // So says the browser already when markup that holds one is being cleaned.
    const isHandler = message.text().startsWith('Executing inline event handler');
    if (message.type() === 'error' && !isHandler) errors.push(message.text());
  });
  // How long that may take is up to the test, which may open several at once.
  await page.goto(host.address + path, { timeout: 0 });
  return {
    page,
    host,
    data,
    errors,
    async close() {
      await context.close();
      await host.close();
      if (!options.data) rmSync(data, { recursive: true, force: true });
    },
  };
}

/** Opens a dialog that asks something, as hosts do; Escape answers no. */
export const openQuestion = (page: Page): Promise<void> =>
  page.evaluate(() => (window as unknown as { shrinkDatabase(): void }).shrinkDatabase());

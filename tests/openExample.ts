import type { BrowserContextOptions } from 'playwright-core';
import { calm, settled } from './diagramPlaces';
import { openPage, type Session } from './driver';
import { exampleData } from './exampleData';

/**
 * Opens the application on an example of its own and waits until the diagram rests; `window.app` is the component. The
 * example has no saved views and no items that were moved: everything is as usual.
 */
export async function openExample(options: BrowserContextOptions = {}): Promise<Session> {
  const session = await openPage('tests/pages/component.html', {
    data: await exampleData('example1_en', false),
    ...options,
  });
  await settled(session.page);
  await calm(session.page);
  return session;
}

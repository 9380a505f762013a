import type { BrowserContextOptions } from 'playwright-core';
import { settled } from './diagramPlaces';
import { openPage, type Session } from './driver';
import { exampleData } from './exampleData';

/** Opens the application on an example of its own and waits for the diagram; `window.app` is the component. */
export async function openExample(options: BrowserContextOptions = {}): Promise<Session> {
  const session = await openPage('tests/pages/component.html', { data: await exampleData(), ...options });
  await settled(session.page);
  return session;
}

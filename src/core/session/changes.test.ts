import { afterEach, expect, it, vi } from 'vitest';
import { Announcement } from './changes';

afterEach(() => vi.unstubAllGlobals());

it('tells everybody who listens, also when one of them fails or leaves meanwhile', () => {
  const failures: unknown[] = [];
  vi.stubGlobal('reportError', (error: unknown) => failures.push(error));
  const heard: string[] = [];
  const announcement = new Announcement<number>();
  const stop = announcement.listen((facts) => {
    heard.push(`first ${facts}`);
    stop();
  });
  announcement.listen(() => {
    throw new Error('no');
  });
  announcement.listen((facts) => heard.push(`last ${facts}`));
  announcement.announce(1);
  announcement.announce(2);
  expect(heard).toEqual(['first 1', 'last 1', 'last 2']);
  expect(failures).toHaveLength(2);
});

/*
 * Replaces host detection, native sending and window.open with mocks, then checks which route
 * launchFileOrUrl picks. The first table expects one native action and no window, the second a
 * window or nothing, the last case a swallowed error.
 */
import { beforeEach, expect, it, vi } from 'vitest';
import { launchFileOrUrl } from './launching';

/**
 * The vi.mock factories run before the imports, so the mocks they use must be hoisted too.
 */
const { nativeHost, sendNativeAction, openWindow } = vi.hoisted(() => ({
  nativeHost: vi.fn(),
  sendNativeAction: vi.fn(),
  openWindow: vi.fn(),
}));
vi.mock('./nativeHost', () => ({ nativeHost }));
vi.mock('./sendAction', () => ({ sendNativeAction }));

beforeEach(() => {
  vi.clearAllMocks();
  vi.stubGlobal('window', { open: openWindow });
});

it.each([
  ['desktop', 'https://a.example/', false, 'shellexecute'],
  ['apple', 'https://a.example/', false, 'launchurl'],
  ['store', 'file:///notes.pdf', true, 'launchfile'],
  ['android', 'file:///notes.pdf', true, 'launchfile'],
])('asks the host "%s" to open %s', (host, address, isFile, action) => {
  nativeHost.mockReturnValue(host);
  launchFileOrUrl(address, isFile);
  expect(sendNativeAction.mock.calls).toEqual([[{ action, file: address }]]);
  expect(openWindow).not.toHaveBeenCalled();
});

it.each([
  ['android', 'https://a.example/', 'https://a.example/'],
  [undefined, 'file:///notes.pdf', 'file:///notes.pdf'],
  [undefined, 'a.example/b?c', 'https://a.example/b?c'],
  [undefined, 'www.bücher.example', 'https://www.bücher.example'],
  [undefined, 'help/index.html', 'help/index.html'],
  [undefined, 'javascript:alert(1)', undefined],
])('opens a window on the host "%s" for %s', (host, address, opened) => {
  nativeHost.mockReturnValue(host);
  launchFileOrUrl(address, false);
  expect(openWindow.mock.calls.map(([first]) => first)).toEqual(opened ? [opened] : []);
});

it('leaves an address alone that the store can not read', async () => {
  nativeHost.mockReturnValue('store');
  class Uri {
    constructor() {
      throw new Error('Not an address');
    }
  }
  // Launcher can stay empty: the Uri argument throws before launchUriAsync would be called.
  vi.stubGlobal('Windows', { Foundation: { Uri }, System: { Launcher: {} } });
  expect(() => launchFileOrUrl('no address', false)).not.toThrow();
});

/** Programs around the page that answer its actions. Without one it speaks to a web host. */
type NativeHost = 'desktop' | 'store' | 'android' | 'apple';

interface AppleHandler {
  postMessage(text: string): void;
}

declare global {
  interface Window {
    TavrelControler?: { Controler: { ActionControler: { processAction(json: string): Promise<string> } } };
    JSInterface?: AndroidInterface;
    webkit?: { messageHandlers?: { processAction?: AppleHandler; printHtml?: AppleHandler } };
  }
}

/** The object that the Android application puts into the page. */
export interface AndroidInterface {
  processAction(json: string): string;
  /** Prints an HTML document. */
  printHtml?(html: string, title: string): void;
}

/** The external object of the Windows desktop application. */
interface DesktopInterface {
  AjaxForCPP(json: string): string;
  /** A folder for messages to and from assistants: its path (empty: there is none), and the run of the other side. */
  AgentFolder(): string;
  AgentSend(text: string): void;
  /** The next message, empty for none. */
  AgentPoll(): string;
  AgentRelaySession(): string;
}

const page = globalThis as unknown as Partial<Window>;

export const desktopInterface = (): Partial<DesktopInterface> | undefined =>
  page.external as Partial<DesktopInterface> | undefined;

export const isDesktopHost = (): boolean => Boolean(desktopInterface()?.AjaxForCPP);
export const isStoreHost = (): boolean => page.TavrelControler !== undefined;
export const isAndroidHost = (): boolean => page.JSInterface !== undefined;
/** Some browsers bring a `webkit` object of their own: the handler of our actions tells. */
export const isAppleHost = (): boolean => page.webkit?.messageHandlers?.processAction !== undefined;

/** The first that is present; undefined on the web. */
export function nativeHost(): NativeHost | undefined {
  if (isDesktopHost()) return 'desktop';
  if (isStoreHost()) return 'store';
  if (isAndroidHost()) return 'android';
  return isAppleHost() ? 'apple' : undefined;
}

const agent = (): string => page.navigator?.userAgent ?? '';

export const isIOSSafari = (): boolean =>
  /iPad|iPhone/i.test(agent()) && /WebKit/i.test(agent()) && !/CriOS/i.test(agent());
/** Whether files can be dropped on the page. */
export function takesDrops(): boolean {
  const host = nativeHost();
  return (host === undefined || host === 'apple') && !isIOSSafari();
}
export const isApplePlatform = (): boolean =>
  isAppleHost() || /Mac|iPhone|iPad|iPod/.test(`${page.navigator?.platform} ${agent()}`);

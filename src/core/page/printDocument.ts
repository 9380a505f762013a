import { isAndroidHost, isAppleHost, isStoreHost } from '../host/nativeHost';
import { renderMath, showMathMl } from '../html/formulas';
import { cleanHtml } from '../html/replyCleaner';
import { nextFrame } from './frames';
import { waitForImages } from './images';

interface PrintTaskEvent {
  request: {
    createPrintTask(
      title: string,
      answer: (source: { setSource(source: unknown): void; getDeferral(): { complete(): void } }) => void,
    ): { oncompleted: (() => void) | null };
  };
}

/** What the Windows store lets a page print with. */
interface StorePage {
  MSApp?: { getHtmlPrintDocumentSourceAsync?(page: Document): Promise<unknown> };
  Windows?: {
    Graphics?: {
      Printing?: {
        PrintManager: {
          getForCurrentView(): { onprinttaskrequested: ((event: PrintTaskEvent) => void) | null };
          showPrintUIAsync(): Promise<boolean>;
        };
      };
    };
  };
}

/**
 * Prints a document of its own, given as HTML with its styles. Whatever could run in it is taken out, and formulas are
 * typeset. Resolves when the browser or the application around it has taken it over.
 */
export async function printDocument(html: string, title: string): Promise<void> {
  const page = new DOMParser().parseFromString(html, 'text/html');
  page.title = title;
  page.body.innerHTML = cleanHtml(page.body.innerHTML);
  const hand = handOver();
  if (hand) {
    // What shows it there knows nothing of our fonts.
    await showMathMl(page.body);
    hand(`<!DOCTYPE html>${page.documentElement.outerHTML}`, title);
    return;
  }
  await renderMath(page.body);
  const frame = await createPrintFrame(page);
  if (isStoreHost()) await printWithWindowsPrintManager(frame, title);
  else frame.contentWindow!.print();
}

/** Applications that print by themselves. */
function handOver(): ((html: string, title: string) => void) | undefined {
  const android = window.JSInterface;
  if (isAndroidHost() && android?.printHtml) return (html, title) => android.printHtml!(html, title);
  const apple = window.webkit?.messageHandlers?.printHtml;
  if (isAppleHost() && apple) return (html, title) => apple.postMessage(JSON.stringify({ html, title }));
  return undefined;
}

/** A frame in which no script runs. It stays until the next one, for nothing tells reliably when printing is over. */
async function createPrintFrame(page: Document): Promise<HTMLIFrameElement> {
  document.querySelector('.tvl-print-frame')?.remove();
  const frame = document.createElement('iframe');
  frame.className = 'tvl-print-frame';
  frame.ariaHidden = 'true';
  frame.tabIndex = -1;
  frame.setAttribute('sandbox', 'allow-same-origin allow-modals');
  frame.style.cssText = 'position:fixed;left:-10000px;top:0;width:800px;height:1100px;border:0';
  document.body.append(frame);
  const inner = frame.contentDocument!;
  const styles = page.querySelector('.katex') ? copyFormulaStyles() : [];
  const loaded = styles.map((style) => style instanceof HTMLLinkElement && once(style, 'load', 'error'));
  page.head.prepend(...styles);
  inner.replaceChild(inner.adoptNode(page.documentElement), inner.documentElement);
  await Promise.all(loaded);
  await inner.fonts.ready;
  await waitForImages([...inner.images]);
  await nextFrame();
  return frame;
}

const once = (target: EventTarget, ...names: string[]): Promise<unknown> =>
  new Promise((resolve) => {
    for (const name of names) target.addEventListener(name, resolve, { once: true });
  });

/** What typeset formulas look like: the typesetter's own style sheet, wherever the build has put it, and our rules. */
function copyFormulaStyles(): Element[] {
  const own = document.createElement('style');
  const copies: Element[] = [own];
  for (const sheet of document.styleSheets) {
    const rules = rulesOf(sheet);
    own.append(...rules.filter((rule) => rule.startsWith('[alttext]')));
    const copy = rules.some((rule) => rule.startsWith('.katex ')) && sheet.ownerNode?.cloneNode(true);
    if (copy instanceof HTMLLinkElement) copy.href = new URL(copy.href, document.baseURI).href;
    if (copy instanceof Element) copies.push(copy);
  }
  return copies;
}

/** None for a sheet that came from elsewhere. */
function rulesOf(sheet: CSSStyleSheet): string[] {
  try {
    return [...sheet.cssRules].map(({ cssText }) => cssText);
  } catch {
    return [];
  }
}

async function printWithWindowsPrintManager(frame: HTMLIFrameElement, title: string): Promise<void> {
  const { MSApp, Windows } = globalThis as StorePage;
  const printing = Windows?.Graphics?.Printing?.PrintManager;
  if (!printing) return;
  const manager = printing.getForCurrentView();
  const before = manager.onprinttaskrequested;
  const restore = () => {
    manager.onprinttaskrequested = before;
  };
  manager.onprinttaskrequested = ({ request }) => {
    const task = request.createPrintTask(title, async (answer) => {
      const deferral = answer.getDeferral();
      try {
        answer.setSource(await MSApp?.getHtmlPrintDocumentSourceAsync?.(frame.contentDocument!));
      } finally {
        deferral.complete();
      }
    });
    task.oncompleted = restore;
  };
  const isShown = await printing.showPrintUIAsync().catch(() => false);
  if (!isShown) restore();
}

import { htmlToText, listen, unlisten } from '../../core';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import { highlightItemNames } from './highlights';
import { getHighlightTermsFor } from './highlightTerms';
import './highlightCards.css';

/** The frame around a name is so much larger on every side: the pointer stays in it on the way to the card. */
const frameMargin = 10;

const nameAt = ({ target }: Event, selector: string): HTMLElement | null =>
  (target as Element | null)?.closest?.<HTMLElement>(selector) ?? null;

/** The name that was followed. Until the pointer has left it, its card would only lie over what comes. */
let followed: Element | null = null;
/** Sees when the name whose card is open goes with its text. */
let watch: MutationObserver | undefined;

function openItem({ diagram }: Workspace, name: Element | null, id: string | undefined): void {
  followed = name;
  tvltooltip.close();
  void diagram.navigateToItem(Number(id));
}

type Bind = (
  names: 'click.highlights' | 'pointerover.highlights',
  handler: (event: PointerEvent) => unknown,
) => void;

/** Lets the names that are highlighted in a document lead to their items and show their cards. */
export function bindHighlights(grix: Workspace, bind: Bind): void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  bind('click.highlights', (event) => {
    const link = nameAt(event, '.autohilite a[data-pid]');
    if (!link) return undefined;
    clearTimeout(timer);
    openItem(grix, link.closest('.autohilite'), link.dataset.pid);
    return false;
  });
  bind('pointerover.highlights', (event) => {
    const name = nameAt(event, '.autohilite[data-card]');
    if (name !== followed) followed = null;
    if (
      !name ||
      followed ||
      event.pointerType !== 'mouse' ||
      name.contains(event.relatedTarget as Node | null)
    )
      return;
    // The card of the name that the pointer comes from closes first.
    clearTimeout(timer);
    timer = setTimeout(() => {
      // Browsers know nothing of the hand of a script.
      if (!event.isTrusted || name.matches(':hover')) showCard(grix, name);
    }, 10);
  });
}

function showCard(grix: Workspace, name: HTMLElement): void {
  const id = Number(name.dataset.card);
  const selector = grix.element.querySelector<HTMLElement>(':scope > .textselector')!;
  const link = selector.querySelector('a')!;
  if (selector.checkVisibility() && link.dataset.pid === String(id)) return;
  // What is still open on the diagram would close this card a moment later.
  grix.shell.besides.hideNow();
  unlisten(document, 'pointermove.highlightCard');
  link.hidden = !name.querySelector('a');
  link.href = `itemid://${id}`;
  link.dataset.pid = String(id);
  link.onclick = () => {
    openItem(grix, name, link.dataset.pid);
    return false;
  };
  watch?.disconnect();
  watch = new MutationObserver((_, observer) => {
    if (!selector.checkVisibility()) observer.disconnect();
    else if (!name.isConnected) tvltooltip.close();
  });
  watch.observe(name.ownerDocument, { childList: true, subtree: true });
  const frame = name.ownerDocument.defaultView?.frameElement?.getBoundingClientRect();
  const origin = grix.element.getBoundingClientRect();
  const { left, top, width, height } = name.getBoundingClientRect();
  Object.assign(selector.style, {
    display: 'block',
    left: `${left + (frame?.left ?? 0) - origin.left - frameMargin}px`,
    top: `${top + (frame?.top ?? 0) - origin.top - frameMargin}px`,
    width: `${width + 2 * frameMargin}px`,
    height: `${height + 2 * frameMargin}px`,
  });
  // A pointer that goes straight to the diagram has never been in the frame, and can't leave it.
  listen(document, 'pointermove.highlightCard', (event) => {
    if (grix.shell.besides.isPointerOver(event)) return;
    unlisten(document, 'pointermove.highlightCard');
    tvltooltip.close();
  });
  const onOpenCallback = (reply: object) => highlightCard(grix, ['n' in reply ? String(reply.n) : '']);
  const place = { hOffset: frameMargin + 1, vOffset: 0 };
  grix.shell.besides.openCard(selector, { action: 'tooltip', id, ...place, onOpenCallback });
}

/** Marks the names that a card is about in its text. */
function highlightCard(grix: Workspace, names: string[]): void {
  const text = tvltooltip.obj?.querySelector('.tttext');
  const plain = names.map((name) => htmlToText(name));
  if (text) highlightItemNames(text, getHighlightTermsFor(grix, plain), { links: true });
}

/*
 * Fetches and shows the card for one item or relation at a time. `open` builds a hidden card,
 * places it at the anchor and sends the request. The reply reaches `success`, which fills the
 * card, waits for its formulas, fades it in and has `fitCard` correct its place. Since a reply can
 * come late, `success` compares it with `closed`, with the two global ids and, after waiting, with
 * the current `obj`. Clicks on the arrow, on pictures and on links end in the callbacks given to
 * the latest `open`.
 */
import type { TooltipPicture } from '../../../protocol';
import {
  isHarmlessAddress,
  isRichLabel,
  listen,
  nativeHost,
  renderMath,
  selectAllExcept,
  sendAction,
  shownHtml,
  stripHtmlMarker,
  translate,
} from '../../core';
import { makePressable } from '../pressable';
import { fade } from '../toolkit';
import { fitCard } from './fitCard';
import { searchEngines } from './searchEngines';
import { createSearchMenu } from './searchMenu';
import { readContent, type TooltipAnswer } from './tooltipContent';
import { defaults, type Settings, type TooltipAnchor, type TooltipOptions } from './tooltipOptions';
import './tooltip.css';

declare global {
  /** The item and the relation whose card is wanted; a reply about any other is dropped. */
  var lastTooltipItemID: number;
  var lastTooltipRelationID: number;
}
// The caller has to set the matching id before the reply arrives: `success` compares, but no
// method here sets it.
globalThis.lastTooltipItemID = -1;
globalThis.lastTooltipRelationID = -1;

const HOVER_HANDLES = '.itemselector, .relationselector, .textselector, .itemtoolbar, .relationtoolbar';

/** The one card of the page that tells what the knowledge base holds about an item or a relation. */
class ItemTooltip {
  /**
   * Root of the latest card. `close` takes it out of the page but leaves it here, so `isvisible`
   * also asks whether it is connected.
   */
  obj: HTMLElement | undefined;
  /** Set by `close`: the reply that is still out is not wanted any more. */
  closed = true;
  /** Set by every `close`; whoever opens the card later clears it first and looks at it then. */
  closedelayed = false;
  /** Link of the element shown. */
  directlinkurl = '';
  /** Lowest bottom of a card that is lined up with its anchor's bottom. */
  bottom = 0;
  /**
   * Settings of the latest `open`. Handlers read them when the click comes, so the document's
   * single handler suits whichever card is current.
   */
  #options: Settings | undefined;
  #bound = false;

  /** Asks for the card of an element and shows it beside the anchor, or beside the place in the options. */
  open(anchor: TooltipAnchor | null, options: TooltipOptions): void {
    // An option passed as undefined still overwrites its default here, so callers have to leave it
    // out instead.
    this.#options = { ...defaults, ...options } as Settings;
    // `init` has to come first, as it creates the card that `alignTo` places. `alignTo` also sets
    // `bottom`, which `success` needs later.
    this.init();
    this.alignTo(anchor);
    // Without an action `closed` keeps its value, so whoever calls `success` directly must have
    // cleared it before.
    if (options.action) this.ajax();
  }

  init(): void {
    this.destroy();
    const { pointer } = this.#options!.alignment;
    const card = document.createElement('div');
    card.className = 'ttip';
    card.style.display = 'none';
    card.innerHTML = `<div class="ttip-content"></div><div class="ttip-pointer ttip-pointer-${pointer}"></div>`;
    document.body.append(card);
    this.obj = card;
    this.bindings();
  }

  /**
   * Anchor boxes are relative to the window and get the scroll position added; the place in the
   * options is in page coordinates already. With the default offsets, an anchor at 100 that is 50
   * wide puts a card on its right at 100 + 13 + 50 = 163.
   */
  alignTo(anchor: TooltipAnchor | null): void {
    const { alignment, hOffset, vOffset, left, top, width, border, gap } = this.#options!;
    const box = anchor?.getBoundingClientRect();
    const at = box
      ? { left: box.left + scrollX, top: box.top + scrollY, width: box.width, height: box.height }
      : { left, top, width, height: 0 };
    const { style } = this.obj!;
    if (alignment.body === 'left') {
      style.left = 'auto';
      style.right = `${document.documentElement.clientWidth - at.left + hOffset - 13}px`;
    } else {
      style.left = `${at.left + hOffset + at.width}px`;
    }
    style.top = `${at.top - vOffset - border + gap}px`;
    // With the default offsets, an anchor at 200 that is 40 high gives 200 - 3 + 40 = 237.
    // `fitCard` takes this as its limit when `alignBottom` is set.
    this.bottom = at.top - vOffset + at.height + border - gap;
  }

  ajax(): void {
    const { action, id, idfrom, idto, database } = this.#options!;
    // Cleared before the request goes out, so that a `close` from here on makes `success` drop the
    // reply.
    this.closed = false;
    // A card that cannot be had is simply not shown.
    sendAction(
      { action: action!, id, idfrom, idto, database },
      (reply) => this.success(reply as TooltipAnswer),
      () => true,
    );
  }

  /** Shows a reply, unless the user has moved on meanwhile. */
  async success(reply: TooltipAnswer): Promise<void> {
    // While an overlay is visible no card may come up over it, and the hover handles go too.
    const covers = [...document.querySelectorAll('.editoverlay, .overlay')];
    if (covers.some((cover) => cover.checkVisibility())) {
      this.#hideHandles('');
      return;
    }
    const options = this.#options;
    const card = this.obj;
    if (!options || !card || reply.r !== 0 || this.closed) return;
    const wanted =
      'ri' in reply
        ? Number(reply.ri) === globalThis.lastTooltipRelationID
        : Number(reply.i) === globalThis.lastTooltipItemID;
    // A filter that returns an empty list has its way; only null or undefined falls back to all
    // pictures of the reply.
    const pictures = (reply.a && options.filterAttachments?.(reply)) ?? reply.a ?? [];
    const content = readContent(reply, pictures);
    if (!wanted || !content) return;
    // A title alone is no news: it takes a description, a picture or a link.
    const hasNews = content.text || content.pictures.length > 0 || reply.u;
    if (options.onlyWithNews && !hasNews) return;

    // Set before the pictures are built, because `#pictures` reads it to decide which frames can
    // be opened.
    this.directlinkurl = reply.u || '';
    const title = document.createElement('div');
    title.className = 'tttitle';
    title.append(...content.title);
    const head = document.createElement('div');
    head.className = options.alignment.body === 'left' ? 'tthead ttheadright' : 'tthead';
    head.append(title);
    if (content.query) {
      const menu = createSearchMenu(content.query, searchEngines());
      if (options.alignment.body === 'left') head.prepend(menu);
      else head.append(menu);
    }
    const inner = card.querySelector<HTMLElement>('.ttip-content')!;
    inner.replaceChildren(head);
    if (content.text || content.pictures.length > 0) {
      const body = document.createElement('div');
      body.className = 'ttbody';
      if (content.pictures.length > 0) body.append(this.#pictures(reply, content.pictures));
      if (content.text) body.append(this.#text(content.text));
      inner.append(body);
    }
    // Formulas change the size of the card, and the first one brings in its typesetter.
    await Promise.all([...inner.querySelectorAll('.tttitle, .tttext')].map((part) => renderMath(part)));
    // During the wait another `open` may have replaced the card, or `close` may have been called.
    if (this.obj !== card || this.closed) return;
    // The card must be displayed before `fitCard` measures it: under display none its sizes would
    // all be 0.
    fade(card, true, options.fadeIn ? 150 : 0);
    options.onOpenCallback?.(reply);
    fitCard(card, this.bottom, options);
  }

  /**
   * Closes the card and hides the handles that belong to the hover, except those kept. Returns false, so that
   * it can end an event handler.
   */
  close(card: HTMLElement | null = null, kept = ''): false {
    this.#hideHandles(kept);
    this.closedelayed = true;
    this.closed = true;
    // A card that is still hidden stays in the page until the next `init` removes it; `closed`
    // keeps its reply from filling it.
    for (const element of card ? [card] : document.querySelectorAll<HTMLElement>('.ttip')) {
      if (element.checkVisibility()) element.remove();
    }
    return false;
  }

  isvisible(): boolean {
    return this.obj?.isConnected === true && this.obj.checkVisibility();
  }

  /**
   * Removes hidden cards as well and, unlike `close`, leaves the flags and the hover handles
   * alone.
   */
  destroy(): void {
    for (const card of document.querySelectorAll('.ttip')) card.remove();
  }

  /** Opens an element's link: an item becomes the root, "§if" at the end asks for the document view. */
  openDirectLinkURL(link: string): void {
    const inside = link.endsWith('§if');
    const address = inside ? link.slice(0, -3) : link;
    if (/^itemid:\/\//i.test(address)) {
      const id = Number.parseInt(address.slice(9), 10);
      if (!Number.isNaN(id)) this.#options?.showAsRoot?.(id);
      return;
    }
    if (!isHarmlessAddress(address)) return;
    const isFile = /^file:\/\//i.test(address);
    // A file is launched outside even when "§if" asks for the document view.
    if (inside && !isFile) this.#options?.openDocument?.(address);
    else this.#options?.launchFileOrUrl?.(address, isFile);
  }

  bindings(): void {
    const card = this.obj!;
    listen(card.querySelector('.ttip-pointer'), 'click.gxEvents', () => this.#onArrow());
    if (nativeHost() !== 'store') {
      listen(card, 'contextmenu.gxEvents', (event) =>
        Boolean((event.target as Element).closest('input, textarea, [contenteditable="true"]')),
      );
    }
    // The handlers above belong to one card and are bound for each new one. The one below sits on
    // the document, where a second binding would run it twice per click.
    if (this.#bound) return;
    this.#bound = true;
    listen(document, 'click.tvltooltip', (event) => {
      const options = this.#options;
      if (!options?.fadeOnBlur || event.button !== 0 || !(event.target instanceof Element)) return;
      // The default exceptions contain ".ttip", so a click inside the card does not close it.
      if (!event.target.closest(options.fadeOnBlurExceptions)) this.close();
    });
  }

  #hideHandles(kept: string): void {
    for (const handle of selectAllExcept(HOVER_HANDLES, kept)) (handle as HTMLElement).style.display = 'none';
  }

  /**
   * A relation that can be selected comes first, then the element's link, then making the item the
   * root. A relation with neither callback nor link does nothing, nor does the item that is the
   * root already. Both end ids default to -1, which marks an item.
   */
  #onArrow(): void {
    const { id, idfrom, idto, rootItemID, selectRelation, showAsRoot } = this.#options!;
    if (id < 0) return;
    const isRelation = idfrom >= 0 && idto >= 0;
    if (isRelation && selectRelation) selectRelation(id, idfrom);
    else if (this.directlinkurl) this.openDirectLinkURL(this.directlinkurl);
    else if (!isRelation && id !== rootItemID) showAsRoot?.(id);
  }

  #pictures(reply: TooltipAnswer, pictures: TooltipPicture[]): HTMLElement {
    const row = document.createElement('div');
    row.className = 'ttimages';
    pictures.forEach((picture, index) => {
      const frame = document.createElement('div');
      const opens = Boolean(picture.c) || this.directlinkurl !== '';
      frame.className = 'ttimg';
      frame.classList.toggle('ttactive', opens);
      frame.classList.toggle('ttborder', Boolean(picture.f));
      frame.dataset.index = String(index);
      frame.dataset.recordid = String(picture.r);
      const image = document.createElement('img');
      image.src = `data:image/png;base64,${picture.i}`;
      image.alt = '';
      image.draggable = false;
      frame.append(image);
      if (opens) {
        // The picture's own attachment goes before the element's link, which serves only when
        // `picture.c` is not set.
        const open = () => {
          if (!picture.c) this.openDirectLinkURL(this.directlinkurl);
          else if ('ri' in reply) this.#options?.openAttachments?.(reply.ri, true, picture.r);
          else this.#options?.openAttachments?.(reply.i, false, picture.r);
          return false;
        };
        frame.ariaLabel = translate('open_attachment');
        makePressable(frame, open, { keepFocus: true });
        listen(frame, 'click.gxEvents', open);
      }
      row.append(frame);
    });
    return row;
  }

  #text(text: string): HTMLElement {
    const box = document.createElement('div');
    box.className = 'tttext';
    // Plain text is set as text, so a "<" in it shows as typed; only a rich label is parsed as
    // HTML.
    if (!isRichLabel(text)) {
      box.textContent = text;
      return box;
    }
    box.innerHTML = shownHtml(stripHtmlMarker(text)!);
    for (const link of box.querySelectorAll('a[href]')) {
      listen(link, 'click.gxEvents', () => {
        // The attribute gives the address as written, whereas the `href` property would resolve a
        // relative one against the page.
        const address = link.getAttribute('href')!;
        const outside =
          link.getAttribute('target') === '_blank' || !['desktop', undefined].includes(nativeHost());
        if (/^itemid:/i.test(address)) this.openDirectLinkURL(address);
        else if (!isHarmlessAddress(address)) return false;
        else if (outside) this.#options?.launchFileOrUrl?.(address, false);
        else this.#options?.openDocument?.(address);
        return false;
      });
    }
    return box;
  }
}

/**
 * The flags, the settings and the document handler live in this one instance, which all importers
 * share.
 */
export const tvltooltip = new ItemTooltip();

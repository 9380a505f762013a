/*
 * Switches the component between its place in the page and the full page by toggling CSS classes.
 * Going full keeps the page's scroll position and hides what lies beside the component and its
 * ancestors; going back reverses both. The class on the component's element is the only record of
 * the state, and on reads it from there.
 */
import { findScrollableElement, nativeHost } from '../../core';
import type { Workspace } from '../../workspace';
import './fullPage.css';

/** What the application itself put on the page beside its component: dialogs, lists, tooltips, wait screens. */
const ownElements = 'script, style, [class*="ui-"], [class*="tvl-"], .ttip, .overlay, .waitbk, .waitanim';

/**
 * Lets the component fill the page. It stays where it is in the document: frames with half-written texts would
 * be loaded anew if they moved.
 */
export class FullPage {
  readonly #grix: Workspace;
  /**
   * Set while the page is full, provided a scrollable element was found.
   */
  #scrolled: { element: Element; left: number; top: number } | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    const { element, options } = grix;
    element.classList.add('restoredscreenpages');
    element.style.setProperty('--component-width', options.width);
    element.style.setProperty('--component-height', options.height);
  }

  get on(): boolean {
    return this.#grix.element.classList.contains('fullscreenpage');
  }

  set(on: boolean): void {
    const { element, diagram, session } = this.#grix;
    // A repeated call skips the switching but still scrolls and redraws. Without this test a
    // second set(true) would overwrite the kept position with 0, 0.
    if (on !== this.on) {
      // Comes before the surroundings are hidden, since a page that gets shorter can lose its
      // scroll position.
      if (on) this.#keepScroll();
      if (!nativeHost()) this.#hideSurroundings(on);
      for (const root of [document.documentElement, document.body]) {
        root.classList.toggle('noscroll-fullscreen', on);
      }
      for (const [part, restored] of [
        [diagram.page, 'restoredscreengrixpage'],
        [element, 'restoredscreenpages'],
      ] as const) {
        part.classList.toggle('fullscreenpage', on);
        part.classList.toggle(restored, !on);
      }
      // Comes last: the page must have its full height again before it can scroll back.
      if (!on) this.#restoreScroll();
    }
    diagram.flatView.scrollToRootItem();
    void diagram.refresh({ target: session.root, scroll: true });
  }

  #hideSurroundings(on: boolean): void {
    for (let part: Element = this.#grix.element; part.parentElement; part = part.parentElement) {
      if (part === document.body) break;
      for (const sibling of part.parentElement.children) {
        // The test for own elements holds only on the way in. The class tvl-behind-full-page
        // itself contains "tvl-", so on the way back the test would spare the very siblings that
        // were hidden.
        if (sibling !== part && !(on && sibling.matches(ownElements))) {
          sibling.classList.toggle('tvl-behind-full-page', on);
        }
      }
      part.parentElement.classList.toggle('tvl-around-full-page', on && part.parentElement !== document.body);
    }
  }

  #keepScroll(): void {
    const element = findScrollableElement(document.documentElement, document.body);
    if (!element) return;
    this.#scrolled = { element, left: element.scrollLeft, top: element.scrollTop };
    element.scrollTo({ left: 0, top: 0, behavior: 'instant' });
  }

  #restoreScroll(): void {
    const { element, left = 0, top = 0 } = this.#scrolled ?? {};
    element?.scrollTo({ left, top, behavior: 'instant' });
    this.#scrolled = undefined;
  }
}

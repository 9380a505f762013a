import { standsStill } from '../../widgets';
import { findElements, isVisible } from '../selectors';
import type { ScreenplayRun } from './run';

/** A panel that takes a larger share of the window hides what a screenplay shows in the diagram. */
const widest = 0.55;
const slideTime = 300;
const checks = { count: 40, distance: 100 };
/** The menu button that lies on the panel goes with it. */
const mark = 'tvl-sidegallery-aside';

/** Puts the panel that covers the diagram aside while a screenplay works there. It is still open, and comes back. */
export class SidePanels {
  #aside: HTMLElement | undefined;

  /** The panel that is out of the way. */
  get aside(): HTMLElement | undefined {
    return this.#aside;
  }

  /** Puts aside the panel in which an element is, when it is wide. */
  slideOutSideGallery(element: Element): void {
    const panel = element.closest<HTMLElement>('.tvl-sidegallery');
    if (!panel || panel === this.#aside || panel.offsetWidth < widest * innerWidth) return;
    this.restoreSideGallery();
    this.#aside = panel;
    panel.style.transition = standsStill() ? 'none' : `transform ${slideTime}ms ease`;
    panel.style.transform = 'translateX(-105%)';
    panel.classList.add(mark);
  }

  /** On a phone the item that is to be clicked on lies beneath an open panel. */
  async uncoverDiagram(run: ScreenplayRun): Promise<void> {
    const [panel] = findElements('.tvl-sidegallery:visible').filter(
      ({ offsetWidth }) => offsetWidth >= widest * innerWidth,
    );
    if (!panel || panel === this.#aside) return;
    this.slideOutSideGallery(panel);
    await run.rest(slideTime + 50);
  }

  restoreSideGallery(): void {
    const panel = this.#aside;
    if (!panel) return;
    this.#aside = undefined;
    panel.classList.remove(mark);
    panel.style.removeProperty('transform');
    setTimeout(() => panel !== this.#aside && panel.style.removeProperty('transition'), slideTime + 50);
  }

  /** The panel is about to be closed, and is not to be seen on its way back. */
  async restoreSideGalleryAfterClose(): Promise<void> {
    const panel = this.#aside;
    if (!panel) return;
    this.#aside = undefined;
    for (let tries = 0; tries < checks.count && isVisible(panel); tries++)
      await new Promise((resolve) => setTimeout(resolve, checks.distance));
    if (panel === this.#aside) return;
    panel.classList.remove(mark);
    panel.style.transition = 'none';
    panel.style.removeProperty('transform');
    setTimeout(() => panel !== this.#aside && panel.style.removeProperty('transition'), 50);
  }
}

import type { Grix } from '../../component';
import { listen, unlisten } from '../../core';
import { SlidePicture } from './slidePicture';

/** Whoever watches sees first which item it is. */
const delay = 600;

/** Shows the pictures of items over the whole page. */
export class SlidePictures {
  readonly #grix: Grix;
  /** Pictures are shown, and they zoom slowly. */
  isOn = true;
  #zooms = true;
  readonly #loaded = new Map<number, Promise<HTMLImageElement | undefined>>();
  /** Grows when a picture goes: what was on its way for that slide is not shown any more. */
  #generation = 0;
  #shown: SlidePicture | undefined;
  /** The picture was wanted at once, not by its slide. */
  #isAsked = false;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  get isShown(): boolean {
    return this.#shown !== undefined;
  }
  get zooms(): boolean {
    return this.#zooms;
  }
  set zooms(on: boolean) {
    this.#zooms = on;
    this.layoutPresentationCaption();
  }

  forget(): void {
    this.#loaded.clear();
  }

  /** The first picture among an item's attachments, else the small one on its label; ready to be shown. */
  loadItemImage(id: number): Promise<HTMLImageElement | undefined> {
    const picture = this.#loaded.get(id) ?? this.#load(id);
    this.#loaded.set(id, picture);
    return picture;
  }

  async #load(id: number): Promise<HTMLImageElement | undefined> {
    const { diagram, exchange, knowledge } = this.#grix;
    const item = diagram.view.drawn?.getItem(id);
    if (!item || !(item.image || item.hasAttachments)) return undefined;
    try {
      const first = (await knowledge.attachments.of({ id })).find(({ f }) => f === 'f');
      if (first) return await loadPicture(await exchange.getRepositoryPreviewFile(first.r));
    } catch {
      // A slide without its picture is no failure that one must read about: the small one is there.
    }
    const { image } = item;
    return image?.complete && image.naturalWidth > 0
      ? loadPicture(image.src).catch(() => undefined)
      : undefined;
  }

  /**
   * Resolves when the picture comes into sight; false when there is none, or another slide came before it. One that is
   * wanted at once is shown also while pictures are off.
   */
  async showPresentationImage(id: number, atOnce = false): Promise<boolean> {
    // A slide that comes to rest leaves alone what was asked for meanwhile.
    if (!atOnce && (this.#isAsked || !this.isOn)) return this.#isAsked;
    this.hidePresentationImage();
    this.#isAsked = atOnce;
    const own = this.#generation;
    const start = performance.now();
    const image = await this.loadItemImage(id);
    const item = this.#grix.diagram.view.drawn?.getItem(id);
    if (!image || !item || own !== this.#generation) return false;
    const rest = atOnce ? 0 : delay - (performance.now() - start);
    if (rest > 0) await new Promise((resolve) => setTimeout(resolve, rest));
    if (own !== this.#generation) return false;
    const picture = new SlidePicture(image.cloneNode() as HTMLImageElement, item.text, item.descriptionText);
    this.#shown = picture;
    const bar = this.#grix.container.querySelector('.presentationtoolbar')!;
    picture.show(bar, this.#zooms, () => this.hidePresentationImage());
    listen(window, 'resize.presentationimage', () => this.layoutPresentationCaption());
    return true;
  }

  layoutPresentationCaption(): void {
    this.#shown?.layOut(this.#zooms);
  }

  hidePresentationImage(): void {
    this.#generation++;
    this.#isAsked = false;
    unlisten(window, '.presentationimage');
    this.#shown?.hide();
    this.#shown = undefined;
  }
}

async function loadPicture(address: string): Promise<HTMLImageElement> {
  const image = new Image();
  image.src = address;
  await image.decode();
  return image;
}

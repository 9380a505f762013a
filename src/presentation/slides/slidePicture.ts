import { makeElement } from '../../core';
import { standsStill } from '../../widgets';
import './slidePicture.css';

/** Milliseconds of the slow zoom, and of its end, in which it comes to rest. */
const zoomTime = 5000;
const restTime = 1500;
const largest = 1.35;
/** Beside a picture there must be so much room for its caption. */
const leastSide = 260;
/** Between picture, caption and the edge of the page together. */
const gaps = 48;
/** Narrower captions have hardly two words in a line. */
const leastCaption = 200;
const fadeTime = 450;

/** Keeps its speed until it comes to rest, and loses it evenly then. */
function zoomFrames(): Keyframe[] {
  const share = restTime / zoomTime;
  const rest = ((largest - 1) * share) / (share + 2 * (1 - share));
  return [
    { scale: '1', easing: 'linear' },
    { scale: String(largest - rest), offset: 1 - share, easing: 'cubic-bezier(0.3333, 0.6667, 0.6667, 1)' },
    { scale: String(largest) },
  ];
}

/** How wide a caption beside a picture may get; undefined where it belongs over the lower edge. */
export function captionWidth(
  picture: { width: number; height: number },
  page: { width: number; height: number },
  zooms: boolean,
): number | undefined {
  const scale = Math.min(page.width / picture.width, page.height / picture.height);
  const shown = picture.width * scale;
  const free = (page.width - shown) / 2;
  if (!(free >= leastSide)) return undefined;
  const width = Math.round(free - gaps - (zooms ? ((largest - 1) * shown) / 2 : 0));
  return width >= leastCaption ? width : undefined;
}

/** An item's picture over the whole page, with its name and description. */
export class SlidePicture {
  readonly #element = document.createElement('div');
  readonly #photo: HTMLImageElement;
  readonly #caption = document.createElement('div');
  /** What can't be reached while the picture lies over it. */
  #beneath: HTMLElement[] = [];
  /** What had the focus, which it loses there. */
  #focused: Element | null = null;

  constructor(image: HTMLImageElement, name: string, description: string) {
    const add = (parent: HTMLElement, className: string, text = '') => {
      const part = makeElement(className, text);
      parent.append(part);
      return part;
    };
    this.#element.className = 'presentationimage';
    const backdrop = image.cloneNode() as HTMLImageElement;
    backdrop.className = 'presentationimage-backdrop';
    backdrop.alt = '';
    this.#photo = image;
    image.className = 'presentationimage-photo';
    image.alt = name;
    this.#element.append(backdrop, image, this.#caption);
    this.#caption.className = 'presentationimage-caption';
    add(this.#caption, 'presentationimage-title', name);
    if (description) add(this.#caption, 'presentationimage-description', description);
  }

  /** Fades in before an element of the page, over everything but that. */
  show(before: Element, zooms: boolean, close: () => void): void {
    this.#beneath = [...(before.parentElement!.children as HTMLCollectionOf<HTMLElement>)].filter(
      (other) => other !== before && !other.inert,
    );
    this.#focused = document.activeElement;
    for (const other of this.#beneath) other.inert = true;
    before.before(this.#element);
    this.#element.addEventListener('click', close);
    this.layOut(zooms);
    if (zooms && !standsStill()) this.#photo.animate(zoomFrames(), { duration: zoomTime, fill: 'forwards' });
    // Only what was there already can change slowly.
    this.#element.getBoundingClientRect();
    this.#element.classList.add('presentationimage-visible');
  }

  layOut(zooms: boolean): void {
    const { clientWidth: width, clientHeight: height } = this.#element;
    const { naturalWidth, naturalHeight } = this.#photo;
    const beside = captionWidth({ width: naturalWidth, height: naturalHeight }, { width, height }, zooms);
    const place = (side: number | undefined) => {
      this.#caption.classList.toggle('presentationimage-caption-side', side !== undefined);
      this.#caption.style.width = side === undefined ? '' : `${side}px`;
    };
    place(beside);
    // A long word needs the whole width.
    if (beside !== undefined && this.#caption.scrollWidth > beside) place(undefined);
  }

  hide(): void {
    this.#element.classList.remove('presentationimage-visible');
    for (const other of this.#beneath) other.inert = false;
    if (document.activeElement === document.body)
      (this.#focused as HTMLElement | null)?.focus({ preventScroll: true });
    setTimeout(() => this.#element.remove(), fadeTime + 50);
  }
}

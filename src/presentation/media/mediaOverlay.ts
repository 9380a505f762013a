import type { Grix } from '../../component';
import type { OpenCover } from '../../shell';
import { standsStill } from '../../widgets';
import { wait } from '../screenplay/clock';
import { type KenBurns, type KenBurnsOptions, readKenBurns, readTime, transformTo } from './kenBurns';
import { loadPicture, type MediaSource, publishRecordResolver, resolveMediaSource } from './mediaSource';
import './media.css';

export interface MediaOptions extends MediaSource, KenBurnsOptions {
  id?: string;
  /** "cover" fills the window; else the whole picture is seen. */
  fit?: string;
  /** Behind the picture. */
  background?: string;
  /** Milliseconds in which it takes the place of the one before. */
  fade?: number;
}

/** The picture that is shown. */
interface MediaStatus {
  id: string;
  url: string;
  source: 'url' | 'repository';
  recordId?: number;
  fit: 'cover' | 'contain';
  naturalWidth: number;
  naturalHeight: number;
  ken: KenBurns;
  /** Milliseconds since 1970. */
  shownAt: number;
}

interface Shown extends MediaStatus {
  picture: HTMLImageElement;
  fade: number;
}

const usualFade = 240;

/** Shows one picture over the whole window, slowly moving, while somebody tells about it. */
export class MediaOverlay {
  readonly #grix: Grix;
  #layer: HTMLElement | undefined;
  #cover: OpenCover | undefined;
  #shown: Shown | undefined;
  #newestId = 0;
  /** Counts what was asked for. A picture that is there only after a newer one, or after all was hidden, comes too late. */
  #newest = 0;
  #current = 0;

  constructor(grix: Grix) {
    this.#grix = grix;
    publishRecordResolver(grix);
  }

  /** Resolves when the picture has taken over. Rejects with what stood in the way, and leaves everything as it was. */
  async screenplayShowMediaOverlay(options: MediaOptions): Promise<void> {
    const request = ++this.#newest;
    const id = options.id ? String(options.id) : `m${++this.#newestId}`;
    const url = await resolveMediaSource(options);
    const picture = await loadPicture(url);
    if (request < this.#current) return;
    this.#current = request;
    const { naturalWidth, naturalHeight } = picture;
    const recordId = Number.parseInt(String(options.recordId ?? ''), 10);
    const shown: Shown = {
      id,
      url,
      source: options.url ? 'url' : 'repository',
      recordId: Number.isNaN(recordId) ? undefined : recordId,
      fit: options.fit === 'cover' ? 'cover' : 'contain',
      naturalWidth,
      naturalHeight,
      picture,
      ken: readKenBurns(options),
      fade: readTime(options.fade, usualFade),
      shownAt: Date.now(),
    };
    this.#present(shown, options.background || '#000000');
    await wait(shown.fade + 20);
  }

  /** Resolves when it is gone. */
  async screenplayHideMediaOverlay(): Promise<void> {
    this.#current = ++this.#newest;
    const layer = this.#layer;
    if (!layer) return;
    const fade = this.#shown?.fade ?? usualFade;
    this.#layer = this.#shown = undefined;
    this.#cover?.remove();
    layer.classList.remove('tvl-media-visible');
    document.body.classList.remove('tvl-media-active');
    await wait(fade + 40);
    layer.remove();
  }

  /** What is shown; undefined for nothing. */
  screenplayGetMediaOverlay(): MediaStatus | undefined {
    if (!this.#shown) return undefined;
    const { picture, fade, ...status } = this.#shown;
    return status;
  }

  #present(shown: Shown, background: string): void {
    const { picture, ken, fade, fit, id } = shown;
    const before = this.#shown;
    const isNew = !this.#layer;
    this.#layer ??= this.#open();
    const layer = this.#layer;
    layer.dataset.tvlMediaId = id;
    layer.style.backgroundColor = background;
    layer.classList.toggle('tvl-media-cover', fit === 'cover');

    picture.className = 'tvl-media-image';
    picture.alt = '';
    const moves = !standsStill();
    Object.assign(picture.style, {
      transform: transformTo(moves ? ken.from : ken.to),
      opacity: isNew ? '1' : '0',
    });
    layer.append(picture);
    // It has to be there once as it begins: only from then on changes are movements.
    void picture.offsetWidth;
    const isKnown = CSS.supports('transition-timing-function', ken.easing);
    Object.assign(picture.style, {
      transitionProperty: 'opacity, transform',
      transitionDuration: `${fade}ms, ${moves ? ken.duration : 0}ms`,
      transitionTimingFunction: `ease, ${isKnown ? ken.easing : 'linear'}`,
      opacity: '1',
      transform: transformTo(ken.to),
    });
    layer.classList.add('tvl-media-visible');
    this.#shown = shown;
    if (before) void wait(fade + 40).then(() => before.picture.remove());
  }

  #open(): HTMLElement {
    const layer = document.createElement('div');
    layer.className = 'tvl-media-layer';
    document.body.append(layer);
    document.body.classList.add('tvl-media-active');
    // Whoever showed it may have gone without hiding it.
    const close = () => this.screenplayHideMediaOverlay();
    this.#cover = this.#grix.shell.covers.open({ name: 'media', blocks: 'keys', aboveDialogs: true, close });
    return layer;
  }
}

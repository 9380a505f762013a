import { applyPalette, type Color, GIFEncoder, quantize } from 'gifenc';

/** One more colour stands for what stays as it was. */
const mostColors = 255;

export interface GifOptions {
  width: number;
  height: number;
  /** Milliseconds from frame to frame: a multiple of 10. */
  delay: number;
  /** Pixels with the colours that the frames have. */
  colors: ArrayBuffer;
}

/** Writes the frames of an animated GIF, one after the other. */
export class GifFrames {
  readonly #gif = GIFEncoder({ auto: false });
  readonly #options: GifOptions;
  /** The same for all frames: with colours of its own, what a frame changes would stand out. */
  readonly #colors: Color[];
  #before: Uint32Array | undefined;

  constructor(options: GifOptions) {
    this.#options = options;
    this.#colors = quantize(new Uint8Array(options.colors), mostColors);
  }

  /** Gives the part of the file that holds the frame. */
  add(rgba: ArrayBuffer): Uint8Array<ArrayBuffer> {
    const pixels = new Uint32Array(rgba);
    const first = !this.#before;
    const unchanged = this.#colors.length;
    if (first) this.#gif.writeHeader();
    this.#gif.writeFrame(this.#findChanges(pixels, unchanged), this.#options.width, this.#options.height, {
      palette: first ? [...this.#colors, [0, 0, 0]] : undefined,
      first,
      transparent: true,
      transparentIndex: unchanged,
      delay: this.#options.delay,
      repeat: 0,
      dispose: 1,
    });
    this.#before = pixels;
    return this.#take();
  }

  /** Gives the end of the file. */
  finish(): Uint8Array<ArrayBuffer> {
    this.#gif.finish();
    return this.#take();
  }

  /** The colours of those pixels that are others than before. */
  #findChanges(pixels: Uint32Array, unchanged: number): Uint8Array {
    const before = this.#before;
    const places = new Uint32Array(pixels.length);
    let count = 0;
    for (let place = 0; place < pixels.length; place++) {
      if (pixels[place] !== before?.[place]) places[count++] = place;
    }
    const changed = new Uint32Array(count);
    for (let index = 0; index < count; index++) changed[index] = pixels[places[index]];
    const colors = applyPalette(new Uint8Array(changed.buffer), this.#colors);
    const frame = new Uint8Array(pixels.length).fill(unchanged);
    for (let index = 0; index < count; index++) frame[places[index]] = colors[index];
    return frame;
  }

  #take(): Uint8Array<ArrayBuffer> {
    const part = this.#gif.bytes();
    this.#gif.reset();
    return part;
  }
}

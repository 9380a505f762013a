import { workerError } from '../../core';
import type { GifTask } from './gifWorker';
import { frameTime, type VideoFile } from './videoFile';

/** An animated GIF, written by a worker. */
export class GifFile implements VideoFile {
  readonly #worker = new Worker(new URL('./gifWorker.ts', import.meta.url), { type: 'module' });
  readonly #failure = new Promise<never>((_, reject) => {
    this.#worker.onerror = ({ message }) => reject(workerError(message));
  });
  /** They may leave the memory: the browser keeps large files elsewhere. */
  readonly #parts: Blob[] = [];
  #last: Promise<void> = Promise.resolve();

  constructor() {
    // Whoever writes next learns of it.
    this.#failure.catch(() => {});
  }

  learnColors(sample: HTMLCanvasElement): void {
    const { width, height } = sample;
    const colors = pixelsOf(sample);
    this.#worker.postMessage({ width, height, delay: frameTime, colors } satisfies GifTask, [colors]);
  }

  async add(picture: HTMLCanvasElement): Promise<void> {
    const rgba = pixelsOf(picture);
    // One is written while the next one is drawn.
    await this.#last;
    this.#last = this.#write({ rgba }, [rgba]);
    // Whoever waits next learns of a failure.
    this.#last.catch(() => {});
  }

  async finish(): Promise<Blob> {
    await this.#last;
    await this.#write('finish');
    return new Blob(this.#parts, { type: 'image/gif' });
  }

  close(): void {
    this.#worker.terminate();
  }

  #write(task: GifTask, transfer: ArrayBuffer[] = []): Promise<void> {
    const written = new Promise<void>((resolve) => {
      this.#worker.onmessage = ({ data }: MessageEvent<Uint8Array<ArrayBuffer>>) => {
        this.#parts.push(new Blob([data]));
        resolve();
      };
      this.#worker.postMessage(task, transfer);
    });
    return Promise.race([written, this.#failure]);
  }
}

const pixelsOf = (picture: HTMLCanvasElement): ArrayBuffer =>
  picture.getContext('2d')!.getImageData(0, 0, picture.width, picture.height).data.buffer;

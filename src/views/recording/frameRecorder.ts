import { GifFile } from './gifFile';
import { frameTime, type VideoFile, type VideoFormat } from './videoFile';

/** The time in a video. However long a frame takes to draw, it goes on by the time of one frame. */
export interface Clock {
  /** Milliseconds since the beginning. */
  now(): number;
}

/** Writes frames to a video, one after the other, at exactly 25 in a second. */
export class FrameRecorder {
  readonly #file: VideoFile;
  readonly #canvas = document.createElement('canvas');
  readonly #context: CanvasRenderingContext2D;
  #frames = 0;
  /** The time of the next frame: what moves in a video looks here. */
  readonly clock: Clock = { now: () => this.#frames * frameTime };

  private constructor(file: VideoFile, { width, height }: VideoFormat) {
    this.#file = file;
    Object.assign(this.#canvas, { width, height });
    const context = this.#canvas.getContext('2d', { willReadFrequently: true });
    if (!context) throw new Error('This browser offers no canvas.');
    this.#context = context;
  }

  static async start(format: VideoFormat): Promise<FrameRecorder> {
    if (!format.webm) return new FrameRecorder(new GifFile(), format);
    const { createWebmFile } = await import('./webmFile');
    return new FrameRecorder(await createWebmFile(format), format);
  }

  /** Looks at some frames, one after the other, for the colours of all. */
  learnColors(frames: Iterable<HTMLCanvasElement>): void {
    if (!this.#file.learnColors) return;
    const { width, height } = this.#canvas;
    let place = 0;
    // Side by side, with pixels left out: no colour is mixed that the video doesn't have.
    this.#context.imageSmoothingEnabled = false;
    for (const frame of frames) {
      const [column, row] = [place % 2, Math.floor(place / 2)];
      this.#context.drawImage(frame, (column * width) / 2, (row * height) / 2, width / 2, height / 2);
      place++;
    }
    this.#context.imageSmoothingEnabled = true;
    this.#file.learnColors(this.#canvas);
  }

  /** Takes what a canvas shows now, in the size of the video. */
  async capture(picture: HTMLCanvasElement): Promise<void> {
    this.#context.imageSmoothingQuality = 'high';
    this.#context.drawImage(picture, 0, 0, this.#canvas.width, this.#canvas.height);
    const time = this.clock.now();
    this.#frames++;
    await this.#file.add(this.#canvas, time);
  }

  /** The finished video. */
  save(): Promise<Blob> {
    return this.#file.finish();
  }

  /** Ends the recording; without `save` there is no file. */
  stop(): void {
    this.#file.close();
  }
}

import { GifFrames, type GifOptions } from './gifFrames';

/** First how it is to be, then frame after frame, then the wish for the end of the file. All but the first are answered. */
export type GifTask = GifOptions | { rgba: ArrayBuffer } | 'finish';

let frames: GifFrames;

addEventListener('message', ({ data }: MessageEvent<GifTask>) => {
  if (data !== 'finish' && 'colors' in data) {
    frames = new GifFrames(data);
    return;
  }
  const part = data === 'finish' ? frames.finish() : frames.add(data.rgba);
  postMessage(part, { transfer: [part.buffer] });
});

import {
  examinePicture,
  type FitOptions,
  type FittedPicture,
  fitPicture,
  type PictureFacts,
} from './pictureWork';
import type { PictureTask } from './pictureWorker';

/** So many pictures are worked on at a time. */
export const workerCount = Math.max(1, Math.min(4, Math.floor(navigator.hardwareConcurrency / 2) || 1));

/** Started when they are needed; null where the browser starts none. */
const workers: Promise<Worker | null>[] = [];
let tasks = 0;

function startWorker(): Promise<Worker | null> {
  return new Promise((resolve) => {
    try {
      const started = new Worker(new URL('./pictureWorker.ts', import.meta.url), { type: 'module' });
      started.onerror = () => resolve(null);
      const channel = new MessageChannel();
      // Any answer, also that this is no picture, shows that it runs.
      channel.port1.onmessage = () => resolve(started);
      started.postMessage({ file: new Blob() } satisfies PictureTask, [channel.port2]);
    } catch {
      resolve(null);
    }
  });
}

async function run<T>(task: PictureTask, here: () => Promise<T>): Promise<T> {
  const turn = tasks++ % workerCount;
  workers[turn] ??= startWorker();
  const started = await workers[turn];
  if (!started) return here();
  return new Promise((resolve, reject) => {
    const { port1, port2 } = new MessageChannel();
    port1.onmessage = ({ data }: MessageEvent<{ result: T } | { error: string }>) => {
      port1.close();
      if ('error' in data) reject(new Error(data.error));
      else resolve(data.result);
    };
    started.postMessage(task, [port2]);
  });
}

/** Size and preview of a picture; rejects when it can't be decoded. The page lives on meanwhile. */
export const examine = (file: Blob): Promise<PictureFacts> => run({ file }, () => examinePicture(file));

export const shrink = (file: Blob, options: FitOptions): Promise<FittedPicture> =>
  run({ file, fit: options }, () => fitPicture(file, options));

/** Draws a picture of a kind that not every program reads as a PNG of the same size. */
export async function convertToPng(file: Blob): Promise<Blob> {
  const address = URL.createObjectURL(file);
  try {
    const image = new Image();
    image.src = address;
    await image.decode();
    const canvas = new OffscreenCanvas(image.naturalWidth, image.naturalHeight);
    canvas.getContext('2d')!.drawImage(image, 0, 0);
    return await canvas.convertToBlob({ type: 'image/png' });
  } finally {
    URL.revokeObjectURL(address);
  }
}

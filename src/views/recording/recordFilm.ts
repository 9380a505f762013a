import {
  cancelRequested,
  downloadFile,
  endProgress,
  setCancelRequested,
  showProgress,
  tellReason,
  translate,
  withWaitScreen,
} from '../../core';
import type { Workspace } from '../../workspace';
import { type Clock, FrameRecorder } from './frameRecorder';
import type { VideoFormat } from './videoFile';

declare global {
  interface Window {
    /** Some hosts keep a video themselves. */
    savevideo?: (video: Blob, isWebm: boolean) => void;
  }
}

/** One turn, from its first frame to the one before the first comes again. */
export interface Film {
  frames: number;
  /** Draws what there is to be seen at the clock's time, when this share of the film is over. */
  draw(share: number, clock: Clock): HTMLCanvasElement;
}

/**
 * Records a film behind the wait screen and saves it. Escape ends it without a file, and so does whatever takes the
 * view or the page away.
 */
export async function recordFilm(
  { core }: Workspace,
  format: VideoFormat,
  film: () => Promise<Film>,
): Promise<void> {
  setCancelRequested(false);
  const end = () => setCancelRequested(true);
  const stops = [core.changes.view.listen(end), core.changes.knowledgeBase.listen(end)];
  window.addEventListener('pagehide', end);
  try {
    const video = await withWaitScreen(async () => record(format, await film()));
    if (video) save(video, format.webm);
  } catch (error) {
    console.warn('The recording failed:', error);
    tellReason(error, translate('video_failed'));
  } finally {
    for (const stop of stops) stop();
    window.removeEventListener('pagehide', end);
  }
}

/** Undefined when it was ended before. */
async function record(format: VideoFormat, { frames, draw }: Film): Promise<Blob | undefined> {
  const tell = (key: string, share: number) =>
    showProgress(translate(key, { percent: Math.floor(100 * share) }));
  tell('capturing_video', 0);
  const recorder = await FrameRecorder.start(format);
  try {
    recorder.learnColors(quarters(draw, recorder.clock));
    for (let frame = 0; frame < frames; frame++) {
      if (cancelRequested) return undefined;
      await recorder.capture(draw(frame / frames, recorder.clock));
      tell('capturing_video', (frame + 1) / frames);
      await nextTask();
    }
    // All but the last frame are written already.
    tell('processing_video', 1 - 1 / frames);
    const video = await recorder.save();
    return cancelRequested ? undefined : video;
  } finally {
    recorder.stop();
    endProgress();
  }
}

function* quarters(draw: Film['draw'], clock: Clock): Generator<HTMLCanvasElement> {
  for (const share of [0, 0.25, 0.5, 0.75]) yield draw(share, clock);
}

/** Lets the page draw and take keys. Timers would take a second each while the page is in the background. */
function nextTask(): Promise<void> {
  const { port1, port2 } = new MessageChannel();
  return new Promise((resolve) => {
    port1.onmessage = () => {
      port1.close();
      resolve();
    };
    port2.postMessage(undefined);
  });
}

function save(video: Blob, isWebm: boolean): void {
  if (window.savevideo) window.savevideo(video, isWebm);
  else downloadFile(video, isWebm ? 'Video.webm' : 'AnimatedGif.gif');
}

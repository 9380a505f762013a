/*
 * Runs picture tasks off the page's thread and answers each on the port that came with it, so
 * parallel tasks can't mix up their answers; failures go back as text.
 */
import { examinePicture, type FitOptions, fitPicture } from './pictureWork';

export interface PictureTask {
  file: Blob;
  /** Missing: only to be examined. */
  fit?: FitOptions;
}

addEventListener('message', async ({ data, ports }: MessageEvent<PictureTask>) => {
  try {
    ports[0]!.postMessage({ result: await runPictureTask(data) });
  } catch (error) {
    ports[0]!.postMessage({ error: String(error) });
  }
});

const runPictureTask = ({ file, fit }: PictureTask) => (fit ? fitPicture(file, fit) : examinePicture(file));

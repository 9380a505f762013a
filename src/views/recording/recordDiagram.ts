import type { Workspace } from '../../workspace';
import { type Film, recordFilm } from './recordFilm';
import { askForVideo, type VideoWish } from './videoDialog';

/** So far the diagram turns from frame to frame, at a speed of one percent. */
const degrees = 0.02;

/** Asks for the size of a video and records one turn of the diagram; false when there is no answer. */
export async function showRecordVideoDialog(grix: Workspace, onStart: () => void): Promise<boolean> {
  const wish = await askForVideo();
  if (!wish) return false;
  onStart();
  await recordFilm(grix, wish, () => filmDiagram(grix, wish));
  return true;
}

async function filmDiagram({ diagram }: Workspace, { width, height, speed }: VideoWish): Promise<Film> {
  const turntable = await diagram.makeTurntable(width, height);
  return { frames: Math.ceil(360 / (degrees * speed)), draw: (share) => turntable.draw(360 * share) };
}

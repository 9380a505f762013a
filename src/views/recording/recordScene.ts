import { isDesktopHost } from '../../core';
import type { Workspace } from '../../workspace';
import { recordFilm } from './recordFilm';
import { askForVideo } from './videoDialog';

/** Frames of one turn at a speed of one percent; on the desktop the scene turns faster. */
const framesOfTurn = () => (isDesktopHost() ? 14_400 : 57_600);

/** Asks for the size of a video and records one turn of the 3D view; false when there is no answer. */
export async function showRecordVideoDialog3D(grix: Workspace, onStart: () => void): Promise<boolean> {
  const scene = grix.views.scene?.scene;
  const wish = scene && (await askForVideo());
  if (!wish) return false;
  onStart();
  const turn = 2 * Math.PI;
  let turned = 0;
  const turnTo = (angle: number) => {
    scene.turnBy(angle - turned);
    turned = angle;
  };
  try {
    await recordFilm(grix, wish, async () => {
      await scene.ready;
      scene.startFilm(wish.width, wish.height);
      return {
        frames: Math.ceil(framesOfTurn() / wish.speed),
        draw: (share, clock) => {
          turnTo(turn * share);
          scene.renderFrame3D(clock.now());
          return scene.canvas;
        },
      };
    });
  } finally {
    if (turned) turnTo(turn);
    scene.endFilm();
  }
  return true;
}

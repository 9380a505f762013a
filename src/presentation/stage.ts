import type { Grix } from '../component';
import { Callouts } from './callouts/callouts';
import { Hand } from './hand/hand';
import { makeSceneEditing } from './hand/sceneEditing';
import { MediaOverlay } from './media/mediaOverlay';
import { Player } from './screenplay/player';
import type { ScreenplayRun } from './screenplay/run';
import { Slides } from './slides/slides';

/** Slides, what screenplays and tours are played with, and what they lay over the page. */
export function makeStage(grix: Grix, run: ScreenplayRun) {
  window.__tvl3DEdit = makeSceneEditing(grix);
  return {
    slides: new Slides(grix),
    hand: new Hand(grix, run),
    player: new Player(grix, run),
    callouts: new Callouts(grix),
    media: new MediaOverlay(grix),
  };
}

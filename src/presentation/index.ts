import type { Grix } from '../component';
import { takesDrops } from '../core';
import type { Entry } from '../shell';
import type { Callouts } from './callouts/callouts';
import type { Hand } from './hand/hand';
import type { MediaOverlay } from './media/mediaOverlay';
import type { Player } from './screenplay/player';
import { ScreenplayRun } from './screenplay/run';
import { SidePanels } from './screenplay/sidePanels';
import type { Slides } from './slides/slides';
import { Tours } from './tours/tours';

export { fillPresentationTools } from './panelTools';
export type { ScreenplayOutcome } from './screenplay/outcome';

/** Shows the knowledge base to others: slides, screenplays that drive the interface, and what they lay over it. */
export class Presentation {
  /** What a running screenplay shares with others. */
  readonly run = new ScreenplayRun();
  // There once the stage is prepared.
  /** Leads through the knowledge base item by item. */
  readonly slides!: Slides;
  /** The hand of screenplays, with its cursor. */
  readonly hand!: Hand;
  /** Plays screenplays, one at a time. */
  readonly player!: Player;
  /** Notes over the page that point at something. */
  readonly callouts!: Callouts;
  /** One picture over the whole window. */
  readonly media!: MediaOverlay;
  /** The panel that a screenplay has put out of its way. */
  readonly sidePanels = new SidePanels();
  /** Guided tours through the application. */
  readonly tours: Tours;
  /** Stands among what is made of texts. */
  readonly runScript: Entry = {
    id: 'id-run-script',
    text: 'run_script',
    icon: 458,
    run: () => this.showRunScriptDialog(takesDrops()),
  };
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.tours = new Tours(grix);
    this.#grix = grix;
  }

  /** Whoever plays a screenplay or a tour, or lays something over the page, waits for it first. */
  async prepareStage(): Promise<void> {
    const { makeStage } = await import('./stage');
    if (!this.player) Object.assign(this, makeStage(this.#grix, this.run));
  }

  /** Takes a screenplay from a file, a drop where it is wanted, or the keyboard, and plays it. */
  async showRunScriptDialog(withDropArea: boolean): Promise<void> {
    await this.prepareStage();
    const { showRunScriptDialog } = await import('./screenplay/runScriptDialog');
    await showRunScriptDialog(this.#grix, withDropArea);
  }
}

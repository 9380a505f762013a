// Style sheets come with the page, whatever loads later: their order counts.
import './screens/learnFrame.css';
import './screens/exam.css';
import './screens/charts.css';
import './screens/learnDialog.css';
import './screens/learnMap.css';

import type { Grix } from '../component';
import { Announcement } from '../core';
import { tvltooltip } from '../widgets';
import type { LearnReply } from './items';
import type { LearnData } from './learnData';
import type { LearnMap } from './screens/learnMap';
import type { Scope } from './screens/scopes';
import type { LearnOptions, LearnSession } from './session';
import type { LearnProgress, ProgressStore } from './storage/progress';

export * from './card';
export { findCardType } from './cards/cardTypes';
export { makeLearnCard } from './cards/learnCard';
export { applyRating, cardRetrievability } from './fsrs';
export type { LearnReply } from './items';
export { findDue } from './learnedToday';
export { midnight } from './localDays';
export { fillLearningTools } from './panelTools';
export { summarizeReviews } from './reviewHistory';
export type { LearnProgress } from './storage/progress';

/** Learning what stands in the knowledge base: what can be asked, when, and how well it is known. */
export class Learning {
  // There once the lessons were loaded.
  progress!: ProgressStore;
  /** Colours the diagram by what is known, and counts what is due. */
  map!: LearnMap;
  #lessons!: typeof import('./lessons');

  /** The map was switched on or off, or another number of cards is due. */
  readonly mapChanged = new Announcement();
  readonly #grix: Grix;
  /** A unit that was begun and isn't finished. */
  #begun: { session: LearnSession; progress: LearnProgress } | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
    grix.core.changes.knowledgeBase.listen(() => {
      this.#begun = undefined;
    });
  }

  /** All that is needed only when somebody learns, or wants to know how well things are known. */
  async loadLessons(): Promise<typeof import('./lessons')> {
    this.#lessons = await import('./lessons');
    if (!this.map) {
      const { LearnMap, ProgressStore } = this.#lessons;
      this.progress = new ProgressStore(this.#grix);
      this.map = new LearnMap(this.#grix, this.progress, this.mapChanged);
    }
    return this.#lessons;
  }

  /**
   * Goes on with a unit that was left, or lets the user choose what to learn. The scope "s" are the selected items, or
   * those that are given; `forced` also asks what is not due yet.
   */
  async startLearning(scope?: Scope, forced = false, items?: readonly number[]): Promise<void> {
    tvltooltip.close();
    const begun = this.#begun;
    const { askToContinue, LearnDialog } = await this.loadLessons();
    if (begun?.session.hasQuestion && !scope) {
      const goesOn = await askToContinue(begun.session);
      if (goesOn) await this.begin(begun.session, begun.progress);
      if (goesOn !== false) return;
    }
    await this.#untilShown();
    await LearnDialog.open(this.#grix, { scope, forced, items });
  }

  /** What is learned is what the diagram shows: while the page starts, or opens something else, that isn't known yet. */
  async #untilShown(): Promise<void> {
    const { core, diagram } = this.#grix;
    if (!diagram.view.reply) {
      await new Promise<void>((resolve) => {
        const unlisten = core.changes.loaded.listen(() => {
          unlisten();
          resolve();
        });
      });
    }
    await diagram.whenDrawn();
  }

  /** Asks the questions of a unit, and says in the end how it went. */
  async begin(session: LearnSession, progress: LearnProgress): Promise<void> {
    const { runQuiz, tellFinished } = await this.loadLessons();
    this.#begun = session.options.browse ? undefined : { session, progress };
    await this.progress.begin(progress);
    const isFinished = await runQuiz(this.#grix, session);
    void this.progress.end();
    this.map.scheduleRefresh(1500);
    if (!isFinished) return;
    this.#begun = undefined;
    await tellFinished(session);
  }

  async toggleLearnMap(on: boolean): Promise<void> {
    await this.loadLessons();
    await this.map.toggle(on);
  }

  /** Makes all cards of a map reply. Each start of learning loads both anew. */
  async prepare(reply: LearnReply, progress: LearnProgress, isFlow: boolean): Promise<LearnData> {
    const { LearnData } = await this.loadLessons();
    this.progress.adoptOldStates(reply, progress);
    return LearnData.prepare(reply, progress.rows, isFlow);
  }

  /** A unit of these cards, in which finished ones are stored. */
  createSession(data: LearnData, progress: LearnProgress, options: LearnOptions): LearnSession {
    return new this.#lessons.LearnSession(data, options, this.progress.getStore(progress));
  }
}

import type { Grix } from '../../component';
import { getStoredString } from '../../core';
import type { OfferedTour } from '../../shell';
import type { TourRun } from './run/tourRun';
import { helpTourList } from './tourList';

/** Guided tours through the application, one at a time. */
export class Tours {
  readonly #grix: Grix;
  #run: TourRun | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
    grix.core.changes.loaded.listen(({ first }) => first && void this.#tidyUp());
  }

  /** A tour may have been cut off with the page in which it was played. */
  async #tidyUp(): Promise<void> {
    const { databaseid } = this.#grix.core.browseHistory;
    if (!databaseid || !getStoredString(`db_${databaseid}_tour`, '')) return;
    const { takeBackCutOff } = await import('./run/cutOff');
    await takeBackCutOff(this.#grix);
  }

  /** Only for those who edit here. */
  get offered(): OfferedTour[] {
    if (!this.#grix.options.editmode) return [];
    return helpTourList.map((tour) => ({ ...tour, start: () => this.startHelpTour(tour.id) }));
  }

  /** From the start until everything is as it was before. */
  get isRunning(): boolean {
    return this.#grix.session.presenting.tour || this.#run !== undefined;
  }

  /** Begins a tour by its id, once an earlier one has tidied up. Nothing happens while one runs. */
  async startHelpTour(id: string): Promise<void> {
    const { presenting } = this.#grix.session;
    if (presenting.tour) return;
    presenting.tour = true;
    try {
      await this.#run?.over;
      await this.#grix.presentation.prepareStage();
      const { startTour } = await import('./run/startTour');
      const run = await startTour(this.#grix, id);
      this.#run = run;
      void run?.over.finally(() => {
        if (this.#run === run) this.#run = undefined;
      });
    } finally {
      presenting.tour = this.#run?.isEnding === false;
    }
  }

  /** Resolves when everything that the tour has changed is taken back. */
  async endHelpTour(): Promise<void> {
    await this.#run?.end();
  }
}

import type { Grix } from '../../../component';
import { HostError, tellUntold, translate, untilChangesAnswered } from '../../../core';
import type { OpenCover } from '../../../shell';
import type { CalloutButton } from '../../callouts/calloutOptions';
import { itemByName } from '../../screenplay/items';
import { disturbs } from '../../screenplay/userKeys';
import { findElement } from '../../selectors';
import { said, titled } from '../catalogue/moves';
import { say } from '../samples/graphParts';
import { tourStepSetups } from '../setups';
import type { HelpTour, HelpTourStep } from '../tour';
import { Countdown, readingTime } from './countdown';
import { forgetTrace } from './cutOff';
import { splitLeadSentence } from './leadSentence';
import { restoreTourUiState, type TourUiState } from './snapshot';
import { makeStepScreenplay } from './stepScreenplay';
import { TourBar } from './tourBar';
import { makeTourCard } from './tourCard';
import type { TourChanges } from './tourChanges';

const tourSpeeds = [1, 1.5, 2, 0.75];
/** Until a step goes on that was held. */
const shortly = 600;
const card = 'ha-panel';
const coverName = 'tour';

interface Begun {
  tour: HelpTour;
  steps: readonly HelpTourStep[];
  changes: TourChanges;
  state: TourUiState;
  bringPanelsBack: () => void;
  /** Steps have their own names again. */
  endNaming: () => void;
}

/** A tour from its first card until everything is as it was before. */
export class TourRun {
  readonly #grix: Grix;
  readonly #begun: Begun;
  readonly #overlay = document.createElement('div');
  readonly #cover: OpenCover;
  readonly #countdown = new Countdown(() => !this.#plays);
  readonly #forget: () => void;
  #bar: TourBar | undefined;
  #index = 0;
  /** The last step whose screenplay was begun: none is played twice. */
  #newest = -1;
  #plays = true;
  #isExpanded = false;
  #shownAt = 0;
  #speeds = [...tourSpeeds];
  /** The step that is being played. */
  #playing: Promise<unknown> | undefined;
  #ending: Promise<void> | undefined;
  #finish = () => {};
  /** Resolves when everything is as it was. */
  readonly over = new Promise<void>((resolve) => {
    this.#finish = resolve;
  });

  constructor(grix: Grix, begun: Begun) {
    this.#grix = grix;
    this.#begun = begun;
    this.#overlay.className = 'tvl-assistant-overlay';
    grix.element.append(this.#overlay);
    this.#cover = this.#openCover();
    this.#forget = grix.core.changes.knowledgeBase.listen(() => {
      begun.endNaming();
      void this.end();
    });
    const { run } = grix.presentation;
    run.startAfresh();
    run.keepsPanelAside = true;
  }

  get isEnding(): boolean {
    return this.#ending !== undefined;
  }
  get #step(): HelpTourStep {
    return this.#begun.steps[this.#index]!;
  }
  get #isLast(): boolean {
    return this.#index === this.#begun.steps.length - 1;
  }
  get #speed(): number {
    return this.#speeds[0]!;
  }

  /** The user may try things out. */
  get #isFree(): boolean {
    return this.#step.ui === true && !this.isEnding;
  }

  #openCover(): OpenCover {
    const { presentation, shell } = this.#grix;
    const isFree = () => this.#isFree;
    const end = () => void this.end();
    let isScripted = false;
    return shell.covers.open({
      name: coverName,
      // The keys of a screenplay are for what it works on.
      get blocks() {
        return isFree() || isScripted ? undefined : 'keys';
      },
      get close() {
        return presentation.run.isRunning ? undefined : end;
      },
      onKey: (event, isTyping) => {
        isScripted = !event.isTrusted;
        if (isScripted) return false;
        if (event.key !== 'Escape') return !isFree() && disturbs(event);
        // A field may have a use for it, a note has none.
        if (isFree() && isTyping && document.activeElement?.localName !== 'iframe') return false;
        // What the user has opened goes first.
        if (isFree()) shell.covers.closeTopmost();
        else end();
        return true;
      },
    });
  }

  begin(): void {
    if (this.isEnding) return;
    this.#bar = new TourBar({
      back: () => this.#goBack(),
      play: () => this.#play(),
      pause: () => this.#pause(),
      next: () => this.#next(),
      changeSpeed: () => this.#changeSpeed(),
      end: () => void this.end(),
    });
    this.#show();
    this.#run();
  }

  #show(): void {
    const { callouts } = this.#grix.presentation;
    this.#isExpanded = false;
    this.#shownAt = performance.now();
    for (const { id } of callouts.screenplayGetCallouts())
      if (id !== card) callouts.screenplayHideCallout(id);
    this.#showCard();
    this.#update();
  }

  #showCard(): void {
    const { tour, steps } = this.#begun;
    const hadFocus = findElement('.tvl-ha-card :focus');
    this.#grix.presentation.callouts.screenplayShowCallout(
      makeTourCard(tour, this.#step, {
        index: this.#index,
        steps: steps.length,
        isExpanded: this.#isExpanded,
        expand: (on) => this.#expand(on),
        buttons: this.#findButton(),
      }),
    );
    // Whoever reads with the keyboard goes on there.
    if (hadFocus) findElement('.tvl-ha-card button')?.focus({ preventScroll: true });
  }

  #findButton(): CalloutButton[] {
    const goOn = { label: say('ha_try_continue'), onClick: () => this.#continue() };
    if (this.#step.ui) return [goOn];
    if (this.#isLast) return [{ label: say('ha_finish'), onClick: () => void this.end() }];
    return this.#isExpanded ? [goOn] : [];
  }

  #update(): void {
    const { tour, steps } = this.#begun;
    const isBusy = this.#playing !== undefined;
    this.#overlay.hidden = this.#step.ui === true;
    this.#bar?.show({
      title: translate(tour.ti),
      step: this.#index + 1,
      steps: steps.length,
      speed: this.#speed,
      plays: this.#plays,
      isBusy,
    });
  }

  #setPlaying(on: boolean): void {
    this.#plays = on;
    this.#grix.presentation.run.isPaused = !on;
    this.#update();
  }

  /** Plays the present step, or waits until it is read when it was played already. */
  #run(): void {
    const { presentation } = this.#grix;
    if (this.isEnding || this.#playing) return;
    if (this.#step.ui) {
      presentation.sidePanels.restoreSideGallery();
      this.#setPlaying(false);
      presentation.run.isPaused = false;
      return;
    }
    if (this.#index <= this.#newest) {
      this.#wait();
      return;
    }
    this.#newest = this.#index;
    const playing = this.#playStep(this.#step).finally(() => {
      this.#playing = undefined;
      if (this.isEnding) return;
      this.#update();
      this.#wait();
    });
    this.#playing = playing;
    this.#update();
  }

  async #playStep(step: HelpTourStep): Promise<void> {
    const { presentation, shell } = this.#grix;
    const setup = step.spf && tourStepSetups[step.spf];
    const screenplay = setup ? titled(step.ti, await setup(this.#grix)) : (step.sp ?? []);
    if (this.isEnding) return;
    presentation.run.setScreenplaySpeed(this.#speed);
    const { brokeOff } = await presentation.player.startScreenplay(makeStepScreenplay(screenplay, step));
    if (this.isEnding) return;
    if (brokeOff?.reason === 'cancelled') {
      void this.end();
      return;
    }
    // What it has opened would lie over everything that comes.
    if (brokeOff) {
      shell.covers.closeAbove(coverName);
      shell.galleries.closeUnpinned();
    }
    await this.#begun.changes.join();
  }

  #wait(): void {
    if (this.#isLast) {
      this.#setPlaying(false);
      return;
    }
    const { lead } = splitLeadSentence(translate(this.#step.as));
    const seenFor = performance.now() - this.#shownAt;
    this.#countdown.start(readingTime(lead.length, seenFor, this.#speed), () => this.#next());
  }

  /** To the next step that has what it is about. */
  #go(way: 1 | -1): void {
    do this.#index += way;
    while (this.#step.needs && !itemByName(this.#grix, said(this.#step.needs)));
  }

  #next(): void {
    if (this.isEnding) return;
    this.#countdown.cancel();
    if (this.#isLast) {
      void this.end();
      return;
    }
    this.#go(1);
    this.#show();
    if (this.#plays) this.#run();
  }

  #goBack(): void {
    if (this.isEnding || this.#index === 0) return;
    this.#countdown.cancel();
    this.#go(-1);
    this.#pause();
    this.#show();
  }

  #pause(): void {
    this.#setPlaying(false);
  }

  #play(): void {
    this.#setPlaying(true);
    if (this.isEnding || this.#playing) return;
    if (this.#step.ui) this.#continue();
    else if (this.#index > this.#newest) this.#run();
    else if (this.#isLast) this.#setPlaying(false);
    else this.#countdown.start(shortly / this.#speed, () => this.#next());
  }

  /** Goes on at once; a step that is being played comes to its end first. */
  async #continue(): Promise<void> {
    this.#setPlaying(true);
    if (this.#isExpanded) this.#expand(false);
    const index = this.#index;
    await this.#playing;
    if (index === this.#index) this.#next();
  }

  #changeSpeed(): void {
    const before = this.#speed;
    this.#speeds.push(this.#speeds.shift()!);
    this.#grix.presentation.run.setScreenplaySpeed(this.#speed);
    this.#countdown.scale(before / this.#speed);
    this.#update();
  }

  /** Whoever reads more has the time for it. */
  #expand(on: boolean): void {
    if (this.isEnding) return;
    this.#isExpanded = on;
    if (on && this.#plays) this.#pause();
    else if (!on && !this.#plays && !this.#step.ui) this.#play();
    this.#showCard();
  }

  /** Resolves when everything is as it was before. */
  end(): Promise<void> {
    this.#grix.session.presenting.tour = false;
    this.#ending ??= this.#end().finally(() => this.#finish());
    return this.#ending;
  }

  async #end(): Promise<void> {
    const { callouts, run } = this.#grix.presentation;
    const { state, bringPanelsBack, endNaming } = this.#begun;
    this.#forget();
    this.#countdown.cancel();
    this.#bar?.remove();
    run.isPaused = false;
    if (this.#playing) run.cancel();
    callouts.screenplayHideAllCallouts();
    // Nothing may be changed until all is as it was.
    this.#overlay.hidden = false;
    try {
      await this.#closeAll();
      await this.#takeBack();
      await restoreTourUiState(this.#grix, state);
    } finally {
      endNaming();
      this.#cover.remove();
      this.#overlay.remove();
      bringPanelsBack();
    }
  }

  /** Waits for what is still under way, and closes what it has opened. */
  async #closeAll(): Promise<void> {
    const { knowledge, notes, presentation, shell } = this.#grix;
    const { run, sidePanels } = presentation;
    await Promise.allSettled([this.#playing]);
    shell.covers.closeAbove(coverName);
    run.keepsPanelAside = false;
    run.startAfresh();
    sidePanels.restoreSideGallery();
    await notes.pane?.saveAll();
    do {
      await knowledge.steps.unfinished;
      await untilChangesAnswered();
    } while (knowledge.steps.unfinished);
    shell.galleries.closeAll();
    // The user may be asked something.
    this.#overlay.classList.add('tvl-assistant-asks');
  }

  async #takeBack(): Promise<void> {
    const { changes, state, tour } = this.#begun;
    try {
      if (tour.cleanup) await changes.takeBack();
      forgetTrace(state.databaseid);
    } catch (error) {
      // It is taken back when the knowledge base is opened again.
      if (!(error instanceof HostError)) throw error;
      tellUntold(error);
    } finally {
      this.#grix.session.releaseSteps();
    }
  }
}

import { tellReason, translate } from '../../core';
import type { Toolbar, ToolbarBtn } from '../../widgets';
import type { Workspace } from '../../workspace';

/** What the view does: a video is made of one turn. */
export type Rotation = 'still' | 'running' | 'recorded';

/** A view that can turn by itself. */
export interface Turning {
  /** Ids of its buttons. */
  ids: { rotate: string; record: string; recording: string; stop: string };
  start(): void;
  /** Lets it come to rest where it is. */
  finish(): void;
  /** Brings it to rest for a video; false when it does not get there. */
  hold(): Promise<boolean>;
  /** Asks for a video and records it; false when the user thought better of it. */
  record(onStart: () => void): Promise<boolean>;
  /** It turns on after a video. */
  goesOn: boolean;
}

export interface TextButton {
  id: string;
  text: string;
  tooltip: string;
  icon: number;
  /** Which outer corners are rounded: buttons between them belong together. */
  round: 'left' | 'right' | 'both' | 'none';
  onClick: () => void;
}

/** Starts the rotation of a view, stops it and makes videos of it. */
export class RotationButtons {
  readonly #grix: Workspace;
  readonly #bar: Toolbar;
  readonly #turning: Turning;
  #state: Rotation = 'still';
  #isOffered = false;
  #isRecording = false;
  readonly #rotate: ToolbarBtn;
  /** Another thing to do while the view stands still. */
  #beside: ToolbarBtn | undefined;

  constructor(grix: Workspace, bar: Toolbar, turning: Turning, add: (button: TextButton) => ToolbarBtn) {
    this.#grix = grix;
    this.#bar = bar;
    this.#turning = turning;
    const { ids } = turning;
    const startsGroup = ({ element }: ToolbarBtn) =>
      element.parentElement!.classList.add('tvl-quickaccess-group');
    this.#rotate = add({
      id: ids.rotate,
      text: translate('rotate'),
      tooltip: translate('tt_rotate'),
      icon: 318,
      round: 'both',
      onClick: () => this.start(),
    });
    const record = add({
      id: ids.record,
      text: translate('record'),
      tooltip: translate('tt_record'),
      icon: 474,
      round: 'left',
      onClick: () => void this.#record(),
    });
    const recording = add({
      id: ids.recording,
      text: translate('recording'),
      tooltip: translate('recording'),
      icon: 474,
      round: 'both',
      onClick: () => {},
    });
    recording.setenabled(false);
    add({
      id: ids.stop,
      text: translate('stop'),
      tooltip: translate('tt_stop'),
      icon: 476,
      round: 'right',
      onClick: () => this.stop(),
    });
    for (const button of [this.#rotate, record, recording]) startsGroup(button);
    this.offer(false);
  }

  /** Puts a button, the one before these, together with the one that starts the rotation. */
  join(button: ToolbarBtn): void {
    this.#beside = button;
    this.#rotate.element.classList.remove('tvl-toolbarbtn-round-left');
    this.#rotate.element.parentElement!.classList.remove('tvl-quickaccess-group');
    button.element.parentElement!.classList.add('tvl-quickaccess-group');
    this.#update();
  }

  /** Does what the first button does. */
  start(): void {
    if (this.#state === 'still') this.#start();
  }

  #start(): void {
    this.#turning.start();
    this.show('running');
  }

  /** Lets the view come to rest; false when it doesn't turn. */
  stop(): boolean {
    if (this.#state !== 'running') return false;
    this.#turning.finish();
    this.show('still');
    return true;
  }

  async #record(): Promise<void> {
    // The view comes to rest before the dialog opens: a second click may come earlier.
    if (this.#isRecording) return;
    this.#isRecording = true;
    const { hold, record, goesOn } = this.#turning;
    let isRecorded = false;
    try {
      if (!(await hold())) {
        this.show('still');
        return;
      }
      isRecorded = await record(() => this.show('recorded'));
    } catch (error) {
      console.warn(error);
      tellReason(error, translate('video_failed'));
    } finally {
      this.#isRecording = false;
    }
    if (this.#isOffered && (goesOn || !isRecorded)) this.#start();
    else this.show('still');
  }

  /** Another view has the screen, or one that stands still. */
  offer(isOffered: boolean): void {
    this.#isOffered = isOffered;
    if (!isOffered) this.#state = 'still';
    this.#update();
  }

  /** Offers what can be done about the rotation now. */
  show(state: Rotation): void {
    this.#state = state;
    this.#update();
    this.#grix.shell.fitQuickAccessToolbar();
  }

  #update(): void {
    const state = this.#state;
    const { rotate, record, recording, stop } = this.#turning.ids;
    const canStart = this.#isOffered && state === 'still';
    this.#bar.showbtn(rotate, canStart);
    this.#rotate.element.classList.toggle('tvl-turning', state !== 'still');
    if (this.#beside) this.#beside.element.style.display = canStart ? '' : 'none';
    this.#bar.showbtn(record, state === 'running');
    this.#bar.showbtn(stop, state === 'running');
    this.#bar.showbtn(recording, state === 'recorded');
  }
}

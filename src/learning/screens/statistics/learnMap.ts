import type { Grix } from '../../../component';
import { type Announcement, makeElement, type Rgb, toCssRgb, translate } from '../../../core';
import { greyTint } from '../../../diagram';
import type { LearnReply } from '../../items';
import { findDue } from '../../scheduling/learnedToday';
import { midnight } from '../../scheduling/localDays';
import { type LearnStatus, learnStatuses, rateItems } from '../../statistics/learnStatus';
import type { LearnProgress, ProgressStore } from '../../storage/progress';
import { findSwitchSet, isSwitchedOn, readCardSwitches } from '../cardSwitches';
import './learnMap.css';

/** The best first; what was never learned comes last. */
const legend = [
  { status: learnStatuses.solid, text: 'mi_map_green' },
  { status: learnStatuses.due, text: 'mi_map_yellow' },
  { status: learnStatuses.hard, text: 'mi_map_red' },
  { status: learnStatuses.none, text: 'mi_map_grey' },
];

const colors: Record<LearnStatus, Rgb> = {
  [learnStatuses.none]: greyTint,
  [learnStatuses.solid]: [46, 158, 91],
  [learnStatuses.due]: [232, 181, 0],
  [learnStatuses.hard]: [214, 69, 69],
};

/** Long enough for whatever was opened or closed to be on the screen. */
const calmDelay = 1500;
const minute = 60_000;

/** The diagram in the colours of what is known, with a legend; and how many cards are due, also while it is off. */
export class LearnMap {
  readonly #grix: Grix;
  readonly #store: ProgressStore;
  readonly #changed: Announcement;
  #isOn = false;
  #dueCount = 0;
  #progress: LearnProgress | undefined;
  /** What the statuses were computed for. */
  #reply: LearnReply | undefined;
  #statuses: ReadonlyMap<number, LearnStatus> = new Map();
  #bar: HTMLElement | undefined;
  #timer = 0;
  /** Only the newest request for the progress counts. */
  #request = 0;
  /** The load that switches it on. */
  #switching: Promise<boolean> | undefined;

  /** It announces when it was switched on or off, or another number of cards is due. */
  constructor(grix: Grix, store: ProgressStore, changed: Announcement) {
    this.#grix = grix;
    this.#store = store;
    this.#changed = changed;
    const { knowledgeBase, loaded } = grix.core.changes;
    knowledgeBase.listen(() => {
      this.#request++;
      this.#setProgress(undefined);
      this.#bar?.remove();
      this.scheduleRefresh(calmDelay);
    });
    loaded.listen(({ changed }) => {
      if (this.#isOn && this.#progress) this.#showBar();
      // Cards of deleted items are no longer due; those of restored ones are again.
      if (changed && this.#progress?.rows.size) this.scheduleRefresh(calmDelay);
    });
    // A new day brings cards back, also to a page that stays open. A timer for midnight would sleep with the machine.
    let today = midnight(Date.now());
    window.setInterval(() => {
      if (midnight(Date.now()) === today) return;
      today = midnight(Date.now());
      this.scheduleRefresh(0);
    }, minute);
    this.scheduleRefresh(calmDelay);
  }

  get isOn(): boolean {
    return this.#isOn;
  }
  get dueCount(): number {
    return this.#dueCount;
  }

  /** Stays off when the progress can't be loaded, which the user is told. */
  async toggle(on: boolean): Promise<void> {
    if (on) {
      try {
        this.#switching = this.#load();
        if (!(await this.#switching)) return;
      } catch (error) {
        this.#changed.announce();
        throw error;
      }
    } else this.#request++;
    this.#isOn = on;
    this.#tint();
    this.#changed.announce();
    await this.#show();
  }

  /** Only the last refresh that was asked for takes place. */
  scheduleRefresh(delay: number): void {
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => void this.#refresh(), delay);
  }

  async #refresh(): Promise<void> {
    // In between it would leave the map off that somebody switches on.
    await this.#switching?.catch(() => false);
    // What can't be loaded now stays as it was.
    const isNew = await this.#load().catch(() => false);
    if (isNew && this.#isOn) await this.#show();
  }

  /** False when something newer was asked for meanwhile. */
  async #load(): Promise<boolean> {
    const own = ++this.#request;
    const progress = await this.#store.load();
    if (own !== this.#request) return false;
    this.#setProgress(progress);
    return true;
  }

  #setProgress(progress: LearnProgress | undefined): void {
    this.#progress = progress;
    this.#reply = undefined;
    this.#tint();
    this.#dueCount = progress?.keepsRows && progress.rows.size ? this.#countDue(progress) : 0;
    this.#changed.announce();
  }

  /** As many as the dialog will offer. */
  #countDue({ rows }: LearnProgress): number {
    const { reply } = this.#grix.diagram.view;
    const families = readCardSwitches(reply ? findSwitchSet(reply, reply.p) : '');
    return findDue(rows.values(), Date.now(), (row) => isSwitchedOn(row, families)).size;
  }

  #tint(): void {
    const isShown = this.#isOn && this.#progress;
    const tintOf = (id: number) => colors[this.#statusByItem().get(id) ?? learnStatuses.none];
    this.#grix.diagram.view.tintOf = isShown ? tintOf : undefined;
  }

  /** How well the items on the screen are known. */
  #statusByItem(): ReadonlyMap<number, LearnStatus> {
    const { reply } = this.#grix.diagram.view;
    if (!this.#progress || !reply || reply === this.#reply) return this.#statuses;
    const { keepsRows } = this.#progress;
    const progress = keepsRows ? this.#progress : { ...this.#progress, rows: new Map() };
    if (!keepsRows) this.#store.adoptOldStates(reply, progress);
    this.#statuses = rateItems(progress.rows, reply.r, Date.now());
    this.#reply = reply;
    return this.#statuses;
  }

  async #show(): Promise<void> {
    if (this.#isOn) this.#showBar();
    else this.#bar?.remove();
    await this.#grix.diagram.refresh();
  }

  #showBar(): void {
    const { container, diagram, learning } = this.#grix;
    const { reply } = diagram.view;
    if (!reply) return;
    const statuses = this.#statusByItem();
    const counts = [0, 0, 0, 0];
    const weak: number[] = [];
    for (const { i: id } of reply.i) {
      const status = statuses.get(id) ?? learnStatuses.none;
      counts[status]!++;
      if (status >= learnStatuses.due) weak.push(id);
    }
    this.#bar ??= makeBar();
    const title = document.createElement('b');
    title.textContent = translate('mi_learn_map');
    const states = legend.map(({ status, text }) => {
      const state = document.createElement('span');
      state.className = 'tvl-learn-map-state';
      const swatch = document.createElement('span');
      swatch.className = 'tvl-learn-map-swatch';
      swatch.style.backgroundColor = toCssRgb(colors[status]);
      state.append(swatch, `${translate(text)} ${counts[status]}`);
      return state;
    });
    const parts: HTMLElement[] = [title, ...states];
    if (weak.length) {
      const text = translate(weak.length === 1 ? 'mi_map_learn_due_one' : 'mi_map_learn_due', {
        count: weak.length,
      });
      parts.push(makeButton('tvl-learn-map-due', text, () => learning.startLearning('s', true, weak)));
    }
    if (!this.#progress!.keepsRows) {
      const note = makeElement('tvl-learn-map-local', translate('mi_map_local'), 'span');
      parts.push(note);
    }
    const close = makeButton('tvl-learn-map-close', '✕', () => this.toggle(false));
    close.title = close.ariaLabel = translate('close');
    this.#bar.replaceChildren(...parts, close);
    if (!this.#bar.isConnected) container.append(this.#bar);
  }
}

function makeBar(): HTMLElement {
  const bar = document.createElement('div');
  bar.className = 'tvl-learn-map-bar tvl-foot-bar';
  bar.role = 'region';
  bar.ariaLabel = translate('mi_learn_map');
  // The diagram beneath does not notice what happens here.
  for (const type of ['mousedown', 'touchstart', 'pointerdown', 'dblclick']) {
    bar.addEventListener(type, (event) => event.stopPropagation());
  }
  return bar;
}

function makeButton(className: string, text: string, click: () => unknown): HTMLButtonElement {
  const button = makeElement(className, text, 'button');
  button.type = 'button';
  button.addEventListener('click', (event) => {
    event.stopPropagation();
    void click();
  });
  return button;
}

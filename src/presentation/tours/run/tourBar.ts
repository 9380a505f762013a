import { disableSelection, dropFocusIn, translate } from '../../../core';
import { Toolbar } from '../../../widgets';
import { findElement } from '../../selectors';
import { say } from '../samples/graphParts';
import './tour.css';

/** What can be done with a tour at any time. */
interface TourControls {
  back(): void;
  play(): void;
  pause(): void;
  next(): void;
  changeSpeed(): void;
  end(): void;
}

interface TourState {
  title: string;
  step: number;
  steps: number;
  speed: number;
  plays: boolean;
  /** A screenplay is under way. */
  isBusy: boolean;
}

const placing = 300;

/** The bar below a tour: where it is, and the way through it. */
export class TourBar {
  readonly #element = document.createElement('div');
  readonly #label = document.createElement('div');
  readonly #bar: Toolbar;
  readonly #placer: ReturnType<typeof setInterval>;

  constructor(controls: TourControls) {
    this.#element.className = 'tvl-ha-toolbar-wrap';
    const bar = document.createElement('div');
    bar.className = 'tvl-ha-toolbar tvl-modern-toolbar';
    this.#label.className = 'tvl-ha-toolbar-label';
    this.#element.append(bar);
    document.body.append(this.#element);
    this.#bar = new Toolbar(bar);
    bar.prepend(this.#label);
    const add = (id: string, text: string, icon: number, run: () => void, isLast = false) =>
      this.#bar.addtoolbarbutton(
        ...([id, '', translate(text), icon, icon, false, isLast, -1, false] as const),
        run,
      );
    add('id-ha-back', 'ha_tb_back', 4, controls.back);
    add('id-ha-play', 'ha_tb_play', 202, controls.play);
    add('id-ha-pause', 'ha_tb_pause', 360, controls.pause);
    add('id-ha-next', 'ha_tb_next', 6, controls.next);
    add('id-ha-speed', 'ha_tb_speed', 400, controls.changeSpeed);
    add('id-ha-end', 'ha_tb_end', 80, controls.end, true);
    this.#bar.setlast();
    disableSelection(bar);
    this.#placer = setInterval(() => placeTourToolbar(this.#element), placing);
    placeTourToolbar(this.#element);
  }

  show({ title, step, steps, speed, plays, isBusy }: TourState): void {
    const counter = say('ha_step_counter', { current: step, total: steps });
    const pace = speed === 1 ? '' : `${Math.round(speed * 100)} %`;
    // The card names the tour and the step, too: where there is little room they are left out.
    const spare = [title, ...(pace && [counter])].map((text) => {
      const part = document.createElement('span');
      part.textContent = `${text} · `;
      return part;
    });
    this.#label.replaceChildren(...spare, pace || counter);
    this.#bar.setbtnenabled('id-ha-back', !isBusy && step > 1);
    this.#bar.setbtnenabled('id-ha-next', !isBusy);
    this.#bar.showbtn('id-ha-play', !plays).showbtn('id-ha-pause', plays);
  }

  remove(): void {
    clearInterval(this.#placer);
    dropFocusIn(this.#element);
    this.#element.remove();
  }
}

const gap = 8;

/** Puts the bar on the head of an open timeline, or below it where there is no room. */
function placeTourToolbar(wrapper: HTMLElement): void {
  const place = { bottom: '', paddingRight: '', textAlign: '' };
  const header = findElement('.tvl-timeline-header:visible');
  wrapper.classList.toggle('tvl-ha-with-timeline', header !== undefined);
  const head = header?.getBoundingClientRect();
  const buttons = header && findElement('.tvl-timeline-grid', header)?.getBoundingClientRect();
  const close = header && findElement('.tvl-timeline-close', header)?.getBoundingClientRect();
  const { offsetWidth } = wrapper.firstElementChild as HTMLElement;
  const fits = head && buttons && close && close.left - buttons.right > offsetWidth + 2 * gap;
  wrapper.classList.toggle('tvl-ha-below-timeline', head !== undefined && !fits);
  if (fits) {
    place.bottom = `${Math.round(innerHeight - head.bottom)}px`;
    place.paddingRight = `${Math.round(innerWidth - close.left + gap)}px`;
    place.textAlign = 'right';
  }
  const { bottom, paddingRight } = wrapper.style;
  if (place.bottom !== bottom || place.paddingRight !== paddingRight) Object.assign(wrapper.style, place);
}

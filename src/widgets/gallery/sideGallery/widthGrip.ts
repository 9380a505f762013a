import {
  bindMouseOrTouchEvent,
  followDrag,
  getPageX,
  type InputEvent,
  listen,
  touchInputActive,
} from '../../../core';

const owner = 'tvlsidegalleryresize';
const NOTICE_INTERVAL = 100;

interface WidthGripOptions {
  tooltip: string;
  minimum: number;
  /** Shows a width in percent of the parent's width. */
  apply: (percent: number) => void;
  /** Tells others about the new width: now and then during a drag, and at its end. */
  notify: () => void;
  /** Keeps the width that the user chose. */
  store: (percent: number) => void;
}

/** The handle at the right edge of a side gallery that changes the gallery's width. */
export function addWidthGrip(panel: HTMLElement, options: WidthGripOptions): void {
  const grip = document.createElement('div');
  grip.className = 'tvl-sidegalleryresizer';
  grip.innerHTML = '<div class="tvl-sidegalleryresizergrip"></div>';
  grip.role = 'separator';
  grip.ariaOrientation = 'vertical';
  grip.tabIndex = 0;
  if (options.tooltip) grip.title = grip.ariaLabel = options.tooltip;
  panel.append(grip);

  /** The width in percent of the parent, with one decimal. */
  const fitWidth = (width: number): number => {
    const available = panel.parentElement?.offsetWidth || innerWidth;
    const minimum = Math.min(options.minimum, available);
    const fitted = Math.min(available, Math.max(minimum, width));
    return Math.round((fitted * 1000) / available) / 10;
  };

  listen(grip, 'keydown', (event) => {
    const step = { ArrowLeft: -20, ArrowRight: 20 }[event.key];
    if (!step) return;
    event.preventDefault();
    event.stopPropagation();
    const percent = fitWidth(panel.offsetWidth + step);
    options.apply(percent);
    options.store(percent);
    options.notify();
  });

  bindMouseOrTouchEvent(grip, `mousedown.${owner}`, (press) => {
    if ('button' in press && press.button > 0) return;
    press.preventDefault();
    const startX = getPageX(press);
    const startWidth = panel.offsetWidth;
    let percent = fitWidth(startWidth);
    let lastNotice = 0;
    const cover = document.createElement('div');
    cover.className = 'tvl-sidegalleryresizeoverlay';
    document.body.append(cover);
    panel.classList.add('tvl-resizehilight');

    const end = () => {
      unfollow();
      cover.remove();
      panel.classList.remove('tvl-resizehilight');
      if (touchInputActive) {
        // Some web views keep the pressed look of a touched element until it is drawn anew.
        grip.style.display = 'none';
        setTimeout(() => grip.style.removeProperty('display'), 50);
      }
      options.store(percent);
      options.notify();
    };
    const move = (event: InputEvent) => {
      event.preventDefault();
      percent = fitWidth(startWidth + getPageX(event) - startX);
      options.apply(percent);
      if (Date.now() <= lastNotice + NOTICE_INTERVAL) return;
      lastNotice = Date.now();
      options.notify();
    };
    const unfollow = followDrag(owner, { move, end, isMoving: () => false });
  });
}

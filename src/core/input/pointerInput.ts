import { nativeHost } from '../host/nativeHost';
import { eachTarget, listen, type Targets, unlisten } from './events';

/** What handlers bound with `bindMouseOrTouchEvent` receive. */
export type InputEvent = (MouseEvent | PointerEvent | TouchEvent) & { grix_istouchevent?: boolean };
type InputName = 'click' | 'mousedown' | 'mousemove' | 'mouseup' | 'mouseenter' | 'mouseleave';

/** The last input came from a finger or pen: decides among other things where dialogs open. */
export let touchInputActive = ['apple', 'android', 'store'].includes(nativeHost() ?? '');
/** A finger is what one mostly works with here: fields that get the focus bring up a keyboard. */
export const isForFingers = (): boolean => matchMedia('(pointer: coarse)').matches;
/** Time of the last touch or pen input. */
export let lastTouchTime = 0;

/** The fingers or pointers that are down, in order of arrival, with their latest page positions. */
export const activeTouches: { ids: number[]; [id: number]: { pageX: number; pageY: number } } = { ids: [] };

export function isTouchEvent(event: Event | null | undefined): boolean {
  if (!event) return false;
  const { grix_istouchevent: marker, pointerType } = event as InputEvent & { pointerType?: string };
  if (marker !== undefined) return marker;
  return pointerType ? pointerType === 'touch' || pointerType === 'pen' : event.type.startsWith('touch');
}

type Kind = 'mouse' | 'touch' | 'pointer';

/** What a finger does for each name: it enters and leaves when it lifts. */
const touchEvents: Record<InputName, string> = {
  click: 'touchend',
  mousedown: 'touchstart',
  mousemove: 'touchmove',
  mouseup: 'touchend',
  mouseenter: 'touchend',
  mouseleave: 'touchend',
};
const pointerEvents = { mousedown: 'pointerdown', mousemove: 'pointermove', mouseup: 'pointerup' };
const hoverEvents = { mouseenter: 'pointerover', mouseleave: 'pointerout' };

const isKeyOf = <T extends object>(name: PropertyKey, record: T): name is keyof T =>
  Object.hasOwn(record, name);

function nativeEvents(name: string): [string, Kind][] {
  if (nativeHost() === 'store') {
    if (isKeyOf(name, pointerEvents)) return [[pointerEvents[name], 'pointer']];
    if (isKeyOf(name, hoverEvents)) {
      return [
        [hoverEvents[name], 'mouse'],
        ['pointerup', 'touch'],
      ];
    }
  }
  if (!isKeyOf(name, touchEvents)) return [];
  return [
    [name, 'mouse'],
    [touchEvents[name], 'touch'],
  ];
}

const separate = (name: string): [string, string] => {
  const [type, owner] = name.split('.');
  return [type!, owner ? `.${owner}` : ''];
};

/** How far a finger may slip and still tap. */
const tapSlip = 15;
/** An emulated mouse event follows its touch within this time; later ones are real. */
const emulationTime = 1000;

/** The touches seen by the page itself, whoever handles them. */
const gesture = { startX: 0, startY: 0, moved: false, lastTime: 0, watched: false };

function watchTouches(): void {
  if (gesture.watched || typeof window === 'undefined') return;
  gesture.watched = true;
  const watch = (type: string, step: (event: TouchEvent) => void) =>
    window.addEventListener(
      type,
      (event) => {
        gesture.lastTime = Date.now();
        step(event as TouchEvent);
      },
      { capture: true, passive: true },
    );
  watch('touchstart', (event) => {
    gesture.moved = (event.touches?.length ?? 1) > 1;
    gesture.startX = getPageX(event);
    gesture.startY = getPageY(event);
  });
  watch('touchmove', (event) => {
    const slip = Math.hypot(getPageX(event) - gesture.startX, getPageY(event) - gesture.startY);
    if (slip > tapSlip) gesture.moved = true;
  });
  // A handler may keep the event from whoever else counts fingers.
  const lift = (event: TouchEvent) => {
    for (const touch of event.changedTouches ?? []) forget(touch.identifier);
  };
  watch('touchend', lift);
  watch('touchcancel', (event) => {
    gesture.moved = true;
    lift(event);
  });
}

function forget(id: number): void {
  activeTouches.ids = activeTouches.ids.filter((other) => other !== id);
  delete activeTouches[id];
}

function trackTouch(name: string, id: number, pageX: number, pageY: number, begins: boolean): void {
  if (name === 'mouseup') {
    forget(id);
  } else if (name === 'mousedown' || name === 'mousemove') {
    if (name === 'mousedown' && begins) for (const old of [...activeTouches.ids]) forget(old);
    if (!activeTouches.ids.includes(id)) activeTouches.ids.push(id);
    activeTouches[id] = { pageX, pageY };
  }
}

function updateTouchMode(event: InputEvent): void {
  if (isTouchEvent(event)) {
    touchInputActive = true;
    lastTouchTime = Date.now();
  } else if (Date.now() > lastTouchTime + 500) {
    touchInputActive = false;
  }
}

/**
 * Binds one handler for mouse, pen and finger: `bindMouseOrTouchEvent(button, 'click.toolbar', …)`. The mouse
 * event that browsers emulate after a touch does not reach it a second time.
 */
export function bindMouseOrTouchEvent(
  targets: Targets,
  name: InputName | `${InputName}.${string}`,
  handler: (event: InputEvent) => unknown,
): void {
  const [type, owner] = separate(name);
  watchTouches();
  for (const target of eachTarget(targets)) {
    let swallowNext = false;

    const onTouch = (event: InputEvent) => {
      const touches = 'changedTouches' in event ? event.changedTouches : undefined;
      for (const touch of touches ?? []) {
        // A further finger joins those that are down already.
        const begins = (event as TouchEvent).touches.length <= touches!.length;
        trackTouch(type, touch.identifier, touch.pageX, touch.pageY, begins);
      }
      if (type === 'click' && gesture.moved) return undefined;
      if ('pointerType' in event && !isTouchEvent(event)) return undefined;
      swallowNext = true;
      event.grix_istouchevent ??= true;
      updateTouchMode(event);
      return handler(event);
    };

    const onMouse = (event: InputEvent) => {
      const emulated = swallowNext && Date.now() < gesture.lastTime + emulationTime;
      swallowNext = false;
      if (emulated) return undefined;
      updateTouchMode(event);
      return handler(event);
    };

    const onPointer = (event: InputEvent) => {
      const pointer = event as PointerEvent;
      trackTouch(type, pointer.pointerId, pointer.pageX, pointer.pageY, pointer.isPrimary);
      updateTouchMode(event);
      return handler(event);
    };

    const wrappers = { mouse: onMouse, touch: onTouch, pointer: onPointer };
    for (const [native, kind] of nativeEvents(type)) {
      listen(target, native + owner, (event) => wrappers[kind](event as InputEvent));
    }
  }
}

/**
 * Releases what `bindMouseOrTouchEvent` bound for the name. It goes by native event and owner, so events that
 * several names share are released for all of them.
 */
export function unbindMouseOrTouchEvent(targets: Targets, name: InputName | `${InputName}.${string}`): void {
  const [type, owner] = separate(name);
  for (const [native] of nativeEvents(type)) unlisten(targets, native + owner);
}

function position(event: Event, axis: 'pageX' | 'pageY'): number {
  const { touches, changedTouches, [axis]: own } = event as TouchEvent & MouseEvent;
  return own ?? touches?.[0]?.[axis] ?? changedTouches?.[0]?.[axis] ?? 0;
}

export const getPageX = (event: Event): number => position(event, 'pageX');
export const getPageY = (event: Event): number => position(event, 'pageY');

const editable = 'input, textarea, button, [contenteditable="true"]';

/** Keeps texts of the interface from being selected; inputs stay selectable unless `alsoInputs` is set. */
export function disableSelection(targets: Targets, alsoInputs = false): void {
  for (const target of eachTarget(targets)) {
    const element = target as HTMLElement;
    const selectable = !alsoInputs && element.matches(editable);
    if (selectable) {
      if (element.hasAttribute('unselectable')) {
        element.removeAttribute('unselectable');
        element.style.setProperty('-webkit-user-select', 'text');
        element.style.setProperty('user-select', 'text');
      }
    } else if (!element.hasAttribute('unselectable')) {
      element.setAttribute('unselectable', 'on');
      for (const [name, value] of [
        ['-webkit-user-select', 'none'],
        ['user-select', 'none'],
        ['-webkit-tap-highlight-color', 'rgba(0,0,0,0)'],
        ['-webkit-touch-callout', 'none'],
      ] as const) {
        element.style.setProperty(name, value);
      }
    }
    unlisten(element, 'selectstart.disableSelection');
    listen(element, 'selectstart.disableSelection', (event) => {
      const start = event.target instanceof Text ? event.target.parentElement : event.target;
      if (start === element && !selectable) event.preventDefault();
    });
  }
}

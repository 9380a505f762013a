import type { Grix } from '../component';
import { defaultAnimationTime } from './constants';
import { translate } from './translate';
import { ajaxCallbackForApple, ajaxForApple } from './transports';
import { tvl_disableScreenAndWait, tvl_enableScreenAndStopWait } from './waitScreen';

/** Hosts hand over numbers as numbers or as decimal texts. */
type HostNumber = number | string | boolean;

const whole = (value: HostNumber | undefined, fallback: number): number => {
  const number = Math.trunc(Number(value));
  return Number.isFinite(number) ? number : fallback;
};
const real = (value: HostNumber | undefined, fallback: number): number => {
  const number = Number.parseFloat(String(value));
  return Number.isFinite(number) ? number : fallback;
};
const flag = (value: HostNumber | undefined): boolean => whole(value, 0) !== 0;

/** Runs a function where the Windows store lets markup in; everywhere else it just runs it. */
export function unsafeFunc<T>(run: () => T): T {
  const { MSApp } = globalThis as { MSApp?: { execUnsafeLocalFunction?(run: () => unknown): unknown } };
  return MSApp?.execUnsafeLocalFunction ? (MSApp.execUnsafeLocalFunction(run) as T) : run();
}

/** The eighteen arguments of `loadDiagram`, in their order. */
export type LoadDiagramArguments = [
  root: HostNumber,
  select: HostNumber,
  search: string,
  duration: HostNumber,
  scroll: HostNumber,
  unused: unknown,
  categories: HostNumber,
  noteTag: HostNumber,
  descriptionTag: HostNumber,
  moreRelationCount: HostNumber,
  hiddenRelationCount: HostNumber,
  itemShift: HostNumber,
  zoom: HostNumber,
  stretch: HostNumber,
  rotation: HostNumber,
  perspective: HostNumber,
  transparent: HostNumber,
  editMode: HostNumber,
];

/** The ways in for native hosts: functions on the window that they call with what they know. */
export class HostEntries {
  readonly #grix: Grix;
  /** Scale of the interface that the host reported. */
  interfaceScale = 1;
  /** The diagram is embedded: without galleries, toolbars and background. */
  transparent = false;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  publish(): void {
    Object.assign(window, {
      ajaxForApple,
      ajaxCallbackForApple,
      unsafeFunc,
      tvl_disableScreenAndWait,
      tvl_enableScreenAndStopWait,
      i18nt: translate,
      setDatabaseID: (id: unknown, force: HostNumber) => this.setDatabaseID(id, force),
      loadDiagram: (...parameters: LoadDiagramArguments) => this.loadDiagram(...parameters),
      updateItemsInCategoryGallery: () => this.#grix.shell.updateItemsInCategoryGallery?.(),
      setUserInterfaceScaleFact: (factor: HostNumber) => {
        this.interfaceScale = real(factor, 1);
      },
    });
  }

  /** Takes the id that `getdatabaseid` answered; gives the item to show first, or -1. */
  setDatabaseID(id: unknown, force: HostNumber = 0): number {
    return this.#grix.diagram.resetForDatabase?.(String(id ?? ''), flag(force)) ?? -1;
  }

  /** Sets up the view as the host wants it and loads. */
  loadDiagram(...parameters: LoadDiagramArguments): Promise<void> {
    const [root, select, search, duration, scroll, , ...rest] = parameters;
    const [categories, noteTag, descriptionTag, moreRelationCount, hiddenRelationCount, itemShift] = rest;
    const [zoom, stretch, rotation, perspective, transparent, editMode] = rest.slice(6) as HostNumber[];
    const { diagram, shell } = this.#grix;
    const { view } = diagram;
    diagram.stopAnimation?.();
    view.labels = {
      categories: flag(categories),
      noteTag: flag(noteTag),
      descriptionTag: flag(descriptionTag),
      moreRelationCount: flag(moreRelationCount),
      hiddenRelationCount: flag(hiddenRelationCount),
      itemShift: flag(itemShift),
    };
    view.zoom = real(zoom, 1);
    view.stretch = real(stretch, 1);
    view.rotation = whole(rotation, 0);
    view.perspective = whole(perspective, 0);
    diagram.setEditMode?.(flag(editMode));
    shell.updateViewSliders?.(view.zoom, view.stretch, view.rotation, view.perspective);
    this.#setTransparent(flag(transparent));

    const time = whole(duration, 0);
    const rootId = whole(root, 0);
    const target =
      rootId === 0
        ? { root: -1, select: -1, search: String(search ?? '') }
        : { root: rootId, select: whole(select, -1), search: '' };
    const load = { ...target, duration: time < 0 ? defaultAnimationTime : time, scroll: flag(scroll) };
    return diagram.load?.(load) ?? Promise.resolve();
  }

  #setTransparent(on: boolean): void {
    this.transparent = on;
    document.documentElement.classList.toggle('tvl-embedded', on);
    if (on) this.#grix.diagram.skipInitialView?.();
  }

  navigateTo(id: HostNumber, search = ''): Promise<void> {
    const load = { root: whole(id, -1), select: -1, search, duration: defaultAnimationTime, scroll: true };
    return this.#grix.diagram.load?.(load) ?? Promise.resolve();
  }
}

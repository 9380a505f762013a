import type { Grix } from './component';
import {
  ajaxCallbackForApple,
  ajaxForApple,
  defaultAnimationTime,
  requestAction,
  tvl_disableScreenAndWait,
  tvl_enableScreenAndStopWait,
  withWaitScreen,
} from './core';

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

declare global {
  interface Window {
    /** Native hosts call it after `savefile`; 0: the user did not save. */
    savefilecallback?: (result: number) => void;
  }
}

/** Runs a function where the Windows store lets markup in; everywhere else it just runs it. */
function unsafeFunc<T>(run: () => T): T {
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
      selectItem: (item: HostNumber, relation: HostNumber) => this.selectItem(item, relation),
      getItemIDFromPoint: (x: HostNumber, y: HostNumber) =>
        this.#grix.diagram.getItemIDFromPoint(whole(x, 0), whole(y, 0)),
      exportDiagramAsImage: (name: string) => this.exportDiagramAsImage(name),
      setDatabaseID: (id: unknown, force: HostNumber) => this.setDatabaseID(id, force),
      loadDiagram: (...parameters: LoadDiagramArguments) => this.loadDiagram(...parameters),
      updateItemsInCategoryGallery: () => this.#grix.core.changes.categories.announce('items'),
      setUserInterfaceScaleFact: (factor: HostNumber) => {
        this.#grix.core.interfaceScale = real(factor, 1);
      },
    });
  }

  /** Takes the id that `getdatabaseid` answered; gives the item to show first, or -1. */
  setDatabaseID(id: unknown, force: HostNumber = 0): number {
    return this.#grix.diagram.resetForDatabase(String(id ?? ''), flag(force));
  }

  /** Sets up the view as the host wants it and loads. */
  loadDiagram(...parameters: LoadDiagramArguments): Promise<void> {
    const [root, select, search, duration, scroll, , ...rest] = parameters;
    const [categories, noteTag, descriptionTag, moreRelationCount, hiddenRelationCount, itemShift] = rest;
    const [zoom, stretch, rotation, perspective, transparent, editMode] = rest.slice(6) as HostNumber[];
    const { diagram } = this.#grix;
    const { view } = diagram;
    diagram.stopAnimation();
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
    diagram.setEditMode(flag(editMode));
    this.#grix.core.changes.outlook.announce();
    this.#setTransparent(flag(transparent));

    const time = whole(duration, 0);
    const rootId = whole(root, 0);
    const target =
      rootId === 0
        ? { root: -1, select: -1, search: String(search ?? '') }
        : { root: rootId, select: whole(select, -1), search: '' };
    const load = { ...target, duration: time < 0 ? defaultAnimationTime : time, scroll: flag(scroll) };
    return diagram.load(load);
  }

  /** Embedded in a host's own page the diagram goes without galleries, toolbars and background. */
  #setTransparent(on: boolean): void {
    document.documentElement.classList.toggle('tvl-embedded', on);
    if (on) this.#grix.diagram.skipInitialView();
  }

  /** Selects what the host names in the drawn diagram; a relation only in edit mode. */
  selectItem(item: HostNumber, relation: HostNumber = -1): void {
    const { diagram } = this.#grix;
    if (diagram.view.drawn) diagram.selection.select(whole(item, -1), whole(relation, -1), { scroll: true });
  }

  /** Saves a picture of the diagram under a file name. */
  exportDiagramAsImage(fileName: string): Promise<void> {
    return withWaitScreen(async () => {
      const canvas = await this.#grix.views.shown.takePicture();
      const link = document.createElement('a');
      link.href = canvas.toDataURL('image/png');
      link.download = fileName;
      link.click();
    });
  }

  /** Hands a picture of the diagram to the host to keep. */
  saveScreenshot(): Promise<void> {
    return withWaitScreen(async () => {
      const canvas = await this.#grix.views.shown.takePicture();
      window.savefilecallback = () => {};
      const base64data = canvas.toDataURL('image/png').replace(/^[^,]*,/, '');
      await requestAction({ action: 'savefile', base64data, extension: 'png', mimetype: 'image/png' });
    });
  }

  navigateTo(id: HostNumber, search = ''): Promise<void> {
    const load = { root: whole(id, -1), select: -1, search, duration: defaultAnimationTime, scroll: true };
    return this.#grix.diagram.load(load);
  }
}

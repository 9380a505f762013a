import type { Grix } from '../../component';
import { getSetting, isSmallScreen } from '../../core';
import type { SelectedItem } from '../../diagram';

/** Below this the questions have no room beside the diagram. */
const leastWindow = 1100;

export const canStandBeside = (): boolean => innerWidth >= leastWindow && !isSmallScreen;

/** So many pixels of the window the diagram has beside the questions; 0 when they cover it. */
export const widthOfDiagram = (): number =>
  getSetting('memorizediagrambeside') && canStandBeside() ? Math.round(innerWidth / 2) : 0;

/** Puts items in the middle of what is seen, selected; tells how many of them are drawn. */
function showItems({ diagram, views }: Grix, ids: readonly number[]): number {
  const drawn = ids.filter((id) => diagram.view.drawn?.getItem(id));
  // The first one is the last selected: it has the middle.
  const places = [...drawn].reverse().map((item) => ({ item, relation: -1 }));
  diagram.selection.selectPlaces(places);
  if (drawn.length) void views.places.show({ item: drawn[0]! }, { middle: true });
  return drawn.length;
}

/**
 * The diagram while someone learns: nothing in it can be changed, and what was selected comes back in the end. Beside the
 * questions it hides its names until the answer is there.
 */
export class LearnedDiagram {
  readonly #grix: Grix;
  readonly #selected: readonly SelectedItem[];
  readonly #stay: number;
  readonly #edited: boolean;
  readonly #bringBack: (() => void)[];
  readonly #shield = document.createElement('div');

  constructor(grix: Grix, isBeside: boolean) {
    const { diagram, shell, views } = grix;
    this.#grix = grix;
    this.#stay = grix.session.stay;
    this.#selected = diagram.selection.places;
    this.#edited = diagram.view.editMode;
    if (this.#edited) diagram.setEditMode(false);
    // With panels beside it the diagram would reach under the questions, as the timeline does.
    this.#bringBack = isBeside ? [shell.galleries.putAway(), views.timeline.putAway()] : [];
    this.#shield.className = 'tvl-learn-diagram-shield';
  }

  /** Hides what could tell the answer. `width` is 0 when the questions cover the diagram. */
  cover(width: number): void {
    this.#shield.classList.remove('tvl-learn-clear');
    this.#shield.style.width = `${width}px`;
    if (!width) this.#shield.remove();
    else if (!this.#shield.isConnected) document.body.append(this.#shield);
    if (width) this.#grix.diagram.selection.selectPlaces([]);
  }

  /** Shows items instead of the questions. On a phone an open panel, such as the notes, would hide them. */
  show(ids: readonly number[]): number {
    if (isSmallScreen) this.#bringBack.push(this.#grix.shell.galleries.putAway());
    return showItems(this.#grix, ids);
  }

  reveal(ids: readonly number[]): void {
    if (!this.#shield.isConnected) return;
    this.#shield.classList.add('tvl-learn-clear');
    showItems(this.#grix, ids);
  }

  end(): void {
    const { diagram, session } = this.#grix;
    this.#shield.remove();
    for (const bringBack of this.#bringBack) bringBack();
    if (this.#edited) diagram.setEditMode(true);
    // Another knowledge base has other items.
    if (this.#stay === session.stay) diagram.selection.selectPlaces(this.#selected);
  }
}

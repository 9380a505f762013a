import type { Grix } from '../../component';
import { translate } from '../../core';
import './sceneMarks.css';

/** Somebody who is at an item. */
export interface ParticipantMarker {
  itemID: number;
  /** As style sheets write it. */
  color: string;
  name: string;
  /** How many tags stand below this one. */
  offset?: number;
}

/** Comments on an item, or on a relation: `rel` is below 0 for none. */
export interface CommentBadge {
  item: number;
  rel: number;
  /** Those that nobody has settled. */
  open: number;
}

type Scene = NonNullable<NonNullable<Grix['views']['scene']>['scene']>;
type Place = { left: number; top: number; width: number; height: number };
/** A mark, and where it stands in the scene as it is seen now; undefined out of sight. */
type Mark = { element: HTMLElement; find: (scene: Scene) => Place | undefined };

/** What others do, and what they have said, over the scene. It stays with its items as the viewer moves. */
export class SceneMarks {
  readonly #grix: Grix;
  readonly #layer = document.createElement('div');
  readonly #participants = new MarkList();
  readonly #comments = new MarkList();
  #scene: Scene | undefined;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.#layer.className = 'tvl-scene-marks';
    grix.core.changes.view.listen(() => {
      if (grix.views.scene?.scene !== this.#scene) this.#leave();
    });
  }

  /** False where there is no scene. */
  showParticipants(list: readonly ParticipantMarker[]): boolean {
    if (!this.#enter()) return false;
    const isNew = this.#participants.set(list, () => {
      const items = new Set(list.map(({ itemID }) => itemID));
      const rings = [...items].map((item) => makeRing(list.find(({ itemID }) => itemID === item)!));
      return [...rings, ...list.map(makeTag)];
    });
    if (isNew) this.#draw();
    return true;
  }

  /** Whoever clicks on a badge is led to its item and relation. False where there is no scene. */
  showComments(
    list: readonly CommentBadge[],
    onClick: (item: number, relation: number) => void = () => {},
  ): boolean {
    if (!this.#enter()) return false;
    this.#comments.onClick = onClick;
    const last = new Map(list.map((badge) => [badge.rel >= 0 ? `r${badge.rel}` : `i${badge.item}`, badge]));
    const isNew = this.#comments.set([...last.values()], () =>
      [...last.values()].map((badge) => makeBadge(badge, (...place) => this.#comments.onClick(...place))),
    );
    if (isNew) this.#draw();
    return true;
  }

  #enter(): boolean {
    const { views, diagram } = this.#grix;
    const scene = views.scene?.scene;
    if (!scene?.group) return false;
    if (scene === this.#scene) return true;
    this.#leave();
    this.#scene = scene;
    scene.followers.add(this.#follow);
    diagram.page.after(this.#layer);
    return true;
  }

  #leave(): void {
    this.#scene?.followers.delete(this.#follow);
    this.#scene = undefined;
    this.#participants.clear();
    this.#comments.clear();
    this.#layer.remove();
  }

  #draw(): void {
    this.#layer.replaceChildren(
      ...[...this.#participants.marks, ...this.#comments.marks].map(({ element }) => element),
    );
    this.#follow();
  }

  readonly #follow = () => {
    const scene = this.#scene;
    if (!scene) return;
    const { left, top } = this.#layer.getBoundingClientRect();
    const corner = { left: left + scrollX, top: top + scrollY };
    for (const { element, find } of [...this.#participants.marks, ...this.#comments.marks]) {
      const place = find(scene);
      element.hidden = !place;
      if (!place) continue;
      const { style } = element;
      style.left = `${place.left - corner.left}px`;
      style.top = `${place.top - corner.top}px`;
      style.setProperty('--width', `${place.width}px`);
    }
  };
}

/** Marks of one kind: made anew only for another list. */
class MarkList {
  marks: readonly Mark[] = [];
  onClick: (item: number, relation: number) => void = () => {};
  #text = '';

  set(list: readonly unknown[], make: () => Mark[]): boolean {
    const text = JSON.stringify(list);
    if (text === this.#text) return false;
    this.#text = text;
    this.marks = make();
    return true;
  }

  clear(): void {
    this.marks = [];
    this.#text = '';
  }
}

const speechBubble =
  '<svg viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="2.4" stroke-linejoin="round" focusable="false"><path d="M5 4h14a2 2 0 0 1 2 2v9a2 2 0 0 1-2 2h-8l-5 4v-4H5a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2z"/></svg>';

function makeColored(tag: string, className: string, color = ''): HTMLElement {
  const element = document.createElement(tag);
  element.className = className;
  // Whatever it is, it becomes no other style.
  if (color) element.style.setProperty('--color', CSS.supports('color', color) ? color : 'gray');
  return element;
}

const makeRing = ({ itemID, color }: ParticipantMarker): Mark => ({
  element: makeColored('div', 'tvl-participant-ring', color),
  find: ({ input }) => input.places.getItemAnchorRect3D(itemID),
});

function makeTag({ itemID, color, name, offset = 0 }: ParticipantMarker): Mark {
  const element = makeColored('div', 'tvl-participant-tag', color);
  element.textContent = name;
  element.style.setProperty('--offset', String(offset));
  return { element, find: ({ input }) => input.places.getItemBox3D(itemID) };
}

function makeBadge({ item, rel, open }: CommentBadge, click: (item: number, relation: number) => void): Mark {
  const element = makeColored('button', `tvl-comment-badge ${open > 0 ? 'tvl-open' : ''}`);
  element.innerHTML = speechBubble;
  if (open > 0) element.append(String(open));
  const text = open > 0 ? 'collab_comment_badge' : 'collab_comment_badge_done';
  element.ariaLabel = element.title = translate(text, { count: open });
  element.addEventListener('click', () => click(item, rel >= 0 ? rel : -1));
  return {
    element,
    find: ({ input: { places } }) => {
      if (rel < 0) return places.getItemBox3D(item);
      const middle = places.getRelationCenter3D(rel);
      return middle && { left: middle.x, top: middle.y, width: 0, height: 0 };
    },
  };
}

import { type Area, isSameArea, isWithin } from '../frame';
import { whenIdle } from '../whenIdle';

/**
 * Edge of a tile in pixels. For pictures of a megabyte and more browsers ask the system for fresh memory each time,
 * which takes longer than to draw them.
 */
export const edge = 480;
/** So far around the window tiles are drawn ahead, when there is nothing else to do. */
const margin = 256;

/** Milliseconds at a time in which that happens. */
const slice = 8;

interface Tile extends Area {
  canvas: HTMLCanvasElement;
  /** The drawing that it shows. */
  version: number;
  /** Tells that something has changed beneath which it lies. */
  isOutdated?: IsOutdated;
}

type Corner = Pick<Area, 'left' | 'top'>;
type IsOutdated = () => boolean;
/** `ratio`: pixels of the tile per page pixel. */
export type PaintTile = (context: CanvasRenderingContext2D, area: Area, ratio: number) => IsOutdated;

/**
 * Shows a diagram that rests as pictures side by side, so that a page that scrolls needs a new strip at a time and
 * never all of it. Pictures, for without a graphics card browsers copy every visible canvas whenever anything on the
 * page changes, be it a caret that blinks.
 */
export class DiagramTiles {
  readonly #layer: HTMLElement;
  readonly #tiles = new Map<string, Tile>();
  /** All tiles are painted here one after the other: fresh memory costs many times as much as what is drawn. */
  readonly #painted = new OffscreenCanvas(edge, edge);
  #paint: PaintTile | undefined;
  #version = 0;
  #ratio = 1;
  #waiting: Tile[] = [];
  #isWaiting = false;
  /** What is being drawn step by step. */
  #drawing: Area | undefined;

  constructor(layer: HTMLElement) {
    this.#layer = layer;
  }

  get isEmpty(): boolean {
    return !this.#tiles.size;
  }

  /** Draws everything anew: what is seen tile by tile, what lies around it when there is time. */
  *draw(seen: Area, ratio: number, paint: PaintTile): Generator<void> {
    this.begin(ratio, paint);
    this.#drawing = seen;
    yield* this.#fillSeen(seen);
    this.#drawing = undefined;
  }

  /** Something else is to be seen from now on. */
  begin(ratio: number, paint: PaintTile): void {
    if (ratio !== this.#ratio) this.#keepOnly([]);
    this.#ratio = ratio;
    this.#paint = paint;
    this.#version++;
  }

  /** The diagram begins to move: nothing more is drawn here until it rests. */
  stop(): void {
    this.#paint = undefined;
    this.#drawing = undefined;
    this.#waiting = [];
  }

  /** Nothing of it is seen any more. */
  clear(): void {
    this.stop();
    this.#keepOnly([]);
  }

  /** The part of the surface on which its tiles lie. */
  get covered(): Area {
    const tiles = [...this.#tiles.values()];
    return {
      left: Math.min(...tiles.map(({ left }) => left)),
      top: Math.min(...tiles.map(({ top }) => top)),
      right: Math.max(...tiles.map(({ right }) => right)),
      bottom: Math.max(...tiles.map(({ bottom }) => bottom)),
    };
  }

  /** Draws what has come into sight. */
  follow(seen: Area): void {
    // A page tells late that it has scrolled to where it is.
    if (this.#drawing && isSameArea(this.#drawing, seen)) return;
    const steps = this.#fillSeen(seen);
    while (!steps.next().done);
  }

  /** Draws again, when there is time, what is no longer as it should be. */
  renew(): void {
    for (const tile of this.#tiles.values()) {
      if (tile.version !== this.#version || !tile.isOutdated?.()) continue;
      tile.version = 0;
      this.#waiting.push(tile);
    }
    this.#goOnLater();
  }

  /**
   * Draws more than the window would show: a picture that is made smaller leaves room around it. Something else shows
   * what is in the hole.
   */
  widen(seen: Area, hole?: Area): void {
    if (!this.#paint) return;
    const { left, top, right, bottom } = this.isEmpty ? seen : this.covered;
    const all = this.#tilesOver({
      left: Math.min(left, seen.left),
      top: Math.min(top, seen.top),
      right: Math.max(right, seen.right),
      bottom: Math.max(bottom, seen.bottom),
    });
    this.#waiting = all.filter((tile) => tile.version !== this.#version && !(hole && isWithin(tile, hole)));
    // An older picture was out of sight until now.
    for (const { canvas, version } of this.#waiting) if (version) canvas.style.visibility = 'hidden';
    const distance = ({ left, top }: Corner) =>
      Math.hypot(left - (seen.left + seen.right) / 2, top - (seen.top + seen.bottom) / 2);
    this.#waiting.sort((one, other) => distance(other) - distance(one));
    this.#goOnLater();
  }

  *#fillSeen(seen: Area): Generator<void> {
    if (!this.#paint) return;
    const all = this.#tilesNear(seen);
    this.#keepOnly(all);
    const near = all.filter(({ version }) => version !== this.#version);
    this.#waiting = near.filter((tile) => !overlaps(tile, seen));
    for (const tile of near) {
      // The page may have scrolled meanwhile: some are drawn already, others were left.
      const isLeft = this.#tiles.get(keyOf(tile)) !== tile;
      if (isLeft || tile.version === this.#version || !overlaps(tile, seen)) continue;
      this.#fill(tile);
      yield;
    }
    this.#goOnLater();
  }

  /** Always as many, so that their memory goes from those that were left to the next. */
  #tilesNear(seen: Area): Tile[] {
    const size = edge / this.#ratio;
    const first = (start: number) => Math.max(0, Math.floor((start - margin) / size));
    const count = (length: number) => Math.ceil((length + 2 * margin) / size) + 1;
    const [columns, rows] = [count(seen.right - seen.left), count(seen.bottom - seen.top)];
    return this.#tilesAt(first(seen.left), first(seen.top), columns, rows);
  }

  /** As many as it takes. Corners of other tiles are as good as exact. */
  #tilesOver({ left, top, right, bottom }: Area): Tile[] {
    const size = edge / this.#ratio;
    const [column, row] = [left, top].map((start) => Math.floor(start / size + 0.001));
    const [columns, rows] = [right / size - column, bottom / size - row];
    return this.#tilesAt(column, row, Math.ceil(columns - 0.001), Math.ceil(rows - 0.001));
  }

  #tilesAt(column: number, row: number, columns: number, rows: number): Tile[] {
    const size = edge / this.#ratio;
    const places = Array.from({ length: columns * rows }, (_, index) => ({
      left: (column + (index % columns)) * size,
      top: (row + Math.floor(index / columns)) * size,
    }));
    const left = new Map(this.#tiles);
    for (const place of places) left.delete(keyOf(place));
    const spare = [...left.values()];
    return places.map((place) => this.#tiles.get(keyOf(place)) ?? this.#addTile(place, size, spare.pop()));
  }

  #goOnLater(): void {
    if (this.#isWaiting || !this.#waiting.length) return;
    this.#isWaiting = true;
    whenIdle((timeLeft) => this.#goOn(timeLeft));
  }

  #goOn(timeLeft: () => number): void {
    this.#isWaiting = false;
    const end = performance.now() + slice;
    do {
      const tile = this.#waiting.pop();
      if (tile && tile.version !== this.#version) this.#fill(tile);
    } while (this.#waiting.length && timeLeft() > 0 && performance.now() < end);
    this.#goOnLater();
  }

  #addTile({ left, top }: Corner, size: number, spare: Tile | undefined): Tile {
    if (spare) this.#tiles.delete(keyOf(spare));
    const canvas = spare?.canvas ?? document.createElement('canvas');
    if (!spare) {
      Object.assign(canvas, { width: edge, height: edge });
      // A box whose size is no whole number may be rounded, which leaves gaps.
      if (size !== edge) canvas.style.scale = `${size / edge}`;
      this.#layer.append(canvas);
    }
    canvas.style.translate = `${left}px ${top}px`;
    canvas.style.visibility = 'hidden';
    const tile = { canvas, left, top, right: left + size, bottom: top + size, version: 0 };
    this.#tiles.set(keyOf(tile), tile);
    return tile;
  }

  #fill(tile: Tile): void {
    const { canvas, left, top } = tile;
    const context = this.#painted.getContext('2d') as unknown as CanvasRenderingContext2D;
    const ratio = this.#ratio;
    context.setTransform(ratio, 0, 0, ratio, -left * ratio, -top * ratio);
    tile.isOutdated = this.#paint?.(context, tile, ratio);
    canvas.getContext('bitmaprenderer')?.transferFromImageBitmap(this.#painted.transferToImageBitmap());
    canvas.style.visibility = '';
    tile.version = this.#version;
  }

  #keepOnly(kept: Tile[]): void {
    if (kept.length === this.#tiles.size) return;
    const keys = new Set(kept.map(keyOf));
    for (const [key, { canvas }] of this.#tiles) {
      if (keys.has(key)) continue;
      canvas.remove();
      this.#tiles.delete(key);
    }
  }
}

const keyOf = ({ left, top }: Corner): string => `${left} ${top}`;

const overlaps = (one: Area, other: Area): boolean =>
  one.left < other.right && one.right > other.left && one.top < other.bottom && one.bottom > other.top;

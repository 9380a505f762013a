import { colorSchemes, hexToRgb, type Rgb } from '../../core';
import type { Diagram } from './diagram';
import type { DiagramItem } from './diagramItem';

/** What decides the colour of an item that has none: the values of the setting "col". */
const colorBy = { item: 0, level: 1, parent: 2, category: 3, branch: 4 } as const;

/** Gives items without a colour of their own one from the diagram's colour scheme. */
export class AutomaticColors {
  readonly #diagram: Diagram;
  #palette: Rgb[] = [];
  #paletteKey = '';
  /** The root's children, the oldest first: a new one changes no colour of the others. */
  #branches: number[] = [];
  #branchesKey = '';

  constructor(diagram: Diagram) {
    this.#diagram = diagram;
  }

  colorOf(item: DiagramItem): Rgb {
    const diagram = this.#diagram;
    const by = diagram.setting('col', colorBy.parent);
    const offset = diagram.setting('ico', 0);
    const palette = this.#readPalette(by === colorBy.level);
    const count = palette.length;
    const at = (index: number) => palette[(((index + offset) % count) + count) % count];
    if (by === colorBy.item) return at(item.id);
    // What leaves the diagram keeps the colour of the level that it had.
    if (by === colorBy.level) return at(Math.max(0, item.record.l));
    if (by === colorBy.category) return at(item.category + 1);
    if (by === colorBy.branch) return at(this.#branchOf(item));
    if (item.parentId < 0) return at(item.id + Math.floor(0.75 * count));
    // Children would be hard to tell from a parent that has the same colour.
    const parent = diagram.getItem(item.parentId);
    const clash = !!parent && (item.parentId - parent.parentId) % count === 0;
    return at(item.parentId + (clash ? 1 : 0));
  }

  /** Place of the branch that an item belongs to; the root comes before all. */
  #branchOf(item: DiagramItem): number {
    const { items, rootId, revision } = this.#diagram;
    const key = `${rootId} ${revision}`;
    if (key !== this.#branchesKey) {
      this.#branches = items
        .flatMap(({ id, parentId, disappearing }) => (parentId === rootId && !disappearing ? [id] : []))
        .sort((a, b) => a - b);
      this.#branchesKey = key;
    }
    let top = item;
    const passed = new Set<DiagramItem>();
    while (top.parentId !== rootId && !passed.has(top)) {
      passed.add(top);
      top = this.#diagram.getItem(top.parentId) ?? top;
    }
    if (top.parentId !== rootId) return -1;
    // A branch that leaves the diagram keeps the place that it had.
    const place = this.#branches.findIndex((id) => id >= top.id);
    return place < 0 ? this.#branches.length : place;
  }

  #readPalette(byLevel: boolean): Rgb[] {
    const name = this.#diagram.setting('ics', 'RdYlBu');
    const levels = byLevel ? this.#diagram.view.maxLevels : -1;
    const key = `${name} ${levels}`;
    if (key !== this.#paletteKey) {
      const scheme = colorSchemes.get(name) ?? colorSchemes.get('RdYlBu')!;
      const largest = Math.max(...Object.keys(scheme).map(Number));
      const classes = byLevel ? Math.max(3, Math.min(levels + 1, largest)) : largest;
      this.#palette = scheme[classes].map((color) => hexToRgb(color) ?? [255, 255, 255]);
      this.#paletteKey = key;
    }
    return this.#palette;
  }
}

import type { CategoryProperties } from '../../../protocol';
import { parseProperties, toCssRgb } from '../../core';
import type { Workspace } from '../../workspace';

/** The colours of item categories, also of those that the diagram does not show. */
export class CategoryColors {
  readonly #grix: Workspace;
  readonly #known = new Map<number, string | undefined>();

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  get(category: number): string | undefined {
    return this.#known.get(category);
  }
  forget(): void {
    this.#known.clear();
  }

  #set(category: number, properties: CategoryProperties | null | undefined): void {
    this.#known.set(category, properties?.ic ? toCssRgb(properties.ic) : undefined);
  }

  /** What the diagram has loaded is the newest. */
  readDrawn(): void {
    for (const [id, { properties }] of this.#grix.diagram.view.drawn?.itemCategories ?? [])
      this.#set(id, properties);
  }

  /** Asks for those that nobody has seen yet. */
  async readOthers(categories: Iterable<number>): Promise<void> {
    const { categories: stored } = this.#grix.knowledge;
    const unseen = [...new Set(categories)].filter((id) => id >= 0 && !this.#known.has(id));
    const read = async (id: number) => this.#set(id, parseProperties((await stored.get('items', id)).o));
    await Promise.all(unseen.map(read));
  }
}

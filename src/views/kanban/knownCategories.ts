import type { CategoryProperties } from '../../../protocol';
import { type Rgb, readColor, readFormats, tellUntold } from '../../core';
import type { LaidOutReply } from '../../diagram';
import type { Workspace } from '../../workspace';
import { type CategoryNames, normalizeName } from './axes/axisValues';

const ownColor = ({ o }: { o: string }) => readColor(readFormats<CategoryProperties>(o)?.ic);

/** What columns and lanes take from their categories, also where no card has these: names and colours. */
export class KnownCategories {
  readonly #grix: Workspace;
  #names: Map<number, string> | undefined;
  #loading: Promise<void> | undefined;
  #changes = 0;
  /** Own colours of categories that no loaded item has. */
  readonly #colors = new Map<number, Rgb | undefined>();

  constructor(grix: Workspace) {
    this.#grix = grix;
    const { categories, knowledgeBase } = grix.core.changes;
    categories.listen((kind) => {
      if (kind !== 'items') return;
      this.forget();
      // The board that is loaded next needs them.
      if (grix.views.kanban?.grid) void this.load();
    });
    knowledgeBase.listen(() => this.forget());
  }

  /** The next time they are asked for again. */
  forget(): void {
    this.#changes++;
    this.#names = undefined;
    this.#loading = undefined;
    this.#colors.clear();
  }

  /** Where they can't be had, those that came with the diagram must do. */
  load(): Promise<void> {
    if (this.#names) return Promise.resolve();
    this.#loading ??= this.#ask();
    return this.#loading;
  }

  async #ask(): Promise<void> {
    const asked = this.#changes;
    try {
      const found = await this.#grix.knowledge.categories.find('items');
      // They have changed since: whoever waits needs the new ones.
      if (asked !== this.#changes) return await this.load();
      this.#names = new Map(found.map(({ id, name }) => [id, name]));
    } catch (error) {
      tellUntold(error);
      if (asked === this.#changes) this.#loading = undefined;
    }
  }

  /** Asks for the colours of those categories that a reply doesn't bring. */
  async loadColors(ids: readonly number[], { it }: Pick<LaidOutReply, 'it'>): Promise<void> {
    const read = async (id: number) =>
      this.#colors.set(id, ownColor(await this.#grix.knowledge.categories.get('items', id)));
    const isKnown = (id: number) => this.#colors.has(id) || it?.some(({ ti }) => ti === id);
    await Promise.all(ids.filter((id) => id >= 0 && !isKnown(id)).map(read)).catch(tellUntold);
  }
  /** A category's own colour, if it has one. */
  colorOf(id: number, { it }: Pick<LaidOutReply, 'it'>): Rgb | undefined {
    const loaded = it?.find(({ ti }) => ti === id);
    return loaded ? ownColor(loaded) : this.#colors.get(id);
  }

  /** Those of a reply come first: they are the newest. */
  getCategoryNameMaps(reply: Pick<LaidOutReply, 'it'>): CategoryNames {
    const maps: CategoryNames = { byId: new Map(), byName: new Map() };
    const add = (id: number, name: string) => {
      if (!maps.byId.has(id)) maps.byId.set(id, name);
      const key = normalizeName(name);
      if (!maps.byName.has(key)) maps.byName.set(key, id);
    };
    for (const { ti, tn } of reply.it ?? []) add(ti, tn);
    for (const [id, name] of this.#names ?? []) add(id, name);
    return maps;
  }
}

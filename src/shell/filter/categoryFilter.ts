import { escapeHtml, inPieces, shortAnimationTime, tellUntold, translate } from '../../core';
import type { GalleryItem, GallerySection, SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import './categoryFilter.css';

type Kind = 'items' | 'relations';

const kinds = {
  items: {
    section: 'id-viewmode-itemcategoryfilter',
    title: 'item_category_filter',
    mode: 'id-item-filter-mode',
    all: 'id-show-all-items',
    allText: 'show_all_items',
    entry: 'id-item-category-',
  },
  relations: {
    section: 'id-viewmode-relationcategoryfilter',
    title: 'relation_category_filter',
    mode: 'id-relation-filter-mode',
    all: 'id-show-all-relations',
    allText: 'show_all_relations',
    entry: 'id-relation-category-',
  },
} as const;

/** The section that shows and hides everything of a category. It is filled whenever it opens. */
export class CategoryFilter {
  readonly #grix: Workspace;
  readonly #kind: Kind;
  readonly #section: GallerySection;
  /** The switches of the categories, by category id. */
  #entries = new Map<number, GalleryItem>();
  #hiding: GalleryItem | undefined;
  #newest = 0;
  /** The categories that are in the section, once all of them are there. */
  #listed = '';

  constructor(grix: Workspace, panel: SideGallery, kind: Kind) {
    this.#grix = grix;
    this.#kind = kind;
    const { section, title } = kinds[kind];
    this.#section = panel.addgallerysection(section, translate(title), false, (_, expand) => {
      void this.#fillAnew().finally(expand);
    });
    const { categories, editMode, hiding, knowledgeBase, loaded } = grix.core.changes;
    categories.listen((changed) => {
      if (changed === kind && this.#section.isexpanded()) void this.#fillAnew();
    });
    // Whatever was stored, here or in another tab, may have brought some.
    loaded.listen(({ changed }) => {
      if (changed && this.#section.isexpanded()) void this.#fill();
    });
    hiding.listen((on) => this.#hiding?.setselected(on));
    editMode.listen((on) => this.#showHiding(on));
    knowledgeBase.listen(() => this.#section.setexpanded(false, 0));
  }

  /** What is shown may be others than before, too. */
  #fillAnew(): Promise<void> {
    this.#listed = '';
    return this.#fill();
  }

  /** Nothing is done while there are the same. */
  async #fill(): Promise<void> {
    const own = ++this.#newest;
    const { core, knowledge, options } = this.#grix;
    const { mode, all, allText, entry } = kinds[this.#kind];
    const found = await knowledge.categories.find(this.#kind).catch(tellUntold);
    const listed = JSON.stringify(found);
    if (!found || own !== this.#newest || listed === this.#listed) return;
    this.#listed = '';
    const { filter } = core;
    this.#section.clear();
    this.#entries = new Map();
    this.#hiding = undefined;
    if (this.#kind === 'items' && options.editmode) {
      const { hiding } = this.#grix.views;
      const change = (on: boolean) => (on ? hiding.start() : hiding.end());
      const text = translate('hide_items_on_click');
      this.#hiding = this.#addSwitch('id-hide-items-on-click-item', text, 156, hiding.active, change);
      this.#showHiding(this.#grix.diagram.view.editMode);
    }
    this.#addSwitch(mode, translate('filter_mode_isolate'), 424, filter.filtermode === 1, (on) => {
      filter.isolate(on);
      this.#reload();
    });
    const showAll = () => {
      const shown = filter.toggleAll(this.#kind, this.#entries.keys());
      for (const category of this.#entries.values()) category.setselected(shown);
      this.#reload();
    };
    const look = { id: all, text: translate(allText), iconindex: 450 };
    this.#section.addEntry({ ...look, synchron: false, onClick: showAll });
    const { compare } = new Intl.Collator(undefined, { numeric: true });
    found.sort((one, two) => compare(one.name, two.name));
    await inPieces(found.entries(), ([index, { id, name }]) => {
      if (own !== this.#newest) return;
      const text = escapeHtml(name.trim()) || '&nbsp;';
      const isShown = filter.isCategoryShown(this.#kind, id);
      const change = (on: boolean) => this.#show(id, on);
      this.#entries.set(id, this.#addSwitch(`${entry}${index}`, text, -1, isShown, change));
    });
    if (own === this.#newest) this.#listed = listed;
  }

  #addSwitch(
    id: string,
    text: string,
    icon: number,
    on: boolean,
    change: (on: boolean) => void,
  ): GalleryItem {
    const onClick = (_: HTMLElement, now: boolean) => change(now);
    return this.#section.addEntry({
      id,
      text,
      iconindex: icon,
      selected: Number(on),
      synchron: false,
      onClick,
    });
  }

  #showHiding(on: boolean): void {
    if (this.#hiding) this.#hiding.element.style.display = on ? '' : 'none';
  }

  /** What is hidden is no longer selected. */
  #show(id: number, shown: boolean): void {
    const { core, diagram } = this.#grix;
    const { selection, view } = diagram;
    core.filter.showCategory(this.#kind, id, shown);
    const selected =
      this.#kind === 'items'
        ? view.drawn?.getItem(selection.primary)
        : view.drawn?.getRelation(selection.relation);
    if (!shown && selected?.category === id) selection.select(-1, -1);
    this.#reload();
  }

  #reload(): void {
    void this.#grix.diagram.load({ duration: shortAnimationTime });
  }
}

/*
 * Builds a panel section with a switch for each category of items or relations, and reloads the
 * diagram when one is changed. Opening the section clears it, sets up the general switches and
 * then fills in the categories; later changes fill it again without clearing. Fills run
 * asynchronously and may overlap, so each takes a number and gives up once a newer one has
 * started. The map of entries has to match the elements in the section, because places are worked
 * out from its size.
 */
import { escapeHtml, inPieces, shortAnimationTime, tellUntold, translate } from '../../core';
import type { GalleryItem, GallerySection, SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import './categoryFilter.css';

type Kind = 'items' | 'relations';

/**
 * `entry` is only a prefix: the place in the sorted list is added, as in `id-item-category-0`.
 */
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
  /** The switches of the categories, by category id, with their names and the classes by which scripts number them. */
  readonly #entries = new Map<number, { name: string; cssClass: string; item: GalleryItem }>();
  #hiding: GalleryItem | undefined;
  #isolating: GalleryItem | undefined;
  #newest = 0;

  constructor(grix: Workspace, panel: SideGallery, kind: Kind) {
    this.#grix = grix;
    this.#kind = kind;
    const { section, title } = kinds[kind];
    // `#begin` must run first, as filling counts what stands above the categories. The section
    // expands even when filling fails.
    this.#section = panel.addgallerysection(section, translate(title), false, (_, expand) => {
      this.#begin();
      void this.#fill().finally(expand);
    });
    const { categories, editMode, hiding, knowledgeBase, loaded } = grix.core.changes;
    // A closed section is skipped, since it is filled anyway when it opens.
    categories.listen((changed) => {
      if (changed === kind && this.#section.isexpanded()) void this.#fill();
    });
    // Whatever was stored, here or in another tab, may have brought some.
    loaded.listen(({ changed }) => {
      if (changed && this.#section.isexpanded()) void this.#fill();
    });
    hiding.listen((on) => this.#hiding?.setselected(on));
    editMode.listen((on) => this.#showHiding(on));
    // Closing it makes sure that the next opening starts afresh with the categories of the other
    // knowledge base.
    knowledgeBase.listen(() => this.#section.setexpanded(false, 0));
  }

  /** What is there already stays where it is: a hand may be on its way to it. */
  async #fill(): Promise<void> {
    // If fill 4 gets its answer after fill 5 has started, 4 no longer equals `#newest` and its
    // answer is dropped.
    const own = ++this.#newest;
    const { core, knowledge } = this.#grix;
    const found = await knowledge.categories.find(this.#kind).catch(tellUntold);
    // Without a result the old entries stay. An empty list is a result, though, and removes them
    // all.
    if (!found || own !== this.#newest) return;
    const { filter } = core;
    this.#isolating?.setselected(filter.filtermode === 1);
    const names = new Map(found.map(({ id, name }) => [id, name]));
    // Categories that are gone or renamed lose their entry. A renamed one is made anew below, as
    // its name also decides its place.
    for (const [id, { name, item }] of this.#entries) {
      if (names.get(id) === name) continue;
      item.element.remove();
      this.#entries.delete(id);
    }
    const { content } = this.#section;
    // Counts what stands above the categories: of 8 children with 5 entries left, 3 are general,
    // so the first category goes to index 3.
    const first = content.childElementCount - this.#entries.size;
    // Numbers in names are compared by value, so "Type 2" comes before "Type 10".
    const { compare } = new Intl.Collator(undefined, { numeric: true });
    found.sort((one, two) => compare(one.name, two.name));
    await inPieces(found.entries(), ([index, { id, name }]) => {
      // Checked for each entry, because a newer fill may start, or the section be cleared, while
      // the pieces are under way.
      if (own !== this.#newest) return;
      const isShown = filter.isCategoryShown(this.#kind, id);
      const cssClass = `${kinds[this.#kind].entry}${index}`;
      const there = this.#entries.get(id);
      if (there) {
        // A new category that sorts before this one moves its number from 0 to 1, so the class has
        // to follow.
        there.item.element.classList.replace(there.cssClass, cssClass);
        there.cssClass = cssClass;
        there.item.setselected(isShown);
        return;
      }
      // The name goes in as markup and is therefore escaped; a blank one becomes a space that
      // can't collapse.
      const text = escapeHtml(name.trim()) || '&nbsp;';
      const change = (on: boolean) => this.#show(id, on);
      const item = this.#addSwitch(cssClass, text, -1, isShown, change);
      // Moves the new entry to its place by name: with `first` 3 and index 2 it goes before child
      // 5.
      content.insertBefore(item.element, content.children[first + index]!);
      this.#entries.set(id, { name, cssClass, item });
    });
  }

  /** What stands above the categories. */
  #begin(): void {
    const { core, options } = this.#grix;
    const { filter } = core;
    const { mode, all, allText } = kinds[this.#kind];
    this.#section.clear();
    // Has to be emptied along with the section, or the next fill would take removed switches for
    // present ones.
    this.#entries.clear();
    this.#hiding = undefined;
    if (this.#kind === 'items' && options.editmode) {
      const { hiding } = this.#grix.views;
      const change = (on: boolean) => (on ? hiding.start() : hiding.end());
      const text = translate('hide_items_on_click');
      this.#hiding = this.#addSwitch('id-hide-items-on-click-item', text, 156, hiding.active, change);
      // The switch is made whenever the page allows editing, but is seen only in edit mode; the
      // listener in the constructor keeps that up to date.
      this.#showHiding(this.#grix.diagram.view.editMode);
    }
    const isolate = (on: boolean) => {
      filter.isolate(on);
      this.#reload();
    };
    const isIsolated = filter.filtermode === 1;
    this.#isolating = this.#addSwitch(mode, translate('filter_mode_isolate'), 424, isIsolated, isolate);
    const showAll = () => {
      // The filter decides whether all are shown or hidden, and the switches follow its answer.
      // Going past `#show` loads the diagram once rather than once per category.
      const shown = filter.toggleAll(this.#kind, this.#entries.keys());
      for (const { item } of this.#entries.values()) item.setselected(shown);
      this.#reload();
    };
    const look = { id: all, text: translate(allText), iconindex: 450 };
    this.#section.addEntry({ ...look, synchron: false, onClick: showAll });
  }

  #addSwitch(
    id: string,
    text: string,
    icon: number,
    on: boolean,
    change: (on: boolean) => void,
  ): GalleryItem {
    const item = this.#section.addEntry({
      id,
      text,
      iconindex: icon,
      selected: Number(on),
      synchron: false,
      onClick: (_, now) => {
        // The list may have been filled since the click.
        item.setselected(now);
        change(now);
      },
    });
    return item;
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
    // Only the primary item or the selected relation is looked at; if it belongs to the hidden
    // category, the whole selection is dropped before the diagram loads.
    if (!shown && selected?.category === id) selection.select(-1, -1);
    this.#reload();
  }

  #reload(): void {
    void this.#grix.diagram.load({ duration: shortAnimationTime });
  }
}

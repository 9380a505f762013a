/*
 * Writes format changes for items, symbols and relations, and decides for each whether the change
 * goes to the element itself or to its category. A category counts as shared when the drawn view
 * lists it; then its properties are read, changed in one field and written back whole. Elements
 * whose own properties can't be edited are left alone and a notice is shown. Methods that switch
 * off the reload of a single update load the diagram once themselves when the writing is done.
 */
import type { CategoryProperties, ItemFormat, RelationProperties, SymbolValue } from '../../../protocol';
import {
  canEditProperties,
  parseProperties,
  setOrDeleteField,
  showNotice,
  translate,
  withWaitScreen,
} from '../../core';
import type { CategoryKind } from '../../knowledge';
import type { Workspace } from '../../workspace';
import { getFormatValue } from './formatOptions';

const unreadable = () => void showNotice(translate('formats_unreadable'));

/**
 * Changes the formats of items and relations. Those with a category take their formats from it, so the change is
 * made there, once for all of them. Null brings back what is automatic.
 */
export class FormatChanges {
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  /** Symbols belong to the item itself, beside those of its category. */
  async setItemFormat<Key extends keyof ItemFormat>(
    key: Key,
    value: ItemFormat[Key] | null,
    undoText: string,
    ids = this.#grix.diagram.selection.getSelectedItemIDs(),
  ): Promise<void> {
    const { diagram, editing } = this.#grix;
    const drawn = diagram.view.drawn;
    // Ids that aren't drawn drop out here without a notice.
    const items = ids.flatMap((id) => drawn?.getItem(id) ?? []);
    const isShared = (category: number) => key !== 'sym' && drawn?.itemCategories.has(category);
    // The set keeps a category from being changed once per item. Three items, two of them in
    // shared category 7 and one in none, give two changes: one for category 7 and one for the
    // third item.
    const categories = new Set(items.map(({ category }) => category).filter(isShared));
    const own = items.filter(({ category }) => !isShared(category));
    const editable = own.filter(({ record }) => canEditProperties(record.o));
    // The notice doesn't stop the rest: shared categories and the editable items are still
    // changed.
    if (editable.length < own.length) unreadable();

    // These are functions, not running promises, so that nothing is written before the wait screen
    // and the undo step are open, and each change ends before the next begins.
    const changes = [...categories].map(
      (category) => () => this.#changeCategory('items', category, key, value, undoText),
    );
    if (editable.length) {
      changes.push(async () => {
        const changed = new Map<number, string>();
        for (const { id } of editable) editing.items.queueItemProperty(changed, id, key, value);
        await editing.items.updateItemsProperties(changed, -1, undoText, { reload: false });
      });
    }
    await withWaitScreen(async () => {
      if (changes.length > 1) {
        await editing.undo.inOneUndoStep(undoText, async () => {
          for (const change of changes) await change();
        });
      } else await changes[0]?.();
      await diagram.load();
    });
  }

  /** Adds and removes the same symbols on all of the items; their other symbols stay. */
  async changeSymbols(
    ids: readonly number[],
    before: readonly SymbolValue[],
    after: readonly SymbolValue[],
    undoText: string,
  ): Promise<void> {
    const { diagram, editing } = this.#grix;
    const changed = new Map<number, string>();
    for (const id of ids) {
      const own = diagram.view.drawn?.getItem(id)?.getOwnSymbols() ?? [];
      // What counts is the difference between the two lists, not the second list itself. With own
      // symbols A, B, E, before A, B and after B, C, A goes, B and E stay and C is added, which
      // gives B, E, C. An item that lacked B doesn't get it, because B was there before and so
      // isn't new.
      const kept = own.filter((symbol) => after.includes(symbol) || !before.includes(symbol));
      const added = after.filter((symbol) => !before.includes(symbol) && !own.includes(symbol));
      const symbols = [...kept, ...added];
      // An empty list is passed on as null, so the last symbol removed brings back what is
      // automatic.
      editing.items.queueItemProperty(changed, id, 'sym', symbols.length ? symbols : null);
    }
    if (changed.size < ids.length) unreadable();
    if (!changed.size) return;
    await editing.items.updateItemsProperties(changed, -1, undoText, { reload: false });
    await diagram.load();
  }

  /** `ownToo` also writes the format to a relation that takes it from its category. */
  async setRelationFormat<Key extends keyof RelationProperties>(
    key: Key,
    value: RelationProperties[Key] | null,
    ownToo: boolean,
    undoText: string,
    id = this.#grix.diagram.selection.relation,
  ): Promise<void> {
    const { diagram, editing } = this.#grix;
    const drawn = diagram.view.drawn;
    const relation = drawn?.getRelation(id);
    if (!drawn || !relation) return;
    const { category } = relation;
    const isShared = drawn.relationCategories.has(category);
    // The relation's own properties matter only if they will be written. A change that goes to the
    // category alone passes even when they can't be edited.
    if ((ownToo || !isShared) && !canEditProperties(relation.record.o)) {
      unreadable();
      return;
    }
    const findShared = () => this.#readCategory('relations', category, key, value);
    await withWaitScreen(async () => {
      if (ownToo || !isShared) {
        // A shared category is handed over as a function that gives its changed properties, so the
        // relation and the category can go through one call. For an unshared one nothing of the
        // category is passed.
        const find = isShared ? findShared : undefined;
        await editing.relations.setRelationProperty(id, key, value, undoText, find);
        return;
      }
      await this.#changeCategory('relations', category, key, value, undoText);
      await diagram.load();
    });
  }

  /** Only the relation itself can be invisible. Any other style ends that, whatever its category holds. */
  async applyRelationLineStyle(option: string, id: number): Promise<void> {
    const relation = this.#grix.diagram.view.drawn?.getRelation(id);
    if (!relation) return;
    // An unknown option falls back to 0, the value of the solid line; 'id-dotted-line' gives 1.
    const style = getFormatValue('linestyle', option, 0);
    const undoText = translate('line_style');
    // The relation's own value must be written too, or a stored invisible style would remain on it
    // after the category changed.
    if (option !== 'id-invisible-line') await this.setRelationFormat('ls', style, true, undoText, id);
    else if (!canEditProperties(relation.record.o)) unreadable();
    else await this.#grix.editing.relations.setRelationProperty(id, 'ls', style, undoText);
  }

  #changeCategory(
    kind: CategoryKind,
    id: number,
    key: keyof CategoryProperties,
    value: unknown,
    undoText: string,
  ): Promise<void> {
    const change = async () => {
      const properties = await this.#readCategory(kind, id, key, value);
      return properties === null ? undefined : { properties };
    };
    return this.#grix.knowledge.categories.change(kind, id, change, undoText);
  }

  /** The category's present properties with one of them changed; null when they can't be read. */
  async #readCategory(
    kind: CategoryKind,
    id: number,
    key: keyof CategoryProperties,
    value: unknown,
  ): Promise<string | null> {
    const { r, o } = await this.#grix.knowledge.categories.get(kind, id);
    if (!r || !canEditProperties(o)) {
      unreadable();
      return null;
    }
    // Properties that parse to nothing start as an empty object. All other fields are kept, since
    // the returned text holds the full set and not just the changed key.
    const properties = parseProperties<Record<string, unknown>>(o) ?? {};
    setOrDeleteField(properties, key, value);
    return JSON.stringify(properties);
  }
}

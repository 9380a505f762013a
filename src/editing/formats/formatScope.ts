/*
 * Works out the text that tells the user what a format change will reach, and whether that
 * includes a category. Both functions look up the categories in the diagram and return the same
 * kind of scope for the popup to show.
 */
import { translate } from '../../core';
import type { DiagramItem, DiagramRelation } from '../../diagram';
import type { FormatScope } from './formatPopup';

/** What a change of an item's format reaches when these items are selected. */
export function scopeOfItem({ diagram }: DiagramItem, ids: readonly number[]): FormatScope {
  // The set keeps a category shared by several items from being named twice.
  const categories = new Set(
    ids.map((id) => diagram.itemCategories.get(diagram.getItem(id)?.category ?? -1)),
  );
  const names = [...categories].flatMap((category) => (category ? [category.name] : []));
  // One item has at most one category, so the first name is the only one.
  if (ids.length === 1 && names.length) return ofCategory('format_affects_item_category', names[0]!);
  const key = names.length ? 'format_affects_items_and_categories' : 'format_affects_items';
  const text =
    ids.length > 1
      ? translate(key, { count: ids.length, names: names.join(', ') })
      : translate('format_affects_item');
  return { text, ofCategory: names.length > 0 };
}

export function scopeOfRelation({ diagram, category }: DiagramRelation): FormatScope {
  // A category that is found takes precedence over the single relation.
  const shared = diagram.relationCategories.get(category);
  if (shared) return ofCategory('format_affects_relation_category', shared.name);
  return { text: translate('format_affects_relation'), ofCategory: false };
}

const ofCategory = (key: string, name: string): FormatScope => ({
  text: translate(key, { name }),
  ofCategory: true,
});

import { translate } from '../../core';
import type { DiagramItem, DiagramRelation } from '../../diagram';
import type { FormatScope } from './formatPopup';

/** What a change of an item's format reaches when these items are selected. */
export function scopeOfItem({ diagram, category }: DiagramItem, ids: readonly number[]): FormatScope {
  const shared = diagram.itemCategories.get(category);
  if (shared) return ofCategory('format_affects_item_category', shared.name);
  const text =
    ids.length > 1
      ? translate('format_affects_items', { count: ids.length })
      : translate('format_affects_item');
  return { text, ofCategory: false };
}

export function scopeOfRelation({ diagram, category }: DiagramRelation): FormatScope {
  const shared = diagram.relationCategories.get(category);
  if (shared) return ofCategory('format_affects_relation_category', shared.name);
  return { text: translate('format_affects_relation'), ofCategory: false };
}

const ofCategory = (key: string, name: string): FormatScope => ({
  text: translate(key, { name: name ?? '' }),
  ofCategory: true,
});

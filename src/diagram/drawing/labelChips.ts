import { escapeHtml, translate } from '../../core';
import type { DiagramItem } from '../model/diagramItem';
import type { LabelSwitches } from '../view';

/** Classes of the text layer that hide one kind of chip. */
const hidingClasses: Record<keyof LabelSwitches, string> = {
  moreRelationCount: 'tvl-hide-more-relations',
  hiddenRelationCount: 'tvl-hide-hidden-relations',
  noteTag: 'tvl-hide-note-tags',
  descriptionTag: 'tvl-hide-description-tags',
  categories: 'tvl-hide-categories',
  itemShift: 'tvl-hide-item-shifts',
};

/** The switch of each chip, by the chip's class. */
const switchOf: Record<string, keyof LabelSwitches> = {
  'tvl-bk-orange': 'moreRelationCount',
  'tvl-bk-grey': 'hiddenRelationCount',
  'tvl-bk-yellow': 'noteTag',
  'tvl-bk-darkblue': 'descriptionTag',
  'tvl-bk-blue': 'categories',
  'tvl-bk-purple': 'categories',
  'tvl-bk-green': 'itemShift',
};

/** The chips of an item as markup, "" when it has none. The view's switches hide what is not wanted. */
export function getItemLabelChips(item: DiagramItem): string {
  const { diagram } = item;
  const cells: string[] = [];
  const add = (className: string, text: string) => {
    cells.push(`<td class="${className}"><span>${escapeHtml(text)}</span></td>`);
  };
  if (item.moreRelations > 0) add('tvl-bk-orange', `+${item.moreRelations}`);
  if (item.hiddenRelations > 0) add('tvl-bk-grey', `+${item.hiddenRelations}`);
  if (item.noteRecordId >= 0) add('tvl-bk-yellow', translate('note'));
  if (item.hasDescription) add('tvl-bk-darkblue', '≡');
  const category = diagram.itemCategories.get(item.category);
  if (category) add('tvl-bk-blue', category.name);
  for (const tag of item.tags) {
    const name = diagram.itemCategories.get(tag)?.name;
    if (name && tag !== diagram.hiddenTagId && tag !== item.category) add('tvl-bk-purple', name);
  }
  const shift = item.getShift();
  if (shift && (shift.x || shift.y)) {
    add('tvl-bk-green', `x:${Math.round(shift.x)} y:${Math.round(-shift.y) || 0}`);
  }
  return cells.length
    ? `<table class="tvl-item-labels" role="presentation"><tr>${cells.join('')}</tr></table>`
    : '';
}

/** Whether the view's switches leave anything of an item's chips. */
export function hasVisibleChips(item: DiagramItem): boolean {
  const { labels } = item.diagram.view;
  const all = getItemLabelChips(item).match(/tvl-bk-\w+/g) ?? [];
  return all.some((chip) => labels[switchOf[chip]]);
}

/** Shows or hides the chips of all labels, without a redraw. */
export function applyLabelChipSwitches(textLayer: HTMLElement, labels: LabelSwitches): void {
  for (const [name, className] of Object.entries(hidingClasses)) {
    textLayer.classList.toggle(className, !labels[name as keyof LabelSwitches]);
  }
}

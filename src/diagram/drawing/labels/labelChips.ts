import { escapeHtml, translate } from '../../../core';
import type { LabelSwitches } from '../../diagramView';
import type { DiagramItem } from '../../model/diagramItem';

/** Classes of the text layer that hide one kind of chip. */
const hidingClasses: Record<keyof LabelSwitches, string> = {
  moreRelationCount: 'tvl-hide-more-relations',
  hiddenRelationCount: 'tvl-hide-hidden-relations',
  noteTag: 'tvl-hide-note-tags',
  descriptionTag: 'tvl-hide-description-tags',
  categories: 'tvl-hide-categories',
  itemShift: 'tvl-hide-item-shifts',
};

interface ChipLook {
  className: string;
  background: string;
  color: string;
  /** What shows and hides it. */
  shownBy: keyof LabelSwitches;
}

const look = (className: string, background: string, shownBy: keyof LabelSwitches, color = '#fff') => ({
  className,
  background,
  color,
  shownBy,
});
const looks = {
  moreRelations: look('tvl-bk-orange', '#c2570c', 'moreRelationCount'),
  hiddenRelations: look('tvl-bk-grey', '#64748b', 'hiddenRelationCount'),
  note: look('tvl-bk-yellow', '#fde68a', 'noteTag', '#573a05'),
  description: look('tvl-bk-darkblue', '#1e3a8a', 'descriptionTag'),
  category: look('tvl-bk-blue', '#2563eb', 'categories'),
  tag: look('tvl-bk-purple', '#7c3aed', 'categories'),
  shift: look('tvl-bk-green', '#15803d', 'itemShift'),
} satisfies Record<string, ChipLook>;

export interface LabelChip {
  look: ChipLook;
  text: string;
}

/** What the chips of an item say, from left to right. */
function chipsOf(item: DiagramItem): LabelChip[] {
  const { diagram } = item;
  const chips: LabelChip[] = [];
  const add = (name: keyof typeof looks, text: string) => chips.push({ look: looks[name], text });
  if (item.moreRelations > 0) add('moreRelations', `+${item.moreRelations}`);
  if (item.hiddenRelations > 0) add('hiddenRelations', `+${item.hiddenRelations}`);
  if (item.noteRecordId >= 0) add('note', translate('note'));
  if (item.hasDescription) add('description', '≡');
  const category = diagram.itemCategories.get(item.category);
  if (category) add('category', category.name);
  for (const tag of item.tags) {
    const name = diagram.itemCategories.get(tag)?.name;
    if (name && tag !== diagram.hiddenTagId && tag !== item.category) add('tag', name);
  }
  const shift = item.getShift();
  if (shift && (shift.x || shift.y)) {
    add('shift', `x:${Math.round(shift.x)} y:${Math.round(-shift.y) || 0}`);
  }
  return chips;
}

/** The chips of an item as markup, "" when it has none. The view's switches hide what is not wanted. */
export function getItemLabelChips(item: DiagramItem): string {
  const cells = chipsOf(item).map(({ look: { className, background, color }, text }) => {
    const style = `background:${background};color:${color}`;
    return `<td class="${className}" style="${style}"><span>${escapeHtml(text)}</span></td>`;
  });
  return cells.length
    ? `<table class="tvl-item-labels" role="presentation"><tr>${cells.join('')}</tr></table>`
    : '';
}

/** The chips that the view's switches leave. */
export const visibleChipsOf = (item: DiagramItem): LabelChip[] =>
  chipsOf(item).filter(({ look }) => item.diagram.view.labels[look.shownBy]);

/** Shows or hides the chips of all labels, without a redraw. */
export function applyLabelChipSwitches(textLayer: HTMLElement, labels: LabelSwitches): void {
  for (const [name, className] of Object.entries(hidingClasses)) {
    textLayer.classList.toggle(className, !labels[name as keyof LabelSwitches]);
  }
}

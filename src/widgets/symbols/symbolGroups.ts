import { itemSymbols } from './itemSymbols';

/** [string-table key of the title, symbols in the order in which they are shown] */
type SymbolGroup = readonly [title: string, symbols: readonly number[]];

const symbolGroups: readonly SymbolGroup[] = [
  ['symbols_group_digits', [0, 1, 2, 3, 4, 5, 6, 7, 8, 9]],
  ['symbols_group_status', [10, 11, 14, 15, 16, 17, 45, 46, 47, 48, 49, 50, 51, 52, 53, 19]],
  ['symbols_group_priority', [54, 55, 56, 57, 18, 12, 13]],
  ['symbols_group_people', [22, 23, 24, 25, 26, 27, 31]],
  ['symbols_group_content', [58, 59, 60, 61, 62, 63, 38, 37, 20]],
  ['symbols_group_arguments', [64, 65, 66, 74, 67]],
  ['symbols_group_places', [68, 69, 36, 40]],
  ['symbols_group_tech', [34, 35, 39, 70, 71, 72, 33, 30, 28, 29, 21, 32]],
  ['symbols_group_business', [41, 42, 43, 73, 44]],
];

/** The groups with each symbol once; what no group lists comes last, under "More". */
export function getSymbolGroups(groups: readonly SymbolGroup[] = symbolGroups): SymbolGroup[] {
  const left = new Set(itemSymbols.keys());
  const take = (index: number) => left.delete(index);
  return [
    ...groups.map(([title, symbols]): SymbolGroup => [title, symbols.filter(take)]),
    ['symbols_group_other', [...left]] as const,
  ].filter(([, symbols]) => symbols.length > 0);
}

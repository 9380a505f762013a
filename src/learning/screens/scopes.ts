import { htmlToText, translate } from '../../core';
import type { LearnItem } from '../items';
import type { Material } from './material';

/**
 * Which items give new cards: "d" those displayed, "b" the branch of the selected one, "s" the selected ones, "a" all,
 * and "c:" with the id of a category.
 */
export type Scope = 'd' | 'b' | 's' | 'a' | `c:${string}`;

/**
 * How much has to be loaded: what is displayed, all that hangs together with it, or everything there is, without or with
 * what the filter hides.
 */
export type Reach = 'displayed' | 'connected' | 'everything' | 'unfiltered';
export const reachOf = (scope: Scope): Reach =>
  scope === 'd' || scope === 's' ? 'displayed' : scope === 'b' ? 'connected' : 'everything';

/** The scope as far as it fits what is selected. */
export function fitScope(scope: Scope | undefined, selected: readonly number[]): Scope {
  if (!scope || (scope === 'b' && selected.length !== 1) || (scope === 's' && !selected.length)) return 'd';
  return scope;
}

function branchOf(item: LearnItem | undefined): Set<number> {
  const ids = new Set<number>();
  const left = item ? [item] : [];
  while (left.length) {
    const next = left.pop()!;
    if (ids.has(next.id)) continue;
    ids.add(next.id);
    left.push(...next.children);
  }
  return ids;
}

/** The items of a scope; undefined for all. */
export function itemsOfScope(
  scope: Scope,
  { data, reply }: Material,
  selected: readonly number[],
): ReadonlySet<number> | undefined {
  if (scope === 's') return new Set(selected);
  if (scope === 'b') return branchOf(data?.items.get(selected[0]!));
  if (!scope.startsWith('c:')) return undefined;
  return new Set(reply.i.filter(({ ti }) => `c:${ti}` === scope).map(({ i }) => i));
}

/** What can be chosen, with its names. */
export function scopeChoices(
  scope: Scope,
  { data, reply }: Material,
  selected: readonly number[],
  nameOf: (id: number) => string,
): [scope: Scope, name: string][] {
  const choices: [Scope, string][] = [['d', translate('mi_scope_diagram')]];
  const [first] = selected;
  if (first !== undefined && selected.length === 1) {
    const name = data?.items.get(first)?.name || nameOf(first);
    choices.push(['b', translate('mi_scope_branch', { name })]);
  }
  if (selected.length) choices.push(['s', translate('mi_scope_selection', { count: selected.length })]);
  const used = new Set(reply.i.filter(({ lx }) => !lx).map(({ ti }) => ti));
  for (const { ti, tn } of reply.it) {
    const own: Scope = `c:${ti}`;
    if (!used.has(ti) && own !== scope) continue;
    choices.push([own, translate('mi_scope_category', { name: htmlToText(tn).trim() || `#${ti}` })]);
  }
  return [...choices, ['a', translate('mi_scope_database')]];
}

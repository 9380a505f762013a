import type { Grix } from '../../component';
import { firstTextLine, formatNumber, translate } from '../../core';
import { askQuestion } from '../../widgets';
import { textOfLabel, tidy } from '../text/plainText';
import type { JsonGraph, JsonGraphCategory } from './graph';
import { listOf } from './graphRecords';

/** A stored name, and the one that a graph has under the same id: that may be quite another thing. */
export type Rename = [from: string, to: string];

const shownLength = 60;

const isSameText = (one: string, other: string): boolean =>
  one === other || tidy(textOfLabel(one)) === tidy(textOfLabel(other));

/** The items and categories that would get other names if those of a graph replaced them. */
export async function findRenames({ knowledge }: Grix, graph: JsonGraph): Promise<Rename[]> {
  const { i, it, rt } = await knowledge.readAll({});
  // What has no name in the graph keeps its own, and so do categories for which it is empty there.
  const namesOf = (categories: JsonGraphCategory[] | undefined) =>
    listOf(categories).map(({ id, name }) => [id, name || undefined]);
  const kinds = [
    [i.map(({ i, n }) => [i, n]), listOf(graph.nodes).map(({ id, label }) => [id, label ?? undefined])],
    [it.map(({ ti, tn }) => [ti, tn]), namesOf(graph.nodeCategories)],
    [rt.map(({ tr, tn }) => [tr, tn]), namesOf(graph.edgeCategories)],
  ] as [stored: [number, string][], given: [unknown, unknown][]][];
  return kinds.flatMap(([stored, given]) => {
    const names = new Map(stored);
    return given.flatMap(([id, name]): Rename[] => {
      const own = names.get(Number(id));
      const isOther = own !== undefined && name !== undefined && !isSameText(own, String(name));
      return isOther ? [[own, String(name)]] : [];
    });
  });
}

/** False when the user wants none of it. */
export async function confirmRenames([first, ...others]: readonly Rename[]): Promise<boolean> {
  if (!first) return true;
  const [from, to] = first.map((name) => {
    const line = firstTextLine(name);
    return line.length > shownLength ? `${line.slice(0, shownLength)}…` : line;
  });
  return askQuestion({
    title: translate('ij_update'),
    content: translate('ij_renames', { count: formatNumber(others.length + 1), from, to }),
    yes: translate('ij_import'),
    no: translate('cancel'),
    width: 480,
  });
}

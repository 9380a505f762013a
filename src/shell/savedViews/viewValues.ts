import type { DiagramProperties } from '../../../protocol';
import type { Grix } from '../../component';
import { type Bookmark, translate } from '../../core';

type View = Grix['diagram']['view'];

/** A value that saved views and the settings of the knowledge base keep under the same key. */
interface ViewValue {
  key: keyof Bookmark & keyof DiagramProperties;
  /** Key of its name in the undo step. */
  text: string;
  /** Tables have none of it. */
  ofDiagram?: boolean;
  get: (view: View) => number;
  set: (view: View, value: number) => void;
}

const field = (
  key: ViewValue['key'],
  text: string,
  name: {
    [K in keyof View]: View[K] extends number ? K : never;
  }[keyof View],
  ofDiagram = false,
): ViewValue => ({
  key,
  text,
  ofDiagram,
  get: (view) => view[name] as number,
  set: (view, value) => {
    (view as Record<typeof name, number>)[name] = value;
  },
});

const childLimit = (level: 0 | 1 | 2 | 3): ViewValue => ({
  key: (['c1', 'c2', 'c3', 'c4'] as const)[level],
  text: 'child_limit_per_level',
  ofDiagram: true,
  get: (view) => view.childLimits[level],
  set: (view, value) => {
    view.childLimits[level] = value;
  },
});

/** In the order in which an undo step names them. */
export const viewValues: ViewValue[] = [
  field('dl', 'layout', 'layout', true),
  field('dl3d', 'layout', 'layout3D', true),
  field('dce', 'decrease_child_items', 'childDecrease', true),
  field('mri', 'mark_root_item', 'markRoot', true),
  field('wcl', 'show_cross_links', 'crossLinks', true),
  field('sdrao', 'collapse_duplicate_relations', 'collapseDuplicateRelations', true),
  field('mi', 'max_visible_items', 'maxItems', true),
  field('ml', 'max_visible_levels', 'maxLevels', true),
  childLimit(0),
  childLimit(1),
  childLimit(2),
  childLimit(3),
  field('wtr', 'show_table_relations', 'tableRelations'),
  field('wud', 'show_user_data', 'showDataFields'),
  field('iex', 'expand_items', 'expandItems'),
  field('atran', 'animate_transitions', 'animateTransitions'),
];

export const nameOf = ({ key, text }: ViewValue): string => translate(text, { level: key.slice(1) });

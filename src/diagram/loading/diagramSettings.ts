import type { DiagramProperties } from '../../../protocol';
import type { Session } from '../../core';
import { type DiagramView, layoutIds } from '../view';

type ViewSwitch = {
  [K in keyof DiagramView]: DiagramView[K] extends number ? K : never;
}[keyof DiagramView];

/** Switches that the view takes from the knowledge base while it has no value of its own. */
const switches: [field: ViewSwitch, key: keyof DiagramProperties, fallback: number][] = [
  ['layout3D', 'dl3d', 0],
  ['expandItems', 'iex', 0],
  ['childDecrease', 'dce', 0],
  ['markRoot', 'mri', 1],
  ['depthFog', 'fog3d', 1],
  ['crossLinks', 'wcl', 1],
  ['collapseDuplicateRelations', 'sdrao', 0],
  ['tableRelations', 'wtr', 1],
  ['showDataFields', 'wud', 1],
  ['dataChips', 'udc', 1],
  ['lightCards', 'lc', 0],
  ['textOrientation3D', 'to3d', 0],
  ['animateTransitions', 'atran', 1],
];

const wholeNumber = (value: unknown, fallback: number): number => {
  const number = Math.trunc(Number(value ?? Number.NaN));
  return Number.isFinite(number) ? number : fallback;
};

/** Whiteboards open with their own room. */
const canOpen = (layout: number): boolean =>
  layout >= 0 && layout <= layoutIds.kanban && layout !== layoutIds.whiteboard;

/** The layout of diagrams that are no whiteboard. */
export function storedLayout(properties: DiagramProperties): number {
  const layout = wholeNumber(properties.dl, wholeNumber(properties.drm, 0) ? 1 : 0);
  return canOpen(layout) ? layout : 0;
}

const storedText = (value: unknown): string | null => (value ? String(value) : null);

/**
 * Reads the settings that came with a reply. What the view has no value for is filled from them; a value that
 * the user chose since stays.
 */
export function applyDiagramSettings(view: DiagramView, session: Session, text: string | undefined): void {
  const properties = session.readDiagramProperties(text);
  if (view.layout < 0) view.layout = storedLayout(properties);
  for (const [field, key, fallback] of switches) {
    if (view[field] < 0) (view as Record<ViewSwitch, number>)[field] = wholeNumber(properties[key], fallback);
  }
  view.kanban ??= {
    cv: storedText(properties.kbcv),
    lv: storedText(properties.kblv),
    rn: storedText(properties.kbrn),
  };
  if (view.maxItems < 1) view.maxItems = wholeNumber(properties.mi, 100);
  if (view.maxLevels < 1) view.maxLevels = wholeNumber(properties.ml, 100);
  for (const [index, key] of (['c1', 'c2', 'c3', 'c4'] as const).entries()) {
    if (view.childLimits[index] < 1) view.childLimits[index] = wholeNumber(properties[key], 100);
  }
}

/*
 * Sets some or all label switches of the view to one value, redraws the diagram, and saves and
 * reports the switches that changed.
 */
import { callDesktop } from '../../core';
import type { LabelSwitches } from '../../diagram';
import type { Workspace } from '../../workspace';

type LabelSwitch = keyof LabelSwitches;

/** What the desktop host calls the switches. */
const hostFields: Record<LabelSwitch, string> = {
  categories: 'showcategories',
  noteTag: 'shownotetag',
  descriptionTag: 'showdescriptiontag',
  moreRelationCount: 'showmorerelationCount',
  hiddenRelationCount: 'showhiddenrelationCount',
  itemShift: 'showitemshift',
};
/**
 * The Record type forces hostFields to name every switch, so its keys serve as the full list.
 */
const labelSwitches = Object.keys(hostFields) as LabelSwitch[];

/** Shows or hides what labels can carry. */
export function setLabelSettings(
  grix: Workspace,
  on: boolean,
  names: readonly LabelSwitch[] = labelSwitches,
): void {
  const { core, diagram, views } = grix;
  const { labels } = diagram.view;
  // Only switches that differ are saved and reported to the host; the redraw and the announcement
  // happen even if none does.
  const changed = names.filter((name) => labels[name] !== on);
  for (const name of changed) labels[name] = on;
  diagram.drawing.applyLabelChipSwitches();
  diagram.drawing.drawFrame(1000);
  core.changes.labels.announce();
  if (changed.length) void views.sharedLabels.save();
  for (const name of changed) callDesktop({ action: 'onsettingschanged', [hostFields[name]]: Number(on) });
}

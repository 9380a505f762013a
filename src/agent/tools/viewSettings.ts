import { defaultAnimationTime } from '../../core';
import { display, type LabelSwitches, layoutIds } from '../../diagram';
import type { SettingChanges } from '../../knowledge';
import { type SettingValues, type ViewSetting, type ViewSettingName, viewSettings } from '../../views';
import { AgentError, explainedAs } from '../agentError';
import { readWhole } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { loadView } from '../shared/loadingView';

const notStored = explainedAs('setdiagramproperty fehlgeschlagen.');
const reload = { duration: defaultAnimationTime, scroll: true };

const settingNames = Object.keys(viewSettings) as ViewSettingName[];
const settingsByKey = new Map<unknown, ViewSettingName>(
  settingNames.map((name) => [(viewSettings[name] as ViewSetting).key, name]),
);

/** A value for a setting; null brings back the usual one. */
function readSetting(name: ViewSettingName, value: unknown, spelling: string): unknown {
  const { read, usual }: ViewSetting = viewSettings[name];
  // Lists are kept as text.
  const given = Array.isArray(value) ? JSON.stringify(value) : value;
  const known = value === null ? usual : read(given);
  if (known !== undefined) return known;
  throw new AgentError('INVALID_ARGS', `${spelling} kann nicht ${JSON.stringify(value)} sein.`);
}

const tvl_set_diagram: Tool = async ({ properties }, command) => {
  const entries = properties && typeof properties === 'object' ? Object.entries(properties) : [];
  if (!entries.length) throw new AgentError('INVALID_ARGS', 'properties darf nicht leer sein.');
  const [values, others]: [Record<string, unknown>, SettingChanges] = [{}, {}];
  for (const [key, value] of entries) {
    if (key in Object.prototype) throw new AgentError('INVALID_ARGS', `Es gibt keine Eigenschaft ${key}.`);
    // Another view is chosen by a tool of its own.
    const name = key === viewSettings.displayMode.key ? undefined : settingsByKey.get(key);
    if (name) values[name] = readSetting(name, value, key);
    else others[key] = value;
  }
  if (command.isDryRun) return { wouldSet: properties, dryRun: true };
  const undoText = command.label('agent_undo_diagram_format');
  await loadView(command, () =>
    command.grix.views.changeSettings(values as SettingValues, { ...reload, undoText, others }),
  ).catch(notStored);
  const applied = entries.map(([key]) => key);
  command.emit('view_changed', { properties: applied });
  const warning =
    "'tv' wurde gespeichert, aber die Darstellungsart nicht umgeschaltet. Dafür tvl_set_display_mode verwenden.";
  return { applied, ...(applied.includes('tv') && { warning }) };
};

/** What is stored with the knowledge base, in the order in which the agent is told of it. */
const switches = [
  'expandItems',
  'markRootItem',
  'crossLinks',
  'tableRelations',
  'userData',
  'userDataChips',
  'lightCards',
  'duplicateRelationsAsOne',
  'animateTransitions',
  'depthFog3D',
] as const satisfies ViewSettingName[];
const labelNames = [
  'categories',
  'noteTag',
  'descriptionTag',
  'moreRelationCount',
  'hiddenRelationCount',
  'itemShift',
] as const satisfies (keyof LabelSwitches)[];
const reductions = ['sameHeight', 'childCountWise', 'levelWise'];

const readOptions = ({ grix }: Command) => ({
  ...Object.fromEntries(switches.map((name) => [name, viewSettings[name].get(grix) === 1])),
  ...grix.diagram.view.labels,
  decreaseChildElements: reductions[viewSettings.decreaseChildElements.get(grix)] ?? reductions[0],
});

const tvl_set_view_options: Tool = async (args, command) => {
  const { shell, views } = command.grix;
  const stored = switches.filter((name) => args[name] !== undefined);
  const values: SettingValues = Object.fromEntries(stored.map((name) => [name, Number(Boolean(args[name]))]));
  const applied: string[] = [...stored];
  const { decreaseChildElements } = args;
  if (decreaseChildElements !== undefined) {
    values.decreaseChildElements = reductions.indexOf(String(decreaseChildElements));
    applied.push('decreaseChildElements');
  }
  if (values.decreaseChildElements === -1) {
    const message = 'decreaseChildElements muss sameHeight, childCountWise oder levelWise sein.';
    throw new AgentError('INVALID_ARGS', message);
  }
  const labels = labelNames.filter((name) => args[name] !== undefined);
  if (args.allLabels !== undefined) applied.push('allLabels');
  applied.push(...labels);
  if (!applied.length) {
    const names = [...switches, 'decreaseChildElements', 'allLabels', ...labelNames.slice(0, -1)].join(', ');
    const message = `Keine Ansichtsoption angegeben. Möglich sind ${names} und ${labelNames.at(-1)}.`;
    throw new AgentError('INVALID_ARGS', message);
  }
  await command.drawn();
  if (Object.keys(values).length) {
    const undoText = command.label('agent_undo_view_options');
    await loadView(command, () => views.changeSettings(values, { ...reload, undoText })).catch(notStored);
    command.emit('view_changed', { options: applied });
  }
  if (args.allLabels !== undefined) shell.setLabelSettings(Boolean(args.allLabels));
  for (const name of labels) shell.setLabelSettings(Boolean(args[name]), [name]);
  return { applied, options: readOptions(command) };
};

const tvl_set_layout: Tool = async (args, command) => {
  const layout = readWhole(args.layout);
  if (layout === undefined) throw new AgentError('INVALID_ARGS', 'layout muss eine Zahl sein.');
  const { views, session } = command.grix;
  const threeD = args.threeD === true;
  if (!threeD && layout === layoutIds.whiteboard) {
    const message =
      'Layout 19 ist die Whiteboard-Anordnung und wird nicht über das Layout gesetzt. Dafür gibt es tvl_set_whiteboard_mode.';
    throw new AgentError('NOT_SUPPORTED', message);
  }
  readSetting(threeD ? 'layout3D' : 'layout', layout, 'layout');
  const undoText = command.label('layout');
  const whiteboardLeft = await loadView(command, async () => {
    const isBoard = !threeD && views.whiteboards.open >= 0;
    if (threeD) await views.changeSettings({ layout3D: layout }, { ...reload, undoText });
    else await views.switching.setLayout(layout, undoText);
    return isBoard;
  }).catch(notStored);
  if (whiteboardLeft) command.emit('whiteboard_left', { layout, rootItemId: session.root });
  command.emit('view_changed', { layout, threeD });
  return { layout, threeD, whiteboardLeft };
};

const displayModes = new Map<unknown, number>([
  ['diagram', display.diagram],
  ['table', display.table],
  ['3d', display.scene],
]);

const tvl_set_display_mode: Tool = async ({ mode }, command) => {
  const displayMode = displayModes.get(mode);
  if (displayMode === undefined)
    throw new AgentError('INVALID_ARGS', 'mode muss diagram, table oder 3d sein.');
  const { views } = command.grix;
  const undoText = command.label('agent_undo_view');
  await loadView(command, () => views.switching.setDisplayMode(displayMode, undoText)).catch(notStored);
  if (views.shown.traits.displayMode !== displayMode)
    throw new AgentError('NOT_SUPPORTED', 'Diese Ansicht kann der Browser des Anwenders nicht zeigen.');
  command.emit('view_changed', { displayMode });
  return { displayMode };
};

/** How the knowledge base is shown. */
export const viewSettingTools: ToolTable = {
  tvl_set_diagram,
  tvl_set_view_options,
  tvl_set_layout,
  tvl_set_display_mode,
};

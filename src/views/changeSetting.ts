import type { SettingChanges } from '../knowledge';
import type { Workspace } from '../workspace';
import { type Reload, setDiagramProperties } from './diagramProperty';
import { type ViewSetting, type ViewSettingName, viewSettings } from './viewSettings';

export type ValueOf<Name extends ViewSettingName> = ReturnType<(typeof viewSettings)[Name]['get']>;

export type SettingValues = { [Name in ViewSettingName]?: ValueOf<Name> };

export interface ChangeOptions extends Reload {
  /** By default the names of the settings. */
  undoText?: string | undefined;
  /** What else is stored in the same step. */
  others?: SettingChanges;
}

/**
 * Shows the knowledge base with other values of settings, and keeps them there where it may be edited. When they could
 * not be stored, the old values are back and the panels show that.
 */
export async function changeSettings(
  grix: Workspace,
  values: SettingValues,
  { undoText, others = {}, ...reload }: ChangeOptions,
): Promise<void> {
  const changes: SettingChanges = { ...others };
  const names: string[] = [];
  const wayBack: (() => void)[] = [];
  for (const [name, value] of Object.entries(values)) {
    const setting: ViewSetting = viewSettings[name as ViewSettingName];
    const { key, mostKept = Infinity } = setting;
    const before = setting.get(grix);
    wayBack.push(() => setting.set(grix, before));
    setting.set(grix, value);
    if (!key || Number(value) > mostKept) continue;
    Object.assign(changes, { [key]: value });
    names.push(setting.name(value));
  }
  if (!grix.options.editmode || !Object.keys(changes).length) return grix.diagram.load(reload);
  try {
    await setDiagramProperties(grix, changes, undoText ?? names.join(', '), reload);
  } catch (error) {
    for (const goBack of wayBack) goBack();
    grix.core.changes.settings.announce();
    throw error;
  }
}

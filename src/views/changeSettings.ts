import { defaultAnimationTime, showNotice, translate, withWaitScreen } from '../core';
import type { SettingChanges } from '../knowledge';
import type { Workspace } from '../workspace';
import { type ViewSetting, type ViewSettingName, viewSettings } from './viewSettings';

/** How the diagram is loaded after a setting was changed. */
export interface Reload {
  /** Milliseconds of the transition. */
  duration?: number;
  /** Draws even while the page of the diagram is hidden. */
  scroll?: boolean;
  /** Lays the diagram out anew. */
  force?: boolean;
}

/** Stores settings of the knowledge base. The user reads when those that are stored can't be read. */
export async function storeDiagramProperties(
  { knowledge }: Workspace,
  changes: SettingChanges,
  undoText: string,
  viewBefore?: string,
): Promise<void> {
  const isStored = await knowledge.settings.set(changes, undoText, viewBefore);
  if (!isStored) showNotice(translate('settings_unreadable'));
}

/** Stores settings of the knowledge base as an undo step and shows the diagram with them; rejects when it could not. */
export function setDiagramProperties(
  grix: Workspace,
  changes: SettingChanges,
  undoText: string,
  reload: Reload = {},
): Promise<void> {
  return withWaitScreen(async () => {
    await storeDiagramProperties(grix, changes, undoText);
    await grix.diagram.load(reload);
  });
}

export type SettingValues = { [Name in ViewSettingName]?: ReturnType<(typeof viewSettings)[Name]['get']> };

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
  { undoText, others = {}, ...reload }: ChangeOptions = { duration: defaultAnimationTime, scroll: true },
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

import { getStoredBool, getStoredInt, getStoredString, storeValue } from './browserStorage';

/** What the user sets for this device, with its usual value; numbers with their limits as well. */
const deviceSettings = {
  /** An open note is saved without asking before another one takes its place. */
  autosavetextnote: false,
  /** Going to an item makes it the root, also when it is in the diagram already. */
  browsealwaysload: false,
  /** Every note opens for writing, not only an empty one. */
  opentextnoteeditable: false,
  /** Percent. */
  rotationspeed2d: { usual: 100, min: 0, max: 200 },
  rotationspeed3d: { usual: 100, min: 0, max: 200 },
  /** Of recorded videos; the speed in percent. */
  recordvideowidth: { usual: 320, min: 5, max: 2048 },
  recordvideoheight: { usual: 240, min: 5, max: 2048 },
  recordrotationspeed: { usual: 100, min: 10, max: 1000 },
  /** Videos are saved as WebM and not as animated GIF. */
  webmformat: false,
  spellcheck: false,
  /** "d" dark, "b" blue. */
  userinterfacescheme: 'b',
  /** Learning: cards of one unit, answers to choose from, limits of the day, and how sure a card is to be known. */
  memorizeitemsunitsize: { usual: 20, min: 1, max: 999 },
  memorizeitemspossibleanswercount: { usual: 4, min: 2, max: 100 },
  memorizenewcardsperday: { usual: 20, min: 0, max: 9999 },
  memorizereviewsperday: { usual: 200, min: 0, max: 99_999 },
  memorizeretention: { usual: 90, min: 70, max: 99 },
  /** Kinds of questions. */
  memorizeflashcards: true,
  memorizetyping: false,
  memorizetruefalse: true,
  /** Cards that are due come from the whole knowledge base. */
  memorizereviewall: true,
  memorizediagrambeside: false,
  /** Pictures of the diagram: with the question, and with the answer. */
  memorizeocclusion: true,
  memorizelearncontext: false,
  memorizesettingsopen: false,
  /** Questions of an exam, and its minutes; 0 for no limit. */
  memorizeexamcount: { usual: 20, min: 1, max: 200 },
  memorizeexamminutes: { usual: 0, min: 0, max: 600 },
};

type DeviceSettings = typeof deviceSettings;
type ValueOf<Setting> = Setting extends { usual: number } ? number : Setting;

/** Read once: without storage, settings hold until the page is left. */
const current = new Map<string, boolean | number | string>();

function read(name: keyof DeviceSettings): boolean | number | string {
  const setting = deviceSettings[name];
  if (typeof setting === 'boolean') return getStoredBool(name, setting);
  if (typeof setting === 'string') return getStoredString(name, setting);
  return getStoredInt(name, setting.usual, setting.min, setting.max);
}

type NumberSetting = {
  [Name in keyof DeviceSettings]: DeviceSettings[Name] extends { usual: number } ? Name : never;
}[keyof DeviceSettings];

/** The range of a number. */
export const limitsOfSetting = (name: NumberSetting): { min: number; max: number } => deviceSettings[name];

export function getSetting<Name extends keyof DeviceSettings>(name: Name): ValueOf<DeviceSettings[Name]> {
  const value = current.get(name) ?? read(name);
  current.set(name, value);
  return value as ValueOf<DeviceSettings[Name]>;
}

export function setSetting<Name extends keyof DeviceSettings>(
  name: Name,
  value: ValueOf<DeviceSettings[Name]>,
): void {
  current.set(name, storeValue(name, value));
}

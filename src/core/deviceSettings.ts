import { getStoredBool, getStoredInt, getStoredString, storeBool, storeValue } from './settings';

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

export function getSetting<Name extends keyof DeviceSettings>(name: Name): ValueOf<DeviceSettings[Name]> {
  const value = current.get(name) ?? read(name);
  current.set(name, value);
  return value as ValueOf<DeviceSettings[Name]>;
}

export function setSetting<Name extends keyof DeviceSettings>(
  name: Name,
  value: ValueOf<DeviceSettings[Name]>,
): void {
  current.set(name, value);
  if (typeof value === 'boolean') storeBool(name, value);
  else storeValue(name, value);
}

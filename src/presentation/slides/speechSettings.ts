import { getStoredBool, getStoredInt, storeValue } from '../../core';

/** How one of an item's texts is read: the voice by its place in the list of voices, the speed in percent. */
export interface Reading {
  isRead: boolean;
  voice: number;
  rate: number;
}
export interface SpeechSettings {
  name: Reading;
  description: Reading;
}

export const rates = { least: 50, most: 200, usual: 100 };

/** Under these names they are kept on the device. */
const keys = {
  name: { isRead: 'speakitemnametext', voice: 'itemnamevoiceindex', rate: 'itemnamevoicerate' },
  description: {
    isRead: 'speakitemdescriptiontext',
    voice: 'itemdescriptionvoiceindex',
    rate: 'itemdescriptionvoicerate',
  },
} as const;

const read = ({ isRead, voice, rate }: (typeof keys)[keyof typeof keys]): Reading => ({
  isRead: getStoredBool(isRead, true),
  voice: getStoredInt(voice, 0, 0),
  rate: getStoredInt(rate, rates.usual, rates.least, rates.most),
});

export const readSpeechSettings = (): SpeechSettings => ({
  name: read(keys.name),
  description: read(keys.description),
});

export function storeSpeechSettings(settings: SpeechSettings): void {
  for (const text of ['name', 'description'] as const) {
    storeValue(keys[text].isRead, settings[text].isRead);
    storeValue(keys[text].voice, settings[text].voice);
    storeValue(keys[text].rate, settings[text].rate);
  }
}

/** What was typed as a speed; without a number the usual one. */
export const clampRate = (typed: string): number => {
  const rate = typed.trim() ? Number(typed) : Number.NaN;
  return Number.isFinite(rate) ? Math.round(Math.min(rates.most, Math.max(rates.least, rate))) : rates.usual;
};

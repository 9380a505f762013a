export type Language = 'en' | 'de' | 'es';

/** The texts of one room by their keys. Placeholders stand as {{name}}, the same ones in every language. */
export type StringTable = Record<string, Record<Language, string>>;

export type TextParameters = Record<string, string | number>;

const languages: readonly string[] = ['en', 'de', 'es'];
let language: Language = 'en';
const texts = new Map<string, StringTable[string]>();

/** Adds the texts of a room. */
export function addStrings(part: StringTable): void {
  for (const [key, entry] of Object.entries(part)) texts.set(key, entry);
}

/** "en", "de" or "es"; anything else leaves the language as it is. */
export function setLanguage(code: string): void {
  if (languages.includes(code)) language = code as Language;
}

export const getLanguage = (): Language => language;

export function translateOrNull(key: string): string | null {
  const entry = texts.get(key);
  return entry?.[language] || entry?.en || null;
}

/** A number as the user's language writes it: "0.54" in English, "0,54" in German. */
export const formatNumber = (value: number, decimals = 0): string =>
  value.toLocaleString(language, { minimumFractionDigits: decimals, maximumFractionDigits: decimals });

/** A share of 1 as the user's language writes it: "45%", "45 %". */
export const formatPercent = (share: number): string => share.toLocaleString(language, { style: 'percent' });

/**
 * The text of a key in the user's language, its placeholders filled in one pass. The key itself comes back
 * when there is no text. Escape what goes into HTML.
 */
export function translate(key: string, parameters: TextParameters = {}): string {
  const text = translateOrNull(key) ?? key;
  return text.replace(/\{\{(\w+)\}\}/g, (slot, name) =>
    Object.hasOwn(parameters, name) ? String(parameters[name]) : slot,
  );
}

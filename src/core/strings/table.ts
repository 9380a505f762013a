export type Language = 'en' | 'de' | 'es';

/** The texts of one room by their keys. Placeholders stand as {{name}}, the same ones in every language. */
export type StringTable = Record<string, Record<Language, string>>;

/** A symbol of an item: the number of a built-in one, or "e:" followed by an emoji. */
export type SymbolValue = number | string;

export function isEmojiSymbol(value: unknown): value is string {
  return typeof value === 'string' && value.startsWith('e:') && value.length >= 3 && value.length <= 18;
}

export type { SymbolValue } from '../../../protocol';

/**
 * Length counts UTF-16 units, so one to sixteen follow the prefix.
 */
export function isEmojiSymbol(value: unknown): value is string {
  return typeof value === 'string' && value.startsWith('e:') && value.length >= 3 && value.length <= 18;
}

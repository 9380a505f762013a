import { translate } from '../../core';

/** Sign, thousands (all with the same separator), decimals; then perhaps a unit. */
const numbers: Record<string, RegExp> = {
  '.': /^([+-]?)(\d{1,3}(?:([,' ])\d{3})(?:\3\d{3})*|\d*)(?:\.(\d*))?(?: *[^\d .,'][^\d]*)?$/,
  ',': /^([+-]?)(\d{1,3}(?:([.' ])\d{3})(?:\3\d{3})*|\d*)(?:,(\d*))?(?: *[^\d .,'][^\d]*)?$/,
};

/**
 * Reads a number as the user's language writes it: "1,000" is one thousand in English, and one in German. Null: no
 * number.
 */
export function readNumber(text: string): number | null {
  const plain = text.trim().replace(/\s/g, ' ').replace('−', '-').replace('’', "'");
  const [, sign, whole = '', , decimals = ''] = numbers[translate('decimal_separator')]!.exec(plain) ?? [];
  const digits = whole.replace(/\D/g, '');
  return digits || decimals ? Number(`${sign}${digits || 0}.${decimals || 0}`) : null;
}

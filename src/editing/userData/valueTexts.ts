import { translate, translateOrNull } from '../../core';
import type { UserDataField } from './definitions';
import { formatStoredDate } from './storedDates';

/** The name of a field or a type in the user's language. */
export const getDefinitionLabel = ({ label }: { label: string }): string => translate(label);

/** A field holds something. */
export const hasValue = (value: unknown): boolean =>
  value !== undefined && value !== null && String(value) !== '';

/** What a choice is called. */
export function getChoiceLabel(field: UserDataField | null, option: unknown): string {
  const key = String(option ?? '');
  const { optionLabels = {} } = field ?? {};
  const own = Object.hasOwn(optionLabels, key) ? optionLabels[key] : undefined;
  return hasValue(own) ? String(own) : (translateOrNull(`option_${key}`) ?? key);
}

/** A number with as many decimals as its field has, and none that say nothing. */
export function formatUserDataNumber(value: unknown, field: UserDataField | null): string {
  if (!hasValue(value)) return '';
  const number = Number.parseFloat(String(value));
  if (!Number.isFinite(number)) return String(value);
  const text = number.toFixed(field?.decimals ?? 0).replace(/(\.\d*?)0+$/, '$1');
  return text.replace(/\.$/, '').replace('.', translate('decimal_separator'));
}

/** The value of a field for people to read; a flag that is not set shows nothing. */
export function formatUserDataValue(field: UserDataField | null, value: unknown): string {
  switch (field?.type) {
    case 'date':
      return formatStoredDate(value);
    case 'number':
      return formatUserDataNumber(value, field);
    case 'choice':
      return getChoiceLabel(field, value);
    case 'flag':
      return isFlagSet(value) ? translate('yes') : '';
    default:
      return textOf(value);
  }
}

/** Flags also come from tables and texts, where the word for "no" has many forms. */
export const isFlagSet = (value: unknown): boolean =>
  hasValue(value) &&
  !['0', 'false', 'no', translate('no').toLowerCase()].includes(textOf(value).trim().toLowerCase());

/** Whatever a field holds, as text; other programs may have stored records there. */
export const textOf = (value: unknown): string =>
  typeof value === 'object' && value !== null ? JSON.stringify(value) : String(value ?? '');

import { listen, parseDateInput, translate } from '../../core';
import {
  createSelectList,
  createTimeField,
  DatePicker,
  getSelectListValue,
  setSelectListValue,
} from '../../widgets';
import type { UserDataField } from './definitions';
import { readNumber } from './numberInput';
import { formatStoredDate, readStoredDate, writeStoredDate } from './storedDates';
import { formatUserDataNumber, getChoiceLabel, getDefinitionLabel, isFlagSet, textOf } from './valueTexts';

/** What is entered for one field. */
export interface FieldInput {
  /** The field that its label names. */
  readonly field: HTMLInputElement;
  /** What stands there, to tell changes and to put it back. */
  texts: readonly string[];
  /** The value to store: undefined for none, null for a text that can't be read. */
  read(): unknown;
  /** Where something stands that can't be read. */
  readonly misread?: HTMLInputElement | undefined;
  /** The calendar of a date. */
  readonly picker?: DatePicker;
}

function createField(container: HTMLElement, className: string, type = 'text'): HTMLInputElement {
  const field = document.createElement('input');
  field.type = type;
  field.className = className;
  container.append(field);
  return field;
}

function createText(container: HTMLElement, value: unknown): FieldInput {
  const field = createField(container, 'tvl-ud-text');
  field.value = textOf(value);
  return withText(field, () => field.value.trim() || undefined);
}

const withText = (field: HTMLInputElement, read: () => unknown): FieldInput => ({
  field,
  get texts() {
    return [field.value];
  },
  set texts([text = '']) {
    field.value = text;
  },
  read,
  get misread() {
    return read() === null ? field : undefined;
  },
});

function createNumber(container: HTMLElement, value: unknown, definition: UserDataField): FieldInput {
  const field = createField(container, 'tvl-ud-number');
  field.value = formatUserDataNumber(value, definition);
  return withText(field, () => (field.value.trim() ? readNumber(field.value) : undefined));
}

function createFlag(container: HTMLElement, value: unknown): FieldInput {
  const field = createField(container, 'tvl-ud-flag', 'checkbox');
  field.checked = isFlagSet(value);
  return {
    field,
    get texts() {
      return [String(field.checked)];
    },
    set texts([text]) {
      field.checked = text === 'true';
    },
    read: () => field.checked || undefined,
  };
}

function createChoice(container: HTMLElement, value: unknown, definition: UserDataField): FieldInput {
  const options = (definition.options ?? []).map((option) => ({
    value: option,
    label: getChoiceLabel(definition, option),
  }));
  const entries = [{ value: '', label: '' }, ...options];
  const field = createSelectList(container, `id-edit-item-${definition.key}`, entries);
  field.classList.add('tvl-ud-choice');
  setSelectListValue(field, String(value ?? ''));
  return {
    field,
    get texts() {
      return [getSelectListValue(field)];
    },
    set texts([text]) {
      setSelectListValue(field, text);
    },
    read: () => getSelectListValue(field) || undefined,
  };
}

function createCombo(container: HTMLElement, className = ''): HTMLInputElement {
  const frame = document.createElement('div');
  frame.className = `tvl-combo ${className}`.trim();
  container.append(frame);
  return createField(frame, '');
}

/** A date, and a time of day where its field has one. Both keep what is not changed, to the second. */
function createDate(container: HTMLElement, value: unknown, definition: UserDataField): FieldInput {
  const { key, time } = definition;
  const stored = String(value ?? '');
  const [day = '', storedTime = ''] = readStoredDate(stored) ? stored.split('T') : [stored];
  const field = createCombo(container);
  field.classList.add('tvl-ud-date');
  field.value = formatStoredDate(day);
  const picker = new DatePicker(field);
  if (!time) {
    return Object.assign(
      withText(field, () => readDay(field, storedTime)),
      { picker },
    );
  }
  const clock = createTimeField(createCombo(container, `tvl-ud-time-frame id-edit-item-${key}-time`));
  clock.field.classList.add('tvl-ud-time');
  clock.field.placeholder = translate('time_of_day');
  clock.field.ariaLabel = `${getDefinitionLabel(definition)}: ${clock.field.placeholder}`;
  clock.set(storedTime.slice(0, 5));
  const shownTime = clock.field.value;
  // A month or a year has no time of day.
  const offerTime = () => {
    clock.field.disabled = picker.getdate()?.precision !== 'd';
  };
  listen(field, 'input change', offerTime);
  offerTime();
  return {
    field,
    get texts() {
      return [field.value, clock.field.value];
    },
    set texts([date = '', time = '']) {
      field.value = date;
      clock.field.value = time;
      offerTime();
    },
    // A time that can't be read stays as it was.
    read: () => readDay(field, clock.field.value === shownTime ? storedTime : (clock.time ?? storedTime)),
    get misread() {
      if (field.value.trim() && !picker.getdate()) return field;
      return clock.time === null && !clock.field.disabled ? clock.field : undefined;
    },
    picker,
  };
}

function readDay(field: HTMLInputElement, time: string): string | null | undefined {
  if (field.value.trim() === '') return undefined;
  const date = parseDateInput(field);
  return date && writeStoredDate(date, time);
}

/** Puts what a field is filled in with into its row; a field that nobody defined holds text. */
export function createFieldInput(
  container: HTMLElement,
  definition: UserDataField | null,
  value: unknown,
): FieldInput {
  switch (definition?.type) {
    case 'date':
      return createDate(container, value, definition);
    case 'number':
      return createNumber(container, value, definition);
    case 'choice':
      return createChoice(container, value, definition);
    case 'flag':
      return createFlag(container, value);
    default:
      return createText(container, value);
  }
}

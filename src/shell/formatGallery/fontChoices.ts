/*
 * Builds the choices that the item and relation tabs share, and converts between font names and
 * choice IDs. A font's ID holds its index in fontNames, so the first is id-font-name-0.
 */
import { fontNames, translate } from '../../core';
import { type FormatKind, getFormatOptions } from '../../editing';
import type { Choice } from './formatControls';

export const fontChoices: readonly Choice[] = fontNames.map((name, index) => ({
  id: `id-font-name-${index}`,
  name,
  icon: 296,
}));
/**
 * Throws for an ID that is not in fontChoices.
 */
export const fontOf = (chosen: string): string => fontChoices.find(({ id }) => id === chosen)!.name;
/** "" for a font that is not offered. */
export const choiceOfFont = (font: string): string => fontChoices.find(({ name }) => name === font)?.id ?? '';

/** The fixed options of a format. */
export const optionChoices = (kind: FormatKind): Choice[] =>
  getFormatOptions(kind).map(({ id, label, icon }) => ({ id, name: translate(label), icon }));

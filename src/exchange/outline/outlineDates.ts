import { parseDateInput } from '../../core';
import { writeStoredDate } from '../../editing';
import type { JsonGraph } from '../json/graph';

/** Stores dates as date fields do, "1881" and "-0063", where an outline gives the number 1881 and "-63". */
export function storeDates({ nodes = [] }: JsonGraph, isDate: (field: string) => boolean): void {
  for (const { properties } of nodes) {
    const data = properties?.ud ?? {};
    for (const [field, value] of Object.entries(data)) {
      if (!isDate(field) || typeof value === 'object') continue;
      const text = String(value);
      // Unless the year comes first, "3.5.1881" may be in May or in March.
      const date = /^(-|\d{3})/.test(text) && parseDateInput({ value: text });
      data[field] = date ? writeStoredDate(date) : text;
    }
  }
}

import { isRecord, parseProperties } from '../../core';

type Properties = Record<string, unknown>;

/** Writes the keys of one record into another. The one that would change its prototype is no data. */
export function copyKeys(from: object, into: object, copy = (_old: unknown, value: unknown) => value): void {
  const [source, target] = [from as Properties, into as Properties];
  for (const key of Object.keys(source)) {
    if (key !== '__proto__') target[key] = copy(target[key], source[key]);
  }
}

function merge(old: unknown, value: unknown): unknown {
  if (isRecord(old) && isRecord(value)) copyKeys(value, old, merge);
  else return value;
  return old;
}

/** Two property texts in one: what the newer one has counts, record by record. */
export function mergePropertyTexts(older: string | undefined, newer: string | undefined): string {
  if (!older || !newer) return newer || older || '';
  const [old, next] = [parseProperties(older), parseProperties(newer)];
  return old && next ? JSON.stringify(merge(old, next)) : newer;
}

import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { expect, it } from 'vitest';
import { stringTables } from './strings';

const source = import.meta.dirname;
const entries = stringTables.flatMap((table) => Object.entries(table));
const placeholders = (text: string) => [...new Set(text.match(/\{\{\w+\}\}/g))].sort();

it('has every text in every language, with the same placeholders', () => {
  for (const [key, { en, de, es }] of entries) {
    expect([en, de, es].every(Boolean), key).toBe(true);
    expect([placeholders(de), placeholders(es)], key).toEqual([placeholders(en), placeholders(en)]);
  }
});

it('names no text twice', () => {
  const keys = entries.map(([key]) => key);
  expect(keys.filter((key, index) => keys.indexOf(key) !== index)).toEqual([]);
});

it('quotes and tells shares as one writes them in each language', () => {
  for (const [key, { en, de, es }] of entries) {
    expect(en, key).not.toMatch(/[\d}] %/);
    const [german, spanish] = [de, es].map((text) => text.replace(/<[^>]*>/g, ''));
    expect(german, key).not.toMatch(/["”«»]|(?<=^|[\s(])“|[\d}]%/);
    expect(spanish, key).not.toMatch(/["“”„]|[\d}]%/);
  }
});

it('has every text that the code asks for', () => {
  const known = new Set(entries.map(([key]) => key));
  const missing: string[] = [];
  for (const file of readdirSync(source, { recursive: true, encoding: 'utf8' })) {
    if (!file.endsWith('.ts') || file.endsWith('.test.ts')) continue;
    const code = readFileSync(join(source, file), 'utf8');
    // Commands, formats and boards name theirs in a record; 'text' is a type of data, too.
    const asked = /\b(?:(?:translate|command\.label)\(\s*|(?:text|hint|title):\s*(?!'text'))'([a-z]\w*)'/g;
    for (const [, key] of code.matchAll(asked)) if (!known.has(key!)) missing.push(`${key} in ${file}`);
  }
  expect(missing).toEqual([]);
});

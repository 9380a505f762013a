import { cpSync, mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { makeExamples } from '../scripts/makeExample';

const folder = mkdtempSync(join(tmpdir(), 'tavrel-examples-'));
process.once('exit', () => rmSync(folder, { recursive: true, force: true }));

/** Each is made once, for all test files that run one after the other. */
const examples = new Map<string, Promise<string>>();

async function make(name: string, isArranged: boolean): Promise<string> {
  const example = mkdtempSync(join(folder, 'example-'));
  await makeExamples(example, [name], isArranged);
  return example;
}

/**
 * A data folder with an example in it, by default "The Solar System":
 * `openPage('index.html', { data: await exampleData() })`.
 */
export async function exampleData(name = 'example1_en', isArranged = true): Promise<string> {
  const key = `${name} ${isArranged}`;
  if (!examples.has(key)) examples.set(key, make(name, isArranged));
  const data = mkdtempSync(join(folder, 'data-'));
  cpSync(await examples.get(key)!, data, { recursive: true });
  return data;
}

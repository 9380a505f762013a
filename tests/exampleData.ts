import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { makeExamples } from '../scripts/makeExample';

/**
 * A data folder with an example in it, by default "The Solar System":
 * `openPage('index.html', { data: await exampleData() })`.
 */
export async function exampleData(name = 'example1_en', isArranged = true): Promise<string> {
  const data = mkdtempSync(join(tmpdir(), 'tavrel-example-'));
  process.once('exit', () => rmSync(data, { recursive: true, force: true }));
  await makeExamples(data, [name], isArranged);
  return data;
}

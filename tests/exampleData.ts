import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { makeExamples } from '../scripts/makeExample';

/** A data folder with the example "The Solar System" in it: `openPage('index.html', { data: await exampleData() })`. */
export async function exampleData(): Promise<string> {
  const data = mkdtempSync(join(tmpdir(), 'tavrel-example-'));
  process.once('exit', () => rmSync(data, { recursive: true, force: true }));
  await makeExamples(data);
  return data;
}

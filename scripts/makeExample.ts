// Makes dist/examples/NAME.qdb from every examples/NAME.txt, through a host of its own.
import { copyFileSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { startHost } from '../host/server';
import { Client } from '../host/testing/client';
import { readExample } from './exampleSource';
import { ExampleWriter } from './exampleWriter';

const root = join(fileURLToPath(import.meta.url), '..', '..');
const sources = join(root, 'examples');

export const exampleNames = readdirSync(sources)
  .filter((file) => file.endsWith('.txt'))
  .map((file) => file.slice(0, -4));

/** What applications around the page open for a new knowledge base. */
const empty = 'empty';

/**
 * Writes the finished knowledge bases into a folder. Tests may want them as they would look if nobody had saved views and
 * moved items for these.
 */
export async function makeExamples(
  target: string,
  names: readonly string[] = [...exampleNames, empty],
  isArranged = true,
): Promise<void> {
  mkdirSync(target, { recursive: true });
  const data = mkdtempSync(join(tmpdir(), 'tavrel-examples-'));
  try {
    await writeKnowledgeBases(data, names, isArranged);
    for (const name of names) copyFileSync(join(data, `${name}.qdb`), join(target, `${name}.qdb`));
  } finally {
    rmSync(data, { recursive: true, force: true });
  }
}

async function writeKnowledgeBases(
  data: string,
  names: readonly string[],
  isArranged: boolean,
): Promise<void> {
  const host = await startHost({ data, page: join(root, 'dist', 'page'), port: 0 });
  try {
    for (const name of names) {
      const first = await Client.connect(host.address);
      const { i } = await first.send('newdatabase', { databasename: `draft of ${name}` });
      const author = await Client.connect(host.address, i);
      if (name !== empty) await write(name, author, isArranged);
      // A copy is compact and has no undo history.
      await author.send('copydatabase', { databasename: name });
    }
  } finally {
    await host.close();
  }
}

async function write(name: string, author: Client, isArranged: boolean): Promise<void> {
  const example = readExample(readFileSync(join(sources, `${name}.txt`), 'utf8'));
  if (!isArranged) {
    example.views = [];
    for (const { format } of example.items) delete format.shift1;
  }
  try {
    await new ExampleWriter(author, example, sources).write();
  } catch (error) {
    throw new Error(`${name}: ${(error as Error).message}`);
  }
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const names = process.argv.slice(2);
  await makeExamples(join(root, 'dist', 'examples'), names.length ? names : undefined);
}

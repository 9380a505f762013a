// Makes dist/examples/NAME.qdb from every examples/NAME.txt, through a host of its own.
import { copyFileSync, mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { startHost } from '../host/server';
import { Client } from '../host/testing/client';
import type { ImportDataReply, ImportedData } from '../protocol';
import { type ExampleSource, noteHtml, readExample } from './exampleSource';

const root = join(fileURLToPath(import.meta.url), '..', '..');
const sources = join(root, 'examples');

/** Writes the finished knowledge bases into a folder. */
export async function makeExamples(target: string): Promise<void> {
  const names = readdirSync(sources)
    .filter((file) => file.endsWith('.txt'))
    .map((file) => file.slice(0, -4));
  mkdirSync(target, { recursive: true });
  const data = mkdtempSync(join(tmpdir(), 'tavrel-examples-'));
  try {
    await writeKnowledgeBases(data, names);
    for (const name of names) copyFileSync(join(data, `${name}.qdb`), join(target, `${name}.qdb`));
  } finally {
    rmSync(data, { recursive: true, force: true });
  }
}

async function writeKnowledgeBases(data: string, names: readonly string[]): Promise<void> {
  const host = await startHost({ data, page: join(root, 'dist', 'page'), port: 0 });
  try {
    for (const name of names) {
      const first = await Client.connect(host.address);
      const { i } = await first.send('newdatabase', { databasename: `draft of ${name}` });
      const author = await Client.connect(host.address, i);
      await fill(author, readExample(readFileSync(join(sources, `${name}.txt`), 'utf8')));
      // A copy is compact and has no undo history.
      await author.send('copydatabase', { databasename: name });
    }
  } finally {
    await host.close();
  }
}

async function fill(author: Client, example: ExampleSource): Promise<void> {
  const categoryIndex = (name: string | undefined) => {
    const index = example.categories.findIndex((category) => category.name === name);
    if (name && index < 0) throw new Error(`There is no category "${name}".`);
    return index;
  };
  const { ti: ids } = await importData(author, {
    it: example.categories.map(({ name, properties }, ti) => ({
      ti,
      tn: name,
      tp: JSON.stringify(properties),
    })),
    rt: example.relationCategories.map(({ name, properties }, tr) => ({
      tr,
      tn: name,
      tp: JSON.stringify(properties),
    })),
    i: example.items.map((item, i) => {
      const type = example.categories[categoryIndex(item.category)]?.properties.udtype;
      const data = Object.keys(item.data).length ? { ud: { ...(type ? { type } : {}), ...item.data } } : {};
      return {
        i,
        ti: categoryIndex(item.category),
        n: item.name,
        d: item.description,
        u: item.link,
        o: JSON.stringify({ ...item.format, ...data }),
        tg: item.tags.map(categoryIndex),
      };
    }),
    r: example.relations.map(({ from, to, name, back, across }, r) => ({
      r,
      tr: example.relationCategories.findIndex((category) => category.name === name),
      f: from,
      t: to,
      n: name,
      b: back,
      // Relations across the outline show up as soon as one of their ends is the centre.
      v: across ? 1 : -1,
    })),
  });

  const idOf = (index: number) => ids[String(index)]!;
  const addressOf = (name: string) => {
    const index = example.items.findIndex((item) => item.name === name);
    if (index < 0) throw new Error(`A note names "${name}", which is no item.`);
    return `itemid://${idOf(index)}`;
  };
  await importData(author, {
    uei: 1,
    i: example.items.flatMap((item, index) =>
      item.note.length ? [{ i: idOf(index), a: noteHtml(item.note, addressOf) }] : [],
    ),
  });

  for (const [index, item] of example.items.entries()) {
    if (!item.picture) continue;
    const read = (name: string) => readFileSync(join(sources, 'pictures', name)).toString('base64');
    const picture = {
      i: idOf(index),
      n: item.name,
      dt: 'svg',
      mt: 'image/svg+xml',
      id: read(item.picture),
      sid: read(item.picture.replace('.svg', '.png')),
      uri: `example-${item.picture}`,
      u: -1,
    };
    await author.send('importimage', { jsonimagedata: JSON.stringify(picture) });
  }
  await author.send('setdiagramproperty', { name: 'dp', value: JSON.stringify(example.settings) });
}

function importData(author: Client, data: ImportedData): Promise<ImportDataReply> {
  return author.send('importdata', { jsondata: JSON.stringify(data) });
}

if (process.argv[1] === fileURLToPath(import.meta.url)) await makeExamples(join(root, 'dist', 'examples'));

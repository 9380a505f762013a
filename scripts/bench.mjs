// `npm run bench`: measures what must be fast. Names after `--` choose single files of bench/.
import { readdirSync } from 'node:fs';
import { prepare, root } from './prepare.mjs';

await prepare({ build: false });
process.chdir(root);
const { runnerImport } = await import('vite');
const wanted = process.argv.slice(2);
const names = readdirSync('bench').flatMap((file) => (file.endsWith('.ts') ? [file.replace('.ts', '')] : []));
for (const name of names.filter((name) => !wanted.length || wanted.includes(name))) {
  const { module } = await runnerImport(`./bench/${name}.ts`);
  await module.bench();
}

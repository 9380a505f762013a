// `npm run bench`: measures what must be fast. Names after `--` choose single files of bench/.
import { spawnSync } from 'node:child_process';
import { readdirSync } from 'node:fs';
import { prepare, root } from './prepare.mjs';

await prepare({ build: false });
const wanted = process.argv.slice(2);
const files = readdirSync(`${root}/bench`)
  .filter((file) => file.endsWith('.ts'))
  .filter((file) => !wanted.length || wanted.includes(file.replace('.ts', '')));
for (const file of files) {
  const bench = spawnSync(process.execPath, ['node_modules/tsx/dist/cli.mjs', `bench/${file}`], {
    cwd: root,
    stdio: 'inherit',
  });
  if (bench.status !== 0) process.exit(bench.status ?? 1);
}

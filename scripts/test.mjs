// `npm test`: installs what is missing, the browser included, and runs every test.
import { spawnSync } from 'node:child_process';
import { findBrowser, prepare, root } from './prepare.mjs';

await prepare({ build: false });
findBrowser();
const vitest = spawnSync(
  process.execPath,
  ['node_modules/vitest/vitest.mjs', 'run', ...process.argv.slice(2)],
  {
    cwd: root,
    stdio: 'inherit',
  },
);
process.exit(vitest.status ?? 1);

// `npm start`: installs what is missing, builds what is out of date, starts the host.
import { spawn } from 'node:child_process';
import { prepare, root } from './prepare.mjs';

await prepare({ build: true });
const host = spawn(process.execPath, ['dist/host/main.js', ...process.argv.slice(2)], {
  cwd: root,
  stdio: 'inherit',
  env: { ...process.env, TAVREL_CWD: process.env.INIT_CWD ?? process.cwd() },
});
const pass = (signal) => {
  // Windows would end the host at once; its console tells the host itself.
  if (process.platform !== 'win32') host.kill(signal);
};
for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP']) process.on(signal, pass);
host.on('exit', (code) => process.exit(code ?? 1));

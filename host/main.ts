import { spawn } from 'node:child_process';
import { homedir } from 'node:os';
import { dirname, join, resolve } from 'node:path';
import { fileURLToPath } from 'node:url';
import { parseArgs } from 'node:util';
import { startHost } from './server';

/** Settings of the page are kept by address, so the port stays the same from one start to the next. */
const usualPort = 4720;

function stop(sentence: string): never {
  console.error(sentence);
  process.exit(1);
}

function readOptions() {
  try {
    const { values } = parseArgs({
      options: {
        port: { type: 'string', default: String(usualPort) },
        data: { type: 'string', default: join(homedir(), 'Tavrel') },
        'no-open': { type: 'boolean', default: false },
      },
    });
    const port = Number(values.port);
    if (!/^\d+$/.test(values.port) || port > 65535) stop(`"${values.port}" is no port number.`);
    // An empty name would be the current folder.
    if (!values.data.trim()) stop('"--data" needs the name of a folder.');
    const data = resolve(process.env.TAVREL_CWD ?? process.cwd(), values.data);
    return { port, data, open: !values['no-open'] };
  } catch (error) {
    const [reason] = (error as Error).message.split('. ');
    stop(`${reason}. The options are --port N, --data DIR and --no-open, after "npm start --".`);
  }
}

/** Shows the page in the user's browser, where there is a desktop. */
function openInBrowser(address: string): void {
  const { platform, env } = process;
  if (platform !== 'darwin' && platform !== 'win32' && !env.DISPLAY && !env.WAYLAND_DISPLAY) return;
  const [command, ...before] =
    platform === 'darwin' ? ['open'] : platform === 'win32' ? ['cmd', '/c', 'start', '""'] : ['xdg-open'];
  spawn(command!, [...before, address], { stdio: 'ignore', detached: true })
    .on('error', () => {})
    .unref();
}

const options = readOptions();
const page = join(dirname(fileURLToPath(import.meta.url)), '..', 'page');
try {
  const host = await startHost({
    data: options.data,
    page,
    port: options.port,
    remote: {
      allowPrivate: process.env.TAVREL_ALLOW_PRIVATE === '1',
      userAgent: process.env.TAVREL_USER_AGENT,
    },
  });
  console.log(`Tavrel is ready: ${host.address}\nYour knowledge bases are in ${options.data}`);
  let isEnding = false;
  const end = async () => {
    // One Ctrl+C comes twice, from the terminal and from the start script: closing must not be cut short.
    if (isEnding) return;
    isEnding = true;
    await host.close();
    process.exit(0);
  };
  for (const signal of ['SIGINT', 'SIGTERM', 'SIGHUP'] as const) process.on(signal, end);
  if (options.open) openInBrowser(host.address);
} catch (error) {
  const code = (error as NodeJS.ErrnoException).code;
  if (code === 'EADDRINUSE') stop(`Port ${options.port} is in use: choose another with --port N.`);
  if (code === 'EACCES') stop(`Tavrel may not use port ${options.port}: choose another with --port N.`);
  stop((error as Error).message);
}

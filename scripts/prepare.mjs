import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { existsSync, mkdirSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import { delimiter, dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';

export const root = dirname(dirname(fileURLToPath(import.meta.url)));

function stop(sentence) {
  console.error(sentence);
  process.exit(1);
}

function run(command, args, failure, options = {}) {
  const result = spawnSync(command, args, { cwd: root, stdio: 'inherit', ...options });
  if (result.error || result.status !== 0) stop(failure);
}

function stamp(name) {
  return join(root, 'node_modules', '.cache', 'tavrel', name);
}

function isCurrent(name, value) {
  return existsSync(stamp(name)) && readFileSync(stamp(name), 'utf8') === value;
}

function remember(name, value) {
  mkdirSync(dirname(stamp(name)), { recursive: true });
  writeFileSync(stamp(name), value);
}

function hashOf(paths) {
  const hash = createHash('sha256');
  const add = (path) => {
    const info = statSync(path, { throwIfNoEntry: false });
    if (!info) return;
    if (info.isDirectory()) for (const name of readdirSync(path).sort()) add(join(path, name));
    else hash.update(`${path}\0${info.size}\0${info.mtimeMs}\n`);
  };
  for (const path of paths) add(join(root, path));
  return hash.digest('hex');
}

/** Adds what is new. All are installed anew only where there are none, or for another Node.js. */
function installPackages() {
  console.log('Installing packages (a few minutes the first time) …');
  if (existsSync(join(root, 'node_modules', 'better-sqlite3'))) {
    runNpm(['install', '--no-save']);
    const open = "new (require('better-sqlite3'))(':memory:')";
    if (spawnSync(process.execPath, ['-e', open], { cwd: root, stdio: 'ignore' }).status === 0) return;
  }
  runNpm(['ci']);
}

function runNpm(command) {
  const isWindows = process.platform === 'win32';
  const result = spawnSync(
    isWindows ? 'npm.cmd' : 'npm',
    [...command, '--no-audit', '--no-fund', '--loglevel=error', '--fetch-retry-mintimeout=2000'],
    { cwd: root, stdio: ['inherit', 'inherit', 'pipe'], encoding: 'utf8', shell: isWindows },
  );
  if (result.status === 0) return;
  if (
    /\b(?:EAI_AGAIN|ENOTFOUND|ECONNREFUSED|ECONNRESET|ETIMEDOUT|ENETUNREACH|EHOSTUNREACH)\b/.test(
      result.stderr,
    )
  ) {
    stop('The packages could not be downloaded: connect to the internet and start again.');
  }
  if (/\b(?:EACCES|EPERM|EROFS)\b/.test(result.stderr)) {
    stop(`The packages could not be installed: npm may not write to ${root} or to your home directory.`);
  }
  stop(
    `${result.stderr ?? ''}\nThe packages could not be installed. Where no ready-made database module exists for this machine, a C++ compiler, make and Python 3 are needed.`,
  );
}

/** Brings packages, and on request the built application, up to date; quick when nothing changed. */
export async function prepare({ build }) {
  const packages = createHash('sha256')
    .update(readFileSync(join(root, 'package-lock.json')))
    .update(process.versions.modules)
    .digest('hex');
  if (!isCurrent('packages', packages)) {
    installPackages();
    remember('packages', packages);
  }
  if (!build) return;
  const sources = hashOf([
    'src',
    'protocol',
    'host',
    'public',
    'index.html',
    'vite.config.ts',
    'scripts/helpPages.ts',
    'package.json',
    'package-lock.json',
  ]);
  const isBuilt = ['page/index.html', 'host/main.js'].every((file) => existsSync(join(root, 'dist', file)));
  if (!isBuilt || !isCurrent('build', sources)) {
    console.log('Building …');
    runVite([], 'The page could not be built.');
    runVite(['--ssr', 'host/main.ts', '--outDir', 'dist/host'], 'The host could not be built.');
    remember('build', sources);
  }
  buildRelay();
  makeExamples();
}

function runVite(options, failure) {
  const vite = join(root, 'node_modules', 'vite', 'bin', 'vite.js');
  run(process.execPath, [vite, 'build', '--logLevel', 'warn', ...options], failure);
}

/** The program that assistants start, `dist/relay.js`. */
function buildRelay() {
  const sources = hashOf(['relay', 'protocol/agent.ts', 'package.json', 'package-lock.json']);
  if (isCurrent('relay', sources) && existsSync(join(root, 'dist', 'relay.js'))) return;
  runVite(['--config', 'relay/vite.config.ts'], 'The relay could not be built.');
  remember('relay', sources);
}

/** The shipped knowledge bases, made from their text files. */
function makeExamples() {
  const files = hashOf([
    'examples',
    'scripts/makeExample.ts',
    'scripts/exampleSource.ts',
    'scripts/exampleNote.ts',
    'scripts/exampleWriter.ts',
    'src/core/session/bookmarks.ts',
    'host/store/schema.ts',
  ]);
  // The dates of a plan among them move with the years, in summer.
  const now = new Date();
  const sources = `${files} ${now.getFullYear()} ${now.getMonth() < 6 ? 'spring' : 'autumn'}`;
  if (isCurrent('examples', sources) && existsSync(join(root, 'dist', 'examples', 'empty.qdb'))) return;
  const tsx = join(root, 'node_modules', 'tsx', 'dist', 'cli.mjs');
  run(process.execPath, [tsx, 'scripts/makeExample.ts'], 'The examples could not be made.');
  remember('examples', sources);
}

/** A Chromium for the tests: named by TAVREL_BROWSER, on the PATH, or installed where that can be done. */
export function findBrowser() {
  const onPath = () =>
    (process.env.PATH ?? '')
      .split(delimiter)
      .some((folder) =>
        ['chromium', 'chromium-browser', 'google-chrome', 'chrome'].some((name) =>
          existsSync(join(folder, name)),
        ),
      );
  if (process.env.TAVREL_BROWSER || onPath()) return;
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    console.log('Installing Chromium for the tests …');
    const env = { ...process.env, DEBIAN_FRONTEND: 'noninteractive' };
    spawnSync('apt-get', ['update', '-qq'], { stdio: 'ignore', env });
    spawnSync('apt-get', ['install', '-y', '-qq', 'chromium', 'fonts-noto-color-emoji'], {
      stdio: 'ignore',
      env,
    });
  }
  if (!onPath()) {
    stop(
      'The tests need Chromium: install it so that it is on the PATH, or name its program in TAVREL_BROWSER.',
    );
  }
}

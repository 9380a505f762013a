import { readdirSync } from 'node:fs';
import { defineConfig, normalizePath, type Plugin, runnerImport } from 'vite';

/**
 * The page. In mode "test" the build also takes the pages under tests/pages, which hand single rooms to
 * the browser tests; TAVREL_PAGES=widgets,icons limits the build to the pages named.
 */
function pages(mode: string): string[] {
  if (mode !== 'test') return ['index.html'];
  const wanted = process.env.TAVREL_PAGES?.split(',');
  const kits = readdirSync('tests/pages').filter((name) => name.endsWith('.html'));
  return ['index.html', ...kits.map((name) => `tests/pages/${name}`)].filter(
    (path) => !wanted || wanted.includes(path.replace(/^.*\//, '').replace('.html', '')),
  );
}

/**
 * Of what a room offers at its door, only what somebody uses is loaded. A file behind it of which nobody uses anything is
 * left out, whatever it would do by itself.
 */
const rooms = normalizePath(`${process.cwd()}/src/`);
const isOffered = (id: string): boolean =>
  id.startsWith(rooms) && /\/.*\.ts$/.test(id.slice(rooms.length)) && !id.endsWith('/index.ts');

/** So a file that is imported only for what it does would vanish without a word: the build ends and says so. */
const droppedImports: Plugin = {
  name: 'dropped-imports',
  apply: 'build',
  enforce: 'pre',
  async transform(code, id) {
    if (!id.startsWith(rooms)) return;
    for (const [, path] of code.matchAll(/^import\s*['"]([^'"]+)['"]/gm)) {
      const file = (await this.resolve(path!, id))?.id;
      if (!file || !isOffered(file)) continue;
      const name = (of: string) => of.slice(rooms.length);
      this.error(
        `${name(id)} imports ${name(file)} only for what it does, and the build would leave it out: export a function there and call it.`,
      );
    }
  },
};

/** The pages of the help, made from the tables that the application uses. */
const helpPages: Plugin = {
  name: 'help-pages',
  async generateBundle() {
    const { module } = await runnerImport<typeof import('./scripts/helpPages')>('./scripts/helpPages.ts');
    for (const [name, source] of module.makeHelpPages())
      this.emitFile({ type: 'asset', fileName: `html/${name}`, source });
  },
};

export default defineConfig(({ mode, isSsrBuild }) => ({
  base: './',
  plugins: isSsrBuild ? [] : [droppedImports, helpPages],
  build: {
    target: 'es2022',
    outDir: 'dist/page',
    emptyOutDir: true,
    copyPublicDir: !isSsrBuild,
    chunkSizeWarningLimit: 1500,
    reportCompressedSize: false,
    rolldownOptions: {
      input: pages(mode),
      treeshake: { moduleSideEffects: (id) => !isOffered(id) },
    },
  },
  worker: { format: 'es' },
}));

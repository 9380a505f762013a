import { readdirSync } from 'node:fs';
import { defineConfig } from 'vite';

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

export default defineConfig(({ mode, isSsrBuild }) => ({
  base: './',
  build: {
    target: 'es2022',
    outDir: 'dist/page',
    emptyOutDir: true,
    copyPublicDir: !isSsrBuild,
    chunkSizeWarningLimit: 1500,
    reportCompressedSize: false,
    rolldownOptions: { input: pages(mode) },
  },
  worker: { format: 'es' },
}));

import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { build } from 'vite';
import type { TestProject } from 'vitest/node';

declare module 'vitest' {
  export interface ProvidedContext {
    /** Folder of the page built for this run. */
    page: string;
  }
}

/** Builds the page once for all browser tests of a run. */
export default async function setup(project: TestProject): Promise<() => void> {
  const page = mkdtempSync(join(tmpdir(), 'tavrel-page-'));
  await build({ mode: 'test', logLevel: 'error', build: { outDir: page, emptyOutDir: true, minify: false } });
  project.provide('page', page);
  return () => rmSync(page, { recursive: true, force: true });
}

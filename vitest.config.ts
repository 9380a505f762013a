import { defineConfig } from 'vitest/config';
import { BaseSequencer, type TestSpecification } from 'vitest/node';

/** Small files that take long: nobody is to wait for one of them alone at the end. */
const longest = ['everyTour', 'exampleViews', 'benches'];

/** Browser tests follow those that need none. Of both large files begin first, and before them those that take longest. */
class LongestFirst extends BaseSequencer {
  override async sort(files: TestSpecification[]): Promise<TestSpecification[]> {
    const order = ({ moduleId, project }: TestSpecification) =>
      (project.name === 'browser' ? 1 : 0) +
      (longest.some((name) => moduleId.endsWith(`/${name}.test.ts`)) ? 0 : 0.5);
    return (await super.sort(files)).sort((one, other) => order(one) - order(other));
  }
}

export default defineConfig({
  test: {
    // With a broken page every browser test would wait for its own time to run out.
    bail: process.env.CI ? 15 : 0,
    sequence: { sequencer: LongestFirst },
    // Each has a browser beside it. Stated for one project, `--maxWorkers` would change nothing about it.
    maxWorkers: '75%',
    projects: [
      {
        test: {
          name: 'unit',
          include: ['{src,host,relay,protocol,scripts}/**/*.test.ts'],
          setupFiles: ['src/strings.ts'],
          environment: 'node',
          testTimeout: 20_000,
        },
      },
      {
        test: {
          name: 'browser',
          include: ['tests/**/*.test.ts'],
          environment: 'node',
          // One browser serves all files of a worker, each with windows and a host of its own.
          isolate: false,
          setupFiles: ['tests/afterFile.ts'],
          globalSetup: ['tests/setup.ts'],
          testTimeout: 60_000,
          hookTimeout: 60_000,
          expect: { poll: { timeout: 20_000 } },
          // On a busy machine an event can come late; what failed at first is still reported.
          retry: 2,
        },
      },
    ],
  },
});

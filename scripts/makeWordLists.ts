// Writes public/wordlists/: how often the words of five languages are used, for the analysis of texts. Run it with
// `npx tsx scripts/makeWordLists.ts` after an update of the packages that the words come from.
import { mkdirSync, readFileSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { writeWordList } from '../src/exchange/textAnalysis/wordFrequencies';

const folder = join(dirname(fileURLToPath(import.meta.url)), '..', 'public', 'wordlists');
const require = createRequire(import.meta.url);

/** Codes of the languages, and the packages whose most common words are taken. */
const sources = {
  de: '@zxcvbn-ts/language-de',
  en: '@zxcvbn-ts/language-en',
  es: '@zxcvbn-ts/language-es-es',
  fr: '@zxcvbn-ts/language-fr',
  it: '@zxcvbn-ts/language-it',
};

/** The words stand in order of frequency, which follows from the rank: the first ones a little less than 1 / rank. */
const rankOffset = 2.7;

function withFrequencies(words: string[]): [string, number][] {
  const weights = words.map((_, index) => 1 / (index + 1 + rankOffset));
  const total = weights.reduce((sum, weight) => sum + weight, 0);
  return words.map((word, index) => [word, weights[index]! / total]);
}

const read = (path: string): string => {
  try {
    return readFileSync(path, 'utf8').trim();
  } catch {
    return '';
  }
};

mkdirSync(folder, { recursive: true });
const notices = new Set<string>();
for (const [code, source] of Object.entries(sources)) {
  const { dictionary } = require(source) as { dictionary: Record<string, string[]> };
  const key = Object.keys(dictionary).find((name) => name.startsWith('commonWords'))!;
  // Neighbours share their beginnings, which are written once.
  const words = withFrequencies(dictionary[key]!).sort(([a], [b]) => (a < b ? -1 : 1));
  writeFileSync(join(folder, `wf_${code}.js`), `var wf_${code}=${JSON.stringify(writeWordList(words))};\n`);
  const home = join(dirname(require.resolve(source)), '..');
  for (const name of ['NOTICE.md', 'LICENSE.txt']) notices.add(read(join(home, name)));
}
const intro = `The word lists in this folder are made from these packages:\n${Object.values(sources).join('\n')}`;
writeFileSync(join(folder, 'NOTICE.txt'), `${[intro, ...notices].filter(Boolean).join('\n\n---\n\n')}\n`);

// Writes src/core/graphics/colorTable.ts: the colours of the named schemes, without the library that knows them. Run it with
// `npx tsx scripts/makeColorTable.ts` after changing the choice below.
import { writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import * as chromatic from 'd3-scale-chromatic';

/** In the order in which they are offered. */
const chosen = [
  'Greys YlGn YlGnBu GnBu BuGn PuBuGn PuBu BuPu RdPu PuRd OrRd YlOrRd YlOrBr Purples Blues Greens Oranges Reds',
  'PuOr BrBG PRGn PiYG RdBu RdGy RdYlBu Spectral RdYlGn',
  'Accent Dark2 Paired Pastel1 Pastel2 Set1 Set2 Set3',
];

const digitsOf = (colors: string[]) => colors.map((color) => color.slice(1)).join('');

const rows = chosen.flatMap((names) =>
  names.split(' ').map((name) => {
    const list = (chromatic as unknown as Record<string, (string | string[])[]>)[`scheme${name}`]!;
    // Either one palette for each number of colours, or a single one of which the first are taken.
    const palettes = Array.isArray(list[3]) ? list.filter(Array.isArray) : [list as string[]];
    return [name, ...palettes.map(digitsOf)].join(' ');
  }),
);

const file = join(fileURLToPath(import.meta.url), '..', '..', 'src/core/graphics/colorTable.ts');
writeFileSync(
  file,
  `/**
 * The colour schemes, one a line: the name and its palettes, six digits a colour. There is one palette for each number
 * of colours from three on, or a single one of which the first are taken. Made by scripts/makeColorTable.ts.
 */
export const colorTable = \`
${rows.join('\n')}
\`;
`,
);

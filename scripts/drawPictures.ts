import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileTypeIcons } from '../src/core/data/fileTypes';
import { svgIcons } from '../src/widgets/icons/drawings';
import { page as sheet } from '../src/widgets/icons/drawings/parts';
import { box, line, ring, solid } from '../src/widgets/icons/strokes';
import { launchBrowser } from '../tests/browser';

/**
 * Draws the shipped pictures: the strip of file-type icons and the logo. Run it with "npx tsx" after
 * changing a drawing.
 */

const images = join(import.meta.dirname, '..', 'public', 'images');
const cellSize = 128;

/** By index in the strip; `paper` is the colour behind the drawing. */
const fileTypes: Record<number, (paper: string) => string> = {
  0: () => svgIcons.textdoc,
  2: () => box(3, 4, 18, 16) + line('M3 9.3h18M3 14.7h18M9.5 4v16'),
  4: () => box(3, 4, 18, 12.5) + line('M12 16.5V20M8 20.5h8M8.5 12.5v-2M12 12.5V7.5M15.5 12.5V9.5'),
  6: () => box(5.5, 3, 14.5, 18) + line('M10 3v18M3.5 7.5h4M3.5 12h4M3.5 16.5h4M13.5 8h3'),
  8: () => svgIcons.globe,
  10: (paper) =>
    sheet +
    solid(
      'M3.5 10.5h17a1.5 1.5 0 0 1 1.5 1.5v6a1.5 1.5 0 0 1-1.5 1.5h-17A1.5 1.5 0 0 1 2 18v-6a1.5 1.5 0 0 1 1.5-1.5z',
    ) +
    `<g stroke="${paper}" fill="none">${line('M5 17.3v-4.6h1.4a1.35 1.35 0 0 1 0 2.7H5M10.5 12.7v4.6h.8a2.3 2.3 0 0 0 0-4.6zM16.3 17.3v-4.6h2.9M16.3 15h2.4', 1.3)}</g>`,
  12: () => box(3, 5, 18, 14) + line('M3.8 7l8.2 6 8.2-6'),
  14: () => svgIcons.doc,
  16: () => svgIcons.image,
  18: () => svgIcons.mindmapcurved,
  20: () => ring(5.5, 18.5, 2.8) + ring(18.5, 5.5, 2.8) + line('M7.6 16.4l8.8-8.8'),
  22: () =>
    line(
      'M6 4h12a2 2 0 0 1 2 2v9l-5 5H6a2 2 0 0 1-2-2V6a2 2 0 0 1 2-2zM20 15h-3a2 2 0 0 0-2 2v3M8 9h8M8 13h4',
    ),
  24: () => svgIcons.code,
  26: () => box(3, 4, 18, 5, 1.5) + line('M4.7 9v9a2 2 0 0 0 2 2h10.6a2 2 0 0 0 2-2V9M10 13h4'),
  28: () => ring(6.8, 17.5, 2.8) + ring(17.2, 15.5, 2.8) + line('M9.6 17.5V6L20 4v11.5'),
  30: () => box(3, 5, 18, 14) + solid('M10 9v6q0 .9.8.4l4.6-3q.7-.4 0-.8l-4.6-3q-.8-.5-.8.4z'),
  32: () =>
    box(9.5, 4, 5, 5, 1) +
    box(3, 15.5, 5, 5, 1) +
    box(16, 15.5, 5, 5, 1) +
    line('M9.5 6.5a8 8 0 0 0-4 9M14.5 6.5a8 8 0 0 1 4 9'),
};

function cell(index: number, ink: string, paper: string, sticker: boolean): string {
  const drawing = fileTypes[index](paper);
  // A white rim and ground keep the coloured drawing readable on dark panels.
  const rim = sticker
    ? `<g color="#fff" stroke="#fff" fill="#fff" stroke-width="6">${drawing.replace(/ stroke-width="[^"]*"/g, '')}</g>`
    : '';
  return `<svg width="${cellSize}" height="${cellSize}" viewBox="-4.5 -4.5 33 33" stroke-linecap="round" stroke-linejoin="round">${rim}<g color="${ink}" stroke="${ink}" fill="none" stroke-width="2.2">${drawing}</g></svg>`;
}

const strip = Object.keys(fileTypes)
  .map(Number)
  .sort((a, b) => a - b)
  .map((index) => {
    const color = `rgb(${fileTypeIcons.find(({ icon }) => icon === index)?.color.join(' ')})`;
    return cell(index, color, '#fff', true) + cell(index, '#fff', color, false);
  })
  .join('');

async function draw(markup: string, width: number, height: number, name: string) {
  const page = await browser.newPage({ viewport: { width, height } });
  await page.setContent(`<style>body{margin:0;display:flex}svg{flex:none}</style>${markup}`);
  await page.screenshot({ path: join(images, name), omitBackground: true });
  await page.close();
}

const browser = await launchBrowser();
await draw(strip, cellSize * Object.keys(fileTypes).length * 2, cellSize, 'icons.png');
await draw(readFileSync(join(images, 'favicon.svg'), 'utf8'), 256, 256, 'tvl-icon.png');
await browser.close();

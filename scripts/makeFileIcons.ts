// Draws public/images/icons.png: the icons of file types and addresses side by side, each first in its colour and
// then in white for a coloured button. Run it with `npx tsx scripts/makeFileIcons.ts`.
import { writeFileSync } from 'node:fs';
import { chromium } from 'playwright-core';
import { fileTypeIcons } from '../src/core/fileTypes';
import { findBrowser } from '../tests/driver';

const size = 64;
const page = '<path d="M7 3h7l4 4v14H7z"/><path d="M14 3v4h4"/>';

/** Drawings on 24 by 24 by their place in the strip. */
const drawings: Record<number, string> = {
  0: `${page}<path d="M10 12h5M10 15h5M10 18h3"/>`,
  2: '<path d="M4 5h16v14H4zM4 10h16M4 14.5h16M10 5v14"/>',
  4: '<path d="M4 4h16M5 4v11h14V4M12 15v3M8.5 21l3.5-3 3.5 3"/><path d="M9 11.5V10M12 11.5V8M15 11.5V9"/>',
  6: '<path d="M6 3h12v18H6zM9.5 3v18"/><path d="M13 8h2M13 12h2"/>',
  8: '<circle cx="12" cy="12" r="9"/><path d="M3 12h18M12 3c5 5 5 13 0 18M12 3c-5 5-5 13 0 18"/>',
  10: `${page}<path d="M10 18v-6h2.2a1.8 1.8 0 0 1 0 3.6H10"/>`,
  12: '<path d="M3 6h18v12H3z"/><path d="m3.5 6.5 8.5 7 8.5-7"/>',
  14: page,
  16: '<path d="M4 5h16v14H4z"/><circle cx="9" cy="10" r="1.5"/><path d="m4.5 18 5-4.5 3 2.5 3.5-4 3.8 4.5"/>',
  18: '<circle cx="12" cy="6" r="2.5"/><circle cx="5.5" cy="17.5" r="2.5"/><circle cx="18.5" cy="17.5" r="2.5"/><path d="m10.7 8.2-4 7M13.3 8.2l4 7M8 17.5h8"/>',
  20: '<path d="M10 14a4 4 0 0 0 5.7 0l3-3A4 4 0 0 0 13 5.3l-1 1"/><path d="M14 10a4 4 0 0 0-5.7 0l-3 3A4 4 0 0 0 11 18.7l1-1"/>',
  22: '<path d="M5 6h14M5 10h14M5 14h14M5 18h8"/>',
  24: '<path d="m8 7-5 5 5 5M16 7l5 5-5 5M13.5 5l-3 14"/>',
  26: '<path d="M5 8h14v12H5zM4 4h16v4H4z"/><path d="M10 12h4"/>',
  28: '<circle cx="7" cy="17.5" r="2.5"/><circle cx="17" cy="15.5" r="2.5"/><path d="M9.5 17.5V6l10-2v11.5"/>',
  30: '<path d="M3 6h12v12H3z"/><path d="m15 11 6-4v10l-6-4"/>',
  32: '<path d="m4 20 1-4.5L16 4.5l3.5 3.5L8.5 19z"/><path d="m13.5 7 3.5 3.5"/>',
};

const icon = (place: number): string => {
  const even = place - (place % 2);
  const color = place % 2 ? '255,255,255' : fileTypeIcons.find((rule) => rule.icon === even)!.color.join();
  // The buttons are round: the drawing keeps clear of the corners.
  return (
    `<g transform="translate(${place * size + 14} 14) scale(1.5)" stroke="rgb(${color})" fill="none" ` +
    `stroke-width="2" stroke-linecap="round" stroke-linejoin="round">${drawings[even]}</g>`
  );
};

const count = Math.max(...Object.keys(drawings).map(Number)) + 2;
const icons = Array.from({ length: count }, (_, place) => icon(place)).join('');
const browser = await chromium.launch({ executablePath: findBrowser() });
const view = await browser.newPage({ viewport: { width: count * size, height: size } });
await view.setContent(
  `<body style="margin:0"><svg xmlns="http://www.w3.org/2000/svg" width="${count * size}" height="${size}">${icons}</svg>`,
);
const picture = await view.screenshot({ omitBackground: true });
await browser.close();
writeFileSync(new URL('../public/images/icons.png', import.meta.url), picture);

// Renders the drawings of the examples as previews of 90 × 90 points: examples/pictures/NAME.png from
// NAME.svg. Run it with `npx tsx scripts/renderPictures.ts` after changing a drawing; it needs Chromium.
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { launchBrowser } from '../tests/browser';

const folder = join(fileURLToPath(import.meta.url), '..', '..', 'examples', 'pictures');
const browser = await launchBrowser();
const page = await browser.newPage({ viewport: { width: 90, height: 90 } });
for (const name of readdirSync(folder).filter((file) => file.endsWith('.svg'))) {
  const drawing = readFileSync(join(folder, name)).toString('base64');
  await page.setContent(
    `<body style="margin:0"><img width="90" height="90" src="data:image/svg+xml;base64,${drawing}">`,
  );
  await page.locator('img').evaluate((image: HTMLImageElement) => image.decode());
  await page.screenshot({ path: join(folder, name.replace('.svg', '.png')), omitBackground: true });
}
await browser.close();

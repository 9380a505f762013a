import { expect, inject, it, onTestFinished, vi } from 'vitest';
import { benchDiagram } from '../bench/diagram';
import { bench as benchHost } from '../bench/host';
import { openPage } from './driver';

it('plays all benches', async () => {
  const log = vi.spyOn(console, 'log').mockReturnValue();
  onTestFinished(() => void log.mockRestore());
  await benchHost();
  const { page, host, close } = await openPage('about:blank');
  await benchDiagram({ browser: page.context().browser()!, kits: host, host, page: inject('page') });
  await close();
  const lines = log.mock.calls.map(([line]) => String(line));
  expect(lines.filter((line) => /NaN|Infinity|undefined/.test(line))).toEqual([]);
}, 200_000);

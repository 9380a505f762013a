import { expect, it } from 'vitest';
import { getFileTypeIcon } from './fileTypes';

it.each([
  ['report.DOCX', 0],
  ['photo.JPEG', 16],
  ['notes.txt', 22],
  ['x.pdf', 10],
  ['https://example.com/', 24],
  ['https://example.net/', 8],
  ['itemid://17', 20],
  ['', 14],
])('%s has icon %i', (address, icon) => expect(getFileTypeIcon(address).icon).toBe(icon));

import { isRichLabel } from '../../core';
import { noteOf } from '../text/noteFields';
import { parseHtml, textOfHtml, textOfLabel, tidy } from '../text/plainText';
import { keepLines } from './cellText';

/** What plain text can't hold. */
const objects = 'img, svg, table, video, audio, iframe, object, embed, math, fmath';

const addressOf = (text: string): string =>
  text
    .trim()
    .replace(/^(?:https?:\/\/|mailto:)/i, '')
    .replace(/\/$/, '');

function holdsMoreThanText(html: string): boolean {
  const body = parseHtml(html);
  const says = (link: Element) =>
    addressOf(link.textContent ?? '') === addressOf(link.getAttribute('href') ?? '');
  return body.querySelector(objects) !== null || ![...body.querySelectorAll('a[href]')].every(says);
}

/** Compares the notes and descriptions of a table with the stored ones. */
export class StoredTexts {
  /** Those that stay, because plain text came for what it can't hold. */
  readonly #kept = new Set<string>();

  get kept(): number {
    return this.#kept.size;
  }

  /**
   * Whether a cell takes the place of a stored text. One that says what an export writes for it, with or without
   * formatting, changes nothing.
   * @param place tells the text from all others
   */
  isReplaced(place: string, stored = '', cell: string, isNote = false): boolean {
    if (!stored) return true;
    const isRich = isNote ? cell.includes('<') && noteOf(cell) === cell : isRichLabel(cell);
    const text = (isNote ? textOfHtml : textOfLabel)(stored);
    if ([text, keepLines(stored)].some((written) => tidy(written) === tidy(cell))) return false;
    if (isRich || !(isNote || isRichLabel(stored)) || !holdsMoreThanText(stored)) return true;
    this.#kept.add(place);
    return false;
  }
}

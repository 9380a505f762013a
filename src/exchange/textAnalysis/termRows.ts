import { escapeHtml } from '../../core';
import type { KeyTerm, TermPair } from './findKeyTerms';

/** A term's items carry its sentences, the relation those of both. Empty headers: items without a category. */
const header = [
  '',
  '$itemdescription',
  '$itemnote',
  '$relationdescription',
  '',
  '$itemdescription',
  '$itemnote',
];
const mostSharedSentences = 7;

/** The text as HTML with every occurrence of a word marked. */
const mark = (text: string, word: string, before: string, after: string): string =>
  word
    ? text
        .split(word)
        .map(escapeHtml)
        .join(before + escapeHtml(word) + after)
    : escapeHtml(text);

const withoutRepeats = (texts: string[]): string[] =>
  texts.filter((text, index) => text.toLowerCase() !== texts[index - 1]?.toLowerCase());

function describe({ name, introduction, mentions }: KeyTerm): string[] {
  // A phrase may stand in none of its sentences as such, and each is searched for all forms.
  const forms = [...new Set(mentions.map(({ form }) => form))];
  const notes = withoutRepeats(mentions.map(({ sentence }) => sentence)).map((sentence) => {
    const form = forms.find((each) => sentence.includes(each)) ?? '';
    return mark(sentence, form, '<b>', '</b>');
  });
  const description = mark(introduction, name, '<font size="4"><b>', '</b></font>');
  return [name, `<html>${description}</html>`, `<html>${notes.join('<br><br>')}</html>`];
}

/** The pairs as a table for the import; a term is described in the first row that it stands in. */
export function makeTermRows(pairs: readonly TermPair[]): string[][] {
  const described = new Set<string>();
  const cells = (term: KeyTerm): string[] => {
    const key = term.name.toLowerCase();
    if (described.has(key)) return [term.name, '', ''];
    described.add(key);
    return describe(term);
  };
  const rows = pairs.map(({ first, second, sharedSentences }) => {
    const shared = withoutRepeats(sharedSentences.slice(0, mostSharedSentences));
    const list = shared.map((sentence) => `<li>${escapeHtml(sentence)}</li>`).join('');
    return [...cells(first), list && `<html><ul>${list}</ul></html>`, ...cells(second)];
  });
  return [header, ...rows];
}

import { oneLine, textOfNode, trimMarks } from '../../core';

/** A text and a part of it; -1 where the part has no such end. */
interface TextPart {
  /** Start and end. */
  sp: number;
  ep: number;
  /** The text. */
  t: string;
}

export interface SelectionTexts {
  /** The whole words that were touched, without what stands around them. */
  n: string;
  /** The sentence around them. */
  d: string;
  /** The words with the mark that closes them. */
  s: string;
}

/** A place in a document, as selections give it. */
type DocumentPlace = [node: Node | null, offset: number];

const ideograph = /[\u3400-\u9fbf]/;

/** The text of a document with a line for each block, and where the selection lies in it. */
export function htmlToTextWithSelection(
  root: Node,
  anchor: DocumentPlace = [null, 0],
  focus: DocumentPlace = [null, 0],
  selected = '',
): TextPart {
  const ends = [anchor, focus].map(([node, offset]) => ({ node, offset, place: -1 }));
  const text = textOfNode(root, (node, offset, place) => {
    for (const end of ends) {
      if (node !== end.node) continue;
      // A selection may also end between two elements.
      if (node.nodeType === 3) end.place = place + end.offset;
      else if (offset === end.offset) end.place = place;
    }
  });
  let [start, end] = ends.map(({ place }) => place) as [number, number];
  if (start < 0 && end >= 0) start = end - selected.length;
  else if (end < 0 && start >= 0) end = start + selected.length;
  // Whoever selects backwards means the same.
  return { sp: Math.min(start, end), ep: Math.max(start, end), t: text };
}

/** The place behind the last of the separators that begins at or before a place. */
const after = (text: string, at: number, separators: string[]): number =>
  Math.max(
    0,
    ...separators.map((separator) => {
      const found = text.lastIndexOf(separator, at);
      return found < 0 ? 0 : found + separator.length;
    }),
  );

/** The place of the next of the separators, or behind the mark that it begins with. */
function before(text: string, at: number, separators: string[], withMark = false): number {
  const places = separators.map((separator) => text.indexOf(separator, Math.max(0, at)));
  const place = Math.min(text.length, ...places.filter((found) => found >= 0));
  return withMark && /[.!?;:]/.test(text.charAt(place)) ? place + 1 : place;
}

const sentenceEnds = ['\n', '. ', '! ', '? ', '; '];
const wordEnds = [' ', '\t', '!', '?', ';', ':', '\n', '. ', ', ', '.\n'];

/** The words and the sentence that a selection stands for. Unless one is required, a place in a word is enough. */
export function extractSelectionTexts({ sp, ep, t: text }: TextPart, required: boolean): SelectionTexts {
  if (sp < 0 || ep > text.length || ep < sp || (required && ep === sp)) return { n: '', d: '', s: '' };
  const selected = text.slice(sp, ep);
  if (ideograph.test(selected)) {
    const sentence = text.slice(Math.max(0, sp - 25), ep + 25);
    return { n: trimMarks(oneLine(selected)), d: oneLine(sentence), s: oneLine(selected) };
  }
  const first = after(text, sp, [' ', '\t', '\n']);
  const sentence = after(text, sp, [...sentenceEnds, ': ']);
  return {
    n: trimMarks(oneLine(text.slice(first, before(text, ep - 1, wordEnds)))),
    d: oneLine(text.slice(sentence, before(text, ep - 1, sentenceEnds, true))),
    s: oneLine(text.slice(first, before(text, ep - 1, wordEnds, true))),
  };
}

/** The opening words of a text, about 40 characters, and its first sentence. */
export function nameOfText(text: string): { name: string; description: string } {
  const { d: description } = extractSelectionTexts({ sp: 0, ep: 0, t: text }, false);
  const { n: name } = extractSelectionTexts({ sp: 0, ep: Math.min(40, description.length), t: text }, false);
  return { name, description };
}

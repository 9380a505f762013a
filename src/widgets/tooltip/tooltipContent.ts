import type { RelationTooltipReply, TooltipPicture, TooltipReply } from '../../../protocol';
import { firstTextLine, htmlToText, stripHtmlMarker } from '../../core';

export type TooltipAnswer = TooltipReply | RelationTooltipReply;

/** What a card shows: nothing at all when the knowledge base holds nothing worth a card. */
interface CardContent {
  title: Node[];
  /** Plain text of the title, for web searches. */
  query: string;
  /** The description, when it is worth showing. */
  text: string;
  pictures: TooltipPicture[];
}

const RICH_ENOUGH = 64;

function isWorthShowing(text: string): boolean {
  if (htmlToText(text).trim() !== '') return true;
  // Markup without a word can still be a picture.
  return (stripHtmlMarker(text)?.length ?? 0) >= RICH_ENOUGH;
}

function element(name: string, text: string): HTMLElement {
  const part = document.createElement(name);
  part.textContent = text;
  return part;
}

const nameOf = (label: string): string => firstTextLine(label.trim()).trim();

export function readContent(reply: TooltipAnswer, pictures: TooltipPicture[]): CardContent | undefined {
  if (typeof reply.t !== 'string') return undefined;
  const text = isWorthShowing(reply.t) ? reply.t : '';
  const more = text !== '' || pictures.length > 0;
  if (!('ri' in reply)) {
    const name = nameOf(reply.n);
    if (name === '' && !more) return undefined;
    return { title: [element('b', name)], query: name, text, pictures };
  }
  const [from, to, relation] = [reply.nf, reply.nt, reply.nr].map(nameOf) as [string, string, string];
  if (from === '' && to === '' && (relation === '' || relation === '>>') && !more) return undefined;
  const middle = element('small', '');
  middle.append(element('i', relation));
  return {
    title: [element('b', from), new Text(' '), middle, new Text(' '), element('b', to)],
    query: `${from} ${relation} ${to}`.replace(' >> ', ' ').trim(),
    text,
    pictures,
  };
}

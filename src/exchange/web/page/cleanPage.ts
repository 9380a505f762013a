import { cleanHtml, escapeHtml, inPieces } from '../../../core';

/** Nothing of these is kept, whatever they hold. */
const dropped =
  'script, style, link, meta, template, iframe, frame, frameset, object, embed, applet, svg, canvas, dialog';
const mostElements = 150;

/** How many elements there are in each, with itself. */
function countElements(body: Element): Map<Element, number> {
  const counts = new Map<Element, number>();
  for (const element of [...body.querySelectorAll('*')].reverse()) {
    const count = (counts.get(element) ?? 0) + 1;
    const parent = element.parentElement!;
    counts.set(element, count).set(parent, (counts.get(parent) ?? 0) + count);
  }
  return counts;
}

const sourceOf = (node: Node): string =>
  node instanceof Element ? node.outerHTML : node instanceof Text ? escapeHtml(node.data) : '';

/**
 * Takes out of a parsed page whatever could run: piece by piece, so that a long one doesn't hold up the application.
 * Tables stay whole, because their parts mean nothing alone.
 */
export async function cleanPage(body: Element): Promise<void> {
  for (const element of body.querySelectorAll(dropped)) element.remove();
  // Pictures that load late stand in there once more.
  for (const element of body.querySelectorAll('noscript')) {
    while (element.firstChild) element.before(element.firstChild);
    element.remove();
  }
  const counts = countElements(body);
  /** Neighbours that are cleaned at once; a larger element around such pieces, and its end. */
  const pieces: (Node[] | Element | undefined)[] = [];
  const collect = (parent: Element) => {
    let piece: Node[] = [];
    let room = 0;
    for (const node of parent.childNodes) {
      const size = counts.get(node as Element) ?? 0;
      if (size > mostElements && (node as Element).localName !== 'table') {
        pieces.push(node as Element);
        collect(node as Element);
        pieces.push(undefined);
        room = 0;
        continue;
      }
      if (size >= room) {
        piece = [];
        pieces.push(piece);
        room = mostElements;
      }
      piece.push(node);
      room -= size;
    }
  };
  collect(body);
  const clean: string[] = [];
  const ends: string[] = [];
  await inPieces(pieces, (piece) => {
    if (!piece) clean.push(ends.pop()!);
    else if (Array.isArray(piece)) clean.push(cleanHtml(piece.map(sourceOf).join('')));
    else {
      const tags = cleanHtml((piece.cloneNode(false) as Element).outerHTML);
      const end = tags.lastIndexOf('</');
      clean.push(tags.slice(0, end));
      ends.push(tags.slice(end));
    }
  });
  body.innerHTML = clean.join('');
}

import { cleanHtml } from '../../../core';
import { inPieces } from '../../transfer/progress';

/** Nothing of these is kept, whatever they hold. */
const dropped =
  'script, style, link, meta, template, iframe, frame, frameset, object, embed, applet, svg, canvas, dialog';
const mostElements = 150;

const countElements = (element: Element): number => element.getElementsByTagName('*').length;

/**
 * Takes out of a parsed page whatever could run: piece by piece, so that a long one doesn't hold up the application.
 * Tables stay whole, because their parts mean nothing alone.
 */
export async function cleanPage(body: Element): Promise<void> {
  for (const element of body.querySelectorAll(dropped)) element.remove();
  // Pictures that load late stand in there once more.
  for (const element of body.querySelectorAll('noscript')) element.replaceWith(...element.childNodes);
  const pieces: Element[] = [];
  const shells: Element[] = [];
  const collect = (parent: Element) => {
    for (const element of parent.children) {
      if (element.localName === 'table' || countElements(element) <= mostElements) pieces.push(element);
      else {
        shells.push(element);
        collect(element);
      }
    }
  };
  collect(body);
  await inPieces(pieces, (piece) => {
    piece.outerHTML = cleanHtml(piece.outerHTML);
  });
  await inPieces(shells, (shell) => {
    const holder = shell.ownerDocument.createElement('div');
    holder.innerHTML = cleanHtml((shell.cloneNode(false) as Element).outerHTML);
    const clean = holder.firstElementChild;
    clean?.append(...shell.childNodes);
    shell.replaceWith(...(clean ? [clean] : shell.childNodes));
  });
}

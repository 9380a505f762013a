import { isBlockElement, isText, unwrapElement } from '../nodes';

/** Text in them is bold unless they say something else. */
const boldElements = 'b, strong, th, h1, h2, h3, h4, h5, h6';
/** Say what the text directly in them is. All others, such as list items, leave it to an element around that text. */
const speakingElements = 'span, font, a[href], i, em, u, s, strike, code';

const saidWeights = /(?:^|;)\s*font(?:-weight)?\s*:([^;]*)/gi;
const ownWeights = /(^|;)\s*font-weight\s*:[^;]*/gi;
const declaration = (isBold: boolean): string => `font-weight:${isBold ? 'bold' : 'normal'}`;

const styleOf = (element: Element): string => element.getAttribute('style') ?? '';
const hasText = (nodes: Iterable<Node>): boolean =>
  [...nodes].some((node) => isText(node) && node.data.trim());

/** Whether the text of an element is bold where it was copied, inside one whose text is or isn't. */
function isBoldIn(isAroundBold: boolean, element: Element): boolean {
  const said = ([...styleOf(element).matchAll(saidWeights)].at(-1)?.[1] ?? '').toLowerCase();
  if (/\bbold|\b[6-9]\d\d\b/.test(said)) return true;
  if (/inherit|unset/.test(said)) return isAroundBold;
  if (said && !/var\(|revert/.test(said)) return false;
  return isAroundBold || element.matches(boldElements);
}

/** Leaves an element one word about its weight, or none. */
function sayWeight(element: Element, isBold: boolean | null): void {
  const style = styleOf(element);
  const others = style.replace(ownWeights, '$1');
  const all = isBold === null ? others : `${others};${declaration(isBold)}`;
  if (all !== style) element.setAttribute('style', all);
}

/** Puts the texts of an element, with what stands in their lines, into elements that say their weight. */
function wrapTexts(element: Element, isBold: boolean): void {
  let line: ChildNode[] = [];
  for (const node of [...element.childNodes, null]) {
    if (node && !isBlockElement(node)) {
      line.push(node);
      continue;
    }
    if (hasText(line)) {
      const span = element.ownerDocument.createElement('span');
      span.setAttribute('style', declaration(isBold));
      line[0]!.before(span);
      span.append(...line);
    }
    line = [];
  }
}

/** Some programs call the letters of every heading normal ones: it looks as headings do in notes. */
function dropHeadingWeight(heading: Element): void {
  const spans = [...heading.querySelectorAll(`span[style*="${declaration(false)}"]`)];
  const letters = (elements: Element[]) =>
    elements.map((one) => one.textContent!.replace(/\s/g, '')).join('');
  if (letters(spans) === letters([heading])) for (const span of spans) sayWeight(span, null);
}

/**
 * Says of text that is bold, or isn't inside something bold, what it is, and takes away what says nothing: browsers write
 * a weight on all that they copy.
 */
export function keepWeights(element: Element, isBold = false, isShownBold = false): void {
  if (isBold !== isShownBold) wrapTexts(element, isBold);
  for (const child of [...element.children]) {
    const isChildBold = isBoldIn(isBold, child);
    // Office programs wrap whole documents into bold that is none.
    if (!isChildBold && child.matches('b, strong')) {
      keepWeights(child, false, isShownBold);
      unwrapElement(child);
      continue;
    }
    const isBoldElement = child.matches(boldElements);
    const isSpeaking = isBoldElement || (child.matches(speakingElements) && hasText(child.childNodes));
    sayWeight(child, isSpeaking && isChildBold !== (isShownBold || isBoldElement) ? isChildBold : null);
    keepWeights(child, isChildBold, isSpeaking ? isChildBold : isShownBold);
    if (/^h[1-6]$/.test(child.localName)) dropHeadingWeight(child);
  }
}

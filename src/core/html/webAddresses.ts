/**
 * What stands in for a picture, a background or a frame from the web keeps its address behind a mark, so that
 * markup can be stored as it was, wherever it has been meanwhile.
 */
const addressMark = '#web=';
const frameMark = '#webframe=';
/** Belongs to a background or a film, which can't be clicked themselves. */
export const buttonMark = '#webbutton';

/** Nothing in it has a meaning in addresses, markup or styles. */
const encode = (text: string): string =>
  encodeURIComponent(text).replace(/['()]/g, (char) => `%${char.charCodeAt(0).toString(16)}`);

function decode(text: string): string {
  try {
    return decodeURIComponent(text);
  } catch {
    return '';
  }
}

const behind = (address: string, mark: string): string | undefined => {
  const at = address.indexOf(mark);
  return at < 0 ? undefined : decode(address.slice(at + mark.length));
};

export const withAddress = (shown: string, address: string): string => shown + addressMark + encode(address);
export const withFrame = (shown: string, markup: string): string => shown + frameMark + encode(markup);

/** The address that an attribute stands for: its own, or the one behind the mark. */
export const addressOf = (value: string): string => behind(value, addressMark) ?? value;
/** The markup of the frame that a picture stands in for. */
export const frameOf = (address: string): string | undefined => behind(address, frameMark);

export const loadingAttributes = ['src', 'poster', 'background'] as const;

/** Replaces every `url("…")` in a style that the browser has written. */
export const mapStyleAddresses = (style: string, change: (address: string) => string): string =>
  style.replace(/url\("((?:[^"\\]|\\[\s\S])*)"\)/g, (whole, text: string) => {
    const old = text.replace(/\\([\s\S])/g, '$1');
    const address = change(old);
    return address === old ? whole : `url("${address.replace(/["\\]/g, '\\$&')}")`;
  });

/** Puts the stored addresses of an inert copy back in place of what stood in for them. */
export function restoreAddresses(root: Element): void {
  for (const button of root.querySelectorAll(`img[src$="${buttonMark}"]`)) button.remove();
  for (const image of root.querySelectorAll(`img[src*="${frameMark}"]`)) {
    const holder = root.ownerDocument.createElement('div');
    holder.innerHTML = frameOf(image.getAttribute('src')!)!;
    image.replaceWith(...holder.childNodes);
  }
  for (const name of loadingAttributes) {
    for (const element of root.querySelectorAll(`[${name}*="${addressMark}"]`))
      element.setAttribute(name, addressOf(element.getAttribute(name)!));
  }
  for (const element of root.querySelectorAll(`[style*="${addressMark}"]`))
    element.setAttribute('style', mapStyleAddresses(element.getAttribute('style')!, addressOf));
}

/** Markup of the page as it is to be stored. */
export function storedHtml(html: string): string {
  if (!html.includes('#web')) return html;
  const { body } = document.implementation.createHTMLDocument('');
  body.innerHTML = html;
  restoreAddresses(body);
  return body.innerHTML;
}

import DOMPurify, { type Config } from 'dompurify';
import { limitNesting } from './nesting';
import { storedHtml } from './webAddresses';

/** Fields whose texts are HTML without a marker, by action: notes, and names already made into markup. */
const markupFields: Record<string, string> = { map: 'h', getalldata: 'a', search: 'n' };

/** Any tag but the plainest, which may have classes and simple styles: texts without one need no parser. */
const moreThanPlainTags =
  /<(?!\/?(?:html|b|i|u|em|strong|br|p|div|span|ul|ol|li)(?:\s+(?:class|style)="[\w\s:;.,#%-]*")*\s*\/?>)/i;
const marked = /^(\s*<html>)([\s\S]*?)(<\/html>\s*)?$/i;

const settings: Config = {
  ADD_TAGS: ['iframe', 'fmath', 'semantics', 'annotation'],
  ADD_ATTR: [
    'alttext',
    'encoding',
    'target',
    'contenteditable',
    'unselectable',
    'allowfullscreen',
    'frameborder',
    'sandbox',
  ],
  FORBID_TAGS: [
    'script',
    'object',
    'embed',
    'applet',
    'base',
    'meta',
    'link',
    'style',
    'frame',
    'frameset',
    'svg',
    'template',
    'noscript',
  ],
  ADD_FORBID_CONTENTS: ['object', 'embed', 'applet', 'frameset'],
  FORBID_ATTR: ['srcdoc', 'formaction'],
  // Links between items and to files are part of notes; what opens them decides once more.
  ALLOWED_URI_REGEXP:
    /^(?:(?:https?|ftps?|mailto|tel|callto|sms|cid|xmpp|itemid|file):|[^a-z]|[a-z+.-]+(?:[^a-z+.\-:]|$))/i,
};

/** Plain tags, too, may take a label out of its place: by their style, or by a class of the interface. */
const mayLeaveBox =
  /\sstyle="[^"]*(?:position|z-index|column|(?:width|height|size)\s*:\s*[\d.]*(?:\d{5}|\de\d))|\sclass=/i;
/** In pixels or any other unit. */
const largest = 10_000;
/** The classes that texts have of their own: formulas, checklists, and pictures with a part to name. */
const classesOfTexts = /^(?:ma-|mathformula$|tvl-check|tvl-io-img$)/;
const activeStyle = /expression\s*\(|javascript:|-moz-binding|behavior\s*:/i;

const isTooLarge = (size: string): boolean =>
  size.includes('var(') || (size.match(/[\d.]+(?:e[+-]?\d+)?/gi) ?? []).some((number) => +number > largest);

function keepInBox(element: HTMLElement): void {
  const { style, classList } = element;
  // Browsers lay it over the page by themselves.
  if (element.localName === 'dialog') style.position = 'static';
  if (style?.length) {
    if (!/^(?:static|relative)?$/.test(style.position)) style.removeProperty('position');
    style.removeProperty('z-index');
    // Browsers take minutes for columns in columns, and for what is very long in them.
    style.removeProperty('columns');
    for (const name of [...style]) {
      const isLength = /(?:width|height|size)$/.test(name);
      if (isLength && isTooLarge(style.getPropertyValue(name))) style.removeProperty(name);
    }
  }
  for (const name of ['width', 'height']) {
    if (isTooLarge(element.getAttribute(name) ?? '')) element.removeAttribute(name);
  }
  for (const name of [...classList]) if (!classesOfTexts.test(name)) classList.remove(name);
  if (!classList.length) element.removeAttribute('class');
}

let purifier: typeof DOMPurify | undefined;
/** Labels stand among controls of the page: they stay inside their own box. */
let cleansLabel = false;

function getPurifier(): typeof DOMPurify {
  if (purifier) return purifier;
  purifier = DOMPurify(window);
  // Given once: reading the settings takes longer than cleaning a label.
  purifier.setConfig(settings);
  // Pictures that are pasted may have a temporary address: it is read, and replaced, as soon as they stand in a note.
  purifier.addHook('uponSanitizeAttribute', ({ localName }, attribute) => {
    if (localName === 'img' && attribute.attrName === 'src' && /^blob:/i.test(attribute.attrValue))
      attribute.forceKeepAttr = true;
  });
  purifier.addHook('afterSanitizeAttributes', (element) => {
    if (activeStyle.test(element.getAttribute('style') ?? '')) element.removeAttribute('style');
    if (cleansLabel) keepInBox(element as HTMLElement);
    if (element.localName === 'iframe') element.setAttribute('sandbox', '');
    if (element.hasAttribute('target')) element.setAttribute('rel', 'noopener noreferrer');
  });
  return purifier;
}

/** How the address begins of a picture that is written into it, and can't run. */
const writtenPicture = /^data:image\/(?:png|jpeg|gif|webp|bmp);base64,/;

/** Pictures are most of a long note: they wait outside while the rest is cleaned. */
function sanitize(html: string): string {
  const mark = `picture-${Math.random()}-`;
  const pictures: string[] = [];
  const shorten = (value: string) => {
    const start = value.length > 1000 ? writtenPicture.exec(value)?.[0] : undefined;
    const picture = start && value.slice(start.length);
    // One pattern for all of a large photo would run out of memory.
    if (!picture || /[^\w+/=]/.test(picture)) return value;
    return `${start}${mark}${pictures.push(picture) - 1}-`;
  };
  const text = html.split('"').map(shorten).join('"');
  const clean = getPurifier().sanitize(storedHtml(limitNesting(text)));
  if (pictures.length === 0) return clean;
  return clean.replace(new RegExp(`${mark}(\\d+)-`, 'g'), (_, number) => pictures[Number(number)]!);
}

/** The same for a text that stands among others: it keeps to its own place, too. */
export function cleanBoxedHtml(html: string): string {
  cleansLabel = true;
  try {
    return sanitize(html);
  } finally {
    cleansLabel = false;
  }
}

/** Takes out of HTML whatever could run. Plain tags and all text stay as they are. */
export const cleanHtml = (html: string): string =>
  moreThanPlainTags.test(html) ? sanitize(html) : limitNesting(html);

/** Cleans a text that is HTML only when it is marked so. */
function cleanMarked(text: string, isLabel: boolean): string {
  if (!moreThanPlainTags.test(text) && !(isLabel && mayLeaveBox.test(text)))
    return /^\s*<html>/i.test(text) ? limitNesting(text) : text;
  const [, opening, body, closing = ''] = marked.exec(text) ?? [];
  if (opening === undefined) return text;
  return opening + (isLabel ? cleanBoxedHtml : sanitize)(body!) + closing;
}

function cleanText(text: string): string {
  if (!/<html>/i.test(text)) return text;
  if (!/^\s*[[{]/.test(text)) return cleanMarked(text, true);
  try {
    const value: unknown = JSON.parse(text);
    return sanitizeHtmlFields(value) ? JSON.stringify(value) : text;
  } catch {
    return text;
  }
}

/**
 * Cleans the texts of a parsed value in place and says whether any changed. Plain texts keep every character:
 * they are escaped where they are shown.
 */
export function sanitizeHtmlFields(value: unknown, action = ''): boolean {
  if (typeof value !== 'object' || value === null) return false;
  const record = value as Record<string, unknown>;
  let changed = false;
  for (const key of Object.keys(record)) {
    const old = record[key];
    if (typeof old === 'string') {
      if (!old.includes('<')) continue;
      const isMarkup = markupFields[action] === key;
      const clean = !isMarkup ? cleanText(old) : marked.test(old) ? cleanMarked(old, false) : cleanHtml(old);
      if (clean === old) continue;
      record[key] = clean;
      changed = true;
    } else if (sanitizeHtmlFields(old, action)) {
      changed = true;
    }
  }
  return changed;
}

/** Makes a reply safe to show. Fetched files are data, not markup of ours, and stay as they are. */
export function cleanReply(reply: unknown, action = ''): unknown {
  const holder = { reply };
  if (action !== 'getremotefile') sanitizeHtmlFields(holder, action);
  return holder.reply;
}

/** Whether the text of a reply has anything to clean. */
export const mayHoldMarkup = (text: string): boolean => /<|\\u003c/i.test(text);

/** The same for the text of a reply, which comes back byte for byte when there was nothing to clean. */
export function sanitizeJsonResponse(text: string, action = ''): string {
  if (action === 'getremotefile' || !mayHoldMarkup(text)) return text;
  try {
    const holder: { reply: unknown } = { reply: JSON.parse(text) };
    return sanitizeHtmlFields(holder, action) ? JSON.stringify(holder.reply) : text;
  } catch {
    return text;
  }
}

import { nativeHost } from '../host/nativeHost';
import { fetchRemoteFile } from '../host/remoteFile';
import { listen, unlisten } from '../input/events';
import { showNotice } from '../page/notice';
import { getStoredBool, storeValue } from '../storage/browserStorage';
import { translate } from '../text/translate';
import { cleanHtml } from './replyCleaner';
import {
  addressOf,
  buttonMark,
  frameOf,
  loadingAttributes,
  mapStyleAddresses,
  withAddress,
  withFrame,
} from './webAddresses';
import './webContent.css';

/*
 * Whoever put a picture from the web into a knowledge base would learn when it is looked at. So pictures,
 * backgrounds and frames wait for a click on what stands in their place. From then on those of this knowledge
 * base load by themselves, through the host: the page itself has no way to other machines but frames.
 */

const standIn = 'images/webPicture.svg';
/** Says that a picture can't be had. */
const missing = 'images/webPictureMissing.svg';
const nothing = 'data:,';

const mayLoad = /<(?:img|iframe|video|audio|source|track|input)\b|\sbackground="|\sstyle="[^"]*\(/i;

let settingKey = '';
let allowed = false;
let version = 0;
let onChange = () => {};

interface LoadedFile {
  address: string;
  width: number;
  height: number;
}

/** By address; undefined while they are on their way, null when they can't be had. */
const files = new Map<string, LoadedFile | null | undefined>();
/** Those that somebody asked for once more. */
const retried = new Set<string>();
let takeBackNotice = () => {};
/** Whether something waits for a click, as far as is known. */
let hasStandIns = false;
let timer = 0;

function isOnWeb(address: string): boolean {
  try {
    const { protocol, origin, host } = new URL(address, document.baseURI);
    return protocol === 'file:'
      ? host !== ''
      : /^(?:https?|ftp):$/.test(protocol) && origin !== location.origin;
  } catch {
    return false;
  }
}

/** What an attribute shows now for an address from the web. */
function present(address: string, meanwhile: string): string {
  if (allowed && nativeHost()) return address;
  if (allowed && !files.has(address)) {
    files.set(address, undefined);
    void fetchFile(address);
  }
  const file = allowed ? files.get(address) : undefined;
  hasStandIns ||= !allowed || file === null;
  const sign = file === null && meanwhile === standIn ? missing : meanwhile;
  return withAddress(file?.address ?? sign, address);
}

async function fetchFile(address: string): Promise<void> {
  const data = await fetchRemoteFile(address, { asBytes: true, inBackground: true }).catch(() => null);
  const [, type] = /^data:((?:image|audio|video)\/[\w.+-]+)/i.exec(data ?? '') ?? [];
  files.set(address, type ? await read(data!, type) : null);
  if (retried.delete(address)) {
    takeBackNotice();
    if (!type) takeBackNotice = showNotice(translate('web_picture_missing'));
  }
  clearTimeout(timer);
  timer = window.setTimeout(() => allowed && showEverywhere(), 50);
}

async function read(data: string, type: string): Promise<LoadedFile> {
  // A drawing could hold scripts: opened on its own it must not belong to the page.
  const shown = /[+]|svg|xml/i.test(type) ? data : URL.createObjectURL(await (await fetch(data)).blob());
  const image = new Image();
  image.src = shown;
  if (/^image/i.test(type)) await image.decode().catch(() => {});
  return { address: shown, width: image.naturalWidth, height: image.naturalHeight };
}

/** Asks once more for all that could not be had. */
function retry(): void {
  for (const [address, file] of files) {
    if (file !== null) continue;
    files.delete(address);
    retried.add(address);
  }
  showEverywhere();
}

/** Brings what loads in an element of the page, or of an inert document, to the present state. */
function update(root: ParentNode): void {
  for (const frame of root.querySelectorAll('iframe[src]')) {
    if (!allowed && isOnWeb(frame.getAttribute('src')!)) frame.replaceWith(standInFor(frame));
  }
  for (const element of root.querySelectorAll<HTMLElement>(
    '[src], [srcset], [poster], [background], [style]',
  )) {
    if (element.localName !== 'iframe') updateElement(element);
  }
}

function updateElement(element: HTMLElement): void {
  const source = element.getAttribute('src') ?? '';
  if (source.endsWith(buttonMark)) {
    if (allowed) element.remove();
    return;
  }
  const frame = frameOf(source);
  if (frame !== undefined) {
    if (!allowed) return;
    const holder = element.ownerDocument.createElement('div');
    holder.innerHTML = cleanHtml(frame);
    element.replaceWith(...holder.childNodes);
    return;
  }
  // Smaller and larger versions of the same picture: one is enough.
  const versions = element.getAttribute('srcset');
  if (versions !== null) {
    element.removeAttribute('srcset');
    if (!source && element.localName === 'img') element.setAttribute('src', versions.trim().split(/\s/)[0]!);
  }
  let needsButton = false;
  for (const name of loadingAttributes) {
    const value = element.getAttribute(name);
    const address = value === null ? '' : addressOf(value);
    if (!address || !isOnWeb(address)) continue;
    const isPicture = name === 'src' && element.localName === 'img';
    needsButton ||= !isPicture;
    const shown = present(address, isPicture ? standIn : nothing);
    if (shown !== value) element.setAttribute(name, shown);
    const file = files.get(address);
    if (allowed && isPicture && file?.width && !element.matches('[width], [height], [style]'))
      Object.assign(element, { width: file.width, height: file.height });
  }
  if (element.getAttribute('style')?.includes('(')) needsButton = updateStyle(element) || needsButton;
  if (!needsButton || allowed) return;
  const place = element.closest<HTMLElement>('video, audio') ?? element;
  const button = element.ownerDocument.createElement('img');
  Object.assign(button, { src: standIn + buttonMark, width: 24, height: 18 });
  if (place.matches('video, audio, img, input, hr, table, tbody, thead, tfoot, tr, ul, ol'))
    place.before(button);
  else place.prepend(button);
}

/** What a style loads in other ways than `url("…")`, or puts together only when it is drawn, can't be seen here. */
const isHidden = (name: string, value: string): boolean =>
  value === '' ||
  (name.startsWith('--') && /[(\\]/.test(value)) ||
  (/\b(?:var|env|attr|if)\(/i.test(value) && !/^var\(--[\w-]+\)$/.test(value)) ||
  mapStyleAddresses(value, () => '')
    .replaceAll('url("")', '')
    .split(')')
    .some((part) => {
      const start = part.search(/(?:image-set|image|src)\(/i);
      return start >= 0 && part.includes('"', start);
    });

/** True when the style shows something from the web. */
function updateStyle({ style }: HTMLElement): boolean {
  let found = false;
  for (const name of [...style]) {
    const old = style.getPropertyValue(name);
    if (isHidden(name, old)) {
      style.removeProperty(name);
      continue;
    }
    const value = mapStyleAddresses(old, (shown) => {
      const address = addressOf(shown);
      if (!isOnWeb(address)) return shown;
      found = true;
      return present(address, nothing);
    });
    if (value !== old) style.setProperty(name, value, style.getPropertyPriority(name));
  }
  return found;
}

function standInFor(frame: Element): HTMLImageElement {
  hasStandIns = true;
  const image = frame.ownerDocument.createElement('img');
  image.setAttribute('src', withFrame(standIn, frame.outerHTML));
  for (const name of ['width', 'height', 'style']) {
    const value = frame.getAttribute(name);
    if (value) image.setAttribute(name, value);
  }
  return image;
}

/**
 * Markup from a knowledge base as it may stand in the page: cleaned, and what comes from the web waits for a
 * click. To store it again, `storedHtml` or `cleanHtml` bring its own addresses back.
 */
export function shownHtml(html: string): string {
  const clean = cleanHtml(html);
  if (!mayLoad.test(clean)) return clean;
  const { body } = document.implementation.createHTMLDocument('');
  body.innerHTML = clean;
  update(body);
  return body.innerHTML;
}

/** Lets what a document in a frame would show from the web wait for a click, too. */
export function holdWebContent(page: Document): void {
  if (allowed) return;
  const base = page.createElement('base');
  base.href = document.baseURI;
  page.head.prepend(base);
  update(page.body);
  watchWebContent(page);
}

/** Tells what a text with pictures from the web looks like now, "" for any other text. */
export const webContentState = (html: string | null): string =>
  html !== null && mayLoad.test(html) ? String(version) : '';

function* openDocuments(page: Document = document): Generator<Document> {
  yield page;
  for (const frame of page.querySelectorAll('iframe')) {
    if (frame.contentDocument) yield* openDocuments(frame.contentDocument);
  }
}

const marked = ['src', 'poster', 'background', 'style'].map((name) => `[${name}*="#web"]`).join();

/** How editors change what they show without changing their text. */
const decorators = new WeakMap<Document, (work: () => void) => void>();

function showEverywhere(): void {
  version++;
  for (const page of openDocuments()) {
    const elements = page.querySelectorAll<HTMLElement>(marked);
    const work = () => elements.forEach(updateElement);
    if (decorators.has(page)) decorators.get(page)!(work);
    else work();
  }
  onChange();
}

/** Whether what this knowledge base shows from the web loads by itself. */
export const webContentAllowed = (): boolean => allowed;

/** Remembers the choice for the open knowledge base in this browser; the file doesn't know of it. */
export function allowWebContent(on: boolean): void {
  allowed = on;
  if (settingKey) storeValue(settingKey, on);
  showEverywhere();
}

/** Another knowledge base was opened: what was chosen for it before counts. */
export function openWebContent(contentId: string): void {
  settingKey = contentId && `db_${contentId}_webcontent`;
  allowed = settingKey !== '' && getStoredBool(settingKey, false);
  version++;
}

/** Called when texts that are shown have changed their size. */
export function onWebContentChange(callback: () => void): void {
  onChange = callback;
}

/** The stand-in under the pointer. The frame that comes over a label on the way to it lets the pointer through. */
function standInAt({ clientX, clientY, target }: PointerEvent): HTMLElement | undefined {
  const page = (target as Node | null)?.ownerDocument;
  if (!page) return undefined;
  const hit = page.elementsFromPoint(clientX, clientY).find((element) => !element.closest('.itemselector'));
  const sign = allowed ? missing : standIn;
  return hit?.getAttribute('src')?.includes(`${sign}#web`) ? (hit as HTMLElement) : undefined;
}

/** How far the pointer may slip, and how soon the click follows that the browser makes of it. */
const slip = 15;
const clickDelay = 500;

/** Lets what stands in for content from the web be clicked; for the documents of editors, too. */
export function watchWebContent(page: Document, decorate?: (work: () => void) => void): void {
  if (decorate) decorators.set(page, decorate);
  let pressed: PointerEvent | undefined;
  let taken = Number.NEGATIVE_INFINITY;
  let hinted: Element | undefined;
  const passive = { capture: true, passive: true };
  unlisten(page, '.webContent');
  listen(
    page,
    'pointerdown.webContent',
    (event) => {
      pressed = event.isPrimary && event.button === 0 && standInAt(event) ? event : undefined;
    },
    passive,
  );
  listen(
    page,
    'pointerup.webContent',
    (event) => {
      if (!pressed || Math.hypot(event.x - pressed.x, event.y - pressed.y) > slip || !standInAt(event))
        return;
      taken = event.timeStamp;
      if (allowed) {
        retry();
        return;
      }
      allowWebContent(true);
      const click = () => allowWebContent(false);
      showNotice(translate('web_content_allowed'), { text: translate('web_content_forbid'), click });
    },
    passive,
  );
  listen(
    page,
    'touchend.webContent click.webContent',
    ({ timeStamp }) => (timeStamp - taken < clickDelay ? false : undefined),
    { capture: true },
  );
  // In an editor the hint would become part of the text.
  if (page !== document) return;
  listen(
    page,
    'pointermove.webContent',
    (event) => {
      if (!hasStandIns) return;
      const target = event.target as Element;
      const isOver = standInAt(event) !== undefined;
      if (hinted && (!isOver || hinted !== target)) hinted.removeAttribute('title');
      hinted = isOver ? target : undefined;
      hinted?.setAttribute('title', translate(allowed ? 'web_picture_retry' : 'web_content_load'));
    },
    passive,
  );
}

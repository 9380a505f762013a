/*
 * Shows one repository file at a time in an element, as a picture, a player or a framed page, and
 * opens it outside on a double click. `show` remembers the record and empties the element; then it
 * uses a server address at once or, with a native host, waits for the file and checks that the
 * record is still current. Framed content goes through `#read`, which waits for the load event
 * before `#prepare` adds the handling of links, keys and double clicks. `clear` forgets the
 * record, so a result that arrives afterwards is ignored.
 */
import {
  findStoredFile,
  holdWebContent,
  isHarmlessAddress,
  launchFileOrUrl,
  linkedItem,
  listen,
  nativeFileAddress,
  nativeHost,
  type StoredFile,
  storedFileAddress,
} from '../../core';
import { PanZoom } from '../../widgets';
import type { Workspace } from '../../workspace';

/** A file of the repository, as far as it must be known to show it. */
export interface ShownRecord {
  id: number;
  /** "f" is a picture. */
  kind: string;
  /** Extension, "" when it isn't known. */
  type: string;
  name: string;
}

const sound = /^(?:mp3|wav|ogg|oga|opus|flac|m4a|aac|weba)$/i;
const video = /^(?:mp4|m4v|webm|ogv|mov|mkv)$/i;
/**
 * The group is optional, so an unknown type counts as prose, too. Text of another type, such as
 * "log", keeps the browser's fixed-width font for `pre`.
 */
const prose = /^(?:txt|text|md|rtf|docx?|pptx?|xlsx?|od[pst])?$/i;

/** No script of a stored page ever runs; its links may open windows. A viewer of PDF files stays empty in there. */
const readingOnly = 'allow-same-origin allow-popups allow-popups-to-escape-sandbox';
const neverSandboxed = /^pdf$/i;
/** The same for a page that the host hands over as text. */
const policy =
  "default-src 'self' data: blob:; style-src 'unsafe-inline' 'self' data: blob:; script-src 'none'; form-action 'none'";

/** Opens the file of a record with the system; without a native host in a new window. */
export async function openRecordOutside(grix: Workspace, id: number): Promise<void> {
  // With a native host this is true whether or not the file was found, so the window below serves
  // only for use without a host.
  if (await launchRepositoryFile(grix, id)) return;
  const { options, session } = grix;
  const address = storedFileAddress(id, false, session.database, options.extraurlparams);
  window.open(new URL(address, location.href), '_blank', 'noopener');
}

/** False without a native host that could open the file. */
async function launchRepositoryFile({ session }: Workspace, id: number): Promise<boolean> {
  if (!nativeHost()) return false;
  const { r, f: file } = (await findStoredFile(id, false, session.database)) ?? {};
  if (r === 0 && file) launchFileOrUrl(file, true);
  return true;
}

/** Shows records in an element, one at a time. */
export class RecordStage {
  readonly #grix: Workspace;
  readonly #element: HTMLElement;
  readonly #onSwipe: ((direction: 1 | -1) => boolean) | undefined;
  #record: ShownRecord | undefined;

  constructor(grix: Workspace, element: HTMLElement, onSwipe?: (direction: 1 | -1) => boolean) {
    this.#grix = grix;
    this.#element = element;
    this.#onSwipe = onSwipe;
  }

  /** Id of the record on display, -1 for none. */
  get id(): number {
    return this.#record?.id ?? -1;
  }

  clear(): void {
    this.#record = undefined;
    this.#empty();
  }

  async show(record: ShownRecord): Promise<void> {
    // Set before the wait, because the check after it compares against this very object.
    this.#record = record;
    this.#empty();
    const { options, session } = this.#grix;
    const { database } = session;
    if (!nativeHost()) {
      this.#fill(record, storedFileAddress(record.id, true, database, options.extraurlparams));
      return;
    }
    const file = await findStoredFile(record.id, true, database).catch(() => undefined);
    // If B is shown while A is still being looked up, `#record` is B when A arrives, and A is
    // dropped. A failed lookup or a result other than 0 leaves the element empty.
    if (file?.r !== 0 || this.#record !== record) return;
    const found = { ...record, kind: file.ft ?? record.kind };
    // A picture goes by its address even when content came along; so does a file whose content is
    // empty.
    if (found.kind !== 'f' && file.c) this.#write(found, file);
    else this.#fill(found, nativeFileAddress(file));
  }

  #empty(): void {
    const element = this.#element;
    element.replaceChildren();
    element.removeAttribute('style');
    // Classes belong to one kind of content: `noscroll` from a picture would otherwise stay for
    // the page that follows.
    element.className = '';
  }

  #fill(record: ShownRecord, address: string): void {
    const { kind, type, name } = record;
    if (kind === 'f') this.#showPicture(record, address);
    else if (sound.test(type) || video.test(type)) this.#play(record, address);
    else {
      const frame = document.createElement('iframe');
      frame.title = name;
      // Has to be set before the frame loads, since a sandbox takes effect only when a page is
      // loaded into it.
      if (!neverSandboxed.test(type)) frame.setAttribute('sandbox', readingOnly);
      frame.src = address;
      this.#read(frame, record);
    }
  }

  #showPicture({ id, name }: ShownRecord, address: string): void {
    const image = document.createElement('img');
    image.alt = name;
    image.src = address;
    this.#element.classList.add('noscroll');
    this.#element.append(image);
    new PanZoom(this.#element, { onswipe: this.#onSwipe });
    this.#openByDoubleClick(image, id);
  }

  #play({ id, name, type }: ShownRecord, address: string): void {
    const player = document.createElement(sound.test(type) ? 'audio' : 'video');
    player.controls = true;
    player.title = name;
    player.src = address;
    this.#element.classList.add('tvl-doc-player');
    this.#element.append(player);
    this.#openByDoubleClick(player, id);
  }

  /** A native host may hand over the text of a file in place of an address. */
  #write(record: ShownRecord, { c = '', ct }: StoredFile): void {
    const frame = document.createElement('iframe');
    frame.title = record.name;
    frame.setAttribute('sandbox', readingOnly);
    // A document made this way is not displayed and runs no scripts while it is put together.
    const page = document.implementation.createHTMLDocument(record.name);
    // Plain text goes in as `textContent`, so markup within it shows up as characters; anything
    // else is parsed as a whole page.
    if (ct === 'txt') page.body.append(Object.assign(page.createElement('pre'), { textContent: c }));
    else page.documentElement.innerHTML = c;
    const rule = page.createElement('meta');
    rule.httpEquiv = 'Content-Security-Policy';
    rule.content = policy;
    // Must come first in the head, because a policy in a meta element does not cover what stands
    // before it. The parser makes a head even when the content has none.
    page.head.prepend(rule);
    frame.srcdoc = `<!DOCTYPE html>${page.documentElement.outerHTML}`;
    this.#read(frame, record, ct === 'txt');
  }

  #read(frame: HTMLIFrameElement, record: ShownRecord, isText = false): void {
    listen(frame, 'load.documentView', () => {
      const page = frame.contentDocument;
      // The document is null when the page has another origin; it is then shown without the
      // handling below.
      if (!page?.body) return;
      if (page.contentType === 'application/pdf') {
        page.documentElement.style.overflow = 'hidden';
        return;
      }
      // A page written by `#write` is HTML for the browser even when it wraps plain text, hence
      // the separate flag.
      void this.#prepare(page, isText || page.contentType === 'text/plain', record);
    });
    // Added after the listener, because a frame begins to load when it is inserted.
    this.#element.append(frame);
  }

  async #prepare(page: Document, isText: boolean, { id, type }: ShownRecord): Promise<void> {
    this.#openByDoubleClick(page.body, id);
    listen(page, 'click.documentView', (event) => this.#followLink(event));
    listen(page, 'keydown.documentView', (event) => {
      // The keys of the application go on working while one reads.
      if (event.key !== 'Escape') return undefined;
      // Events do not bubble out of a frame, so the key is sent again from the element outside.
      // The old event serves as the settings of the new one, which gives it the same key and
      // modifiers.
      this.#element.focus();
      this.#element.dispatchEvent(new KeyboardEvent('keydown', event));
      return false;
    });
    if (isText) {
      const style = page.createElement('style');
      const font = prose.test(type)
        ? 'font: 14px/1.55 "Segoe UI", "Lucida Grande", Verdana, Arial, sans-serif;'
        : '';
      style.textContent = `body { padding: 12px; } body > pre { margin: 0; padding: 0; background: none; overflow-wrap: anywhere; ${font} }`;
      page.head.append(style);
    }
    holdWebContent(page);
    await this.#grix.notes.prepareForReading(page);
  }

  #followLink(event: MouseEvent): false | undefined {
    // The target need not be an element, and then it may have no `closest`.
    const link = (event.target as Element).closest?.('a[href], area[href]');
    const address = link?.getAttribute('href');
    if (!link || !address) return undefined;
    const { baseURI, location: place } = link.ownerDocument;
    const item = linkedItem(address);
    // A fragment moves within the page in the frame, while links to items move the diagram.
    if (address.startsWith('#')) place.hash = address;
    else if (item !== undefined) void this.#grix.diagram.navigateToItem(item);
    else if (isHarmlessAddress(address) && URL.canParse(address, baseURI)) {
      // Relative addresses are resolved against the page in the frame, not against the
      // application.
      window.open(new URL(address, baseURI), '_blank', 'noopener');
    }
    // Returned as well for an address that passed none of the tests; such a link opens nothing
    // here.
    return false;
  }

  #openByDoubleClick(target: EventTarget, id: number): void {
    listen(target, 'dblclick.documentView', () => {
      void openRecordOutside(this.#grix, id);
    });
  }
}

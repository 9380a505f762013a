import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Client } from '../host/testing/client';
import type { ImportDataReply, ImportedData } from '../protocol';
import { type Bookmark, BookmarkList, completeBookmark } from '../src/core/session/bookmarks';
import { noteHtml } from './exampleNote';
import { type ExampleItem, type ExampleSource, withIds } from './exampleSource';

const mimeTypes: Record<string, string> = {
  csv: 'text/csv',
  html: 'text/html',
  pdf: 'application/pdf',
  png: 'image/png',
  svg: 'image/svg+xml',
  txt: 'text/plain',
};

/** A saved view as the text has it: with the parts of its filter that matter. */
type ExampleView = Partial<Omit<Bookmark, 'f'>> & { f?: object; initial?: boolean };

/** Writes an example into the knowledge base that an author has open. */
export class ExampleWriter {
  readonly #author: Client;
  readonly #example: ExampleSource;
  readonly #folder: string;
  /** Real ids by those in the text. */
  #items: ImportDataReply['ti'] = {};
  #categories: ImportDataReply['tit'] = {};
  /** Names of the files in the repository, in its order. */
  readonly #files: string[] = [];

  /** @param folder where pictures/ and files/ are */
  constructor(author: Client, example: ExampleSource, folder: string) {
    this.#author = author;
    this.#example = example;
    this.#folder = folder;
  }

  async write(): Promise<void> {
    await this.#writeOutline();
    await this.#writeDetails();
    for (const [index, item] of this.#example.items.entries()) await this.#writeFiles(index, item);
    await this.#writeSettings();
  }

  #import(data: ImportedData): Promise<ImportDataReply> {
    return this.#author.send('importdata', { jsondata: JSON.stringify(data) });
  }

  #categoryIndex(name: string | undefined): number {
    const index = this.#example.categories.findIndex((category) => category.name === name);
    if (name && index < 0) throw new Error(`There is no category "${name}".`);
    return index;
  }

  /** The id of an item, or of a category whose name has a "#" in front. */
  #idOf(name: string): number {
    if (name.startsWith('#')) return this.#categories[this.#categoryIndex(name.slice(1))]!;
    const index = this.#example.items.findIndex((item) => item.name === name);
    if (index < 0) throw new Error(`"${name}" is named, but there is no such item.`);
    return this.#items[index]!;
  }

  async #writeOutline(): Promise<void> {
    const { categories, relationCategories, items, relations } = this.#example;
    const reply = await this.#import({
      it: categories.map(({ name, properties }, ti) => ({ ti, tn: name, tp: JSON.stringify(properties) })),
      rt: relationCategories.map(({ name, properties }, tr) => ({
        tr,
        tn: name,
        tp: JSON.stringify(properties),
      })),
      i: items.map(({ name, category, description, link, tags }, i) => ({
        i,
        ti: this.#categoryIndex(category),
        n: name,
        d: description,
        u: link,
        // Tags like "#board" are known to the application; the host makes them where they are used.
        tg: tags.map((tag) => (tag.startsWith('#') ? tag : this.#categoryIndex(tag))),
      })),
      r: relations.map(({ from, to, name, back, category = name, across, everywhere }, r) => ({
        r,
        tr: relationCategories.findIndex((known) => known.name === category),
        f: from,
        t: to,
        n: name,
        b: back,
        // Relations across the outline show up as soon as one of their ends is the centre.
        v: across && !everywhere ? 1 : -1,
      })),
    });
    this.#items = reply.ti;
    this.#categories = reply.tit;
  }

  /** Notes and properties: they name other items by their ids. */
  async #writeDetails(): Promise<void> {
    const idOf = (name: string) => this.#idOf(name);
    const sources = {
      addressOf: (name: string) => `itemid://${idOf(name)}`,
      pictureOf: (file: string) => `data:image/svg+xml;base64,${this.#read(file).toString('base64')}`,
    };
    await this.#import({
      uei: 1,
      i: this.#example.items.map((item, index) => {
        const type = this.#example.categories[this.#categoryIndex(item.category)]?.properties.udtype;
        const data = Object.keys(item.data).length ? { ud: { ...(type ? { type } : {}), ...item.data } } : {};
        const places = [...item.places].map(([board, place]) => [idOf(board), { ...place, ox: 0, oy: 0 }]);
        const onBoards = places.length ? { shift16: Object.fromEntries(places) } : {};
        const properties = { ...withIds(item.format, idOf), ...onBoards, ...data };
        const note = item.note.length ? { a: noteHtml(item.note, sources) } : {};
        return { i: this.#items[index]!, o: JSON.stringify(properties), ...note };
      }),
    });
  }

  #pathOf(file: string): string {
    return join(this.#folder, /\.(?:svg|png)$/.test(file) ? 'pictures' : 'files', file);
  }

  /** A file with the example's own words in it. */
  #read(file: string): Buffer {
    const content = readFileSync(this.#pathOf(file));
    if (!file.endsWith('.svg')) return content;
    const text = content.toString().replace(/\{\{(\w+)\}\}/g, (_all, key) => {
      const word = this.#example.words[key];
      if (word === undefined) throw new Error(`The words lack "${key}" for ${file}.`);
      return word;
    });
    return Buffer.from(text);
  }

  async #writeFiles(index: number, { name, picture, attachments }: ExampleItem): Promise<void> {
    const files = [...(picture ? [{ file: picture, name }] : []), ...attachments];
    for (const each of files) await this.#attach(this.#items[index]!, each.file, each.name);
  }

  async #attach(item: number, file: string, name: string): Promise<void> {
    const known = this.#files.indexOf(file);
    if (known >= 0) {
      const { e: records } = await this.#author.send('listrepository', { nopreviews: 1 });
      await this.#author.send('attachrecord', { id: records[known]!.id, itemid: item });
      return;
    }
    const type = file.split('.').at(-1)!;
    const preview = this.#pathOf(file.replace('.svg', '.png'));
    const stored = {
      i: item,
      n: name,
      dt: type,
      mt: mimeTypes[type] ?? '',
      id: this.#read(file).toString('base64'),
      sid: preview.endsWith('.png') && existsSync(preview) ? readFileSync(preview).toString('base64') : '',
      uri: `example-${file}`,
      u: -1,
    };
    await this.#author.send('importimage', { jsonimagedata: JSON.stringify(stored) });
    this.#files.push(file);
  }

  async #writeSettings(): Promise<void> {
    const { settings, views } = this.#example;
    const idOf = (name: string) => this.#idOf(name);
    const store = (name: 'dp' | 'bookmarks', value: string) =>
      this.#author.send('setdiagramproperty', { name, value });
    const stored = asTexts(withIds(settings, idOf), 'kbcv', 'kblv');
    await store('dp', JSON.stringify(stored));
    if (!views.length) return;
    const list = new BookmarkList();
    for (const { name, properties } of views.toReversed()) {
      const { initial, f, ...own } = withIds(properties, idOf) as ExampleView;
      if (own.kb) own.kb = asTexts(own.kb, 'cv', 'lv');
      const filter = JSON.stringify({ ...JSON.parse(completeBookmark({}).f), ...f });
      list.add(completeBookmark({ ...viewOf(stored), ...own, f: filter, n: name }));
      if (initial) list.initialviewindex = 0;
    }
    await store('bookmarks', list.toText());
  }
}

/**
 * As at the first start: the panel of tools is open, items carry no signs for what else they have, and all relations
 * are drawn.
 */
const usual: Partial<Bookmark> = {
  ssb: true,
  nt: false,
  dt: false,
  mr: false,
  hr: false,
  sdrao: 0,
  wtr: 1,
};

/** What a saved view takes from the settings of the example where it says nothing else. */
function viewOf(settings: Record<string, unknown>): Partial<Bookmark> {
  const shared = Object.keys(completeBookmark({})).filter((key) => key in settings);
  const { kbcv = null, kblv = null, kbrn = null, tlo = null, tlf = null, tle = null, tlh = null } = settings;
  return {
    ...usual,
    ...Object.fromEntries(shared.map((key) => [key, settings[key]])),
    kb: { cv: kbcv, lv: kblv, rn: kbrn } as Bookmark['kb'],
    tl: { o: tlo, f: tlf, e: tle, h: tlh },
  };
}

/** Some settings hold the JSON text of their value. */
function asTexts<T extends object>(record: T, ...keys: string[]): T {
  const isText = ([key, value]: [string, unknown]) =>
    keys.includes(key) && value !== null && typeof value === 'object';
  return Object.fromEntries(
    Object.entries(record).map((entry) => (isText(entry) ? [entry[0], JSON.stringify(entry[1])] : entry)),
  ) as T;
}

import type { DiagramProperties, MapResponse } from '../../protocol';
import { BookmarkList, HostError, readFormats, setOrDeleteField, withFields } from '../core';
import type { KnowledgeHost } from './host';
import type { Shown } from './shown';

export type SettingChanges = { [Key in keyof DiagramProperties]?: DiagramProperties[Key] | null };

/**
 * The settings and the saved views of a knowledge base. The host keeps each as one text, and another tab may have
 * stored it since it was read here: so what was changed in this tab goes into the text that the host has now.
 */
export class Settings {
  readonly #host: KnowledgeHost;
  readonly #shown: Shown;
  /** Each text is read when the one before is stored. */
  #last: Promise<unknown> = Promise.resolve();

  constructor(host: KnowledgeHost, shown: Shown) {
    this.#host = host;
    this.#shown = shown;
  }

  /** Settings, saved views and change counter as they are stored now. */
  read(): Promise<MapResponse> {
    return this.#host.readSettings();
  }

  /**
   * Stores some of the settings, with what else was changed in `session.diagramProperties`; null removes one. Those that
   * could not be stored don't count. `view` is the one to which undoing returns. False when the stored text can't be
   * read: it is never written over.
   */
  async set(changes: SettingChanges, label: string, view?: string): Promise<boolean> {
    const { session } = this.#host;
    for (const [key, value] of Object.entries(changes))
      setOrDeleteField(session.diagramProperties, key, value);
    const sent = session.sendProperties();
    let text: string | null = null;
    try {
      text = await this.#store('dp', label, view, ({ p }) => withFields(p, sent));
      return text !== null;
    } finally {
      session.settleProperties(sent, text ?? undefined);
    }
  }

  /** Stores settings that are made from those that are stored now. False when these can't be read. */
  async build(change: (stored: DiagramProperties) => SettingChanges, label: string): Promise<boolean> {
    const { session } = this.#host;
    let changes: SettingChanges = {};
    const text = await this.#store('dp', label, undefined, ({ p }) => {
      changes = change(readFormats<DiagramProperties>(p) ?? {});
      // What is undefined is not written.
      return withFields(
        p,
        Object.fromEntries(Object.entries(changes).map(([key, value]) => [key, value ?? undefined])),
      );
    });
    if (text === null) return false;
    // What else was changed here is stored next.
    const others = Object.entries(session.changedProperties).filter(([key]) => !(key in changes));
    session.readDiagramProperties(text, Object.fromEntries(others));
    return true;
  }

  /** Changes the stored saved views and gives their new text; null when they can't be read. */
  changeBookmarks(label: string, change: (list: BookmarkList) => void): Promise<string | null> {
    return this.#store('bookmarks', label, undefined, ({ bm }) => {
      const list = new BookmarkList(bm);
      if (!list.readable) return null;
      change(list);
      return list.toText();
    });
  }

  #store(
    name: 'dp' | 'bookmarks',
    label: string,
    view: string | undefined,
    change: (stored: MapResponse) => string | null,
  ): Promise<string | null> {
    const { session } = this.#host;
    const { stay } = session;
    const viewBefore = view ?? this.#shown.undoView();
    const store = async (stored: MapResponse) => {
      const value = change(stored);
      if (value === null) return null;
      await this.#host.change('setdiagramproperty', { name, value, ground: stored.d }, label, viewBefore);
      return value;
    };
    const start = () => {
      if (stay !== session.stay) throw new HostError('left', 'Another knowledge base was opened.');
      return this.#host.buildOnStored(store);
    };
    const done = this.#last.then(start, start);
    this.#last = done;
    return done;
  }
}

import type { MapResponse } from '../../protocol';
import type { Grix } from '../component';
import { BookmarkList } from './bookmarks';
import { buildOnStored } from './buildOnStored';
import { showNotice } from './notice';
import { changedFields, withFields } from './properties';
import { requestAction } from './sendAction';
import { translate } from './translate';
import { HostError } from './transports';
import type { UndoSteps } from './undo';

/**
 * The settings and the saved views of a knowledge base. The host keeps each as one text, and another tab may have
 * stored it since it was read here: so what was changed in this tab goes into the text that the host has now.
 */
export class SharedTexts {
  readonly #grix: Grix;
  readonly #undo: UndoSteps;
  /** Each text is read when the one before is stored. */
  #last: Promise<unknown> = Promise.resolve();

  constructor(grix: Grix, undo: UndoSteps) {
    this.#grix = grix;
    this.#undo = undo;
  }

  /** Stores what was changed in `session.diagramProperties`; `view` is the one to which undoing returns. */
  async saveDiagramProperties(undoText: string, view?: string): Promise<void> {
    const { session } = this.#grix.core;
    const changes = session.changedProperties;
    const sent = { ...session.diagramProperties };
    const text = await this.#store('dp', undoText, view, ({ p }) => withFields(p, changes));
    if (text === null) return;
    // What was changed meanwhile is stored next.
    const later = changedFields(sent, session.diagramProperties);
    Object.assign(session.readDiagramProperties(text), later);
  }

  /** Changes the stored saved views and gives their new text, unless they can't be read. */
  changeBookmarks(undoText: string, change: (list: BookmarkList) => void): Promise<string | null> {
    return this.#store('bookmarks', undoText, undefined, ({ bm }) => {
      const list = new BookmarkList(bm);
      if (!list.readable) return null;
      change(list);
      return list.toText();
    });
  }

  #store(
    name: 'dp' | 'bookmarks',
    undoText: string,
    view: string | undefined,
    change: (stored: MapResponse) => string | null,
  ): Promise<string | null> {
    const { session } = this.#grix.core;
    const { stay } = session;
    const viewBefore = view ?? this.#undo.getUndoProperties();
    const store = async (stored: MapResponse) => {
      const value = change(stored);
      if (value === null) {
        showNotice(translate('settings_unreadable'));
        return null;
      }
      const undo = this.#undo.undoFields(undoText, viewBefore);
      await requestAction({ action: 'setdiagramproperty', name, value, ground: stored.d, ...undo });
      return value;
    };
    const start = () => {
      if (stay !== session.stay) throw new HostError('left', 'Another knowledge base was opened.');
      return buildOnStored(this.#grix, 'setdiagramproperty', store);
    };
    const done = this.#last.then(start, start);
    this.#last = done;
    return done;
  }
}

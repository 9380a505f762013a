import { Drafts, listen, showNotice, translate } from '../../core';
import type { Workspace } from '../../workspace';
import type { NotePane } from './notePane';
import { type NoteGround, toNoteHtml } from './storedNote';

interface NoteDraft {
  html: string;
  ground: NoteGround;
}

/** After so long without a key the text is kept, in ms. */
const typingPause = 400;
/** Whoever types on has it kept all the same: a long text may take this part of the time, */
const share = 1 / 20;
/** and so many characters of it, most of them pictures, are written each ms. */
const speed = 4000;

/** Keeps in the browser what is written in the note, until the host has it. */
export class NoteDrafts {
  readonly #grix: Workspace;
  readonly #pane: NotePane;
  readonly #drafts: Drafts<NoteDraft>;
  #timer = 0;
  /** When it has to be kept at the latest, and how long that is after the first change. */
  #due = 0;
  #patience = typingPause;
  /** What was left of the note was looked for, or something newer is kept. */
  #isBegun = false;
  /** Something of the note is kept. */
  #isKept = false;

  constructor(grix: Workspace, pane: NotePane) {
    this.#grix = grix;
    this.#pane = pane;
    this.#drafts = new Drafts(grix.session, 'note');
    const keepNow = () => {
      if (this.#timer) this.keep();
    };
    listen(window, 'beforeunload.noteDrafts pagehide.noteDrafts', keepNow);
    listen(document, 'visibilitychange.noteDrafts', keepNow);
  }

  /** The text has changed. */
  touch(): void {
    const now = performance.now();
    if (!this.#timer) this.#due = now + this.#patience;
    clearTimeout(this.#timer);
    this.#timer = window.setTimeout(() => this.keep(), Math.min(typingPause, this.#due - now));
  }

  /** Keeps the text as it is now, unless it is stored. */
  keep(): void {
    const start = performance.now();
    const pane = this.#pane;
    if (!pane.changes) {
      this.drop();
      return;
    }
    this.#stop();
    this.#isBegun = true;
    this.#isKept = true;
    const { html, ground } = pane;
    const took = performance.now() - start;
    this.#patience = Math.max(typingPause, took / share, (html.length + ground.html.length) / speed);
    // On a full disk the note can be written as before.
    this.#drafts.keep(pane.itemId, { html, ground }).catch(() => {});
  }

  /** Keeps what is written for another note, which it comes back to if it can't be stored. */
  keepFor(itemId: number, html: string): void {
    if (!html) {
      this.#forget(itemId);
      return;
    }
    const ground = { html: '', isUnread: true, sent: [] };
    this.#drafts.keep(itemId, { html, ground }).catch(() => {});
  }

  /** What is kept for this note is for later: who comes back to it and writes at once must not write over it. */
  release(itemId: number): void {
    this.#drafts.release(itemId).catch(() => {});
  }

  /** The text of the note need not be kept, until it is changed again. */
  drop(): void {
    this.#stop();
    if (this.#isKept) this.#forget(this.#pane.itemId);
    this.#isKept = false;
  }

  /** The note of this item was saved. */
  onSaved(itemId: number): void {
    if (itemId === this.#pane.itemId && this.#isKept) this.keep();
    else this.#forget(itemId);
  }

  #forget(itemId: number): void {
    this.#drafts.drop(itemId).catch(() => {});
  }

  /** The note gives way to another one. Its text was saved or given up, unless it is to be kept for later. */
  leave(isForLater = false): void {
    // The last keys, too.
    if (isForLater && this.#timer) this.keep();
    if (isForLater) this.release(this.#pane.itemId);
    this.#isKept &&= !isForLater;
    this.drop();
    this.#isBegun = false;
  }

  #stop(): void {
    clearTimeout(this.#timer);
    this.#timer = 0;
  }

  /** Brings back what was written in the note when the page that had it open came to its end. */
  async restore(): Promise<void> {
    const { diagram } = this.#grix;
    const pane = this.#pane;
    const { itemId } = pane;
    const isWanted = () => pane.itemId === itemId && pane.visible && !pane.isUnread && diagram.view.editMode;
    if (itemId < 0 || this.#isBegun || !isWanted()) return;
    this.#isBegun = true;
    const draft = await this.#drafts.takeOver(itemId).catch(() => undefined);
    if (!draft || !isWanted()) return;
    this.#isKept = true;
    if (draft.html === toNoteHtml(pane.ground.html)) {
      this.drop();
      return;
    }
    pane.goOnWith(draft.html, draft.ground);
    showNotice(translate('note_draft_back', { note: pane.itemName }));
  }
}

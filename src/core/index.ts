import type { Grix } from '../component';
import { BookmarkList } from './bookmarks';
import { BrowseHistory } from './browseHistory';
import { changeUnanswered } from './changeMarks';
import { Changes } from './changes';
import { DiagramFilter } from './diagramFilter';
import { HostEntries, type LoadDiagramArguments } from './hostEntries';
import type { KnowledgeBaseFiles } from './knowledgeBaseFiles';
import { showNotice } from './notice';
import { guardScripts } from './scriptedEvents';
import { SearchHistory } from './searchHistory';
import { translate } from './translate';
import { addWebHost, type WebHost } from './transports';
import { type Messages, UndoSteps } from './undo';
import { openWebContent } from './webContent';

export { type Bookmark, BookmarkList, completeBookmark, type StoredBookmark } from './bookmarks';
export type { BrowseHistory, HistoryEntry } from './browseHistory';
export { BrowserTable } from './browserDatabase';
export * from './canvasPaths';
export * from './caret';
export { sendOnce } from './changeMarks';
export { Announcement, Changes, type Loaded } from './changes';
export * from './colorSchemes';
export * from './colors';
export * from './constants';
export * from './dateFormats';
export * from './dates';
export * from './deviceSettings';
export type { DiagramFilter, ExcludedKind } from './diagramFilter';
export { downloadFile } from './download';
export { Drafts } from './drafts';
export { followDrag } from './dragInput';
export * from './dragScrolling';
export * from './events';
export { explainFailure, isChangingAction, takeBackGuess, tellFailure, tellUntold } from './failures';
export * from './fileTypes';
export * from './focus';
export {
  findFormulas,
  hasFormula,
  loadTypesetter,
  mathToText,
  renderMath,
  showMathMl,
  showMathSources,
} from './formulas';
export { passTypeset, typesetWritten } from './formulaWriting';
export { isPageSeen, nextFrame, runInFrames } from './frames';
export * from './geometry';
export { HostError } from './hostError';
export * from './htmlSource';
export * from './images';
export { inPieces } from './inPieces';
export type { KnowledgeBaseFiles } from './knowledgeBaseFiles';
export * from './lists';
export * from './nativeHost';
export { parsePage } from './nesting';
export { isNoticeShown, showNotice } from './notice';
export { type ComponentOptions, defaultOptions } from './options';
export { pause } from './pause';
export * from './pointerInput';
export { printDocument } from './printDocument';
export * from './properties';
export { readAsDataUrl } from './readAsDataUrl';
export { fetchRemoteFile } from './remoteFile';
export { cleanBoxedHtml, cleanHtml, sanitizeHtmlFields } from './replyCleaner';
export { elementAt, isExplanation, isWhole } from './scriptedEvents';
export { boxInWindow, type HeldKeys, ScriptedHand, type ScriptedPress } from './scriptedHand';
export { chooseOption, keyOfCode, pressKey, type ScriptedKey, typeText } from './scriptedKeys';
export * from './scrolling';
export type { SearchHistory } from './searchHistory';
export * from './sendAction';
export { type CachedImage, Session } from './session';
export * from './settings';
export * from './storedFiles';
export type { Language, StringTable } from './strings/table';
export * from './text';
export * from './times';
export * from './translate';
export { ajaxForCPP, webAddress } from './transports';
export * from './unsavedWork';
export { untilAnswered } from './untilAnswered';
export {
  cancelRequested,
  cancelSignal,
  endProgress,
  hideOverlay,
  isProgressShown,
  isWaitCover,
  leaveUncovered,
  overlayCount,
  setCancelRequested,
  showOverlay,
  showProgress,
  showWaitScreen,
  startWaitAnimation,
  stopWaitAnimation,
  tvl_disableScreenAndWait,
  tvl_enableScreenAndStopWait,
  untilUncovered,
  waitCount,
  withOverlay,
  withWaitScreen,
} from './waitScreen';
export { restoreAddresses } from './webAddresses';
export {
  allowWebContent,
  holdWebContent,
  onWebContentChange,
  shownHtml,
  watchWebContent,
  webContentAllowed,
  webContentState,
} from './webContent';

/** What is open, undo steps, histories and the ways in for hosts. */
export class Core {
  readonly #grix: Grix;
  readonly changes = new Changes();
  readonly #undo: UndoSteps;
  readonly #entries: HostEntries;
  readonly #webHost: WebHost;

  /** Records that the browser keeps for the open knowledge base. */
  browseHistory = new BrowseHistory('');
  searchHistory = new SearchHistory('');
  filter = new DiagramFilter('');
  /** Saved views; undefined until a reply brought them. */
  bookmarks: BookmarkList | undefined;

  /** On hosts that keep several knowledge bases. */
  files: KnowledgeBaseFiles | undefined;

  readonly showMessage: Messages['showMessage'];
  readonly askQuestion: Messages['askQuestion'];

  constructor(grix: Grix, { showMessage, askQuestion }: Messages) {
    this.#grix = grix;
    guardScripts();
    this.#undo = new UndoSteps(grix);
    this.#entries = new HostEntries(grix);
    this.showMessage = showMessage;
    this.askQuestion = askQuestion;
    // The host may have made it: the view tells once it answers again.
    changeUnanswered.listen((database) => {
      if (database === this.#grix.session.database) this.changes.stored.announce();
    });
    const { baseurl, scriptextension, database } = grix.options;
    this.#webHost = addWebHost(baseurl, scriptextension, database);
  }

  publishWindowFunctions(): void {
    this.#entries.publish();
  }
  /** Scale of the interface that a native host reported. */
  get interfaceScale(): number {
    return this.#entries.interfaceScale;
  }
  set interfaceScale(scale: number) {
    this.#entries.interfaceScale = scale;
  }
  /** Takes the content id that the host answered; gives the item to show first, or -1. */
  setDatabaseID(id: unknown, force: number | string = 0): number {
    return this.#entries.setDatabaseID(id, force);
  }
  loadDiagram(...parameters: LoadDiagramArguments): Promise<void> {
    return this.#entries.loadDiagram(...parameters);
  }
  /** Saves a picture of the diagram under a file name. */
  exportDiagramAsImage(fileName: string): Promise<void> {
    return this.#entries.exportDiagramAsImage(fileName);
  }
  /** The item at a point of the page; -1 for none. */
  getItemIDFromPoint(x: number, y: number): number {
    return this.#entries.getItemIDFromPoint(x, y);
  }
  saveScreenshot(): Promise<void> {
    return this.#entries.saveScreenshot();
  }
  /** Loads an item as the root. */
  navigateTo(id: number | string, search = ''): Promise<void> {
    return this.#entries.navigateTo(id, search);
  }

  /** From now on requests are about this knowledge base. Nothing is loaded. */
  setCurrentDatabase(id: string): void {
    const isOther = id !== this.#grix.session.database;
    this.#grix.session.setDatabase(id);
    this.#webHost.database = id;
    this.#grix.session.itemImageCache.clear();
    if (isOther) this.changes.knowledgeBase.announce();
  }

  /** Reads the histories and the filter that belong to a content id, and forgets the saved views. */
  openRecords(contentId: string): void {
    this.#grix.session.setLoadedDatabase(contentId);
    this.browseHistory = new BrowseHistory(contentId);
    this.searchHistory = new SearchHistory(contentId);
    this.filter = new DiagramFilter(contentId);
    this.bookmarks = undefined;
    openWebContent(contentId);
    this.changes.history.announce();
  }

  /** Takes over the saved views of a map reply; one that was not asked for them brings no text. */
  readBookmarks(text: string | undefined): void {
    if (text === undefined) return;
    this.bookmarks = new BookmarkList(text);
    this.changes.bookmarks.announce();
  }

  /** The next load asks for the saved views again. */
  forgetBookmarks(): void {
    this.bookmarks = undefined;
  }

  /** Changes the saved views as one undo step, here and in what the host has now. */
  async changeBookmarks(undoText: string, change: (list: BookmarkList) => void): Promise<void> {
    const list = this.bookmarks;
    if (!list) return;
    const before = list.toText();
    change(list);
    let text: string | null;
    try {
      text = await this.#grix.knowledge.settings.changeBookmarks(undoText, change);
    } catch (error) {
      if (list === this.bookmarks) this.readBookmarks(before);
      throw error;
    }
    if (text === null) showNotice(translate('settings_unreadable'));
    // The lists of steps are one longer.
    else this.changes.stored.announce();
    // Another tab has changed them, too.
    if (text !== null && text !== this.bookmarks?.toText()) this.readBookmarks(text);
  }

  /** Notes that an item was visited; its name as one line of plain text. */
  addToBrowseHistory(id: number, name: string): void {
    if (id < 0) return;
    this.browseHistory.add(id, name);
    this.changes.history.announce();
  }

  getNextUndoPos(callback: (position: number) => void): void {
    this.#undo.getNextUndoPos(callback);
  }
  combineUndoActions(position: number, description: string, callback: () => void): void {
    this.#undo.combineUndoActions(position, description, callback);
  }
  getUndoProperties(): string {
    return this.#undo.getUndoProperties();
  }
  /** Does several changes as one undo step; what was done before a failure is joined all the same. */
  inOneUndoStep<T>(description: string, work: () => Promise<T>): Promise<T> {
    return this.#undo.inOneUndoStep(description, work);
  }
  undoRedo(undo: boolean, steps = 1, callback?: () => void): Promise<void> {
    return this.#undo.undoRedo(undo, steps, callback);
  }
  /** The same without questions and messages; gives what stayed as it is, because it was changed since. */
  undoUnasked(undo: boolean, steps: number): Promise<{ n?: string } | undefined> {
    return this.#undo.undoUnasked(undo, steps);
  }
  /**
   * Stores what was changed in `session.diagramProperties`, as one undo step. `view` is the one to which undoing returns,
   * where another is shown already.
   */
  async saveDiagramProperties(undoText: string, view?: string): Promise<void> {
    const isStored = await this.#grix.knowledge.settings.saveDiagramProperties(undoText, view);
    if (!isStored) showNotice(translate('settings_unreadable'));
  }
  getTableViewRootIDs(): number[] | number {
    return this.#undo.getTableViewRootIDs();
  }
  takeNextTableViewRoot(roots?: number[] | number): number {
    return this.#undo.takeNextTableViewRoot(roots);
  }
  takeTableViewRoots(): number[] | null {
    return this.#undo.takeTableViewRoots();
  }
}

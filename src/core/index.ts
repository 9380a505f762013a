import { BookmarkList } from './bookmarks';
import { BrowseHistory } from './browseHistory';
import { changeUnanswered } from './changeMarks';
import { Changes } from './changes';
import { DiagramFilter } from './diagramFilter';
import type { KnowledgeBaseFiles } from './knowledgeBaseFiles';
import type { ComponentOptions } from './options';
import { guardScripts } from './scriptedEvents';
import { SearchHistory } from './searchHistory';
import type { Session } from './session';
import { addWebHost, type WebHost } from './transports';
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
export { ajaxCallbackForApple, ajaxForApple, ajaxForCPP, webAddress } from './transports';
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

/** What the page keeps of the open knowledge base beside what it shows, and what it announces. */
export class Core {
  readonly #session: Session;
  readonly changes = new Changes();
  readonly #webHost: WebHost;

  /** Records that the browser keeps for the open knowledge base. */
  browseHistory = new BrowseHistory('');
  searchHistory = new SearchHistory('');
  filter = new DiagramFilter('');
  /** Saved views; undefined until a reply brought them. */
  bookmarks: BookmarkList | undefined;

  /** Scale of the interface that a native host reported. */
  interfaceScale = 1;
  /** On hosts that keep several knowledge bases. */
  files: KnowledgeBaseFiles | undefined;

  constructor(session: Session, { baseurl, scriptextension, database }: ComponentOptions) {
    this.#session = session;
    guardScripts();
    // The host may have made it: the view tells once it answers again.
    changeUnanswered.listen((database) => {
      if (database === session.database) this.changes.stored.announce();
    });
    this.#webHost = addWebHost(baseurl, scriptextension, database);
  }

  /** From now on requests are about this knowledge base. Nothing is loaded. */
  setCurrentDatabase(id: string): void {
    const isOther = id !== this.#session.database;
    this.#session.setDatabase(id);
    this.#webHost.database = id;
    this.#session.itemImageCache.clear();
    if (isOther) this.changes.knowledgeBase.announce();
  }

  /** Reads the histories and the filter that belong to a content id, and forgets the saved views. */
  openRecords(contentId: string): void {
    this.#session.setLoadedDatabase(contentId);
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

  /** Notes that an item was visited; its name as one line of plain text. */
  addToBrowseHistory(id: number, name: string): void {
    if (id < 0) return;
    this.browseHistory.add(id, name);
    this.changes.history.announce();
  }
}

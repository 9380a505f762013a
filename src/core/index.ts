import { changeUnanswered } from './host/changeMarks';
import { addWebHost, type WebHost } from './host/transports';
import { openWebContent } from './html/webContent';
import { guardScripts } from './input/scriptedEvents';
import type { ComponentOptions } from './options';
import { BookmarkList } from './session/bookmarks';
import { BrowseHistory } from './session/browseHistory';
import { Changes } from './session/changes';
import { DiagramFilter } from './session/diagramFilter';
import type { KnowledgeBaseFiles } from './session/knowledgeBaseFiles';
import { SearchHistory } from './session/searchHistory';
import type { Session } from './session/session';

export * from './data/fileTypes';
export * from './data/itemRights';
export * from './data/lists';
export * from './data/properties';

export * from './graphics/colorSchemes';
export * from './graphics/colors';
export * from './graphics/geometry';

export { sendOnce } from './host/changeMarks';
export { explainFailure, takeBackGuess, tellFailure, tellReason, tellUntold } from './host/failures';
export { isHarmlessAddress } from './host/harmlessAddress';
export { HostError } from './host/hostError';
export { launchFileOrUrl } from './host/launching';
export * from './host/nativeHost';
export { fetchRemoteFile } from './host/remoteFile';
export * from './host/sendAction';
export * from './host/storedFiles';
export { ajaxCallbackForApple, ajaxForApple, callDesktop, webAddress } from './host/transports';
export { untilAnswered } from './host/untilAnswered';

export * from './html/formulas';
export * from './html/htmlSource';
export { parsePage } from './html/nesting';
export { cleanBoxedHtml, cleanHtml, sanitizeHtmlFields } from './html/replyCleaner';
export { textOfNode } from './html/textOfNode';
export { restoreAddresses } from './html/webAddresses';
export {
  allowWebContent,
  holdWebContent,
  onWebContentChange,
  shownHtml,
  watchWebContent,
  webContentAllowed,
  webContentState,
} from './html/webContent';

export * from './input/caret';
export { followDrag } from './input/dragInput';
export * from './input/dragScrolling';
export * from './input/events';
export * from './input/focus';
export { isPinch, watchControlKey } from './input/pinch';
export * from './input/pointerInput';
export { elementAt, isExplanation, isWhole, sendScripted, setScriptPressing } from './input/scriptedEvents';
export { boxInWindow, ScriptedHand } from './input/scriptedHand';
export { chooseOption, type HeldKeys, keyOfCode, paste, pressKey, typeText } from './input/scriptedKeys';
export { isInField, isTyping, keepsKeys, leadDuring, noticeKey, untilTypingPauses } from './input/typing';

export { type ComponentOptions, defaultOptions } from './options';

export * from './page/animationTimes';
export { downloadFile } from './page/download';
export { isPageSeen, nextFrame, runInFrames } from './page/frames';
export * from './page/images';
export { inPieces } from './page/inPieces';
export { makeElement } from './page/makeElement';
export { isMissingPart, partMissed, rememberMissingPart, workerError } from './page/missingParts';
export { isNoticeShown, showNotice } from './page/notice';
export { pause } from './page/pause';
export { printDocument } from './page/printDocument';
export { readAsDataUrl } from './page/readAsDataUrl';
export * from './page/scrolling';
export * from './page/smallScreen';
export * from './page/unsavedWork';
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
  tvl_disableScreenAndWait,
  tvl_enableScreenAndStopWait,
  untilUncovered,
  waitCount,
  withOverlay,
  withWaitScreen,
} from './page/waitScreen';

export {
  type Bookmark,
  BookmarkList,
  completeBookmark,
  mostBookmarks,
  type StoredBookmark,
} from './session/bookmarks';
export { Announcement, Changes, type Loaded } from './session/changes';
export type { KnowledgeBaseFiles } from './session/knowledgeBaseFiles';
export { type PresentationFocus, Session } from './session/session';

export { BrowserTable } from './storage/browserDatabase';
export * from './storage/browserStorage';
export * from './storage/deviceSettings';
export { Drafts } from './storage/drafts';

export * from './text/dateFormats';
export * from './text/dates';
export * from './text/fonts';
export * from './text/text';
export * from './text/times';
export * from './text/translate';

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

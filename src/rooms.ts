/**
 * What rooms that are not built yet will be asked for. Whoever builds an operation takes its entry out of
 * here and drops the question marks at its callers.
 */
// biome-ignore-all lint/suspicious/noEmptyInterface: filled by the callers
export interface ShellRoom {
  /** Parts of the interface, built in this order when the component is created. */
  buildSideGalleries?(): void;
  buildSidebarButtons?(): void;
  buildQuickAccessToolbar?(): void;
  buildPresentationToolbar?(): void;
  buildWhiteboardToolbar?(): void;
  buildSelectorHandles?(): void;
  buildTextNoteToolbar?(): void;
  buildContextMenus?(): void;
  buildWelcomeCard?(): void;
  /** Functions and listeners of the whole page. */
  publishWindowFunctions?(): void;
  onDocumentKeyDown?(event: KeyboardEvent): unknown;
  onDiagramScroll?(event: Event): void;
  updateViewSliders?(zoom: number, stretch: number, rotation: number, perspective: number): void;
  setFullscreen?(on: boolean): void;
  rebuildLastViewedSection?(): void;
  rebuildBookmarkSection?(selected: number): void;
  updateBrowseButtons?(): void;
  updateSearchHistoryButtons?(): void;
  updateItemsInCategoryGallery?(): void;
}
/** Operations of the diagram that are still to come. */
export interface DiagramRoomToCome {
  /** Loads the diagram around a root; below 0 around the current one. */
  load?(load: {
    root: number;
    select?: number;
    search?: string;
    duration?: number;
    scroll?: boolean;
    force?: boolean;
  }): Promise<void>;
  /** Forgets what belongs to the knowledge base shown before; the item to show first, or -1. */
  resetForDatabase?(contentId: string, force: boolean): number;
  /** All settings are taken from the knowledge base again with the next load, without its initial view. */
  forgetSettings?(): void;
  bindPointerEvents?(): void;
  setEditMode?(on: boolean): void;
}
export interface EditingRoom {}
export interface NotesRoom {
  noteFollowsSelection?(): boolean;
  loadTextNote?(id: number, force?: boolean): void;
  /** Asks about an unsaved note; false when the user wants to stay. */
  confirmSaveTextNote?(): Promise<boolean>;
  bindTextNoteEvents?(): void;
}
export interface ViewsRoom {
  /** Roots of the open table columns, from left to right. */
  getTableColumnRoots?(): number[];
  loadWhiteboardList?(): Promise<void>;
}
export interface ExchangeRoom {}
export interface LearningRoom {
  /** Learn-map status by item id; undefined while the learn map is off. */
  getLearnStatusByItem?(): Map<number, number> | undefined;
}
export interface PresentationRoom {}
export interface AgentRoom {}

/** A saved view. The keys stand in the order in which they are stored. */
export interface Bookmark {
  /** Name. */
  n: string;
  /** Root item, the roots of the table columns, or -1 when it was saved without. */
  i: number | number[];
  /** Zoom, stretch, rotation in degrees, perspective 0 to 100. */
  z: number;
  s: number;
  rot: number;
  persp: number;
  /** Limits: items, levels, children of levels 1 to 4. */
  mi: number;
  ml: number;
  c1: number;
  c2: number;
  c3: number;
  c4: number;
  /** Pinned: sidebar; galleries for the knowledge base, editing, formats, search and items in a category. */
  ssb: boolean;
  skg: boolean;
  seg: boolean;
  sfg: boolean;
  ssg: boolean;
  sig: boolean;
  /** The note panel is shown. */
  t: boolean;
  /** Pinned: galleries for the view, navigation and help. */
  svg: boolean;
  sdg: boolean;
  shg: boolean;
  /** Edit mode. */
  e: boolean;
  /** Layout of the diagram and of the 3D view; display mode. */
  dl: number;
  dl3d: number;
  tv: number;
  /** Switches, as in the diagram properties. */
  iex: number;
  dce: number;
  mri: number;
  wcl: number;
  sdrao: number;
  wtr: number;
  wud: number;
  to3d: number;
  atran: number;
  /** Labels: categories, notes, descriptions, further relations, hidden relations, item shift. */
  a: boolean;
  nt: boolean;
  dt: boolean;
  mr: boolean;
  hr: boolean;
  sft: boolean;
  /** JSON text of a `DiagramFilter`. */
  f: string;
  /** Widths of the search gallery and the note panel. */
  ssgw: string;
  tw: string;
  /** Kanban axes and timeline. */
  kb: { cv: string | null; lv: string | null; rn: string | null } | null;
  tl: { o: unknown; f: unknown; e: unknown; h: unknown } | null;
  /** The whiteboard that was open. */
  wb?: number;
}

const emptyFilter =
  '{"excludeitems":{},"excludeitemtemplates":{},"excluderelations":{},"excluderelationtemplates":{},"filtermode":0,"databaseid":""}';

const defaults: Bookmark = {
  n: '',
  i: -1,
  z: 1,
  s: 1,
  rot: 0,
  persp: 0,
  mi: 100,
  ml: 100,
  c1: 100,
  c2: 100,
  c3: 100,
  c4: 100,
  ssb: false,
  skg: false,
  seg: false,
  sfg: false,
  ssg: false,
  sig: false,
  t: false,
  svg: false,
  sdg: false,
  shg: false,
  e: true,
  dl: 0,
  dl3d: 0,
  tv: 0,
  iex: 0,
  dce: 0,
  mri: 1,
  wcl: 1,
  sdrao: 1,
  wtr: 0,
  wud: 0,
  to3d: 0,
  atran: 1,
  a: false,
  nt: true,
  dt: true,
  mr: true,
  hr: true,
  sft: false,
  f: emptyFilter,
  ssgw: '',
  tw: '',
  kb: null,
  tl: null,
};

/** A view as older versions stored it: keys may be missing, and "3dm" stands for a tilted one. */
export type StoredBookmark = Partial<Bookmark> & { '3dm'?: number };

/** Fills in what a stored view lacks. */
export function completeBookmark(stored: StoredBookmark): Bookmark {
  const tilted = stored.persp === undefined && Number(stored['3dm']) > 0;
  return { ...defaults, ...(tilted && { persp: 75 }), ...stored };
}

/** So many views a knowledge base keeps. */
export const mostBookmarks = 50;

/** The saved views of a knowledge base, the newest first. */
export class BookmarkList {
  bookmarks: StoredBookmark[] = [];
  /** Index of the view that opens with the knowledge base, -1 for none. */
  initialviewindex = -1;
  /** False when the stored text could not be read: it is then never written over. */
  readonly readable: boolean = true;

  constructor(text = '') {
    if (!text) return;
    try {
      const stored = JSON.parse(text) as Partial<BookmarkList> | null;
      if (Array.isArray(stored?.bookmarks)) this.bookmarks = stored.bookmarks;
      this.initialviewindex = stored?.initialviewindex ?? -1;
    } catch {
      this.readable = false;
    }
  }

  /** Puts a view in front; the initial view stays the same one. */
  add(bookmark: Bookmark): void {
    this.bookmarks.unshift(bookmark);
    this.bookmarks.length = Math.min(this.bookmarks.length, mostBookmarks);
    if (this.initialviewindex >= 0) this.initialviewindex++;
    if (this.initialviewindex >= this.bookmarks.length) this.initialviewindex = -1;
  }

  /** Where a view stands that was read from the same text or an earlier one; -1: it is gone. */
  find(bookmark: StoredBookmark | undefined): number {
    const text = JSON.stringify(bookmark);
    return this.bookmarks.findIndex((each) => JSON.stringify(each) === text);
  }

  remove(index: number): void {
    if (index < 0) return;
    this.bookmarks.splice(index, 1);
    if (index === this.initialviewindex) this.initialviewindex = -1;
    else if (index < this.initialviewindex) this.initialviewindex--;
  }

  toText(): string {
    return JSON.stringify({ bookmarks: this.bookmarks, initialviewindex: this.initialviewindex });
  }
}

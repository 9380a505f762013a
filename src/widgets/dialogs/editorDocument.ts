interface TextEditorOptions {
  fontFamily: string;
  fontSize: string;
  /** `plain`: text without formats. `name`: formats, but signs at the start of a line stay what was typed. */
  kind?: 'note' | 'name' | 'plain';
}

/** What dialogs need of an editor in a frame. */
export interface TextEditor {
  readonly window: Window;
  readonly document: Document;
  readonly body: HTMLElement;
  /** Name of the block that the selection is in (p, li, td, ...), "" for none. */
  readonly blockTag: string;
  /** What Ctrl+S does. */
  save: (() => void) | undefined;
  /** Shows another text, without what could run in it. */
  setHtml(html: string): void;
  /** The same as a change that undo takes back. */
  replaceHtml(html: string): void;
  /** The text in a document where nothing runs or loads, without what only dresses it on the screen. */
  copyContent(): HTMLElement;
  /** Pasted pictures that the text still lacks are being read. */
  readonly isReading: boolean;
  /** Waits for them. */
  settle(): Promise<void>;
  on(notice: 'change' | 'state', callback: () => void): unknown;
  focus(): void;
  /** Selects the text for who wants another one. */
  offerText(): void;
  release(): void;
}

type CreateTextEditor = (frame: HTMLIFrameElement, options: TextEditorOptions) => TextEditor;

let create: CreateTextEditor | undefined;

export const createTextEditor: CreateTextEditor = (frame, options) => {
  if (!create) throw new Error('The notes have not brought their editor yet.');
  return create(frame, options);
};

/** The notes, which stand above this room, put their editor into dialogs. */
export function setTextEditor(own: CreateTextEditor): void {
  create = own;
}

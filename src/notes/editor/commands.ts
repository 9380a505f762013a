import type { NoteEditor } from './noteEditor';

export interface EditorCommand {
  /** False when there was nothing to do. */
  run(editor: NoteEditor): unknown;
  active?(editor: NoteEditor): boolean;
  enabled?(editor: NoteEditor): boolean;
  /** Works in the read view too, or opens no undo step. */
  needsNoEditing?: boolean;
}

/** What the browser does well by itself. */
const platform = (name: string): EditorCommand => ({
  run: ({ document: page }) => page.execCommand(name),
  active: ({ document: page }) => page.queryCommandState(name),
});

const block = (tag: string): EditorCommand => ({
  run: ({ document: page, blockTag }) =>
    page.execCommand('formatBlock', false, blockTag === tag ? '<p>' : `<${tag}>`),
  active: ({ blockTag }) => blockTag === tag,
});

export const commands = {
  bold: platform('bold'),
  italic: platform('italic'),
  underline: platform('underline'),
  strikeThrough: platform('strikeThrough'),
  superscript: platform('superscript'),
  subscript: platform('subscript'),
  removeFormat: platform('removeFormat'),
  justifyLeft: platform('justifyLeft'),
  justifyCenter: platform('justifyCenter'),
  justifyRight: platform('justifyRight'),
  justifyFull: platform('justifyFull'),
  indent: platform('indent'),
  outdent: platform('outdent'),
  insertOrderedList: platform('insertOrderedList'),
  insertUnorderedList: platform('insertUnorderedList'),
  insertHorizontalRule: platform('insertHorizontalRule'),
  p: block('p'),
  h2: block('h2'),
  h3: block('h3'),
  blockquote: block('blockquote'),
  pre: block('pre'),
  undo: {
    run: (editor) => editor.undo(),
    enabled: ({ canUndo }) => canUndo,
    needsNoEditing: true,
  },
  redo: {
    run: (editor) => editor.redo(),
    enabled: ({ canRedo }) => canRedo,
    needsNoEditing: true,
  },
  selectAll: {
    run: ({ document: page, body }) => page.defaultView?.getSelection()?.selectAllChildren(body),
    needsNoEditing: true,
  },
} satisfies Record<string, EditorCommand>;

export type CommandName = keyof typeof commands;

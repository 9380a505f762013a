import type { NoteEditor } from '../src/notes/editor/noteEditor';
import { openPage, type Session } from './driver';

export type Kit = { editor: NoteEditor };

/** An editor alone on a page. Texts show the caret as "|", and a selection between "{" and "}". */
export interface NotePage extends Session {
  load(html: string): Promise<void>;
  /** What stands in the editor, with the caret. */
  read(): Promise<string>;
  press(...keys: string[]): Promise<void>;
  /** Loads a text, presses the keys and gives what stands there then. */
  after(html: string, ...keys: string[]): Promise<string>;
  run(work: (editor: NoteEditor) => unknown): Promise<unknown>;
}

export async function openNotePage(options?: Parameters<typeof openPage>[1]): Promise<NotePage> {
  const session = await openPage('tests/pages/notes.html', options);
  const { page } = session;
  const load = (html: string) =>
    page.evaluate((html) => {
      const { editor } = window as unknown as Kit;
      editor.setHtml(html);
      editor.focus();
      editor.decorate(() => {
        const range = editor.document.createRange();
        const walker = editor.document.createTreeWalker(editor.body, NodeFilter.SHOW_TEXT);
        const places: [Node, number][] = [];
        for (let node = walker.nextNode() as Text | null; node; ) {
          const next = walker.nextNode() as Text | null;
          for (let at = node.data.search(/[|{}]/); at >= 0; at = node.data.search(/[|{}]/)) {
            node.deleteData(at, 1);
            places.push([node, at]);
          }
          if (node.length === 0) {
            const place = places.at(-1)!;
            const index = [...node.parentNode!.childNodes].indexOf(node);
            place.splice(0, 2, node.parentNode!, index);
            node.remove();
          }
          node = next;
        }
        const [start, end = start] = places;
        if (!start || !end) return;
        range.setStart(...start);
        range.setEnd(...end);
        editor.select(range);
      });
      editor.history.reset();
    }, html);
  const read = () =>
    page.evaluate(() => {
      const { editor } = window as unknown as Kit;
      const { range, body } = editor;
      const copy = body.cloneNode(true);
      const find = (node: Node): Node => {
        if (node === body) return copy;
        return find(node.parentNode!).childNodes[
          [...node.parentNode!.childNodes].indexOf(node as ChildNode)
        ]!;
      };
      if (range) {
        const mark = (node: Node, offset: number, sign: string) => {
          if (node.nodeType === 3) (node as Text).insertData(offset, sign);
          else node.insertBefore(document.createTextNode(sign), node.childNodes[offset] ?? null);
        };
        const [start, end] = [find(range.startContainer), find(range.endContainer)];
        if (!range.collapsed) mark(end, range.endOffset, '}');
        mark(start, range.startOffset, range.collapsed ? '|' : '{');
      }
      return (copy as Element).innerHTML.replaceAll('\u200b', '¦').replaceAll('&nbsp;', '_');
    });
  const press = async (...keys: string[]) => {
    for (const key of keys) {
      // "!bold" runs a command, "!color:red" sets a style, "!<p>a</p>" pastes.
      if (key.startsWith('!')) {
        await page.evaluate((command) => {
          const { editor } = window as unknown as Kit;
          const [name, value] = command.split(/:(.*)/);
          if (command.startsWith('<')) editor.paste(command, '');
          else if (value !== undefined) editor.applyInlineStyle(name as never, value);
          else editor.run(name as never);
        }, key.slice(1));
      } else if (/^(?:(?:[A-Z][a-z]+)+|F\d+|\w+\+.+)$/.test(key)) await page.keyboard.press(key);
      else await page.keyboard.type(key);
    }
  };
  return Object.assign(session, {
    load,
    read,
    press,
    async after(html: string, ...keys: string[]) {
      await load(html);
      await press(...keys);
      return read();
    },
    run: (work: (editor: NoteEditor) => unknown) => page.evaluate(`(${String(work)})(window.editor)`),
  });
}

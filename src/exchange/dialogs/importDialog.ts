import {
  cancelRequested,
  handleTabIndent,
  isAndroidHost,
  listen,
  makeElement,
  sendNativeAction,
  translate,
  withWaitScreen,
} from '../../core';
import { Dialog, withdrawOffer } from '../../widgets';
import type { Import } from '../transfer/records';
import { replaceText } from './fields';
import { decodeBase64, isText, readTextFile } from './readTextFile';
import { UnreadableText } from './unreadableText';
import './dialogs.css';
import './fields.css';

declare global {
  interface Window {
    /** The Android application hands over a chosen file in pieces of base64. */
    loadfilecallback?: (piece: string, first: unknown, last: unknown) => void;
  }
}

interface ImportDialogOptions {
  /** Class by which scripts find the dialog. */
  id: string;
  title: string;
  /** Endings of the files that it takes, as ".csv,.txt". */
  accept: string;
  /** Name under which the Android application remembers the folder. */
  tag: string;
  /** Labels: the button that opens a file, the drop area, and the line above the text. */
  open: string;
  drop: string;
  direct: string;
  withDropArea: boolean;
  text?: string;
  /** What stands above everything, and what below the text. */
  before?: Node[];
  choices?: Node[];
  /** Buttons beside the line above the text. */
  tools?: (dialog: ImportDialog) => Node[];
  /** Only the text is asked for, no file. */
  withoutFile?: boolean;
  /** Tab moves lines in and out. */
  indents?: boolean;
  /** Makes what stands in the dialog of a file; throws an `UnreadableText` when it can't. */
  readFile?: (text: string, name: string) => string;
  /**
   * Reads the text and gives the import to run once the dialog is closed. Throws an `UnreadableText` when there is
   * nothing to be made of it.
   */
  read: (text: string) => Promise<Import>;
  /** Asks whether what was read shall be imported; false leaves the dialog as it is. */
  confirm?: () => Promise<boolean>;
}

/** Stands in the place of the text field, for texts that are edited in another way. */
export interface TextField {
  element: HTMLElement;
  text: string;
  /** Called when it is shown: from then on one can write. */
  open: () => void;
  /** Changes the text as the user could. */
  replace: (text: string) => void;
  focus: () => void;
}

/** So much of a file is shown; a field with all of a long one would hold up the page. */
const shownLength = 50_000;

/** Takes text from a file, from a drop or from the keyboard, and hands it to an importer. */
export class ImportDialog {
  readonly #options: ImportDialogOptions;
  readonly #form = document.createElement('form');
  #dialog!: Dialog;
  readonly #area = document.createElement('textarea');
  readonly #message = document.createElement('p');
  readonly #fileField = document.createElement('input');
  /** A file that is too long to be shown whole. */
  #longText: string | undefined;
  #editor: TextField | undefined;
  readonly #editors = new Set<TextField>();
  /** Texts that nobody has written here, such as files and examples, or that are being imported. */
  readonly #known = new Set<string>();
  /** An import that has not ended, of this text. */
  #unfinished: { text: string; run: Import } | undefined;

  constructor(options: ImportDialogOptions) {
    this.#options = options;
    const form = this.#form;
    form.noValidate = true;
    form.append(...(options.before ?? []));
    if (!options.withoutFile) {
      form.append(isAndroidHost() ? this.#openButton() : this.#fileInput());
      if (options.withDropArea) {
        form.append(makeElement('tvl-drop-or', translate('import_or')), this.#dropArea(form));
      }
    }
    this.#area.className = 'tvl-text-input';
    this.#area.spellcheck = false;
    this.#area.rows = 10;
    this.#area.addEventListener('input', () => this.#complain(''));
    this.#area.setAttribute('aria-label', options.direct);
    if (options.indents) this.#area.addEventListener('keydown', handleTabIndent);
    const direct = document.createElement('span');
    direct.textContent = options.direct;
    const line = document.createElement('div');
    line.className = 'tvl-exchange-tools';
    line.append(direct, ...(options.tools?.(this) ?? []));
    // Who presses one of its buttons goes on typing in the text.
    line.addEventListener('mousedown', (event) => event.preventDefault());
    this.#message.className = 'tvl-exchange-message';
    this.#message.setAttribute('role', 'alert');
    form.append(line, this.#area, this.#message, ...(options.choices ?? []));
    // Whoever changes something wants another import.
    const forget = () => {
      this.#unfinished = undefined;
    };
    form.addEventListener('change', forget);
    line.addEventListener('click', forget);
    this.text = options.text ?? '';
    this.#open();
  }

  /** Everything that it held when it was closed is there again. */
  #open(): void {
    this.#dialog = new Dialog({
      id: `tvl-exchange ${this.#options.id}`,
      title: this.#options.title,
      content: this.#form,
      width: 500,
      focus: this.#area,
      keep: () => (this.#texts.every((text) => this.#known.has(text)) ? undefined : () => this.#open()),
      buttons: [
        {
          text: translate('ok'),
          click: () => {
            void this.#take();
            return false;
          },
        },
        { text: translate('cancel') },
      ],
    });
    this.#editor?.focus();
  }

  get #shownText(): string {
    return this.#editor?.text ?? this.#area.value;
  }
  /** Also what stands in the fields of other notations. */
  get #texts(): string[] {
    return [this.#area.value, ...[...this.#editors].map(({ text }) => text)].filter((text) => text.trim());
  }

  get text(): string {
    return this.#editor?.text ?? this.#longText ?? this.#area.value;
  }
  set text(text: string) {
    this.#complain('');
    if (this.#editor) {
      this.#editor.text = text;
    } else {
      const isLong = text.length > shownLength;
      this.#longText = isLong ? text : undefined;
      this.#area.value = isLong ? `${text.slice(0, shownLength)}\n…` : text;
      this.#area.readOnly = isLong;
      this.#area.scrollTo(0, 0);
    }
    this.#known.add(this.#shownText);
  }

  /** Puts another text in the place of this one, as the user could: undo brings back what was typed. */
  replace(text: string): void {
    this.#complain('');
    if (this.#editor) {
      this.#editor.replace(text);
    } else if (this.#longText !== undefined || text.length > shownLength) {
      this.text = text;
    } else {
      replaceText(this.#area, text);
    }
    this.#known.add(this.#shownText);
  }

  /** Endings of the files that are offered from now on. */
  set accept(endings: string) {
    this.#fileField.accept = endings;
  }

  /** Puts an editor in the place of the text field, or the field back in its place. What each holds stays. */
  edit(editor: TextField | undefined): void {
    const isWriting = document.activeElement === (this.#editor?.element ?? this.#area);
    if (editor && !editor.element.isConnected) this.#area.after(editor.element);
    if (this.#editor) this.#editor.element.hidden = true;
    if (editor) {
      this.#editors.add(editor);
      editor.element.hidden = false;
      editor.open();
    }
    this.#area.hidden = editor !== undefined;
    this.#editor = editor;
    if (isWriting) (editor ?? this.#area).focus();
    this.#complain('');
  }

  #openButton(): HTMLElement {
    const button = makeElement('ui-button tvl-open-file', this.#options.open, 'button');
    button.type = 'button';
    button.addEventListener('click', () => {
      let base64 = '';
      window.loadfilecallback = (piece, first, last) => {
        base64 = first ? piece : base64 + piece;
        if (last && base64) this.#takeFile(decodeBase64(base64));
      };
      sendNativeAction({ action: 'loadfile', extensions: this.#options.accept, tag: this.#options.tag });
    });
    return button;
  }

  #fileInput(): HTMLElement {
    const input = this.#fileField;
    input.type = 'file';
    input.className = 'tvl-select-file';
    input.accept = this.#options.accept;
    input.setAttribute('aria-label', this.#options.open);
    input.addEventListener('change', () => this.#readFile(input.files?.[0]));
    // Somebody who has corrected the same file chooses it again.
    input.addEventListener('click', () => {
      input.value = '';
    });
    return input;
  }

  /** Shows where files can be dropped; who misses it by a little is understood. */
  #dropArea(form: HTMLElement): HTMLElement {
    const area = makeElement('tvl-drop-file', this.#options.drop);
    const mark = (on: boolean) => area.classList.toggle('tvl-hilite', on);
    const brings = ({ dataTransfer, target }: DragEvent) =>
      target !== this.#fileField && dataTransfer?.types.includes('Files');
    listen(form, 'dragover', (event) => {
      if (!brings(event)) return undefined;
      mark(true);
      return false;
    });
    listen(form, 'dragleave', ({ relatedTarget }) => {
      if (!form.contains(relatedTarget as Node | null)) mark(false);
    });
    listen(form, 'drop', (event) => {
      if (!brings(event)) return undefined;
      mark(false);
      void this.#readFile(event.dataTransfer?.files[0]);
      return false;
    });
    return area;
  }

  async #readFile(file: File | undefined): Promise<void> {
    if (!file) return;
    try {
      this.#takeFile(await readTextFile(file), file.name);
    } catch (error) {
      const isExplained = error instanceof UnreadableText;
      this.#complain(isExplained ? error.message : translate('import_file_unreadable'));
    }
  }

  /** What can't be imported leaves the text that stands there alone. */
  #takeFile(text: string, name = ''): void {
    if (!text.trim()) this.#complain(translate('import_file_empty'));
    else if (!isText(text)) this.#complain(translate('import_file_not_text'));
    else {
      const content = this.#options.readFile?.(text, name) ?? text;
      if (this.text) this.replace(content);
      else this.text = content;
    }
  }

  #complain(text: string): void {
    this.#message.textContent = text;
  }

  /** What can't be read stays in the dialog, and what could not be stored comes back to it. */
  async #take(): Promise<void> {
    const { text } = this;
    const focus = () => (this.#editor ?? this.#area).focus();
    if (!text.trim()) {
      focus();
      return;
    }
    let run = this.#unfinished?.text === text ? this.#unfinished.run : undefined;
    try {
      if (!run) {
        run = await withWaitScreen(() => this.#options.read(text));
        if (this.#options.confirm && !(await this.#options.confirm())) return;
      }
    } catch (error) {
      if (!(error instanceof UnreadableText)) throw error;
      this.#complain(error.message);
      focus();
      return;
    }
    for (const each of this.#texts) this.#known.add(each);
    withdrawOffer();
    this.#dialog.close();
    if ((await run()) || cancelRequested) return;
    this.#known.clear();
    this.#open();
    // OK imports what is still missing.
    this.#complain(translate('import_go_on'));
    this.#unfinished = { text: this.text, run };
  }
}

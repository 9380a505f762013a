import { cancelRequested, isAndroidHost, sendNativeAction, translate, withWaitScreen } from '../../core';
import { Dialog } from '../../widgets';
import { decodeBase64, readTextFile } from './readTextFile';
import './dialogs.css';

declare global {
  interface Window {
    /** The Android application hands over a chosen file in pieces of base64. */
    loadfilecallback?: (piece: string, first: unknown, last: unknown) => void;
  }
}

export interface ImportDialogOptions {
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
  /** What stands below the text. */
  choices?: Node[];
  /**
   * Reads the text and gives the import to run once the dialog is closed. Throws an `UnreadableText` when there is
   * nothing to be made of it.
   */
  read: (text: string) => Promise<() => Promise<boolean>>;
}

/** The message says where a text breaks; the user reads it in the dialog. */
export class UnreadableText extends Error {
  override readonly name = 'UnreadableText';
}

/** So much of a file is shown; a field with all of a long one would hold up the page. */
const shownLength = 100_000;

export function checkBox(id: string, label: string, checked: boolean): [HTMLLabelElement, HTMLInputElement] {
  const box = document.createElement('input');
  box.type = 'checkbox';
  box.className = id;
  box.checked = checked;
  const line = document.createElement('label');
  line.className = 'tvl-exchange-choice';
  line.append(box, label);
  return [line, box];
}

/** Takes text from a file, from a drop or from the keyboard, and hands it to an importer. */
export class ImportDialog {
  readonly #options: ImportDialogOptions;
  readonly #dialog: Dialog;
  readonly #area = document.createElement('textarea');
  readonly #message = document.createElement('p');
  /** A file that is too long to be shown whole. */
  #longText: string | undefined;

  constructor(options: ImportDialogOptions) {
    this.#options = options;
    const form = document.createElement('form');
    form.noValidate = true;
    form.append(isAndroidHost() ? this.#openButton() : this.#fileInput());
    if (options.withDropArea) form.append(this.#dropArea());
    this.#area.className = 'tvl-text-input';
    this.#area.spellcheck = false;
    this.#area.rows = 10;
    this.#area.addEventListener('input', () => this.#complain(''));
    const label = document.createElement('label');
    label.className = 'tvl-exchange-text';
    label.append(options.direct, this.#area);
    this.#message.className = 'tvl-exchange-message';
    this.#message.setAttribute('role', 'alert');
    form.append(label, this.#message, ...(options.choices ?? []));
    this.#setText(options.text ?? '');
    this.#dialog = new Dialog({
      id: `tvl-exchange ${options.id}`,
      title: options.title,
      content: form,
      width: 500,
      focus: this.#area,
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
  }

  #openButton(): HTMLElement {
    const button = document.createElement('button');
    button.type = 'button';
    button.className = 'ui-button tvl-open-file';
    button.textContent = this.#options.open;
    button.addEventListener('click', () => {
      let base64 = '';
      window.loadfilecallback = (piece, first, last) => {
        base64 = first ? piece : base64 + piece;
        if (last && base64) this.#setText(decodeBase64(base64));
      };
      sendNativeAction({ action: 'loadfile', extensions: this.#options.accept, tag: this.#options.tag });
    });
    return button;
  }

  #fileInput(): HTMLElement {
    const input = document.createElement('input');
    input.type = 'file';
    input.className = 'tvl-select-file';
    input.accept = this.#options.accept;
    input.setAttribute('aria-label', this.#options.open);
    input.addEventListener('change', () => this.#readFile(input.files?.[0]));
    return input;
  }

  #dropArea(): HTMLElement {
    const area = document.createElement('div');
    area.className = 'tvl-drop-file';
    area.textContent = this.#options.drop;
    const mark = (on: boolean) => area.classList.toggle('tvl-hilite', on);
    area.addEventListener('dragenter', () => mark(true));
    area.addEventListener('dragleave', () => mark(false));
    area.addEventListener('dragover', (event) => event.preventDefault());
    area.addEventListener('drop', (event) => {
      event.preventDefault();
      mark(false);
      this.#readFile(event.dataTransfer?.files[0]);
    });
    return area;
  }

  async #readFile(file: File | undefined): Promise<void> {
    if (!file) return;
    try {
      this.#setText(await readTextFile(file));
    } catch {
      this.#complain(translate('import_file_unreadable'));
    }
  }

  #setText(text: string): void {
    const isLong = text.length > shownLength;
    this.#longText = isLong ? text : undefined;
    this.#area.value = isLong ? `${text.slice(0, shownLength)}\n…` : text;
    this.#area.readOnly = isLong;
    this.#complain('');
  }

  #complain(text: string): void {
    this.#message.textContent = text;
  }

  /** What can't be read stays in the dialog, and what could not be stored comes back to it. */
  async #take(): Promise<void> {
    const text = this.#longText ?? this.#area.value;
    if (!text.trim()) {
      this.#area.focus();
      return;
    }
    let run: () => Promise<boolean>;
    try {
      run = await withWaitScreen(() => this.#options.read(text));
    } catch (error) {
      if (!(error instanceof UnreadableText)) throw error;
      this.#complain(error.message);
      this.#area.focus();
      return;
    }
    this.#dialog.close();
    if (!(await run()) && !cancelRequested) new ImportDialog({ ...this.#options, text });
  }
}

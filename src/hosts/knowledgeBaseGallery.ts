import { escapeHtml } from '../core';
import { Gallery, type GalleryItem, type GallerySection } from '../widgets';

/** One entry of the knowledge-base gallery. */
export interface Command {
  id: string;
  text: string;
  tooltip?: string;
  /** The highlighted icon is the next one. */
  icon: number;
  run: (selected: boolean) => unknown;
  /** A switch that is on or off; plain commands leave it out. */
  on?: boolean;
}

export interface ListedFile {
  id: string;
  name: string;
  tooltip: string;
  open: boolean;
  run: () => unknown;
}

/**
 * Fills the side panel of the knowledge base: what every host offers there stands in the same sections, with the
 * ids by which tours find it.
 */
export class KnowledgeBaseGallery {
  readonly #gallery: Gallery;
  #files: GallerySection | undefined;

  /** @param panel the element of the side panel, filled below what it shows already */
  constructor(panel: HTMLElement) {
    const list = document.createElement('div');
    (panel.querySelector('.tvl-sidegallerybody') ?? panel).append(list);
    this.#gallery = new Gallery(list);
  }

  addSection(id: string, header: string, commands: Command[]): void {
    if (commands.length === 0) return;
    this.#gallery.addgallerysection(id, header, true);
    for (const command of commands) this.addCommand(id, command);
  }

  addCommand(section: string, { id, text, tooltip = '', icon, run, on }: Command): GalleryItem | undefined {
    const isSwitch = on !== undefined;
    const entry = {
      id,
      text,
      tooltip,
      iconindex: icon,
      selected: isSwitch ? Number(on) : -1,
      synchron: isSwitch,
      onClick: (_: HTMLElement, now: boolean) => run(now),
    };
    return this.#gallery.addEntry(entry, section);
  }

  /** Adds the entries that the shell offers to every host. */
  addShellEntries(section: string, ...names: ShellEntry[]): void {
    for (const name of names) window[name]?.(this.#gallery, section);
  }

  addFileList(id: string, header: string): void {
    this.#files = this.#gallery.addgallerysection(id, header, true);
    this.#files.element.classList.add('tvl-gallery-radiolist');
  }

  /** The check mark shows the open file; the others open with a click. */
  showFiles(files: ListedFile[]): void {
    this.#files?.clear();
    for (const { id, name, tooltip, open, run } of files) {
      this.#files?.addEntry({
        id,
        text: escapeHtml(name),
        tooltip,
        iconindex: 35,
        selected: open ? 1 : -1,
        notclickable: open,
        synchron: false,
        onClick: run,
      });
    }
  }
}

type ShellEntry = 'addShrinkDatabaseGalleryItemToSection' | 'addDatabasePropertiesGalleryItemToSection';

declare global {
  interface Window {
    addShrinkDatabaseGalleryItemToSection?: (gallery: Gallery, section: string) => unknown;
    addDatabasePropertiesGalleryItemToSection?: (gallery: Gallery, section: string) => unknown;
    /** What the keys with Ctrl or Cmd do: N, O, P and S. */
    onNewKnowledgeBaseShortcutPressed?: (() => unknown) | null;
    onOpenKnowledgeBaseShortcutPressed?: (() => unknown) | null;
    onPrintDiagramShortcutPressed?: (() => unknown) | null;
    onSaveKnowledgeBaseShortcutPressed?: (() => unknown) | null;
  }
}

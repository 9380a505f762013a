/*
 * Connects the page with the object that the Android application puts at window.JSInterface.
 * Control runs both ways: gallery entries and shortcut handlers call that object, and functions
 * placed on window let calls from outside reach the component and the gallery. The start has a
 * fixed order: the component comes first because the handlers hold it, then the window functions,
 * then the gallery, and last the request to open a database. Pictures and videos go to the
 * application as base64.
 */
import type { Grix } from '../component';
import { type AndroidInterface, base64ToUtf8, getLanguage, readAsDataUrl } from '../core';
import { controlOf, GalleryItem } from '../widgets';
import { type Command, KnowledgeBaseGallery, type ListedFile } from './knowledgeBaseGallery';
import { showContent, startComponent } from './startComponent';

/** What the Android application offers to the page beside the action protocol. */
interface AndroidHost extends AndroidInterface {
  getResourceString(key: string): string;
  setUserInterfaceScaleFact(): void;
  getAutoSave(): boolean;
  setAutoSave(on: boolean): void;
  openFile(): void;
  reloadFile(): void;
  saveFile(): void;
  saveFileAs(): void;
  sendFile(): void;
  showPrivateDatabases(): void;
  updateLastOpenedFilesSection(): void;
  openMRUFile(index: number): void;
  isExternalImportAvailable(): boolean;
  importAnkiDeck(): void;
  importObsidianVault(): void;
  reimportObsidianVault(): void;
  doOpenAppDatabase(name: string): void;
  openDatabaseAtStartup(): void;
  exportImage(base64: string, send: boolean, kind: 'png' | 'webm' | 'gif'): void;
  updateSaveBtn(): void;
  updateReloadBtn(): void;
}

/**
 * Read anew at each call. The cast checks nothing, so a method that the application lacks shows up
 * only when it is called.
 */
const host = (): AndroidHost => window.JSInterface as AndroidHost;
const resource = (key: string): string => host().getResourceString(key);

/** The base64 part of a data address: the header may hold commas, as in `codecs="vp8,opus"`. */
const withoutHeader = (address: string): string => address.slice(address.lastIndexOf(',') + 1);

/** A command whose texts are the host's; the tooltip stands under the text's key and "tooltip". */
const command = (id: string, key: string, icon: number, run: Command['run']): Command => ({
  id,
  text: resource(key),
  tooltip: resource(`${key}tooltip`),
  icon,
  run,
});

/** What leaves the application holds the note that is being written, too. */
async function withNote({ notes }: Grix, hand: () => void): Promise<void> {
  // When save() gives a falsy answer, nothing is handed over, so that no file goes out without the
  // note.
  if (await notes.unsaved.save()) hand();
}

/**
 * The order counts: fillGallery cuts this list at id-file-send and puts a shell entry at the cut.
 * The state of autosave is read once, when the list is built.
 */
function fileCommands(component: Grix): Command[] {
  const share = (send: boolean) => () => exportImage(component, send);
  return [
    command('id-file-new', 'newfile', 2, newFile),
    command('id-file-open', 'openfile', 35, () => host().openFile()),
    command('id-file-reload', 'reloadfile', 318, () => host().reloadFile()),
    command('id-file-save', 'savefile', 67, () => withNote(component, () => host().saveFile())),
    command('id-file-save-as', 'savefileas', 67, () => withNote(component, () => host().saveFileAs())),
    {
      ...command('id-file-autosave', 'autosave', 67, (on) => host().setAutoSave(on)),
      on: host().getAutoSave(),
    },
    command('id-file-private-databases', 'privatedatabases', 35, () => host().showPrivateDatabases()),
    command('id-file-send', 'sendfile', 188, () => withNote(component, () => host().sendFile())),
    command('id-file-save-image', 'saveimage', 67, share(false)),
    command('id-file-send-image', 'sendimage', 188, share(true)),
  ];
}

/** Formats for which the application has texts. What is exported it saves itself. */
function transferCommands({ exchange, views }: Grix): Command[] {
  const entries = [
    command('id-export-text-document', 'exporttextdocument', 198, () =>
      exchange.showExportDialog('document', true),
    ),
    command('id-export-3d-model', 'export3dmodel', 29, () => views.exportDiagramAs3DModel()),
    command('id-export-csv-data', 'exportcsvdata', 136, () => exchange.showExportDialog('csv', true)),
    command('id-export-json-data', 'exportjsondata', 136, () => exchange.showExportDialog('json', true)),
    command('id-import-xml-data', 'importxmldata', 138, () => exchange.showImportDialog('xml', false)),
    command('id-import-csv-data', 'importcsvdata', 138, () => exchange.showImportDialog('csv', false)),
    command('id-import-json-data', 'importjsondata', 138, () => exchange.showImportDialog('json', false)),
  ];
  if (host().isExternalImportAvailable()) {
    entries.push(
      command('id-import-anki-deck', 'importankideck', 138, () => host().importAnkiDeck()),
      command('id-import-obsidian-vault', 'importobsidianvault', 138, () => host().importObsidianVault()),
      command('id-reimport-obsidian-vault', 'reimportobsidianvault', 318, () =>
        host().reimportObsidianVault(),
      ),
    );
  }
  return entries;
}

const exampleCommands = (): Command[] =>
  [1, 2, 3, 4, 5].map((number) => ({
    id: `id-open-example${number}`,
    text: resource(`openexample${number}`),
    icon: 88,
    // The file is looked up at the click, the text when the list is built: number 3 shows
    // openexample3 and opens what example3file names.
    run: () => host().doOpenAppDatabase(resource(`example${number}file`)),
  }));

const newFile = (): void => host().doOpenAppDatabase('empty.qdb');

async function exportImage(component: Grix, send: boolean): Promise<void> {
  const canvas = await component.views.shown.takePicture();
  // Base64 has no comma, so what follows the last one is the whole picture:
  // data:image/png;base64,AAAA is handed over as AAAA.
  host().exportImage(withoutHeader(canvas.toDataURL('image/png')), send, 'png');
}

/** Hands a recorded video to the application. */
async function savevideo(recording: Blob | null | undefined, webm: boolean): Promise<void> {
  if (!recording) return;
  host().exportImage(withoutHeader(await readAsDataUrl(recording)), false, webm ? 'webm' : 'gif');
}

/** Opens the knowledge base that the application has ready. */
function androidLoadDiagram(component: Grix, reset: unknown, force: unknown): Promise<void> {
  // Number() makes the text '0' count as off, though a non-empty string is truthy; undefined
  // becomes NaN and so gives 0, too.
  const request = { action: 'getdatabaseid', resetdatabaseid: Number(reset) ? 1 : 0, updatemodifiedflag: 0 };
  const id: unknown = JSON.parse(host().processAction(JSON.stringify(request)));
  return showContent(component, id, Number(force) ? 1 : 0);
}

interface RecentFile {
  /** Address and name. */
  u?: string;
  n?: string;
}

function readRecentFiles(list64: string, open64: string): ListedFile[] {
  try {
    const files: unknown = JSON.parse(base64ToUtf8(list64));
    const open = base64ToUtf8(open64);
    if (!Array.isArray(files)) return [];
    return (files as RecentFile[])
      .flatMap(({ u, n }, index) => {
        // The index is the place in the list as it came, taken before entries are dropped and the
        // order is turned. Of three files of which the second has no name, the panel shows the
        // third with index 2 and then the first with index 0, and openMRUFile gets these numbers.
        const run = () => host().openMRUFile(index);
        return u && n ? [{ id: `id-mru-file-${index}`, name: n, tooltip: u, open: u === open, run }] : [];
      })
      .reverse();
  } catch {
    // Text that fails to decode or parse, or a null among the entries, gives an empty list, with
    // which showFiles clears the section.
    return [];
  }
}

function setEnabled(entry: string, enabled: unknown): void {
  controlOf(document.querySelector(`.${entry}`), GalleryItem)?.setenabled(Boolean(enabled));
}

/** Connects the page with the Android application around it. */
export function androidStartup(): void {
  const component = startComponent({
    language: resource('language_code'),
    database: '',
    updatesidegallerycallback: () => {
      host().updateSaveBtn();
      host().updateReloadBtn();
    },
  });
  document.documentElement.lang = getLanguage();
  host().setUserInterfaceScaleFact();
  const panel = document.querySelector<HTMLElement>('.id-knowledgebase-gallery');
  // Without the panel, gallery is null: the functions on window are installed all the same, and
  // file lists that arrive are dropped undecoded.
  const gallery = panel && new KnowledgeBaseGallery(panel);

  // These must stand before the calls at the end, which ask the application for the file list and
  // the database, as it may call back.
  Object.assign(window, {
    onNewKnowledgeBaseShortcutPressed: newFile,
    onOpenKnowledgeBaseShortcutPressed: () => host().openFile(),
    onSaveKnowledgeBaseShortcutPressed: () => withNote(component, () => host().saveFile()),
    // The key for printing hands a picture to the application with the send flag set; nothing is
    // printed here.
    onPrintDiagramShortcutPressed: () => exportImage(component, true),
    savevideo,
    androidLoadDiagram: (reset: unknown, force: unknown) => androidLoadDiagram(component, reset, force),
    androidUpdateLastOpenedFilesSection: (list64: string, open64: string) =>
      gallery?.showFiles(readRecentFiles(list64, open64)),
    androidUpdateSaveBtn: (modified: unknown) => {
      setEnabled('id-file-save', modified);
      if (modified) component.core.changes.categories.announce('items');
    },
    androidUpdateReloadBtn: (possible: unknown) => setEnabled('id-file-reload', possible),
  });

  if (gallery) fillGallery(gallery, component);
  host().openDatabaseAtStartup();
}

function fillGallery(gallery: KnowledgeBaseGallery, component: Grix): void {
  const files = fileCommands(component);
  // With the present list id-file-send has the index 7: seven entries go above the shrink entry
  // and three below it. If the id were gone, findIndex would give -1 and the cut would move to
  // just before the last entry.
  const place = (id: string) => files.findIndex((entry) => entry.id === id);
  gallery.addSection('id-file', resource('gallerySectionFile'), files.slice(0, place('id-file-send')));
  gallery.addShellEntries('id-file', 'addShrinkDatabaseGalleryItemToSection');
  for (const entry of files.slice(place('id-file-send'))) gallery.addCommand('id-file', entry);
  gallery.addShellEntries('id-file', 'addDatabasePropertiesGalleryItemToSection');
  gallery.addFileList('id-last-opened', resource('gallerySectionLastOpened'));
  // showFiles does nothing until addFileList has made its section, so the list is asked for after
  // that.
  host().updateLastOpenedFilesSection();
  gallery.addSection('id-import-export', resource('gallerySectionImportExport'), transferCommands(component));
  gallery.addSection('id-examples', resource('gallerySectionExamples'), exampleCommands());
}

/** A file of the Windows store's runtime, as far as messages need it. */
interface StoreFile {
  readonly name: string;
  renameAsync(name: string, collision: number): Promise<void>;
  deleteAsync(): Promise<void>;
}

interface StoreFolderObject {
  readonly path: string;
  createFolderAsync(name: string, collision: number): Promise<StoreFolderObject>;
  createFileAsync(name: string, collision: number): Promise<StoreFile>;
  getFileAsync(name: string): Promise<StoreFile>;
  getFilesAsync(): Promise<Iterable<StoreFile>>;
}

interface StoreStorage {
  ApplicationData: { current: { localFolder: StoreFolderObject } };
  FileIO: {
    readTextAsync(file: StoreFile): Promise<string>;
    writeTextAsync(file: StoreFile, text: string): Promise<void>;
  };
}

declare global {
  interface Window {
    Windows?: { Storage?: StoreStorage };
  }
}

/** What happens to a file or folder of the same name: numbers of the runtime. */
const replaceFile = 1;
const openFolder = 3;

export const storeStorage = (): StoreStorage | undefined => window.Windows?.Storage;

/** A folder of the application's own data. */
export class StoreFolder {
  readonly #folder: StoreFolderObject;

  private constructor(folder: StoreFolderObject) {
    this.#folder = folder;
  }

  static async open(name: string, parent?: StoreFolder): Promise<StoreFolder> {
    const outer = parent ? parent.#folder : storeStorage()!.ApplicationData.current.localFolder;
    return new StoreFolder(await outer.createFolderAsync(name, openFolder));
  }

  get path(): string {
    return this.#folder.path;
  }

  /** By their names. */
  async list(): Promise<StoreFile[]> {
    return [...(await this.#folder.getFilesAsync())].sort((a, b) => (a.name < b.name ? -1 : 1));
  }

  async clear(): Promise<void> {
    for (const file of await this.list()) await file.deleteAsync();
  }

  read(file: StoreFile): Promise<string> {
    return storeStorage()!.FileIO.readTextAsync(file);
  }

  async readJson(name: string): Promise<unknown> {
    return JSON.parse(await this.read(await this.#folder.getFileAsync(`${name}.json`)));
  }

  /** Nobody finds it half written. */
  async writeJson(name: string, text: string): Promise<void> {
    const file = await this.#folder.createFileAsync(`${name}.tmp`, replaceFile);
    await storeStorage()!.FileIO.writeTextAsync(file, text);
    await file.renameAsync(`${name}.json`, replaceFile);
  }
}

import { findStoredFile, nativeFileAddress, nativeHost, storedFileAddress, tellUntold } from '../../core';
import type { Workspace } from '../../workspace';

/** Where the page finds the preview of a repository record; "" when the host has none. */
async function getRepositoryPreviewUrl({ options, session }: Workspace, id: number): Promise<string> {
  const { database, itemImageCache } = session;
  // Browsers don't ask for a picture again that the page shows already.
  const since = `&since=${itemImageCache.cleared}`;
  if (!nativeHost()) return storedFileAddress(id, true, database, options.extraurlparams + since);
  return nativeFileAddress((await findStoredFile(id, true, database)) ?? {});
}

function loadPicture(url: string): Promise<HTMLImageElement | undefined> {
  if (!url) return Promise.resolve(undefined);
  return new Promise((resolve) => {
    const image = new Image();
    image.onload = () => resolve(image);
    image.onerror = () => resolve(undefined);
    image.src = url;
  });
}

/** Finds the pictures of backgrounds: of the root item, or chosen from the repository. */
export class BackgroundPictures {
  readonly #grix: Workspace;
  /** Record ids by file name, -1 for none. They count until the knowledge base changes. */
  readonly #records = new Map<string, { id: number; counter: number }>();
  #stay = 0;

  constructor(grix: Workspace) {
    this.#grix = grix;
  }

  getBackgroundImageRecordID(is3D: boolean): number {
    const { diagramProperties } = this.#grix.session;
    const known = this.#known(this.#storedName(is3D));
    if (known !== undefined && known >= 0) return known;
    return Number((is3D ? diagramProperties.bpi3d : diagramProperties.bpi) ?? -1);
  }

  /** The record of a picture style, -1 for none. */
  async resolveBackgroundImageRecord(style: string, is3D: boolean, item: number): Promise<number> {
    if (style === 'image-from-repository') return this.getBackgroundImageRecordID(is3D);
    if (style !== 'image-from-root' || item < 0) return -1;
    try {
      const attached = await this.#grix.knowledge.attachments.of({ id: item });
      return attached.find(({ f }) => f === 'f')?.r ?? -1;
    } catch (error) {
      tellUntold(error);
      return -1;
    }
  }

  async findRepositoryRecordByName(name: string): Promise<number> {
    if (!name) return -1;
    const known = this.#known(name);
    if (known !== undefined) return known;
    const { knowledge, session } = this.#grix;
    try {
      const records = await knowledge.attachments.records({ previews: false });
      const id = records.find(({ f, n }) => f === 'f' && n === name)?.id ?? -1;
      this.#records.set(name, { id, counter: session.changeCounter });
      return id;
    } catch (error) {
      tellUntold(error);
      return -1;
    }
  }

  /** What lies behind the diagram: the picture of the item that is presented, else of the root, or a chosen one. */
  loadForDiagram(style: string): Promise<HTMLImageElement | undefined> {
    const { session, diagram } = this.#grix;
    const { drawn, reply } = diagram.view;
    const focus = session.presenting.focus?.item ?? -1;
    const shown = drawn?.getItem(focus)?.image ? focus : (reply?.i[0]?.i ?? -1);
    return this.loadBackgroundImage(style, false, shown);
  }

  /** A record that is gone is looked for by the name that it had. */
  async loadBackgroundImage(
    style: string,
    is3D: boolean,
    item: number,
  ): Promise<HTMLImageElement | undefined> {
    const image = await this.#load(await this.resolveBackgroundImageRecord(style, is3D, item));
    if (image || style !== 'image-from-repository') return image;
    return this.#load(await this.findRepositoryRecordByName(this.#storedName(is3D)));
  }

  async #load(record: number): Promise<HTMLImageElement | undefined> {
    if (record < 0) return undefined;
    try {
      return await loadPicture(await getRepositoryPreviewUrl(this.#grix, record));
    } catch {
      return undefined;
    }
  }

  #storedName(is3D: boolean): string {
    const { bpin, bpin3d } = this.#grix.session.diagramProperties;
    return (is3D ? bpin3d : bpin) ?? '';
  }

  #known(name: string): number | undefined {
    const { changeCounter, stay } = this.#grix.session;
    if (stay !== this.#stay) {
      this.#stay = stay;
      this.#records.clear();
    }
    const record = this.#records.get(name);
    return record?.counter === changeCounter ? record.id : undefined;
  }
}

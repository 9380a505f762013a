import type { AttachmentRecord, ImportedFile, RepositoryRecord } from '../../protocol';
import { askForEach, type HostError, sendOnce } from '../core';
import { type KnowledgeHost, notDone } from './host';

/** An item or relation that files are attached to. */
export interface Owner {
  id: number;
  isRelation?: boolean;
}

/** The files of the knowledge base, and what they are attached to. */
export class Attachments {
  readonly #host: KnowledgeHost;

  constructor(host: KnowledgeHost) {
    this.#host = host;
  }

  /** All files, or those with these ids; without their previews when these are to come later. */
  async records(options: { ids?: number[]; previews?: boolean } = {}): Promise<RepositoryRecord[]> {
    const { ids = [], previews = true } = options;
    const { r, e } = await this.#host.ask('listrepository', { ids, ...(!previews && { nopreviews: 1 }) });
    if (r !== 0) throw notDone('listrepository', 'The host did not list the files.');
    return e;
  }

  /** What is attached, in its order. */
  async of({ id, isRelation = false }: Owner): Promise<AttachmentRecord[]> {
    const { r, a } = await this.#host.ask('attachments', { id, isrelation: isRelation ? 1 : 0 });
    return r === 0 ? a : [];
  }

  /** Which files are attached to each of these, in their order; by the ids of those that have any. */
  async recordsOf(ids: readonly number[], isRelation = false): Promise<Map<number, number[]>> {
    const wanted = new Set(ids);
    const links = (await this.records({ previews: false })).flatMap(({ a }) => a);
    const owners = links.filter(({ i, ir }) => wanted.has(i) && Boolean(ir) === isRelation).map(({ i }) => i);
    const found = await askForEach([...new Set(owners)], async (id) => {
      const attached = await this.of({ id, isRelation });
      return [id, attached.map(({ r }) => r)] as const;
    });
    return new Map(found);
  }

  async attach(record: number, { id, isRelation = false }: Owner, label: string): Promise<void> {
    const fields = { id: record, itemid: id, isrelation: isRelation ? 1 : 0 };
    await this.#host.change('attachrecord', fields, label);
  }

  /** Attaches files in their order, but for those that are gone. */
  async attachAll(records: readonly number[], owner: Owner, label: string): Promise<void> {
    for (const record of records) {
      try {
        await this.attach(record, owner, label);
      } catch (error) {
        if ((error as Partial<HostError>).status !== 404) throw error;
      }
    }
  }

  /** Takes a file off what it is attached to; the file stays. */
  async detach(attachment: number, label: string): Promise<void> {
    await this.#host.change('deleteattachment', { id: attachment }, label);
  }

  /** Puts attachments of one item or relation into this order. */
  async sort(attachments: readonly number[], label: string): Promise<void> {
    await this.#host.change('updateattachments', { sortedids: [...attachments] }, label);
  }

  /**
   * Stores a file, by default as an undo step of its own. `position` is what the next file of the same step passes as
   * `u`; a host that doesn't name the record gives -1.
   */
  async import(file: ImportedFile, label: string): Promise<{ position: number; record: number }> {
    const fields = { jsonimagedata: JSON.stringify({ u: -1, ...file }), wantsrecord: 1 };
    // Sent again it is the same file, whatever run it comes in then.
    const { u: _, f: __, l: ___, ...content } = file;
    const reply = await sendOnce(
      () => JSON.stringify([this.#host.database, content]),
      (once) => this.#host.change('importimage', { ...fields, once }, label),
    );
    return typeof reply === 'object'
      ? { position: reply.u, record: reply.r }
      : { position: reply, record: -1 };
  }

  /** Deletes a file and all links to it. */
  async deleteRecord(record: number, label: string): Promise<void> {
    const { r } = await this.#host.change('deleterepositoryrecord', { id: record }, label);
    if (r) throw notDone('deleterepositoryrecord', 'There is no such file any more.');
  }
}

import type { MapItemRecord, MapResponse } from '../../protocol';
import { HostError, htmlToText } from '../core';
import type { KnowledgeHost } from './host';
import type { ItemFields, Items } from './items';
import { noteRequest } from './mapRequests';

/** A note as the host keeps it. */
export interface StoredText {
  /** -1: there is no item. */
  itemId: number;
  /** The item's name as one line of text. */
  itemName: string;
  /** -1: the item has no note. */
  recordId: number;
  html: string;
}

export interface NoteText {
  /** The note that is written over; left out, it is looked up. */
  recordId?: number;
  html: string;
  /** The same as plain text, and what a list shows of it. */
  text: string;
  name: string;
  description: string;
}

/** A reply that was asked for the note of its root, too. */
export interface ReplyWithNote extends Pick<MapResponse, 'a'> {
  i: Pick<MapItemRecord, 'i' | 'n'>[];
}

/** The note that came with a reply. */
export function noteOf({ i: [item], a }: ReplyWithNote): StoredText {
  const recordId = a && a.r >= 0 ? a.r : -1;
  const itemName = item ? htmlToText(item.n).trim() : '';
  return { itemId: item?.i ?? -1, itemName, recordId, html: recordId < 0 ? '' : (a?.h ?? '') };
}

/** The notes of items. */
export class Notes {
  readonly #host: KnowledgeHost;
  readonly #items: Items;

  constructor(host: KnowledgeHost, items: Items) {
    this.#host = host;
    this.#items = items;
  }

  /** An item's note as it is stored now. Rejects when there is no such item. */
  async read(id: number): Promise<StoredText> {
    const reply = await this.#host.ask('map', noteRequest(this.#host.session, id));
    if (reply.n !== 0 || reply.i[0]?.i !== id) throw new HostError('refused', 'There is no such item.', 404);
    return noteOf(reply);
  }

  /**
   * Writes an item's note, in place of the one that it has; an empty one deletes it. `ground` is the change counter of
   * what it was built on. Gives the id of the note, -1 when it is gone.
   */
  async write(id: number, note: NoteText, label: string, ground?: number): Promise<number> {
    const fields = { ...(await this.fieldsOf(id, note)), ...(ground !== undefined && { ground }) };
    return this.#items.update(id, fields, label);
  }

  /** The same as a part of a change of the item. */
  async fieldsOf(id: number, { html, text, name, description, recordId }: NoteText): Promise<ItemFields> {
    return {
      textnoterecordid: html ? (recordId ?? (await this.read(id)).recordId) : -2,
      textnotehtml: html,
      textnotetext: html && text,
      textnotename: html && name,
      textnotedescription: html && description,
    };
  }
}

import type { AllDataReply, DataFilter, ImportDataReply, ImportedData, MapResponse } from '../../protocol';
import { type Changes, HostError, type Session } from '../core';
import { Attachments } from './attachments';
import { Categories } from './categories';
import { KnowledgeHost } from './host';
import { Items } from './items';
import { Learning } from './learning';
import { Notes } from './notes';
import { Relations } from './relations';
import { Settings } from './settings';
import type { Shown } from './shown';
import { Steps } from './steps';

export type { Owner } from './attachments';
export {
  type CategoryKind,
  type ChosenCategory,
  noCategory,
  type WantedCategory,
} from './categories';
export type { CreatedItem, ItemFields, RelationContent } from './items';
export type { StoredReviews } from './learning';
export { limitsOf, roomFor, settingsRequest } from './mapRequests';
export { type NoteText, noteOf, type ReplyWithNote, type StoredText } from './notes';
export type { RelationFields } from './relations';
export type { SettingChanges } from './settings';
export type { Change, Keeper } from './shown';
export type { Travel, Travelled } from './steps';
export { isTableName } from './tableRelations';

/**
 * The open knowledge base without a screen: the one door through which it is read and changed. Each change takes the
 * label of its undo step. Nothing here shows a dialog, a notice or a wait screen, and nothing loads the diagram: what
 * fails rejects with the host's own sentence, which `withWaitScreen` tells where there is a user, and who changes
 * something without a load of his own announces `stored` in `core.changes`.
 */
export class Knowledge {
  readonly items: Items;
  readonly relations: Relations;
  /** Categories of items, which are their tags, too, and of relations. */
  readonly categories: Categories;
  readonly notes: Notes;
  readonly attachments: Attachments;
  /** View settings and saved views that belong to the knowledge base. */
  readonly settings: Settings;
  readonly learning: Learning;
  readonly steps: Steps;
  readonly #host: KnowledgeHost;

  constructor(session: Session, changes: Changes, shown: Shown) {
    this.steps = new Steps(session, shown);
    const host = new KnowledgeHost(session, this.steps);
    this.#host = host;
    this.categories = new Categories(host, changes);
    this.items = new Items(host, this.categories, shown);
    this.relations = new Relations(host, this.categories, this.items, shown);
    this.notes = new Notes(host, this.items);
    this.attachments = new Attachments(host);
    this.settings = new Settings(host, shown);
    this.learning = new Learning(host);
  }

  /** All items, relations and categories, with what the filter asks for. */
  async readAll(filter: DataFilter): Promise<AllDataReply> {
    const reply = await this.#host.ask('getalldata', { jsonfilter: JSON.stringify(filter) });
    if (reply.n === 0) return reply;
    throw Object.assign(new HostError('refused', 'The data could not be read.'), { untold: 'getalldata' });
  }

  /**
   * Stores many records at once, as one undo step. `ground` is the change counter of what they were built on; `once`
   * marks a request that may be sent again.
   */
  import(
    data: ImportedData,
    label: string,
    options: { ground?: number; once?: string } = {},
  ): Promise<ImportDataReply> {
    return this.#host.change('importdata', { jsondata: JSON.stringify(data), ...options }, label);
  }

  /**
   * Changes something that another tab may be changing, too. `work` reads it and passes the change counter on as
   * `ground`: when anything was stored in between, nothing is done, and `work` begins anew. Other changes may wait for
   * what `precedes` them.
   */
  buildOnStored<Result>(work: (stored: MapResponse) => Promise<Result>, precedes?: boolean): Promise<Result> {
    return this.#host.buildOnStored(work, precedes);
  }
}

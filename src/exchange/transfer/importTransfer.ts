import type { IdMap, ImportDataReply } from '../../../protocol';
import type { Grix } from '../../component';
import {
  cancelRequested,
  type HostError,
  requestAction,
  sanitizeHtmlFields,
  showNotice,
  showProgress,
  translate,
  utf8Length,
} from '../../core';
import { inPieces, pause } from './progress';
import { type ImportRecords, noRecords } from './records';

/** Bytes of records that one request carries, and those kept free for what is around them. */
const largestRequest = 6 * 2 ** 20;
const reserve = 200;
/** So many small records come in so soon that one sees them move, and can stop them. */
const mostRecords = 3000;

type Kind = keyof ImportRecords;
const kinds: Kind[] = ['it', 'rt', 'i', 'r'];

/** One record on its way: categories come first, relations last. */
interface Load {
  kind: Kind;
  record: ImportRecords[Kind][number];
  size: number;
}

/** Who made the records: the importer of tables or that of graphs. */
type Origin = 0 | 1;

/** The first loads that fit into one request. One that is too large by itself goes alone. */
export function takeImportChunk(
  loads: readonly Load[],
  start: number,
): { data: ImportRecords; count: number } {
  const data = noRecords();
  let size = reserve;
  let index = start;
  for (; index < Math.min(loads.length, start + mostRecords); index++) {
    const { kind, record, size: own } = loads[index]!;
    if (size + own > largestRequest && index > start) break;
    size += own;
    (data[kind] as unknown[]).push(record);
  }
  return { data, count: index - start };
}

/** The real ids of records that have arrived, by their temporary ones. */
export class ArrivedIds {
  readonly itemCategories = new Map<number, number>();
  readonly relationCategories = new Map<number, number>();
  readonly items = new Map<number, number>();
  readonly relations = new Map<number, number>();

  add({ tit, trt, ti, tr }: Partial<ImportDataReply>): void {
    const pairs: [Map<number, number>, IdMap | undefined][] = [
      [this.itemCategories, tit],
      [this.relationCategories, trt],
      [this.items, ti],
      [this.relations, tr],
    ];
    for (const [ids, map] of pairs) for (const id in map) ids.set(Number(id), map[id]!);
  }

  /** Lets records name what has arrived by its real ids. */
  resolve({ i, r }: ImportRecords): void {
    const real = (ids: Map<number, number>, id: number) => (id < -1 ? (ids.get(id) ?? id) : id);
    const tags = (ids: Map<number, number>, list: (number | string)[]) =>
      list.map((tag) => (typeof tag === 'number' ? real(ids, tag) : tag));
    for (const item of i) {
      if (item.ti !== undefined) item.ti = real(this.itemCategories, item.ti);
      if (item.tg) item.tg = tags(this.itemCategories, item.tg);
    }
    for (const relation of r) {
      if (relation.tr !== undefined) relation.tr = real(this.relationCategories, relation.tr);
      if (relation.f !== undefined) relation.f = real(this.items, relation.f);
      if (relation.t !== undefined) relation.t = real(this.items, relation.t);
      if (relation.tg) relation.tg = tags(this.relationCategories, relation.tg);
    }
  }
}

/** Brings the records of one import to the host, request by request, as one undo step. */
export class ImportTransfer {
  readonly ids = new ArrivedIds();
  /** Id that the host gave the first item, -1 for none. */
  first = -1;
  /** False once a request was refused: the user was told how much came in. */
  succeeded = true;
  readonly #grix: Grix;
  readonly #undoText: string;
  readonly #origin: Origin;
  #undoId = -1;

  constructor(grix: Grix, undoText: string, origin: Origin) {
    this.#grix = grix;
    this.#undoText = undoText;
    this.#origin = origin;
  }

  /** Ends early when the user cancels or the host refuses. `moreFollows` when this is not the end. */
  async send(records: ImportRecords, moreFollows = false): Promise<void> {
    const loads: Load[] = [];
    for (const kind of kinds) {
      await inPieces<Load['record']>(records[kind], (record) => {
        sanitizeHtmlFields(record, 'getalldata');
        loads.push({ kind, record, size: utf8Length(JSON.stringify(record)) });
      });
    }
    const total = loads.length;
    let sent = 0;
    while (sent < total && this.succeeded) {
      showProgress(translate('importing_data', { current: sent, total }));
      await pause();
      const isCancelled = cancelRequested;
      const { data, count } = takeImportChunk(loads, sent);
      this.ids.resolve(data);
      const isLast = isCancelled || (sent + count === total && !moreFollows);
      const chunk = {
        ...data,
        uei: 1,
        uer: 1,
        ji: this.#origin,
        f: this.#undoId < 0 ? 1 : 0,
        l: isLast ? 1 : 0,
        u: this.#undoId,
      };
      try {
        const reply = await requestAction(
          {
            action: 'importdata',
            jsondata: JSON.stringify(chunk),
            ...this.#grix.core.undoFields(this.#undoText),
          },
          (error) => this.#tell(error, sent, total),
        );
        if (this.first < 0) this.first = reply.i;
        this.#undoId = reply.u;
        this.ids.add(reply);
      } catch (error) {
        if ((error as HostError).kind === 'left') throw error;
        this.succeeded = false;
        break;
      }
      sent += count;
      if (isCancelled) break;
    }
    if (this.succeeded && sent < total) tellArrived('import_incomplete', sent, total);
    const { categories } = this.#grix.core.changes;
    if (records.it.length) categories.announce('items');
    if (records.rt.length) categories.announce('relations');
  }

  /** Says how much came in before the host refused. */
  #tell({ kind, status }: HostError, sent: number, total: number): boolean {
    if (status === 409) {
      showNotice(translate('import_undone'));
      return true;
    }
    // Without anything sent the reasons that every change may have say enough.
    if (sent === 0 && kind !== 'unreachable') return false;
    const reason = kind === 'full' ? 'import_incomplete_full' : sent ? 'import_incomplete' : 'import_failed';
    tellArrived(reason, sent, total);
    return true;
  }
}

const tellArrived = (text: string, current: number, total: number) =>
  showNotice(translate(text, { current, total }));

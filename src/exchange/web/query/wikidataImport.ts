import type { DiagramProperties } from '../../../../protocol';
import type { Grix } from '../../../component';
import {
  cancelRequested,
  endProgress,
  HostError,
  setCancelRequested,
  showNotice,
  showProgress,
  translate,
  withWaitScreen,
} from '../../../core';
import { Dialog } from '../../../widgets';
import { GraphImport } from '../../json/importJsonGraph';
import { waitFor } from '../../transfer/cancelling';
import { fetchPicture, measurePicture } from '../pictures';
import { fetchRemoteFile } from '../remoteFile';
import { workThrough } from '../workers';
import { groupColumns } from './queryColumns';
import {
  buildQueryGraph,
  collectEntities,
  type Entity,
  QueryImportState,
  type QueryPicture,
} from './queryGraph';
import { type QueryResult, readQueryResult } from './queryValues';

const queryService = 'https://query.wikidata.org/sparql';
const mediaFiles = 'https://commons.wikimedia.org';
/** How long a busy service is left alone before it is asked again, in milliseconds. */
const queryPauses = [5_000, 15_000];
const picturePauses = [5_000, 10_000, 20_000, 40_000, 60_000, 60_000];

/** Several queries in one text begin with lines "#query"; comments alone are none. */
const splitQueries = (text: string): string[] =>
  text.split(/^(?=#query)/im).filter((query) => query.replace(/^[^\S\n]*#.*$/gm, '').trim() !== '');

async function runQuery(query: string): Promise<QueryResult | undefined> {
  const address = `${queryService}?format=json&query=${encodeURIComponent(query)}`;
  for (let attempt = 0; ; attempt++) {
    const text = await fetchRemoteFile(address, false);
    const result = readQueryResult(text);
    const pause = queryPauses[attempt];
    if (result || text === null || pause === undefined || cancelRequested) return result;
    await waitFor(pause);
  }
}

/** Where a picture lies in a given width: as a thumbnail, else by its file path. */
function pictureAddresses(address: string, width: number): string[] {
  const place = address.lastIndexOf('/');
  if (place < 0) return [address];
  const file = address.slice(place + 1);
  return [
    `${mediaFiles}/w/thumb.php?f=${file}&w=${width}`,
    `${mediaFiles}/wiki/Special:FilePath/${file}?width=${width}`,
  ];
}

async function loadPictures(entities: Iterable<Entity>, asAttachments: boolean): Promise<void> {
  const pictures = [...entities].flatMap(({ picture, descriptionPicture }) =>
    [picture, descriptionPicture].filter((each) => each !== undefined),
  );
  const total = pictures.length;
  const progress = (done: number) =>
    showProgress(translate('loading_image', { current: Math.min(done + 1, total), total }));
  await workThrough(pictures, { workers: 4, progress }, async (picture: QueryPicture) => {
    const addresses = pictureAddresses(picture.address, asAttachments ? 1280 : 101);
    const data = await fetchPicture(addresses, picturePauses);
    const size = data && (await measurePicture(data));
    if (size) Object.assign(picture, size, { data });
  });
}

const fileName = (address: string): string => {
  const name = address.slice(address.lastIndexOf('/') + 1);
  try {
    return decodeURIComponent(name);
  } catch {
    return name;
  }
};

/** Imports what queries find. All of them and their pictures are one undo step. */
class WikidataImport {
  readonly #grix: Grix;
  readonly #state: QueryImportState;
  readonly #undoText = translate('wikidata_import');
  /** What the last query brought. */
  #last: GraphImport | undefined;

  constructor(grix: Grix, asAttachments: boolean) {
    this.#grix = grix;
    this.#state = new QueryImportState(asAttachments, (key) => grix.editing.userData.findUserDataField(key));
  }

  /** False when the first query already failed: nothing was changed. */
  async run(queries: string[]): Promise<boolean> {
    setCancelRequested(false);
    const isAnswered = await this.#grix.knowledge.steps.inOne(this.#undoText, () => this.#runEach(queries));
    if (!isAnswered) return false;
    endProgress();
    if (this.#last) {
      await this.#last.show();
      this.#tellSkipped();
    }
    return true;
  }

  async #runEach(queries: string[]): Promise<boolean> {
    for (const [index, query] of queries.entries()) {
      showProgress(translate('wikidata_query_running'));
      const result = await runQuery(query);
      if (!result && !cancelRequested && index === 0) return false;
      const isDone = result !== undefined && !cancelRequested && (await this.#importResult(result));
      if (isDone) continue;
      if (!result && !cancelRequested) {
        showNotice(translate('wikidata_query_failed', { current: index + 1, total: queries.length }));
      }
      break;
    }
    return true;
  }

  /** False when the import shall not go on. */
  async #importResult(result: QueryResult): Promise<boolean> {
    const { asAttachments } = this.#state;
    const groups = groupColumns(result.columns);
    const entities = collectEntities(result, groups, this.#state);
    await loadPictures(entities.values(), asAttachments);
    if (cancelRequested) return false;
    const graph = buildQueryGraph(result, groups, entities, this.#state);
    const run = new GraphImport(
      this.#grix,
      { ...graph, diagram: { properties: this.#settings() } },
      {
        undoText: this.#undoText,
        matchByName: true,
        updateExistingRelationsByEndpoints: true,
        matchCategoriesByName: true,
        applyCategoryUserDataType: true,
        mergeProperties: true,
        keepsTexts: true,
        ...(asAttachments && { complete: (itemIds) => this.#attach(entities.values(), itemIds) }),
      },
    );
    const isStored = await run.store();
    if (isStored || !cancelRequested) this.#last = run;
    return isStored && !cancelRequested;
  }

  /** Relations in tables would hide the items that the query found; new data fields are defined. */
  #settings(): DiagramProperties {
    const { udf } = this.#grix.session.diagramProperties;
    const own = Array.isArray(udf) ? udf : [];
    const added = [...this.#state.newFields.values()].filter(({ key }) =>
      own.every((each) => each?.key !== key),
    );
    return { wtr: 0, ...(added.length > 0 && { udf: [...own, ...added] }) };
  }

  async #attach(entities: Iterable<Entity>, itemIds: ReadonlyMap<string, number>): Promise<void> {
    const pictures = [...entities].flatMap(({ picture, node }) => {
      const item = node && itemIds.get(String(node.id));
      if (!picture?.data || item === undefined || item < 0) return [];
      const { address, data } = picture;
      return [{ item, data, name: fileName(address), address }];
    });
    if (!cancelRequested) await this.#grix.editing.attachPictures(pictures, this.#undoText);
  }

  #tellSkipped(): void {
    const { skippedDates, skippedReferences } = this.#state;
    const lines = [
      skippedDates.size && translate('wikidata_skipped_bc', { count: skippedDates.size }),
      skippedReferences.size && translate('wikidata_skipped_uri', { count: skippedReferences.size }),
    ].filter((line) => line !== 0);
    if (!lines.length) return;
    const content = document.createElement('div');
    for (const line of lines)
      content.append(Object.assign(document.createElement('p'), { textContent: line }));
    new Dialog({
      title: translate('wikidata_skipped_values'),
      content,
      width: 460,
      buttons: [{ text: translate('ok') }],
    });
  }
}

/** Runs the queries of a text one after another. False when there was no answer and nothing was changed. */
export async function importWikidata(grix: Grix, text: string, asAttachments: boolean): Promise<boolean> {
  const queries = splitQueries(text);
  if (!queries.length) return true;
  try {
    return await withWaitScreen(() => new WikidataImport(grix, asAttachments).run(queries));
  } catch (error) {
    // The user was told.
    if (error instanceof HostError) return true;
    throw error;
  }
}

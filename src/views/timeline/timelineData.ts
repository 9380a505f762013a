/*
 * Turns the dated items of a knowledge base into entries for a timeline. A load first notes which
 * database and change counter it stands for, then asks for the items, hands their entries and a
 * caption to the timeline, lets the colours catch up, and last asks for the counts by month. Loads
 * may overlap: the newest promise is kept, and an older load drops its replies once it finds that
 * it was replaced.
 */
import type { QueriedItem } from '../../../protocol';
import { clearDataModified, requestAction, tellUntold, translate } from '../../core';
import { getDefinitionLabel, getUserData } from '../../editing';
import type { Workspace } from '../../workspace';
import { CategoryColors } from './categoryColors';
import { type ChosenFields, getItemTimelineSpecs, getTimelineFields } from './dates/datePairs';
import type { TimelineEntry } from './dates/entries';
import type { Timeline } from './timeline';

const mostItems = 5000;

/** Fetches everything that has a date. Of several loads the newest counts. */
export class TimelineData {
  readonly colors: CategoryColors;
  readonly #grix: Workspace;
  /** The last load, also when it has ended. */
  #load: Promise<void> | undefined;
  /**
   * Both are set when a load starts, so isOutdated turns false at once and stays so even if that
   * load fails.
   */
  #database = '';
  #counter = -1;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.colors = new CategoryColors(grix);
  }

  /** Another knowledge base is opened. */
  forget(): void {
    this.#load = undefined;
    this.colors.forget();
    this.#database = '';
    this.#counter = -1;
  }

  /** Whether the host has stored changes since the last load. */
  get isOutdated(): boolean {
    const { database, changeCounter } = this.#grix.session;
    return database !== this.#database || changeCounter !== this.#counter;
  }

  /** Resolves when no load is on its way any more. */
  async whenLoaded(): Promise<void> {
    let seen: Promise<void> | undefined;
    // While one load is awaited another may take its place, so this goes round until the promise
    // just awaited is still the current one. Without any load it ends at once.
    while (seen !== this.#load) {
      seen = this.#load;
      await seen;
    }
  }

  load(timeline: Timeline, chosen: ChosenFields): Promise<void> {
    const { database, changeCounter } = this.#grix.session;
    // Must be compared before the next line overwrites the old name; otherwise the range would be
    // kept for another database too.
    const keepRange = database === this.#database;
    this.#database = database;
    this.#counter = changeCounter;
    clearDataModified();
    timeline.setloading(true);
    // The test compares with the promise that this very call returns; it is asked once a reply is
    // in, when both load and #load are set.
    const load: Promise<void> = this.#fetch(timeline, chosen, keepRange, () => this.#load === load);
    this.#load = load;
    return load;
  }

  async #fetch(timeline: Timeline, chosen: ChosenFields, keepRange: boolean, isNewest: () => boolean) {
    const { editing, session } = this.#grix;
    const { types } = editing.userData.getUserDataSchema();
    const fields = getTimelineFields(types, chosen);
    const request = {
      action: 'queryitems',
      sort: fields.sort.length === 1 ? fields.sort[0]! : JSON.stringify(fields.sort),
      database: session.database,
    } as const;
    try {
      const wanted = { maxresults: mostItems, fields: JSON.stringify(fields.fields) };
      const { i: items = [], m: isCut } = await requestAction({ ...request, ...wanted });
      if (!isNewest()) return;
      const entries = items.map((item) => this.#entriesOf(item, chosen));
      // Counts items, not entries: three items with 2, 1 and 0 pairs of dates give three entries
      // but a count of 2.
      const count = entries.filter(({ length }) => length).length;
      timeline.setdata(entries.flat(), keepRange);
      // A cut result reads "1+", which takes the plural.
      const caption = translate(count === 1 && !isCut ? 'timeline_item' : 'timeline_items');
      timeline.setinfotext(count ? `${count}${isCut ? '+' : ''} ${caption}` : '');
      this.colors.readDrawn();
      await this.colors.readOthers(items.map(({ ti }) => ti));
      const { b = [] } = await requestAction({ ...request, groupby: 'month' });
      // Asked again, since a newer load may have started during the waits above.
      if (isNewest()) timeline.setbuckets(b);
    } catch (error) {
      // The error ends here, so the promise resolves and whoever waits for the load goes on after
      // a failed request too.
      tellUntold(error);
      // What is shown stays.
      if (isNewest()) timeline.setloading(false);
    }
  }

  /** One entry for each pair of dates; all after the first one say which date they are. */
  #entriesOf({ i: item, n: name, ti: category, o }: QueriedItem, chosen: ChosenFields): TimelineEntry[] {
    const { userData } = this.#grix.editing;
    const labelOf = (key: string) => {
      const field = userData.findUserDataField(key);
      return field ? getDefinitionLabel(field) : key;
    };
    const { types } = userData.getUserDataSchema();
    const data = getUserData({ ud: o });
    // Dates are passed on as stored; setdata has them read.
    return getItemTimelineSpecs(data, types, chosen).map(({ start, end, shape }, index) => ({
      item,
      name: index ? `${name} (${labelOf(start)})` : name,
      start: data[start],
      end: end ? data[end] : undefined,
      category,
      startField: start,
      endField: end ?? undefined,
      shape: shape ?? undefined,
    }));
  }
}

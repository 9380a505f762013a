import type { MapResponse } from '../../../protocol';
import type { Grix } from '../../component';
import { getSetting, htmlToText, requestAction } from '../../core';
import { display } from '../../diagram';
import { roomFor } from '../../knowledge';
import { getNoLearnItems, type LearnItemRecord, type LearnReply } from '../items';
import type { LearnData } from '../learnData';
import type { OutsideCards } from '../outsideCards';
import type { LearnProgress } from '../storage/progress';
import { findSwitchSet, type SwitchSet } from './cardSwitches';
import type { Reach } from './scopes';

function findUndescribed(reply: LearnReply): LearnItemRecord[] {
  const excluded = getNoLearnItems(reply);
  const isEmpty = (label: string | undefined) => !label || !htmlToText(label).trim();
  return reply.i.filter(({ i, n, dt, lx }) => !lx && !excluded.has(i) && isEmpty(dt) && !isEmpty(n));
}

/** What the host gave for one opening of the dialog: everything else is chosen from it without asking again. */
export class Material {
  readonly reply: LearnReply;
  readonly progress: LearnProgress;
  readonly set: SwitchSet;
  /** Due cards whose items could not be added. */
  readonly dueElsewhere: number;
  readonly #grix: Grix;
  #data: LearnData | undefined;
  #counting: Promise<void> | undefined;
  #undescribed: LearnItemRecord[] | undefined;

  constructor(grix: Grix, reply: MapResponse, progress: LearnProgress, dueElsewhere: number) {
    this.#grix = grix;
    this.reply = reply;
    this.progress = progress;
    this.set = findSwitchSet(reply, reply.p);
    this.dueElsewhere = dueElsewhere;
  }

  /** All cards; undefined until they are counted. */
  get data(): LearnData | undefined {
    return this.#data;
  }

  /** Makes the cards once, without holding up the page. */
  count(): Promise<void> {
    this.#counting ??= this.#count();
    return this.#counting;
  }

  async #count(): Promise<void> {
    const { diagram, learning } = this.#grix;
    this.#data = await learning.prepare(this.reply, this.progress, diagram.view.isFlowchart());
  }

  /** Items that have a name and no description. */
  get undescribed(): readonly LearnItemRecord[] {
    this.#undescribed ??= findUndescribed(this.reply);
    return this.#undescribed;
  }
}

/** Marks what the diagram doesn't draw when it shows no cross links: relations between items that don't hang together. */
function markCrossLinks({ i, r }: LearnReply): void {
  const parents = new Map(i.map(({ i: id, p }) => [id, i[p]?.i]));
  for (const relation of r) {
    const { f, t } = relation;
    if (parents.get(f) !== t && parents.get(t) !== f) relation.lx = 1;
  }
}

const everything = 100_000;

/** Loads what a scope needs, and where wanted what is due elsewhere. */
export async function loadMaterial(grix: Grix, reach: Reach, outside: OutsideCards): Promise<Material> {
  const { core, diagram, learning, views, session } = grix;
  const { view } = diagram;
  const { filter } = core;
  const { progressStore } = await learning.loadLessons();
  const isWide = reach !== 'displayed';
  const isFiltered = reach !== 'unfiltered';
  const isAll = reach === 'everything' || !isFiltered;
  const [reply, progress] = await Promise.all([
    requestAction({
      action: 'map',
      id: session.root,
      search: '',
      ...(isWide ? roomFor(everything) : views.limits.around(session.root)),
      // What the view leaves out for clearness is known, too, and no wrong answer.
      crosslinks: 1,
      tablerelations: isAll ? 1 : view.tableRelations,
      everything: isAll ? 1 : 0,
      hierarchical: view.isHierarchical() ? 1 : 0,
      bookmarks: 0,
      expanded: 1,
      displaymode: display.diagram,
      imagecache: JSON.stringify([...session.itemImageCache.keys()]),
      ...(isFiltered && filter.toRequest()),
      textnoterecordid: -1,
      updatetextnote: 0,
      database: session.database,
    }),
    progressStore.load(),
  ]);
  if (!isAll && !view.crossLinks) markCrossLinks(reply);
  const dueElsewhere = getSetting('memorizereviewall')
    ? await outside.add(reply, progress.rows, getSetting('memorizeitemsunitsize'))
    : 0;
  return new Material(grix, reply, progress, dueElsewhere);
}

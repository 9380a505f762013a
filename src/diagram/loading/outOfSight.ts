import { isNoticeShown, nextFrame, showNotice, translate } from '../../core';
import type { Workspace } from '../../workspace';
import { connectedWith } from '../model/connected';

/** So many items are looked through first for a way from one item to another; then ten times as many. */
const nearby = 100;

/** So many items are asked about one by one before more is looked through around the first. */
const few = 10;

/** What a change has taken away. */
interface Cut {
  /** The items that it joined: they may have come apart. */
  joined: readonly number[];
  /** Deleted items. Left out: a relation was only led elsewhere, and the diagram may have followed it. */
  deleted?: readonly number[];
}

/** What the user was told of. */
interface Told {
  text: string;
  /** Items that were drawn and are no longer; without them the others came apart where nobody saw it. */
  vanished: readonly number[];
  joined: readonly number[];
  database: string;
  counter: number;
  takeBack: () => void;
}

let told: Told | undefined;

const drawnIds = ({ diagram }: Workspace): number[] => diagram.view.reply?.i.map(({ i }) => i) ?? [];

/** The items that relations join, as they are shown. */
export const endsOf = ({ diagram }: Workspace, relations: readonly number[]): number[] =>
  (diagram.view.reply?.r ?? []).flatMap(({ r, f, t }) => (relations.includes(r) ? [f, t] : []));

/**
 * What hangs on an item, itself included, and on another one only through these relations. Led to any of that, they would
 * take all of it off the rest. Boards keep their cards.
 */
export function onlyThrough(
  { diagram, views }: Workspace,
  item: number,
  relations: readonly number[],
  other: number,
): ReadonlySet<number> {
  if (views.whiteboards.shown.length) return new Set();
  const part = connectedWith(item, diagram.view.reply?.r ?? [], relations);
  return part.has(other) ? new Set() : part;
}

/**
 * Loads the diagram after something was taken away. What hung on the rest only through that is still stored, but nothing
 * leads there any more: the user is told so, before anything has moved to its new place.
 */
export async function loadAfterCut(grix: Workspace, cut: Cut, load: () => Promise<void>): Promise<void> {
  const { session } = grix;
  const { database } = session;
  const { columns } = grix.views.shown;
  const { joined, deleted } = cut;
  // A table ends with its last column that is left.
  const root = columns ? columns.roots.findLast((id) => !deleted?.includes(id)) : session.root;
  const before = drawnIds(grix);
  const loaded = load();
  // A table loads one column after the other.
  await (columns ? loaded : replyArrived(grix, loaded));
  if (session.database === database) {
    // Whoever went elsewhere meanwhile sees other items for that reason.
    const isSame = deleted && (root === undefined || session.root === root);
    const known = new Set([...drawnIds(grix), ...(deleted ?? [])]);
    const vanished = isSame ? before.filter((id) => !known.has(id)) : [];
    // What the host can't say now is no reason to trouble the user.
    if (vanished.length || joined.length > 1) tell(grix, cut, vanished).catch(() => {});
  }
  await loaded;
}

/** Resolves when the reply of a load is there, while its diagram is still on its way to the screen. */
export async function replyArrived({ diagram }: Workspace, loaded: Promise<void>): Promise<void> {
  const { reply } = diagram.view;
  let isOver = false;
  const end = () => {
    isOver = true;
  };
  loaded.then(end, end);
  while (!isOver && diagram.view.reply === reply) await nextFrame();
}

async function tell(grix: Workspace, { joined, deleted }: Cut, vanished: readonly number[]): Promise<void> {
  const { session, editing, knowledge } = grix;
  const { database, changeCounter: counter } = session;
  const isTrue = vanished.length > 0 || cameApart(grix, joined);
  const [step, isApart] = await Promise.all([knowledge.steps.next(), isTrue]);
  if (!isApart || session.database !== database) return;
  const text = translate(deleted ? 'items_out_of_sight' : 'items_led_out_of_sight');
  const undo = async () => {
    // Only this change is offered to be undone, not what was done since.
    if (session.database !== database) return;
    if ((await knowledge.steps.next()) === step) await editing.undo.undoRedo(true);
    else showNotice(text);
  };
  const takeBack = showNotice(text, { text: translate('undo'), click: () => void undo() });
  told = { text, vanished, joined, database, counter, takeBack };
}

/** Whether there is no way any more from some of these items to the others. Those that are gone don't count. */
async function cameApart({ diagram, knowledge }: Workspace, joined: readonly number[]): Promise<boolean> {
  const { reply, tableRelations } = diagram.view;
  const around = (id: number, room: number) => knowledge.items.partAround(id, room, tableRelations);
  const first = reply?.i.find(({ i }) => joined.includes(i))?.i ?? joined[0]!;
  // What is drawn mostly shows the way already.
  const together = connectedWith(first, reply?.r ?? []);
  const isApart = (id: number) => !together.has(id);
  for (let room = nearby; ; room *= 10) {
    for (const id of joined.filter(isApart).slice(0, few)) {
      if (together.has(id)) continue;
      const { items, isWhole } = await around(id, room);
      const isJoined = !items.length || !items.every(isApart);
      if (isJoined) for (const one of [id, ...items]) together.add(one);
      else if (isWhole) return true;
    }
    if (!joined.some(isApart)) return false;
    // The first one may be what was cut off from a large rest, and a wide look around it spares many others.
    const own = await around(first, few * room);
    for (const one of own.items) together.add(one);
    if (!own.isWhole) continue;
    for (const id of joined.filter(isApart)) if ((await around(id, nearby)).items.length) return true;
    return false;
  }
}

/** Takes the notice back when the items are there again, or another knowledge base is. */
export async function updateOutOfSight(grix: Workspace): Promise<void> {
  const own = told;
  if (!own) return;
  if (own.database === grix.session.database && isNoticeShown(own.text) && !(await areBack(grix, own)))
    return;
  own.takeBack();
  if (told === own) told = undefined;
}

async function areBack(grix: Workspace, own: Told): Promise<boolean> {
  const { changeCounter } = grix.session;
  const drawn = new Set(drawnIds(grix));
  if (own.vanished.length && own.vanished.every((id) => drawn.has(id))) return true;
  // What hangs together again may be more than is drawn.
  if (own.counter === changeCounter || own.joined.length < 2) return false;
  own.counter = changeCounter;
  return !(await cameApart(grix, own.joined).catch(() => true));
}

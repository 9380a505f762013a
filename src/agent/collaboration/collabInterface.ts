import type { AgentError as ErrorRecord } from '../../../protocol';
import type { Grix } from '../../component';
import { defaultAnimationTime, isSeen, showWaitScreen, tvl_enableScreenAndStopWait } from '../../core';
import { display } from '../../diagram';
import { type ItemScreenRecord, viewSettings } from '../../views';
import type { Arguments } from '../arguments';
import { type CommentBadge, type ParticipantMarker, SceneMarks } from './sceneMarks';

type Answer = (result: unknown, error?: ErrorRecord | null) => void;
type Box = Record<'x' | 'y' | 'w' | 'h', number>;

/** What a module for shared work lets assistants do. */
export type CollabApi = Record<
  'state' | 'status' | 'getComments' | 'getCommentImage' | 'stage' | 'say' | 'comment',
  (args: Arguments, answer: Answer) => void
>;

declare global {
  interface Window {
    /** Such a module puts it there, and is given what it may do with the page. */
    __tvlCollabInit?: (page: CollabInterface) => void;
  }
}

const boardKeys = ['wb', 'wbm'];
/** The table draws its cells some time after a load. */
const cellTries = 20;
const cellPause = 150;

/** What a module for shared work may do with the page, and what it is told of it. */
export type CollabInterface = ReturnType<typeof makeCollabInterface>;

export function makeCollabInterface(grix: Grix) {
  const { agent, diagram, notes, presentation, views, session } = grix;
  const { places, sharedLabels, storedSettings, whiteboards } = views;
  const { selection, view } = diagram;
  const marks = new SceneMarks(grix);

  /** Others have stored something: these settings are taken from what they have chosen. */
  const reload = async (changed: readonly string[] = []): Promise<void> => {
    storedSettings.takeOver(changed);
    if (changed.some((key) => boardKeys.includes(key))) await whiteboards.refresh();
    session.itemImageCache.clear();
    await diagram.load({ duration: defaultAnimationTime, keepsSearch: true });
  };

  const setDisplayMode = (mode: number): void => {
    const { displayMode } = viewSettings;
    if (displayMode.read(mode) !== mode || mode === view.displayMode) return;
    void views.switching.setDisplayMode(mode, displayMode.name(mode));
  };

  const getState = () => {
    const dialog = document.querySelector<HTMLElement>('.id-edit-item-dialog');
    const { itemId = -1, changes = 0 } = notes.pane ?? {};
    return {
      sel: selection.primary,
      root: session.root,
      edit: dialog && isSeen(dialog) ? Number(dialog.dataset.itemid) : -1,
      note: changes ? itemId : -1,
      noteDirty: changes > 0,
      mode: view.displayMode,
      focus: session.presenting.focus?.item ?? -1,
      // Before there are slides, nobody has led anywhere.
      focusCount: presentation.slides?.focusCount ?? 0,
      rel: views.table ? -1 : selection.relation,
    };
  };

  const measureRelations = (ids: readonly number[]) => {
    const records: Record<number, { x: number; y: number; from: number; to: number }> = {};
    if (view.displayMode !== display.diagram || !view.drawn) return records;
    const { items } = view.drawn;
    const sight = views.shown.look();
    for (const id of ids) {
      const [relation, place] = [view.drawn.getRelation(id), sight.relation(id)];
      if (!relation || !place || !Number.isFinite(place.x + place.y)) continue;
      const [from, to] = [items[relation.fromItem]!.id, items[relation.toItem]!.id];
      records[id] = { x: place.x, y: place.y, from, to };
    }
    return records;
  };

  const measure = (): (ItemScreenRecord | ({ id: number; name: string } & Box))[] => {
    if (views.table) return [...places.measureTableCells().values()].sort((one, other) => one.id - other.id);
    return places.measureView('all').items ?? [];
  };

  const measureItems = (ids: readonly number[]): Record<number, Box> => {
    if (views.table) return Object.fromEntries(places.measureTableCells(ids));
    const sight = views.shown.look();
    const boxes = ids.flatMap((id) => {
      const { x, y, width: w = 0, height: h = 0 } = sight.item(id) ?? {};
      return w && h ? [[id, { x, y, w, h }] as const] : [];
    });
    return Object.fromEntries(boxes) as Record<number, Box>;
  };

  const select = (item: number, root: number): Promise<void> => {
    selection.prepare(item < 0 ? [] : [item]);
    return diagram.load({ root, select: item, duration: defaultAnimationTime, scroll: true });
  };

  const focus = async (root: number, item: number): Promise<void> => {
    if (root < 0) return;
    if (views.table && item >= 0 && places.focusTableCell(item, root)) return;
    await select(item, root);
    if (!views.table || item < 0) return;
    for (let tries = 0; tries < cellTries && !places.focusTableCell(item, root); tries++)
      await new Promise((resolve) => setTimeout(resolve, cellPause));
  };

  const present = async (root: number, item: number): Promise<void> => {
    if (!view.drawn) return;
    const isHere = view.drawn.getItem(item) && (root < 0 || root === session.root);
    if (!isHere) return select(item, root);
    await presentation.prepareStage();
    await presentation.slides.focusPresentationItem(item);
  };

  const getItemInfo = (itemId: number, answer: (found: unknown) => void): void =>
    void agent.commands.callTool('tvl_get_node', { itemId }).then(answer, () => answer(undefined));

  return {
    reload,
    getLoadedDiagramProperties: (): string => view.reply?.p ?? '',
    setShareLabels: (on: unknown) => sharedLabels.share(Boolean(on)),
    setDisplayMode,
    getState,
    measureRelations,
    measure,
    measureItems,
    markers3D: (list: readonly ParticipantMarker[]): boolean => marks.showParticipants(list),
    badges3D: (list: readonly CommentBadge[], onClick?: (item: number, relation: number) => void): boolean =>
      marks.showComments(list, onClick),
    stopWait: tvl_enableScreenAndStopWait,
    showWait: showWaitScreen,
    focus,
    getDatabase: (): string => session.database,
    present,
    /** Callouts know their page by themselves. */
    setCalloutContext: (): void => {},
    getItemInfo,
    setAgentApi: (api: CollabApi): void => {
      agent.collabApi = api;
    },
    lastAgentCommand: (): number => agent.commands.lastArrival,
    agentEmit: (event: string, data?: Record<string, unknown>): void => agent.emitAgentEvent(event, data),
  };
}

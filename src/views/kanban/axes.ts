import type { Grix } from '../../component';
import { defaultAnimationTime, translate, withWaitScreen } from '../../core';
import type { DiagramGroup } from '../../diagram';
import { storeDiagramProperties } from '../diagramProperty';
import { AxisBar } from './axisBar';
import { type KanbanAxisEntry, type KanbanBand, readAxisValues, toAxisValue } from './axisValues';
import type { Kanban } from './kanban';

/** A column or lane by its place on the axis. */
export interface BandPlace {
  lanes: boolean;
  index: number;
}

type AxisKey = 'cv' | 'lv';
/** Null: the axis has no values of its own. */
export type AxisValues = readonly KanbanAxisEntry[] | null;

const reload = { duration: defaultAnimationTime, force: true };

/** The columns and lanes of the board: one of them can be picked, and all can be changed. */
export class Axes {
  readonly #grix: Grix;
  readonly #kanban: Kanban;
  readonly #bar: AxisBar;
  #active: BandPlace | undefined;

  constructor(grix: Grix, kanban: Kanban) {
    this.#grix = grix;
    this.#kanban = kanban;
    this.#bar = new AxisBar(grix, this);
    grix.core.changes.editMode.listen(() => this.showAxisBar());
    grix.core.changes.knowledgeBase.listen(() => this.forgetSelection());
  }

  get activeKanbanAxis(): BandPlace | undefined {
    return this.#active;
  }

  /** The columns or lanes; none while something else is shown. */
  getBands(lanes: boolean): readonly KanbanBand[] {
    return this.#kanban.board?.[lanes ? 'lanes' : 'columns'] ?? [];
  }
  getBand({ lanes, index }: BandPlace): KanbanBand | undefined {
    return this.getBands(lanes)[index];
  }
  /** The drawn frame of a column or lane. */
  findAxisBand({ lanes, index }: BandPlace): DiagramGroup | undefined {
    const { drawn } = this.#grix.diagram.view;
    return drawn?.groups.find((group) => {
      return !group.disappearing && group.axis === Number(lanes) && group.valueIndex === index;
    });
  }

  /** Picks a column or lane; once more, or one that isn't there: none is picked. */
  toggleAxisSelection(lanes: boolean, index: number): void {
    const before = this.#active;
    const isSame = before?.lanes === lanes && before.index === index;
    const next = isSame || !this.getBand({ lanes, index }) ? undefined : { lanes, index };
    if (!next && !before) return;
    this.#mark(next);
    this.showAxisBar();
    this.#grix.diagram.drawing.drawFrame(1000, { keepOverlays: true });
  }

  forgetSelection(): void {
    this.#mark(undefined);
    this.#bar.remove();
  }

  #mark(place: BandPlace | undefined): void {
    this.#active = place;
    const axis = place && { axis: Number(place.lanes), valueIndex: place.index };
    this.#grix.diagram.drawing.activeAxis = axis;
  }

  /** Lays the bar of the picked column or lane over its header, with its tools while editing. */
  showAxisBar(): void {
    const place = this.#active;
    const band = place && this.getBand(place);
    if (place && band) this.#bar.show(place, band);
    else this.#bar.remove();
  }
  /** While the board moves there is no bar. */
  removeAxisBars(): void {
    this.#bar.remove();
  }

  getAxisValues(lanes: boolean): KanbanAxisEntry[] {
    return this.getBands(lanes).map(toAxisValue);
  }

  /** Changes the columns or lanes and shows the board with them. What `before` does belongs to the same undo step. */
  setAxisValues(
    lanes: boolean,
    values: AxisValues,
    undoText = translate(lanes ? 'kb_lanes' : 'kb_columns'),
    before?: () => Promise<unknown>,
  ): Promise<void> {
    return this.storeAxes(() => ({ [lanes ? 'lv' : 'cv']: values }), undoText, before);
  }

  /** The same for both axes, which may depend on what was done before. */
  async storeAxes(
    change: () => Partial<Record<AxisKey, AxisValues>>,
    undoText: string,
    before?: () => Promise<unknown>,
  ): Promise<void> {
    const { core, diagram, options } = this.#grix;
    this.forgetSelection();
    const show = (texts: [AxisKey, string | null][]) => {
      if (diagram.view.kanban) Object.assign(diagram.view.kanban, Object.fromEntries(texts));
    };
    const toTexts = () =>
      Object.entries(change()).map(([key, values]): [AxisKey, string | null] => [
        key as AxisKey,
        values && JSON.stringify(values),
      ]);
    const hadLanes = this.getBands(true).length > 0;
    // The names of the first lanes come before the first column, where they would be out of sight.
    const load = () => {
      const bringsLanes = !hadLanes && (readAxisValues(diagram.view.kanban?.lv ?? null)?.length ?? 0) > 0;
      return diagram.load({ ...reload, scroll: bringsLanes });
    };
    if (!options.editmode) {
      show(toTexts());
      await load();
      return;
    }
    const store = async () => {
      await before?.();
      const texts = toTexts();
      const changes = Object.fromEntries(texts.map(([key, text]) => [`kb${key}`, text]));
      await storeDiagramProperties(this.#grix, changes, undoText);
      show(texts);
    };
    await withWaitScreen(async () => {
      try {
        await (before ? core.inOneUndoStep(undoText, store) : store());
      } catch (error) {
        core.changes.settings.announce();
        throw error;
      }
      await load();
    });
  }

  removeBand({ lanes, index }: BandPlace): Promise<void> {
    const values = this.getAxisValues(lanes).toSpliced(index, 1);
    return this.setAxisValues(
      lanes,
      values,
      translate(lanes ? 'kb_axis_remove_lane' : 'kb_axis_remove_column'),
    );
  }

  /** The band gets another place on its axis. */
  async moveBand({ lanes, index }: BandPlace, to: number): Promise<void> {
    if (to === index) return;
    const values = this.getAxisValues(lanes);
    const [moved] = values.splice(index, 1);
    await this.setAxisValues(lanes, values.toSpliced(to, 0, moved), translate('kb_axis_move'));
  }
}

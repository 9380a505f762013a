import type { DiagramProperties } from '../../protocol';
import type { Grix } from '../component';
import { display } from '../diagram';
import { ContextToolbars } from './contextToolbars';
import { keepOrReload, type Reload, setDiagramProperty } from './diagramProperty';
import { endHideItemsMode } from './hideItemsMode';
import { ViewSwitching } from './viewSwitching';

export type { Reload } from './diagramProperty';

/** The ways in which a knowledge base is shown, and the settings that it remembers of them. */
export class Views {
  readonly #grix: Grix;
  readonly #switching: ViewSwitching;
  readonly #toolbars: ContextToolbars;

  constructor(grix: Grix) {
    this.#grix = grix;
    this.#switching = new ViewSwitching(grix);
    this.#toolbars = new ContextToolbars(grix);
  }

  /** Stores a setting with the knowledge base, as an undo step, and loads the diagram; null removes it. */
  setDiagramProperty<Key extends keyof DiagramProperties>(
    key: Key,
    value: DiagramProperties[Key] | null,
    undoText: string,
    reload?: Reload,
  ): Promise<void> {
    return setDiagramProperty(this.#grix, key, value, undoText, reload);
  }
  /**
   * The same where the knowledge base may be edited; elsewhere only the diagram is loaded. `takeBack` undoes in the
   * view what could not be stored.
   */
  keepOrReload<Key extends keyof DiagramProperties>(
    key: Key,
    value: DiagramProperties[Key],
    undoText: string,
    reload: Reload,
    takeBack?: () => void,
  ): Promise<void> {
    return keepOrReload(this.#grix, key, value, undoText, reload, takeBack);
  }

  /** Goes over to another display mode. The table comes back with the columns it was left with. */
  setDisplayModeAndReload(mode: number, undoText: string): Promise<void> {
    return this.#switching.setDisplayMode(mode, undoText);
  }
  /** Arranges the diagram in another of the `layoutIds`. */
  setLayout(layout: number): Promise<void> {
    return this.#switching.setLayout(layout);
  }

  /** Draws the present diagram again, without a new layout. */
  redrawDiagram(): Promise<void> {
    return this.#grix.diagram.refreshDiagramView(0, -1, false, false);
  }
  anyLabelSettingOn(): boolean {
    const { displayMode, labels } = this.#grix.diagram.view;
    const { itemShift, ...others } = labels;
    return Object.values(others).some(Boolean) || (itemShift && displayMode <= display.diagram);
  }

  endHideItemsMode(): void {
    endHideItemsMode(this.#grix);
  }

  /** The bars beside items and relations go when the pointer has left them for a moment. */
  scheduleContextToolbarHide(): void {
    this.#toolbars.scheduleHide();
  }
  cancelToolbarHideTimer(): void {
    this.#toolbars.cancelHide();
  }
  isContextToolbarVisible(): boolean {
    return this.#toolbars.visible;
  }
  closeFormatPopups(): void {
    this.#toolbars.closePopups();
  }
  hideItemToolbarAndPopups(): void {
    this.#toolbars.hideNow();
  }
}

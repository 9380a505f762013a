import { listen, unlisten } from '../core';
import type { LabelSwitches } from '../diagram';
import type { Workspace } from '../workspace';
import { Besides } from './besides/besides';
import type { Offers } from './commands/offers';
import { Covers } from './covers';
import { publishDatabaseEntries } from './galleries/databaseCare';
import { SideGalleries } from './galleries/sideGalleries';
import { updateViewSliders } from './galleries/viewSliders';
import { Help } from './help/help';
import { closeTopmost } from './keyboard/backButton';
import { goBack } from './keyboard/browse';
import { bindDiagramScroll } from './keyboard/diagramScroll';
import { onDocumentKeyDown } from './keyboard/keyHandler';
import { switchEditMode } from './modes/editMode';
import { FullPage } from './modes/fullPage';
import { applyInterfaceScheme } from './modes/interfaceScheme';
import { setLabelSettings } from './modes/labelSettings';
import { buildWelcomeCard } from './modes/welcomeCard';
import { type CategoryPickerOptions, createSelectCategoryControl } from './pickers/categoryPicker';
import { createSelectItemControl } from './pickers/itemPicker';
import type { Picker, PickerOptions } from './pickers/picker';
import { SavedViews } from './savedViews/savedViews';
import { QuickAccessToolbar } from './toolbars/quickAccessToolbar';
import { buildSelectorHandles } from './toolbars/selectorHandles';

export type { Command } from './commands/command';
export type { OfferedTour, Offers } from './commands/offers';
export type { Cover, OpenCover, Part } from './covers';
export { addCommand, addSwitch, type Entry, setShown } from './galleries/entries';
export { factorToSlider, sliderToFactor } from './galleries/zoomSlider';
export { presentingKeys } from './keyboard/keyTable';
export { applyInterfaceScheme } from './modes/interfaceScheme';
export type { Picker } from './pickers/picker';
export { fillKanbanTools } from './tools/kanbanTools';
export { fillWhiteboardTools } from './tools/whiteboardTools';

/** The interface around the diagram: galleries, toolbars, keyboard and modes. */
export class Shell {
  /** What add-ons have to offer; there before the interface is built. */
  offers!: Offers;
  /** Bars, panels and cards beside items and relations; there once the interface is built. */
  besides!: Besides;
  /** The panels at the side, and the bar at the top; there once the interface is built, too. */
  galleries!: SideGalleries;
  quickAccess!: QuickAccessToolbar;
  /** What is open over the diagram. */
  readonly covers: Covers;
  /** Lets the application fill the page around it. */
  readonly fullPage: FullPage;
  /** Ways of looking at the knowledge base that are kept under a name. */
  readonly savedViews: SavedViews;
  /** The pages that explain the application. */
  readonly help: Help;
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.covers = new Covers(grix);
    this.fullPage = new FullPage(grix);
    this.savedViews = new SavedViews(grix);
    this.help = new Help(grix);
  }

  /** Builds the interface part by part, so that the page need not stand still meanwhile. */
  *build(): Generator<void> {
    const grix = this.#grix;
    const { diagram, views } = grix;
    this.#publishWindowFunctions();
    applyInterfaceScheme();
    this.galleries = new SideGalleries(grix);
    yield* this.galleries.fill();
    this.galleries.buildSidebar();
    yield;
    this.quickAccess = new QuickAccessToolbar(grix);
    views.hiding.buildBar();
    yield;
    buildSelectorHandles(grix);
    yield;
    this.besides = new Besides(grix);
    diagram.newRelations.buildBar();
    yield;
    buildWelcomeCard(grix);
    unlisten(document, 'keydown.gxEvents');
    listen(document, 'keydown.gxEvents', (event) => onDocumentKeyDown(grix, event));
    bindDiagramScroll(grix);
  }

  /** What native hosts call. */
  #publishWindowFunctions(): void {
    const grix = this.#grix;
    Object.assign(window, {
      onbackbtnpressed: (mayGoBack: boolean) => closeTopmost(grix, mayGoBack),
      // What was shared with the application becomes an item.
      newitem: (name = '', description = '', link = '') =>
        void grix.editing.creation.createSibling({ name, description, link }),
      showAboutDialog: () => this.help.showAbout(),
      showShortcutsDialog: () => this.help.showShortcuts(),
    });
    publishDatabaseEntries(grix);
  }

  /** Gives the bar at the top the room that the panels leave it. */
  fitQuickAccessToolbar(): void {
    // The panels ask for it already while they are built.
    if (!this.quickAccess) return;
    const { covered, leavesRoom } = this.galleries;
    this.quickAccess.fit(covered);
    // Bars at the foot of the page stand beside a panel, too.
    this.#grix.container.style.setProperty('--covered', `${leavesRoom ? covered : 0}px`);
  }

  /** Goes to an item visited earlier, or with a negative number later; undefined when there is none. */
  goBack(older: number): Promise<void> | undefined {
    return goBack(this.#grix, older);
  }

  /** Saves a changed note before it leaves edit mode; stays there when that fails. */
  switchEditMode(on: boolean): Promise<void> {
    return switchEditMode(this.#grix, on);
  }
  /** Shows or hides what labels can carry: all of it, or what is named. */
  setLabelSettings(on: boolean, names?: readonly (keyof LabelSwitches)[]): void {
    setLabelSettings(this.#grix, on, names);
  }
  /** Brings the sliders of the view to its values, or to a zoom that is only on its way. */
  updateViewSliders(zoom?: number): void {
    updateViewSliders(this.#grix, zoom);
  }

  /** Fields in which an item or a category is chosen by typing; built into the container. */
  createSelectItemControl(container: Element, id: string, options?: PickerOptions): Picker {
    return createSelectItemControl(this.#grix, container, id, options);
  }
  createSelectCategoryControl(container: Element, id: string, options: CategoryPickerOptions): Picker {
    return createSelectCategoryControl(this.#grix, container, id, options);
  }
}

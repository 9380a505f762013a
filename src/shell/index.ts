import type { LabelSwitches } from '../diagram';
import type { Workspace } from '../workspace';
import { Besides } from './besides/besides';
import type { Offers } from './commands/offers';
import { Covers } from './covers';
import { publishDatabaseEntries } from './galleries/databaseCare';
import { SideGalleries } from './galleries/sideGalleries';
import { Help } from './help/help';
import { closeTopmost } from './keyboard/backButton';
import { goBack } from './keyboard/browse';
import { bindDiagramScroll } from './keyboard/diagramScroll';
import { onDocumentKeyDown } from './keyboard/keyHandler';
import { switchEditMode } from './modes/editMode';
import { FullPage } from './modes/fullPage';
import { applyInterfaceScheme } from './modes/interfaceScheme';
import { labelSwitches, setLabelSettings } from './modes/labelSettings';
import { updateViewSliders } from './modes/viewSliders';
import { buildWelcomeCard } from './modes/welcomeCard';
import { endZoomPreview, previewZoom } from './modes/zoomPreview';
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
export { presentingKeys } from './keyboard/keyTable';
export { factorToSlider, sliderToFactor } from './modes/zoomSlider';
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
  readonly fullPage: FullPage;
  readonly savedViews: SavedViews;
  readonly help: Help;
  readonly #grix: Workspace;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.covers = new Covers(grix);
    this.fullPage = new FullPage(grix);
    this.savedViews = new SavedViews(grix);
    this.help = new Help(grix);
  }

  /** What native hosts call. */
  publishWindowFunctions(): void {
    const onbackbtnpressed = (mayGoBack: boolean) => this.onbackbtnpressed(mayGoBack);
    // What was shared with the application becomes an item.
    const newitem = (name = '', description = '', link = '') =>
      void this.#grix.editing.creation.createSibling({ name, description, link });
    const showAboutDialog = () => this.help.showAbout();
    const showShortcutsDialog = () => this.help.showShortcuts();
    Object.assign(window, { onbackbtnpressed, newitem, showAboutDialog, showShortcutsDialog });
    publishDatabaseEntries(this.#grix);
  }

  *buildSideGalleries(): Generator<void> {
    this.galleries = new SideGalleries(this.#grix);
    yield* this.galleries.fill();
  }
  buildSidebarButtons(): void {
    this.galleries.buildSidebar();
  }

  buildQuickAccessToolbar(): void {
    this.quickAccess = new QuickAccessToolbar(this.#grix);
    this.#grix.views.hiding.buildBar();
  }
  buildSelectorHandles(): void {
    buildSelectorHandles(this.#grix);
  }
  /** The bars beside items and relations, and the one for a new relation. */
  buildContextMenus(): void {
    this.besides = new Besides(this.#grix);
    this.#grix.diagram.newRelations.buildBar();
  }
  /** Whether something is open beneath which nothing can be used, such as a dialog. */
  isEditing(): boolean {
    return this.covers.blocks('everything');
  }
  buildWelcomeCard(): void {
    buildWelcomeCard(this.#grix);
  }

  fitQuickAccessToolbar(): void {
    // The panels ask for it already while they are built.
    if (!this.quickAccess) return;
    const { covered, leavesRoom } = this.galleries;
    this.quickAccess.fit(covered);
    // Bars at the foot of the page stand beside a panel, too.
    this.#grix.container.style.setProperty('--covered', `${leavesRoom ? covered : 0}px`);
  }

  /** False: the key was used. */
  onDocumentKeyDown(event: KeyboardEvent): false | undefined {
    return onDocumentKeyDown(this.#grix, event);
  }
  bindDiagramScroll(): void {
    bindDiagramScroll(this.#grix);
  }
  /** Closes the topmost open thing, or goes back if it may; false when there was nothing to do. */
  onbackbtnpressed(mayGoBack: boolean): boolean {
    return closeTopmost(this.#grix, mayGoBack);
  }

  /** Goes to an item visited earlier, or with a negative number later; undefined when there is none. */
  goBack(older: number): Promise<void> | undefined {
    return goBack(this.#grix, older);
  }

  updateViewSliders(zoom: number, stretch: number, rotation: number, perspective: number): void {
    updateViewSliders(this.#grix, zoom, stretch, rotation, perspective);
  }
  /** Saves a changed note before it leaves edit mode; stays there when that fails. */
  switchEditMode(on: boolean): Promise<void> {
    return switchEditMode(this.#grix, on);
  }
  /** Scales the picture on the screen at once; drawing the diagram with the new zoom ends it. */
  previewZoom(zoom: number): void {
    previewZoom(this.#grix, zoom);
  }
  endZoomPreview(): void {
    endZoomPreview(this.#grix);
  }
  setAllLabelSettings(on: boolean): void {
    setLabelSettings(this.#grix, labelSwitches, on);
  }
  setLabelSetting(name: keyof LabelSwitches, on: boolean): void {
    setLabelSettings(this.#grix, [name], on);
  }
  applyInterfaceScheme(): void {
    applyInterfaceScheme();
  }

  /** Fields in which an item or a category is chosen by typing; built into the container. */
  createSelectItemControl(container: Element, id: string, options?: PickerOptions): Picker {
    return createSelectItemControl(this.#grix, container, id, options);
  }
  createSelectCategoryControl(container: Element, id: string, options: CategoryPickerOptions): Picker {
    return createSelectCategoryControl(this.#grix, container, id, options);
  }
}

// Style sheets come with the page, whatever loads later: their order counts.
import '../formatGallery/formatGallery.css';

import { isSmallScreen, translate } from '../../core';
import { SideGallery, type SideGalleryOptions } from '../../widgets';
import type { Workspace } from '../../workspace';
import type { FormatGallery } from '../formatGallery/formatGallery';
import { fillHelpGallery } from '../help/helpGallery';
import { ItemsInCategory } from '../navigation/itemsInCategory';
import { NavigationGallery } from '../navigation/navigationGallery';
import { FullTextSearch } from '../search/fullTextSearch';
import { ToolsGallery } from '../tools/toolsGallery';
import { EditGallery } from './editGallery';
import { Sidebar } from './sidebar';
import { slideTime } from './slideTime';
import { ViewGallery } from './viewGallery';
import './sideGalleries.css';

interface PanelKind {
  id: string;
  header: string;
  close: string;
  pin: string;
  frame?: SideGalleryOptions;
}

/** The panels from the outermost to the innermost, with the keys of their title and tooltips. */
const panels = [
  {
    id: 'id-knowledgebase',
    header: 'knowledge_base_header',
    close: 'close_knowledge_base_gallery',
    pin: 'pin_knowledge_base_gallery_tooltip',
  },
  {
    id: 'id-editmode',
    header: 'edit_diagram_header',
    close: 'close_edit_diagram',
    pin: 'pin_edit_diagram_tooltip',
  },
  {
    id: 'id-format-diagram',
    header: 'format_diagram_header',
    close: 'close_format_diagram',
    pin: 'pin_format_diagram_tooltip',
  },
  { id: 'id-viewmode', header: 'view_mode_header', close: 'close_view_mode', pin: 'pin_view_mode' },
  {
    id: 'id-diagramnavigation',
    header: 'diagram_navigation_header',
    close: 'close_diagram_navigation',
    pin: 'pin_diagram_navigation',
  },
  { id: 'id-tools', header: 'tools_header', close: 'close_tools', pin: 'pin_tools' },
  {
    id: 'id-items-in-category',
    header: 'items_in_category_header',
    close: 'close_items_in_category',
    pin: 'pin_items_in_category',
    frame: { toolbar: true, width: '268px' },
  },
  {
    id: 'id-attachment-repository',
    header: 'attachment_repository_header',
    close: 'close_attachment_repository',
    pin: 'pin_attachment_repository',
    frame: { toolbar: true, width: '268px' },
  },
  {
    id: 'id-search-items',
    header: 'search_items_header',
    close: 'close_search_items',
    pin: 'pin_search_items',
    frame: {
      toolbar: true,
      width: isSmallScreen ? '100%' : '25%',
      resizable: !isSmallScreen,
      minwidthpx: 260,
    },
  },
  { id: 'id-help', header: 'help_header', close: 'close_help', pin: 'pin_help' },
] as const satisfies PanelKind[];

/** Bars need so much of the page beside a panel; else they lie beneath it. */
const leastRoom = 240;

export type PanelID = (typeof panels)[number]['id'] | 'id-textnote';

/**
 * The panels at the left edge. Each lies beside a container that holds all panels after it and at last the
 * diagram: a pinned panel moves that container aside.
 */
export class SideGalleries {
  readonly #grix: Workspace;
  readonly #panels = new Map<PanelID, SideGallery>();
  readonly #sidebarPanel: SideGallery;
  /** Of these only one floats over the diagram at a time. */
  readonly #group: SideGallery[] = [];
  readonly #menuButtons: { beside: SideGallery; over: SideGallery };
  #sidebar: Sidebar | undefined;
  /** The diagram is not to be fitted to the room that it has now. */
  #leavesDiagram = false;
  /** What is in the panels; there once they are filled. */
  #edit!: EditGallery;
  #formats: FormatGallery | undefined;
  #view!: ViewGallery;
  #navigation!: NavigationGallery;
  #tools!: ToolsGallery;
  itemsInCategory!: ItemsInCategory;
  search!: FullTextSearch;

  constructor(grix: Workspace) {
    this.#grix = grix;
    const { element, container, options } = grix;
    this.#menuButtons = {
      over: this.#addMenuButton('id-sidebar-closed-horizontal'),
      beside: this.#addMenuButton('id-sidebar-closed-vertical'),
    };
    this.#sidebarPanel = this.#add(element, {
      id: 'id-sidebar',
      width: '100px',
      closeBtnTooltip: translate('close_sidebar'),
      pinBtnTooltip: translate('pin_sidebar_tooltip'),
    });
    let remainder = addRemainder(element);
    for (const kind of panels) {
      const { id, header, close, pin, frame }: PanelKind & { id: PanelID } = kind;
      if (id === 'id-knowledgebase' && !options.knowledgebasegallery) continue;
      const panel = this.#add(remainder, {
        id: `${id}-gallery`,
        width: '288px',
        modern: true,
        headerText: translate(header),
        closeBtnTooltip: translate(close),
        pinBtnTooltip: translate(pin),
        resizeTooltip: translate('resize_side_gallery_tooltip'),
        ...frame,
      });
      this.#panels.set(id, panel);
      remainder = addRemainder(remainder);
    }
    this.#panels.set('id-textnote', this.#addNotes(remainder));
    remainder = addRemainder(remainder);
    remainder.append(container);
  }

  /** Fills the panels, one after the other. */
  *fill(): Generator<void> {
    const grix = this.#grix;
    const panel = (id: PanelID) => this.#panels.get(id)!;
    yield;
    grix.notes.takePanel(panel('id-textnote'));
    yield;
    this.#edit = new EditGallery(grix, panel('id-editmode'));
    yield;
    panel('id-format-diagram').loadonopen(() => this.loadFormats());
    this.#view = new ViewGallery(grix, panel('id-viewmode'));
    yield;
    this.#navigation = new NavigationGallery(grix, panel('id-diagramnavigation'));
    this.#tools = new ToolsGallery(grix, panel('id-tools'));
    yield;
    this.itemsInCategory = new ItemsInCategory(grix, panel('id-items-in-category'));
    this.search = new FullTextSearch(grix, panel('id-search-items'));
    yield;
    grix.editing.repository.takePanel(panel('id-attachment-repository'));
    fillHelpGallery(grix, panel('id-help'));
    const { changes } = grix.core;
    const { loaded, selection, editMode, clipboard, labels, settings, view } = changes;
    for (const change of [loaded, selection, editMode, clipboard, labels, settings, view]) {
      change.listen(() => this.#update());
    }
    changes.history.listen(() => this.#navigation.update());
  }

  /** Fills the panel with the formats, if that was not done. */
  async loadFormats(): Promise<FormatGallery> {
    const { FormatGallery } = await import('../formatGallery/formatGallery');
    if (!this.#formats) {
      this.#formats = new FormatGallery(this.#grix, this.#panels.get('id-format-diagram')!);
      this.#formats.update();
    }
    return this.#formats;
  }

  /** Fills the bar of big buttons. It stands beside the diagram where there is room. */
  buildSidebar(): void {
    this.#sidebar = new Sidebar(this.#grix, this.#sidebarPanel);
    if (!isSmallScreen) this.#sidebarPanel.showpinned(true);
    this.#showMenuButton();
  }

  /** How much of the diagram's left side lies under a panel that floats over it. */
  get covered(): number {
    const start = this.#grix.container.getBoundingClientRect().left;
    const ends = this.#group.map((panel) => {
      if (panel.ispinned() || !panel.isvisible()) return 0;
      const { offsetParent, offsetWidth } = panel.element;
      return (offsetParent?.getBoundingClientRect().left ?? start) + offsetWidth - start;
    });
    return Math.max(0, ...ends);
  }

  /** Whether the diagram can be seen and used beside the panel that floats over it. */
  get leavesRoom(): boolean {
    return this.#grix.container.clientWidth - this.covered >= leastRoom;
  }

  /** Opens the formats of the selected relation, or of the selected items. */
  async showFormats(of: 'item' | 'relation'): Promise<void> {
    // On a phone the bars would cover the panel.
    this.#grix.shell.besides.closePopups();
    const formats = await this.loadFormats();
    formats.choose(of);
    this.open('id-format-diagram');
  }

  closeUnpinned(): void {
    for (const panel of this.#group) panel.closeifnotpinned();
  }

  /** Slides a panel in or out, and fits what stands beside it. */
  show(id: PanelID, on: boolean): void {
    this.#panels.get(id)?.show(on, slideTime(this.#grix), (moved) => this.#fitBeside(moved));
  }

  /** Opens a panel ready for use, or closes it. */
  use(id: PanelID, on: boolean): void {
    const { diagram, editing, shell } = this.#grix;
    const edits = id === 'id-editmode' || id === 'id-format-diagram';
    if (on && edits && !diagram.view.editMode) diagram.setEditMode(true);
    if (on && id === 'id-attachment-repository') void editing.repository.refreshRepositoryGallery();
    this.show(id, on);
    this.#sidebar?.mark(id, on);
    this.#showMenuButton();
    shell.fitQuickAccessToolbar();
  }

  /** The element of a panel that the user can open, too. */
  elementOf(id: PanelID | 'id-sidebar'): HTMLElement | undefined {
    const isOffered = id === 'id-sidebar' || this.#sidebar?.offers(id);
    return isOffered ? this.#find(id)?.element : undefined;
  }

  /** Goes on in a panel that was opened by key, whose button has many others behind it, or that is for writing. */
  enter(id: PanelID, isKey: boolean): void {
    if (id === 'id-search-items') this.search.offerField();
    else if (isKey) this.#panels.get(id)?.focuscontents();
    else if (id === 'id-textnote') this.#grix.notes.enterBlank();
  }

  #fitBeside(moved: boolean): void {
    if (moved && !this.#leavesDiagram) void this.#fitDiagram();
    this.#grix.editing.documents.view.fit();
  }

  /** Puts the root into the middle of its new room, as far as the selected item stays in sight. */
  async #fitDiagram(): Promise<void> {
    const { diagram, session, views } = this.#grix;
    await diagram.refresh({ target: session.root, scroll: true });
    if (views.shown.traits.flat)
      await views.places.show({ item: diagram.selection.primary }, { duration: 0 });
  }

  /** Opens a panel and marks its button. */
  open(id: PanelID): void {
    this.show(id, true);
    this.#sidebar?.mark(id, true);
    this.#showMenuButton();
  }

  /** The focus is in one of them. */
  get areUsed(): boolean {
    return [...this.#panels.values()].some(({ element }) => element.contains(document.activeElement));
  }
  isOpen(id: PanelID | 'id-sidebar'): boolean {
    return this.#find(id)?.isvisible() ?? false;
  }
  isPinned(id: string): boolean {
    return this.#find(id)?.ispinned() ?? false;
  }
  /** Pins a panel beside the diagram, or puts it away. */
  showPinned(id: string, pinned: boolean): void {
    const panel = this.#find(id);
    if (!panel || panel.ispinned() === pinned) return;
    panel.showpinned(pinned);
    this.#sidebar?.mark(panel.getid(), pinned);
    this.#showMenuButton();
  }
  /** Shows the notes beside the diagram, or puts them away. */
  showNotes(on: boolean): void {
    const panel = this.#find('id-textnote')!;
    if (panel.isvisible() === on) return;
    panel.show(on, 0);
    this.#sidebar?.mark(panel.getid(), on);
    this.#showMenuButton();
  }
  /** "25%" or "288px". */
  widthOf(id: PanelID): string {
    return this.#find(id)?.getwidth() ?? '';
  }
  setWidth(id: PanelID, width: string): void {
    this.#find(id)?.setwidth(width);
  }
  #find(id: string): SideGallery | undefined {
    return id === 'id-sidebar' ? this.#sidebarPanel : this.#panels.get(id as PanelID);
  }

  /**
   * Closes panels at once, all of them when none is named. Returns what brings those back that stood beside the diagram.
   */
  putAway(ids: readonly (PanelID | 'id-sidebar')[] = ['id-sidebar', ...this.#panels.keys()]): () => void {
    const open = ids.flatMap((id) => this.#find(id) ?? []).filter((panel) => panel.isvisible());
    const beside = open.filter((panel) => panel.standsbeside());
    const pinned = new Set(beside.filter((panel) => panel.ispinned()));
    for (const panel of open) panel.close(0);
    return () => {
      for (const panel of beside.splice(0)) {
        if (pinned.has(panel)) panel.showpinned(true);
        else panel.show(true, 0);
        this.#sidebar?.mark(panel.getid(), true);
      }
      this.#showMenuButton();
      this.#fitBeside(true);
    };
  }

  /**
   * The same for all panels but the notes, which go along with what is shown where there is room for both. Whoever asks
   * for it loads the diagram then.
   */
  putAwayForPresentation(): () => void {
    const others = [...this.#panels.keys()].filter((id) => isSmallScreen || id !== 'id-textnote');
    const quietly = <T>(work: () => T): T => {
      this.#leavesDiagram = true;
      try {
        return work();
      } finally {
        this.#leavesDiagram = false;
      }
    };
    const bringBack = quietly(() => this.putAway(['id-sidebar', ...others]));
    return () => quietly(bringBack);
  }

  /** Closes all panels, and the sidebar where it lies over the diagram. Gives the way back like `putAway`. */
  closeAll(): () => void {
    const bringBack = this.putAway([...this.#panels.keys()]);
    this.#sidebarPanel.closeifnotpinned();
    return bringBack;
  }

  /** Shows the state of the diagram, its selection and its settings. */
  #update(): void {
    this.#edit.update();
    this.#formats?.update();
    this.#view.update();
    this.#tools.update();
    this.#grix.options.updatesidegallerycallback?.();
  }

  /** Notes stand beside the diagram, and other panels open without closing them. A phone has room for one of both. */
  #addNotes(parent: HTMLElement): SideGallery {
    const { notes } = this.#grix;
    const group = [...this.#group];
    const panel = this.#make(parent, {
      id: 'id-textnote-gallery',
      width: isSmallScreen ? '100%' : '33%',
      modern: true,
      overlaymode: isSmallScreen,
      toolbar: true,
      toolbarkeepfocus: true,
      resizable: !isSmallScreen,
      minwidthpx: 260,
      headerText: translate('text_note_header1'),
      textBtnText: translate('sync_note'),
      textBtnTooltip: translate('sync_text_note'),
      textBtnSelected: 1,
      onTextBtnClick: (_, on) => void notes.loadEditor().then((pane) => pane.follow(on)),
      closeBtnTooltip: translate('close_text_note_tooltip'),
      resizeTooltip: translate('resize_side_gallery_tooltip'),
      onSideGalleryPin: null,
      closeDiagramTooltipOnBody: false,
      sideGalleryGroup: group,
    });
    group.push(panel);
    return panel;
  }

  #add(parent: HTMLElement, options: SideGalleryOptions): SideGallery {
    const panel = this.#make(parent, { sideGalleryGroup: this.#group, ...options });
    this.#group.push(panel);
    return panel;
  }

  #make(parent: HTMLElement, options: SideGalleryOptions): SideGallery {
    const element = document.createElement('div');
    parent.append(element);
    const panel: SideGallery = new SideGallery(element, {
      onClose: () => this.#onClose(panel),
      onClosed: () => {
        this.#showMenuButton();
        this.#fitBeside(false);
      },
      onRemainderSizeChanged: () => this.#fitBeside(true),
      // A panel on its way out stays when it is pinned.
      onSideGalleryPin: () => {
        this.#sidebar?.mark(panel.getid(), true);
        this.#showMenuButton();
      },
      animateTransitions: () => slideTime(this.#grix),
      ...options,
    });
    return panel;
  }

  /** The button that brings a closed sidebar back. */
  #addMenuButton(id: string): SideGallery {
    const element = document.createElement('div');
    this.#grix.element.append(element);
    const panel = new SideGallery(element, {
      id,
      width: 'auto',
      floating: true,
      header: false,
      toolbar: true,
      'toolbar-css-colors': true,
    });
    const strokes = 'M4 7h16M4 12h16M4 17h16';
    const icon = `<svg width="22" height="22" viewBox="0 0 24 24" fill="none" stroke="currentColor" stroke-width="1.8" stroke-linecap="round" stroke-linejoin="round" focusable="false"><path d="${strokes}"/></svg>`;
    panel.addtoolbarbutton('id-show-sidebar', '', translate('tt_menu'), icon, icon, -1, () => {
      const isKey = element.contains(document.activeElement);
      this.#sidebarPanel.show(true, slideTime(this.#grix) / 2);
      this.#showMenuButton();
      if (isKey) this.#sidebarPanel.focuscontents();
    });
    return panel;
  }

  #onClose(panel: SideGallery): void {
    this.#sidebar?.mark(panel.getid(), false);
    this.#showMenuButton(panel);
  }

  /** Without a sidebar there is a button for it: over the panel that is open, or over the diagram. */
  #showMenuButton(closing?: SideGallery): void {
    const isOpen = (panel: SideGallery) => panel !== closing && panel.isvisible();
    const wanted = !isOpen(this.#sidebarPanel);
    const panels = [...this.#panels.values()];
    const first = panels.find(isOpen);
    const overPanel = wanted && first !== undefined;
    for (const panel of panels) panel.element.classList.toggle('tvl-sidegallery-first', panel === first);
    this.#menuButtons.over.show(overPanel, 0);
    this.#menuButtons.beside.show(wanted && !overPanel, 0);
    this.#grix.element.classList.toggle('tvl-menubtn-over-panel', overPanel);
    this.#grix.shell.fitQuickAccessToolbar();
  }
}

function addRemainder(parent: HTMLElement): HTMLElement {
  const remainder = document.createElement('div');
  remainder.className = 'tvl-sidegalleryremainder';
  parent.append(remainder);
  return remainder;
}

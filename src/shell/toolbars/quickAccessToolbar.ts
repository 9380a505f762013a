import type { Grix } from '../../component';
import { animateScrollTo, translate } from '../../core';
import { display } from '../../diagram';
import { createEditOverlay, iconSvg, Toolbar, type ToolbarBtn } from '../../widgets';
import { browse } from '../keyboard/browse';
import { SearchBar } from './searchBar';
import './quickAccessToolbar.css';

const centreTime = 1332;
/** Kept free at the sides, and for the menu button while it lies beside the bar. */
const margin = 8;
const menuButtonRoom = 56;

const viewButtons = [
  [display.diagram, 'id-show-diagramview', '2d', 'show_diagram_view', 122],
  [display.scene, 'id-show-3dview', '3d', 'show_3d_view', 482],
  [display.table, 'id-show-tableview', 'table', 'show_table_view', 218],
] as const;

interface TextButton {
  id: string;
  text: string;
  tooltip: string;
  icon: number;
  /** Which outer corners are rounded: buttons between them belong together. */
  round: 'left' | 'right' | 'both' | 'none';
  onClick: () => void;
}

/** What the diagram does: a video is made of one turn. */
type Rotation = 'still' | 'running' | 'recorded';

/** The bar that is always on the screen: history, rotation, edit mode, search and the way back to the root. */
export class QuickAccessToolbar {
  readonly element = document.createElement('div');
  readonly search: SearchBar;
  readonly #grix: Grix;
  readonly #bar: Toolbar;
  #rotation: Rotation = 'still';

  constructor(grix: Grix) {
    this.#grix = grix;
    this.element.className = 'quickaccesstoolbar tvl-modern-toolbar';
    // Before the diagram, whose many items the Tab key would have to pass.
    grix.container.prepend(this.element);
    this.#bar = new Toolbar(this.element);
    this.element.prepend(createEditOverlay());

    this.#addIcon('id-browse-back-quick', 4, translate('browse_back'), 'left', () => browse(grix, 1));
    this.#addIcon('id-browse-forward-quick', 6, translate('browse_forward'), 'right', () => browse(grix, -1));
    this.#addRotation();
    if (grix.options.editmode) this.#addModes();
    const cell = this.#bar.addemptycell();
    cell.classList.add('tvl-quickaccess-group', 'tvl-quickaccess-search');
    this.search = new SearchBar(grix, this.element, cell);
    this.#addIcon('id-center-diagram', 448, translate('center_diagram'), 'both', () => this.#centre());
    this.#addIcon('id-timeline', 260, translate('tt_timeline'), 'both', () => {
      const { timeline } = grix.views;
      timeline.showTimeline(!timeline.isOpen);
    });
    this.#addViews();
    this.#bar.setlast();
    this.#updateBrowseButtons();
    const { editMode, history, view } = grix.core.changes;
    view.listen(() => this.#markView());
    history.listen(() => this.#updateBrowseButtons());
    editMode.listen((on) => this.#markEditMode(on));
  }

  /** Narrows the bar until it fits beside what else stands at the top, where there is any room beside it. */
  fit(covered = 0): void {
    const drawn = (this.#grix.diagram.view.reply?.i.length ?? 0) > 0;
    for (const id of ['id-rotate-2D', 'id-center-diagram']) this.#bar.setbtnenabled(id, drawn);
    this.#showRotate();
    if (!this.#fitBeside(Math.max(covered, this.#menuButtonEnd))) this.#fitBeside(0);
  }

  /** How far the button for the closed sidebar reaches into the row of the bar; on a narrow page it stands below. */
  get #menuButtonEnd(): number {
    const { element, container } = this.#grix;
    const button = element.querySelector('.id-sidebar-closed-vertical');
    if (!button?.checkVisibility()) return 0;
    const { right, top } = button.getBoundingClientRect();
    const isBeside = top < this.element.getBoundingClientRect().bottom;
    return isBeside ? right - container.getBoundingClientRect().left : 0;
  }

  #fitBeside(covered: number): boolean {
    const { classList, style } = this.element;
    classList.remove('tvl-without-labels', 'tvl-small', 'tvl-tiny');
    const menuButton = this.#grix.element.querySelector('.id-sidebar-closed-horizontal');
    const beside = menuButton?.checkVisibility() ? menuButtonRoom : 0;
    const { clientWidth } = this.#grix.container;
    const room = clientWidth - margin - Math.max(beside, covered);
    if (this.element.offsetWidth > room) classList.add('tvl-without-labels');
    if (this.element.offsetWidth <= room) classList.remove('tvl-search-open');
    else classList.add('tvl-small');
    if (this.element.offsetWidth > room) classList.add('tvl-tiny');
    const { offsetWidth } = this.element;
    const aside = covered && Math.max(0, covered + margin / 2 - (clientWidth - offsetWidth) / 2);
    style.setProperty('--aside', `${aside}px`);
    return offsetWidth <= room;
  }

  #updateBrowseButtons(): void {
    const { browseHistory } = this.#grix.core;
    this.#bar.setbtnenabled('id-browse-back-quick', browseHistory.canGoBack);
    this.#bar.setbtnenabled('id-browse-forward-quick', browseHistory.canGoForward);
  }

  /** Offers what can be done about the rotation now. */
  showRotation(state: Rotation): void {
    this.#rotation = state;
    this.#bar.showbtn('id-record-2D', state === 'running');
    this.#bar.showbtn('id-stop-2D', state === 'running');
    this.#bar.showbtn('id-recording-2D', state === 'recorded');
    this.#grix.shell.fitQuickAccessToolbar();
  }

  /** A kanban board stands still. */
  #showRotate(): void {
    const { view } = this.#grix.diagram;
    const { flat } = this.#grix.views.shown.traits;
    this.#bar.showbtn('id-rotate-2D', flat && this.#rotation === 'still' && !view.isKanban());
  }

  #rotate(): void {
    void this.#grix.diagram.rotation.start();
    this.showRotation('running');
  }

  /** A video begins with the diagram as it was before it turned. */
  async #record(): Promise<void> {
    const { diagram, views } = this.#grix;
    if (!(await diagram.rotation.takeBack())) {
      this.showRotation('still');
      return;
    }
    try {
      await views.showRecordVideoDialog();
    } finally {
      if (views.shown.traits.flat && !diagram.view.isKanban()) this.#rotate();
      else this.showRotation('still');
    }
  }

  markTimeline(open: boolean): void {
    this.#bar.setbtnselected('id-timeline', open);
  }

  #markEditMode(on: boolean): void {
    this.#bar.setbtnselected('id-edit-mode', on);
    this.#bar.setbtnselected('id-browse-mode', !on);
  }

  #addRotation(): void {
    const { diagram } = this.#grix;
    const button = this.#addText({
      id: 'id-rotate-2D',
      text: translate('rotate'),
      tooltip: translate('tt_rotate'),
      icon: 318,
      round: 'both',
      onClick: () => this.#rotate(),
    });
    button.element.parentElement!.classList.add('tvl-quickaccess-group');
    this.#addText({
      id: 'id-record-2D',
      text: translate('record'),
      tooltip: translate('tt_record'),
      icon: 474,
      round: 'left',
      onClick: () => void this.#record(),
    });
    this.#addText({
      id: 'id-recording-2D',
      text: translate('recording'),
      tooltip: translate('recording'),
      icon: 474,
      round: 'both',
      onClick: () => {},
    });
    this.#bar.setbtnenabled('id-recording-2D', false);
    this.#addText({
      id: 'id-stop-2D',
      text: translate('stop'),
      tooltip: translate('tt_stop'),
      icon: 476,
      round: 'right',
      onClick: () => diagram.rotation.finish(),
    });
    for (const id of ['id-record-2D', 'id-recording-2D', 'id-stop-2D']) this.#bar.showbtn(id, false);
  }

  #addModes(): void {
    const { diagram, shell } = this.#grix;
    const switchTo = (on: boolean) => () => {
      if (diagram.view.editMode !== on) void shell.switchEditMode(on);
    };
    const button = this.#addText({
      id: 'id-edit-mode',
      text: translate('edit'),
      tooltip: translate('edit_mode'),
      icon: 33,
      round: 'left',
      onClick: switchTo(true),
    });
    button.element.parentElement!.classList.add('tvl-quickaccess-group');
    this.#addText({
      id: 'id-browse-mode',
      text: translate('browse'),
      tooltip: translate('browse_mode'),
      icon: 450,
      round: 'right',
      onClick: switchTo(false),
    });
  }

  /** The ways to show the knowledge base, the present one marked. */
  #addViews(): void {
    for (const [index, [displayMode, id, text, hint, icon]] of viewButtons.entries()) {
      const button = this.#addText({
        id,
        text: translate(text),
        tooltip: translate(hint),
        icon,
        round: index === 0 ? 'left' : index === viewButtons.length - 1 ? 'right' : 'none',
        onClick: () => {
          const { shell, views } = this.#grix;
          if (views.shown.traits.displayMode === displayMode) return;
          shell.galleries.closeUnpinned();
          void views.setDisplayModeAndReload(displayMode, translate(hint));
        },
      });
      if (index === 0) button.element.parentElement!.classList.add('tvl-quickaccess-group');
    }
    this.#bar.setbtnselected(viewButtons[0][1], true);
  }

  #markView(): void {
    const { displayMode, flat } = this.#grix.views.shown.traits;
    for (const [mode, id] of viewButtons) this.#bar.setbtnselected(id, mode === displayMode);
    this.#bar.showbtn('id-center-diagram', flat);
    this.#grix.shell.fitQuickAccessToolbar();
  }

  #addIcon(id: string, icon: number, tooltip: string, round: TextButton['round'], onClick: () => void) {
    const [left, right] = [['left', 'both'].includes(round), ['right', 'both'].includes(round)];
    return this.#bar.addtoolbarbutton(id, '', tooltip, icon, icon, left, right, -1, false, onClick);
  }

  #addText({ id, text, tooltip, icon, round, onClick }: TextButton): ToolbarBtn {
    const label = `<span class="tvl-quickaccess-icon">${iconSvg(icon)}</span><span class="tvl-quickaccess-label">${text}</span>`;
    const [left, right] = [['left', 'both'].includes(round), ['right', 'both'].includes(round)];
    return this.#bar.addtoolbartextbutton(id, label, tooltip, left, right, -1, false, onClick);
  }

  /** Scrolls the root item, with its label, into the middle. */
  #centre(): void {
    const { core, diagram } = this.#grix;
    const { view, page, drawing } = diagram;
    const root = view.drawn?.getItem(core.session.root);
    if (!root || root.after.radius <= 0) return;
    const label = drawing.labels.get(root.id)?.height ?? 0;
    const height = label + 16 * view.zoom + root.getFontScale() * root.after.radius;
    const x = root.after.x - page.clientWidth / 2;
    const y = root.after.y - height / 2 - page.clientHeight / 2;
    animateScrollTo(page, x, y, view.animateTransitions === 0 ? 0 : centreTime);
  }
}

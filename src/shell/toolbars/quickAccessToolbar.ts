/*
 * Builds the main toolbar and keeps it in step with the rest of the program. The constructor adds
 * the buttons in order and then listens for changes of view, history, edit mode and covers, each
 * of which updates marks, enabled states or the width. Fitting works by measuring: classes that
 * shrink the bar are added one after another until it is narrow enough. Changes that affect the
 * width ask the shell for a new fit instead of calling the method here.
 */
import { animateScrollTo, translate } from '../../core';
import { display } from '../../diagram';
import { offersImmersiveView } from '../../views';
import { createEditOverlay, holdKeysUntil, iconSvg, Toolbar, type ToolbarBtn } from '../../widgets';
import type { Workspace } from '../../workspace';
import { browseByPress } from '../keyboard/browse';
import { type Rotation, RotationButtons, type TextButton, type Turning } from './rotationButtons';
import { SearchBar } from './searchBar';
import './quickAccessToolbar.css';

/**
 * Duration of the scroll to the root item when transitions are animated; otherwise the jump takes
 * 0.
 */
const centreTime = 1332;
/** Kept free at the sides, and for the menu button while it lies beside the bar. */
const margin = 8;
const menuButtonRoom = 56;

/**
 * The order counts: the first entry gets the rounded left corner and opens the group, the last
 * gets the right corner, and the first is marked until the view reports a change.
 */
const viewButtons = [
  [display.diagram, 'id-show-diagramview', '2d', 'show_diagram_view', 122],
  [display.scene, 'id-show-3dview', '3d', 'show_3d_view', 482],
  [display.table, 'id-show-tableview', 'table', 'show_table_view', 218],
] as const;

const corners = (round: TextButton['round']): [left: boolean, right: boolean] => [
  round === 'left' || round === 'both',
  round === 'right' || round === 'both',
];

/** The bar that is always on the screen: history, rotation, edit mode, search and the way back to the root. */
export class QuickAccessToolbar {
  readonly element = document.createElement('div');
  readonly search: SearchBar;
  readonly #grix: Workspace;
  readonly #bar: Toolbar;
  readonly #rotations: { flat: RotationButtons; scene: RotationButtons };
  readonly #immersive: ToolbarBtn;
  /**
   * Set before the query for glasses is awaited, so that view changes in the meantime don't start
   * a second one.
   */
  #knowsGlasses = false;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.element.className = 'quickaccesstoolbar tvl-modern-toolbar';
    // Before the diagram, whose many items the Tab key would have to pass.
    grix.container.prepend(this.element);
    this.#bar = new Toolbar(this.element);
    this.element.prepend(createEditOverlay());

    this.#addIcon('id-browse-back-quick', 4, translate('browse_back'), 'left', () => browseByPress(grix, 1));
    this.#addIcon('id-browse-forward-quick', 6, translate('browse_forward'), 'right', () =>
      browseByPress(grix, -1),
    );
    // The elements of the array are evaluated from left to right, so the buttons are added in this
    // order, with the immersive one directly before those of the scene that it later joins.
    const [flat, immersive, scene] = [this.#addRotation(), this.#addImmersive(), this.#addSceneRotation()];
    this.#rotations = { flat, scene };
    this.#immersive = immersive;
    // Without this option the two mode buttons don't exist at all.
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
    // The listeners below report later changes only, so the state at the start is set by hand.
    this.#updateBrowseButtons();
    const { editMode, history, view } = grix.core.changes;
    view.listen(() => this.#markView());
    history.listen(() => this.#updateBrowseButtons());
    editMode.listen((on) => this.#markEditMode(on));
    // While it is out of sight it has no width, and the window may change.
    grix.shell.covers.changed.listen(() => grix.shell.fitQuickAccessToolbar());
  }

  /** Narrows the bar until it fits beside what else stands at the top, where there is any room beside it. */
  fit(covered = 0): void {
    // A hidden bar measures 0 wide and would seem to fit anywhere, so it keeps its last classes
    // until it is visible again.
    if (!this.element.checkVisibility()) return;
    // Before the first reply, or with an empty one, there is nothing to turn or to centre.
    const drawn = (this.#grix.diagram.view.reply?.i.length ?? 0) > 0;
    for (const id of ['id-rotate-2D', 'id-center-diagram']) this.#bar.setbtnenabled(id, drawn);
    // This may show or hide buttons, so it has to come before the measuring.
    this.#offerRotation();
    // When even the smallest form doesn't fit beside the covered part, the bar is fitted again as
    // if nothing were covered and may then lie over it.
    if (!this.#fitBeside(Math.max(covered, this.#menuButtonEnd))) this.#fitBeside(0);
    // What has no room here then stands in the panels.
    this.#grix.element.classList.toggle('tvl-with-tiny-bar', this.element.classList.contains('tvl-tiny'));
  }

  /** How far the button for the closed sidebar reaches into the row of the bar; on a narrow page it stands below. */
  get #menuButtonEnd(): number {
    const { element, container } = this.#grix;
    const button = element.querySelector('.id-sidebar-closed-vertical');
    if (!button?.checkVisibility()) return 0;
    const { right, top } = button.getBoundingClientRect();
    // The button counts as beside the bar when its top edge lies above the bottom edge of the bar.
    const isBeside = top < this.element.getBoundingClientRect().bottom;
    // Measured from the left edge of the container, as the covered width is, not from that of the
    // window.
    return isBeside ? right - container.getBoundingClientRect().left : 0;
  }

  #fitBeside(covered: number): boolean {
    const { classList, style } = this.element;
    // Starts from the full form, so that a bar narrowed earlier can grow again when there is more
    // room.
    classList.remove('tvl-without-labels', 'tvl-small', 'tvl-tiny');
    const menuButton = this.#grix.element.querySelector('.id-sidebar-closed-horizontal');
    const beside = menuButton?.checkVisibility() ? menuButtonRoom : 0;
    const { clientWidth } = this.#grix.container;
    // The larger of the two obstacles counts, not their sum. With a container 1000 wide, the menu
    // button visible and 200 covered, the room is 1000 - 8 - 200 = 792; with nothing covered it is
    // 1000 - 8 - 56 = 936.
    const room = clientWidth - margin - Math.max(beside, covered);
    // Each step reads the width anew, because the class added before it has changed the layout.
    // Labels go first, then the small form, then the tiny one.
    if (this.element.offsetWidth > room) classList.add('tvl-without-labels');
    // An opened search field stays open only in the small form; as soon as the bar fits without
    // it, that state is dropped.
    if (this.element.offsetWidth <= room) classList.remove('tvl-search-open');
    else classList.add('tvl-small');
    if (this.element.offsetWidth > room) classList.add('tvl-tiny');
    const { offsetWidth } = this.element;
    // How far a centred bar must move to clear the covered part. With 200 covered, a container of
    // 1000 and a bar of 700, the free side is 150, so it moves 200 + 4 - 150 = 54. With 100
    // covered the result would be negative and becomes 0.
    const aside = covered && Math.max(0, covered + margin / 2 - (clientWidth - offsetWidth) / 2);
    style.setProperty('--aside', `${aside}px`);
    return offsetWidth <= room;
  }

  #updateBrowseButtons(): void {
    const { browseHistory } = this.#grix.core;
    this.#bar.setbtnenabled('id-browse-back-quick', browseHistory.canGoBack);
    this.#bar.setbtnenabled('id-browse-forward-quick', browseHistory.canGoForward);
  }

  /** The diagram began to turn, or stopped. */
  showRotation(state: Rotation): void {
    this.#rotations.flat.show(state);
  }

  /** Lets the present view turn. */
  startRotation(): void {
    const { flat, scene } = this.#rotations;
    (this.#grix.views.scene ? scene : flat).start();
  }

  /** Lets the present view come to rest; false when it doesn't turn. */
  stopRotation(): boolean {
    const { flat, scene } = this.#rotations;
    // The scene is asked only when the flat diagram wasn't turning, so one call stops at most one
    // of them.
    return flat.stop() || scene.stop();
  }

  #offerRotation(): void {
    const { diagram, views } = this.#grix;
    // Cards that a board sorts stand still.
    this.#rotations.flat.offer(views.shown.traits.flat && !diagram.view.hasOnlyCards());
    // The scene buttons depend on a scene being there, the flat ones on the traits of the shown
    // view.
    this.#rotations.scene.offer(views.scene !== undefined);
  }

  markTimeline(open: boolean): void {
    this.#bar.setbtnselected('id-timeline', open);
  }

  #markEditMode(on: boolean): void {
    this.#bar.setbtnselected('id-edit-mode', on);
    this.#bar.setbtnselected('id-browse-mode', !on);
  }

  #addRotation(): RotationButtons {
    const { diagram, views } = this.#grix;
    const { rotation } = diagram;
    return this.#addButtons({
      ids: {
        rotate: 'id-rotate-2D',
        record: 'id-record-2D',
        recording: 'id-recording-2D',
        stop: 'id-stop-2D',
      },
      start: () => void rotation.start(),
      finish: () => rotation.finish(),
      hold: () => rotation.takeBack(),
      record: (onStart) => views.showRecordVideoDialog(onStart),
      goesOn: true,
    });
  }

  #addSceneRotation(): RotationButtons {
    const { views } = this.#grix;
    return this.#addButtons({
      ids: { rotate: 'id-rotate', record: 'id-record', recording: 'id-recording', stop: 'id-stop' },
      // The scene is looked up on each call, because it may not exist yet when the buttons are
      // built, and may be gone later.
      start: () => views.scene?.rotate(true),
      finish: () => views.scene?.rotate(false),
      // The scene has nothing to take back, so it is just halted and the answer is true at once.
      hold: async () => {
        views.scene?.rotate(false);
        return true;
      },
      record: (onStart) => views.showRecordVideoDialog(onStart),
      goesOn: false,
    });
  }

  #addButtons(turning: Turning): RotationButtons {
    return new RotationButtons(this.#grix, this.#bar, turning, (button) => this.#addText(button));
  }

  /** Hidden until it is known that there are glasses. */
  #addImmersive(): ToolbarBtn {
    const button = this.#addText({
      id: 'id-vr',
      text: translate('vr'),
      tooltip: translate('tt_vr'),
      icon: 478,
      round: 'left',
      onClick: () => void this.#grix.views.scene?.toggleImmersiveVR(),
    });
    // The button is created now, to have its place in the row, and is handed to the scene rotation
    // once glasses are found.
    button.element.style.display = 'none';
    return button;
  }

  async #findGlasses(): Promise<void> {
    if (this.#knowsGlasses) return;
    this.#knowsGlasses = true;
    if (!(await offersImmersiveView())) return;
    this.#rotations.scene.join(this.#immersive);
    // One more button can make the bar too wide, so it is fitted again.
    this.#grix.shell.fitQuickAccessToolbar();
  }

  #addModes(): void {
    const { diagram, shell } = this.#grix;
    const switchTo = (on: boolean) => () => {
      // Pressing the button of the mode that is already on does nothing.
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
        // Choosing the present view returns before any gallery is closed.
        onClick: () => {
          const { shell, views } = this.#grix;
          if (views.shown.traits.displayMode === displayMode) return;
          shell.galleries.closeUnpinned();
          // Keys pressed meanwhile are meant for that view.
          void holdKeysUntil(views.switching.setDisplayMode(displayMode, translate(hint)));
        },
      });
      if (index === 0) button.element.parentElement!.classList.add('tvl-quickaccess-group');
    }
    this.#bar.setbtnselected(viewButtons[0][1], true);
  }

  #markView(): void {
    // Glasses are looked for only once a scene is shown, so those who stay in the flat views never
    // trigger the query.
    if (this.#grix.views.scene) void this.#findGlasses();
    const { displayMode, columns } = this.#grix.views.shown.traits;
    for (const [mode, id] of viewButtons) this.#bar.setbtnselected(id, mode === displayMode);
    // A view with columns has no root item to centre, so its button goes; the width changes with
    // it, hence the new fit.
    this.#bar.showbtn('id-center-diagram', !columns);
    this.#grix.shell.fitQuickAccessToolbar();
  }

  #addIcon(id: string, icon: number, tooltip: string, round: TextButton['round'], onClick: () => void) {
    return this.#bar.addtoolbarbutton(id, '', tooltip, icon, icon, ...corners(round), -1, false, onClick);
  }

  #addText({ id, text, tooltip, icon, round, onClick }: TextButton): ToolbarBtn {
    // Text goes in as markup, so callers must pass translated strings, not what a user typed.
    const label = `<span class="tvl-quickaccess-icon">${iconSvg(icon)}</span><span class="tvl-quickaccess-label">${text}</span>`;
    return this.#bar.addtoolbartextbutton(id, label, tooltip, ...corners(round), -1, false, onClick);
  }

  /** Scrolls the root item, with its label, into the middle. */
  #centre(): void {
    const { diagram, views, session } = this.#grix;
    // Three cases: a scene scrolls itself, a view that moves by card has its own way, and the
    // plain diagram is scrolled by the position computed below.
    if (views.scene) {
      views.scene.scrollTo(session.root, -1);
      return;
    }
    const { view, page, drawing } = diagram;
    const duration = view.animateTransitions === 0 ? 0 : centreTime;
    if (view.movesByCard()) {
      diagram.flatView.scrollToRootItem(duration);
      return;
    }
    const root = view.drawn?.getItem(session.root);
    // A root that isn't drawn, or has shrunk to radius 0, has no place to scroll to.
    if (!root || root.after.radius <= 0) return;
    const label = drawing.labels.get(root.id)?.height ?? 0;
    // The root's position is its state after the transition, so the scroll aims where the item
    // will end up. With a label of 20, zoom 1, font scale 1 and radius 50 the height is 20 + 16 +
    // 50 = 86, and the middle of the page comes to lie 43 above the root's y. For y 1000 and a
    // page 600 high, that scrolls to 1000 - 43 - 300 = 657.
    const height = label + 16 * view.zoom + root.getFontScale() * root.after.radius;
    const x = root.after.x - page.clientWidth / 2;
    const y = root.after.y - height / 2 - page.clientHeight / 2;
    animateScrollTo(page, x, y, duration);
  }
}

/*
 * Fills a side panel with the kanban switch, the choices for columns and lanes, and the settings
 * of the cards. The caller gets back a function that brings the panel in line with the current
 * view and has to be run after changes. Columns and lanes are filled separately and only while
 * their section is expanded, because their choices are fetched asynchronously. Each of these two
 * sections remembers the grid it was filled for and numbers its fills, so a late answer can't
 * overwrite a newer one.
 */
import { escapeHtml, inPieces, translate } from '../../core';
import { layoutIds } from '../../diagram';
import type { GalleryItem, GallerySection, SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { addCommand, addSwitch, setShown } from '../galleries/entries';
import './kanbanTools.css';

const cards = 'id-tools-kanban';

/** Turns the diagram into a kanban board, and chooses its columns and lanes. */
export function fillKanbanTools(grix: Workspace, panel: SideGallery): () => void {
  const { diagram, options, shell, views } = grix;
  const shown = addSwitch(panel, {
    id: 'id-kanban-mode',
    text: 'kb_kanban',
    icon: 398,
    change: (on) => views.loadKanban().then((kanban) => kanban.showBoard(on)),
  });
  const axes = [
    new AxisSection(grix, panel, 'id-tools-kanban-columns', 'kb_columns', false),
    new AxisSection(grix, panel, 'id-tools-kanban-lanes', 'kb_lanes', true),
  ];
  const section = panel.addgallerysection(cards, translate('kb_cards'), true);
  const rank = addSwitch(panel, {
    section: cards,
    id: 'id-kanban-show-rank',
    text: 'kb_show_rank',
    icon: 270,
    change: (on) => views.kanban?.showRank(on),
  });
  const categories = addSwitch(panel, {
    section: cards,
    id: 'id-kanban-show-categories',
    text: 'show_categories',
    icon: 158,
    change: (on) => shell.setLabelSettings(on, ['categories']),
  });
  const handover = addCommand(panel, {
    section: cards,
    id: 'id-kanban-handover',
    text: 'kb_handover',
    icon: 414,
    run: () => views.kanban?.showHandoverDialog(),
  });
  return () => {
    const { view } = diagram;
    const { flat } = views.shown.traits;
    // The layout alone isn't enough: in a view that isn't flat the board sections stay hidden even
    // if the layout is kanban.
    const isBoard = flat && view.layout === layoutIds.kanban;
    setShown(shown, flat);
    shown.setselected(isBoard);
    for (const part of [section, ...axes.map((axis) => axis.section)]) setShown(part, isBoard);
    setShown(handover, options.editmode && view.editMode);
    rank.setselected(view.kanban?.rn === '1');
    categories.setselected(view.labels.categories);
    for (const axis of axes) axis.update();
  };
}

/** What can become a column, or a lane, with those that are ticked. */
class AxisSection {
  readonly #grix: Workspace;
  readonly #lanes: boolean;
  readonly section: GallerySection;
  /** The board and categories that the entries show. */
  #shown: unknown;
  /** The switches by what they stand for. */
  readonly #entries = new Map<string, GalleryItem>();
  /**
   * Number of the latest fill; a fill that finds another number here has been overtaken and stops.
   */
  #newest = 0;

  constructor(grix: Workspace, panel: SideGallery, id: string, text: string, lanes: boolean) {
    this.#grix = grix;
    this.#lanes = lanes;
    // Opening drops the remembered categories and always refills; the section expands even if the
    // fill fails.
    this.section = panel.addgallerysection(id, translate(text), true, (_, expand) => {
      grix.views.kanban?.categories.forget();
      void this.#fill().finally(expand);
    });
    // Only marks the entries as stale; the next update() of an expanded section fills them again.
    const forget = () => {
      this.#shown = undefined;
    };
    grix.core.changes.categories.listen(forget);
    // What was refused must not stay ticked.
    grix.core.changes.settings.listen(forget);
  }

  /** Nothing is done while the same board is shown. */
  update(): void {
    // Grids are compared by identity, so a new grid object counts as another board even with equal
    // content.
    const grid = this.#grix.views.kanban?.grid;
    if (grid && grid !== this.#shown && this.section.isexpanded()) void this.#fill();
  }

  /** What is there already stays where it is: a hand may be on its way to it. */
  async #fill(): Promise<void> {
    const { kanban } = this.#grix.views;
    const own = ++this.#newest;
    const grid = kanban?.grid;
    // Set before the wait, so that an update() in the meantime doesn't start a second fill for the
    // same grid.
    this.#shown = grid;
    if (!grid) return;
    const choices = await kanban.getAxisChoices(this.#lanes);
    if (own !== this.#newest) return;
    const { content } = this.section;
    // As JSON, the value null and the text "null" get different keys.
    const now = new Map(choices.map((choice) => [JSON.stringify(choice.value), choice]));
    for (const [key, { element }] of this.#entries) {
      // An entry whose element has left the section is dropped too, and built anew below.
      if (now.has(key) && content.contains(element)) continue;
      element.remove();
      this.#entries.delete(key);
    }
    const start = `id-kanban-axis-${this.#lanes ? 'l' : 'c'}-`;
    await inPieces([...now].entries(), ([index, [key, choice]]) => {
      // Checked for each entry, since a newer fill can begin between two pieces.
      if (own !== this.#newest) return;
      const { name, value, on } = choice;
      const there = this.#entries.get(key);
      if (there) {
        there.setselected(on);
        return;
      }
      // "In Progress" as a column gives id-kanban-axis-c-in_progress.
      const id = start + (value === null ? 'none' : name.toLowerCase().replace(/[^a-z0-9]/g, '_'));
      const toggle = (_: HTMLElement, ticked: boolean) =>
        void kanban.toggleAxisValue(this.#lanes, choice, ticked);
      const state = { selected: Number(on), synchron: false, onClick: toggle };
      const entry = this.section.addEntry({ id, text: escapeHtml(name), ...state });
      // The index is the place among the choices: if A and C are there and B is new at 1, B goes
      // before C. Past the last child there is no element, and the entry is appended.
      content.insertBefore(entry.element, content.children[index]!);
      this.#entries.set(key, entry);
    });
  }
}

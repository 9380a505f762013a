/*
 * Fills the side bar with buttons, chosen by the options and by whether a native host is present,
 * and turns clicks into opening or closing panels. One string serves as the button's id, as the
 * class it is looked up by and as the panel's id, so these must stay equal. The constructor adds
 * the buttons once, in the order in which they are to stand. Later clicks go through `#toggle` to
 * the galleries, while `mark` corrects a button when its panel changed by another way.
 */
import { nativeHost, translate, webAddress } from '../../core';
import { namedIconSvg, type SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { showSettingsDialog } from './interfaceSize';
import type { PanelID } from './sideGalleries';

interface PanelButton {
  id: PanelID;
  text: string;
  icon: string;
}

const editButton: PanelButton = { id: 'id-editmode', text: 'edit_mode_btn', icon: 'edit' };
const formatButton: PanelButton = {
  id: 'id-format-diagram',
  text: 'format_diagram_btn',
  icon: 'viewsettings',
};
const baseButton: PanelButton = { id: 'id-knowledgebase', text: 'knowledgebase_btn', icon: 'database' };
const findingButtons: PanelButton[] = [
  { id: 'id-search-items', text: 'search_items_btn', icon: 'search' },
  { id: 'id-items-in-category', text: 'items_in_category_btn', icon: 'category' },
  { id: 'id-attachment-repository', text: 'attachment_repository_btn', icon: 'attachments' },
];
const noteButton: PanelButton = { id: 'id-textnote', text: 'show_text_note_btn', icon: 'doc' };
const viewButtons: PanelButton[] = [
  { id: 'id-viewmode', text: 'view_mode_btn', icon: 'eye' },
  { id: 'id-diagramnavigation', text: 'diagram_navigation_btn', icon: 'compass' },
];
const toolsButton: PanelButton = { id: 'id-tools', text: 'tools_btn', icon: 'wrench' };
const helpButton: PanelButton = { id: 'id-help', text: 'help_button_btn', icon: 'help' };

/** The column of big buttons that open and close the panels. */
export class Sidebar {
  readonly #grix: Workspace;
  readonly #bar: SideGallery;

  constructor(grix: Workspace, bar: SideGallery) {
    this.#grix = grix;
    this.#bar = bar;
    const { options } = grix;
    bar.addsidebar().element.ariaLabel = translate('tt_menu');
    if (options.downloadbutton && !nativeHost()) {
      this.#addButton('id-download-knowledgebase', 'download_knowledgebase_btn', 'download', () =>
        this.#download(),
      );
    }
    if (options.knowledgebasegallery) this.#addPanelButton(baseButton);
    bar.addsidebarseparator();
    if (options.editmode) for (const button of [editButton, formatButton]) this.#addPanelButton(button);
    for (const button of findingButtons) this.#addPanelButton(button);
    if (options.textnote > 0) this.#addPanelButton(noteButton);
    bar.addsidebarseparator();
    for (const button of viewButtons) this.#addPanelButton(button);
    this.#addPanelButton(toolsButton);
    bar.addsidebarseparator();
    if (nativeHost()) {
      this.#addButton('id-settings', 'settings_btn', 'settings', () => showSettingsDialog(grix));
    }
    this.#addPanelButton(helpButton);
  }

  /** Whether there is a button for the panel. */
  offers(panel: PanelID): boolean {
    // Asks the bar itself, so a button that the options left out, such as the one for notes when
    // `textnote` is 0, gives false.
    return this.#bar.element.querySelector(`.${panel}`) !== null;
  }

  /** A panel was opened or closed by other means than its button. */
  mark(panel: string, open: boolean): void {
    // Cuts the ending only: 'id-tools-gallery' becomes 'id-tools', and an id without the ending
    // passes unchanged.
    this.#bar.setsidebarbtnselected(panel.replace(/-gallery$/, ''), open);
  }

  #addButton(id: string, text: string, icon: string, run: () => void): void {
    const svg = namedIconSvg(icon);
    this.#bar.addsidebarbutton(id, translate(text), '', svg, svg, -1, run);
  }

  #addPanelButton({ id, text, icon }: PanelButton): void {
    const svg = namedIconSvg(icon);
    this.#bar.addsidebarbutton(id, translate(text), '', svg, svg, 0, (_, on) => this.#toggle(id, on));
  }

  /**
   * Notes whether the focus is on the button before `use` can take it away, and hands that to
   * `enter`. Closing a panel enters nothing.
   */
  #toggle(id: PanelID, on: boolean): void {
    const { galleries } = this.#grix.shell;
    // The bar may close when the panel opens.
    const isKey = document.activeElement?.classList.contains(id) ?? false;
    galleries.use(id, on);
    if (on) galleries.enter(id, isKey);
  }

  async #download(): Promise<void> {
    const { knowledge, notes, session } = this.#grix;
    // Saving comes first; a falsy answer gives up the download.
    if (!(await notes.unsaved.save())) return;
    // Without a host the browser would put an error in the place of the page.
    await knowledge.settings.read();
    // Reached only if the read above succeeded: a rejection leaves the page where it is. The name
    // is taken after both waits, so it is the one current now.
    const databasename = session.database;
    // The parameters are escaped on the way: a database named 'a b' is sent as `databasename=a+b`.
    location.assign(
      `${webAddress(databasename)}?${new URLSearchParams({ action: 'downloaddatabase', databasename })}`,
    );
  }
}

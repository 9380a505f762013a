import { Control } from '../../registry';
import { isShown } from '../../toolbar/popupFrame';
import { type PanelButton, Toolbar, type ToolbarOptions, toBarButton } from '../../toolbar/toolbar';
import type { ButtonHandler, ButtonHoverHandler, ToolbarBtn } from '../../toolbar/toolbarBtn';
import type { IconReference } from '../../toolbar/toolbarIcon';
import { Gallery } from '../gallery';
import {
  type EntryHandler,
  type GalleryEntry,
  type GalleryItem,
  type GalleryItemOptions,
  readEntry,
} from '../galleryItem';

type PanelTextButton = [
  id: string,
  text: string,
  tooltip: string,
  selected: number,
  onClick?: ButtonHandler,
  onMouseDown?: ButtonHandler,
  onMouseEnter?: ButtonHoverHandler,
];
interface PanelEntry extends GalleryItemOptions {
  /** A plain action closes the unpinned panels of the group before it runs, unless this is set. */
  keepOpen?: boolean;
}
/** An entry as hosts and scripts describe it to a panel. */
type PanelEntryList = [...entry: GalleryEntry, keepOpen?: boolean];

/** A panel's toolbar and body, and what others add to them. */
export abstract class PanelContents extends Control {
  protected readonly body = document.createElement('div');
  #toolbar: Toolbar | undefined;
  #gallery: Gallery | undefined;
  #sidebar: Toolbar | undefined;

  /** Closes the unpinned panels of the group: a plain action was chosen. */
  protected abstract closeGroup(): void;

  /** Appends toolbar and body to the panel. Without a colour the style sheet decides on the bar's looks. */
  protected appendContents(toolbar: ToolbarOptions | undefined): void {
    if (toolbar) {
      const bar = document.createElement('div');
      bar.className = 'tvl-sidegallerytoolbar';
      this.element.append(bar);
      this.#toolbar = new Toolbar(bar, toolbar);
    }
    this.body.className = 'tvl-sidegallerybody';
    this.element.append(this.body);
  }

  /** The style sheet lays the parts out; what remains is the end of the toolbar. */
  adjustlayout(): void {
    if (this.#toolbar && isShown(this.#toolbar.element)) this.#toolbar.setlast();
  }

  gettoolbar(): Toolbar | undefined {
    return this.#toolbar;
  }

  showtoolbar(flag: boolean): void {
    if (!this.#toolbar) return;
    this.#toolbar.element.style.display = flag ? '' : 'none';
    this.adjustlayout();
  }

  addtoolbarbutton(...button: PanelButton): ToolbarBtn {
    return this.#bar.addtoolbarbutton(...toBarButton(button));
  }

  addtoolbarbuttonnotscrollable(...button: PanelButton): ToolbarBtn {
    return this.#bar.addtoolbarbutton(...toBarButton(button, false));
  }

  addtoolbarbuttoninverse(
    id: string,
    text: string,
    tooltip: string,
    icon: IconReference,
    hilightIcon: IconReference,
    roundLeft: boolean,
    roundRight: boolean,
    selected: number,
    onClick?: ButtonHandler,
    onMouseDown?: ButtonHandler,
  ): ToolbarBtn {
    return this.#bar.addtoolbarbuttoninverse(
      id,
      text,
      tooltip,
      icon,
      hilightIcon,
      roundLeft,
      roundRight,
      selected,
      true,
      onClick,
      onMouseDown,
    );
  }

  addtoolbartextbutton(...[id, text, tooltip, selected, ...handlers]: PanelTextButton): ToolbarBtn {
    return this.#bar.addtoolbartextbutton(id, text, tooltip, false, false, selected, true, ...handlers);
  }

  addpopupbutton(
    ...[id, text, tooltip, icon, hilightIcon, selected, ...handlers]: PanelButton
  ): [button: ToolbarBtn, frame: Gallery] {
    return this.#bar.addpopupbutton(id, text, tooltip, icon, hilightIcon, selected, true, ...handlers);
  }

  addemptycelltotoolbar(): HTMLElement {
    return this.#bar.addemptycell();
  }

  /** Replaces the body's content by markup that lays itself out and scrolls itself. */
  setbodyhtml(html: string): HTMLElement {
    this.body.innerHTML = html;
    this.body.classList.add('tvl-noscroll');
    return this.body;
  }

  /** Appends a gallery, which then takes the sections and entries that are added to the panel. */
  addgallery(): Gallery {
    const element = document.createElement('div');
    this.body.append(element);
    this.#gallery = new Gallery(element);
    return this.#gallery;
  }

  addgallerysection(...section: Parameters<Gallery['addgallerysection']>) {
    return this.#list.addgallerysection(...section);
  }

  /** Undefined when there is no such section. */
  addEntry(entry: PanelEntry): GalleryItem;
  addEntry(entry: PanelEntry, section: string | undefined): GalleryItem | undefined;
  addEntry({ keepOpen, ...entry }: PanelEntry, section?: string): GalleryItem | undefined {
    const { selected = -1, onClick } = entry;
    const close: EntryHandler = (element, isSelected, event) => {
      this.closeGroup();
      onClick?.(element, isSelected, event);
    };
    return this.#list.addEntry({ ...entry, onClick: selected >= 0 || keepOpen ? onClick : close }, section);
  }

  addgalleryitem(...entry: PanelEntryList): GalleryItem {
    return this.addEntry(readPanelEntry(entry));
  }

  addgalleryitemtosection(sectionID: string, ...entry: PanelEntryList): GalleryItem | undefined {
    return this.addEntry(readPanelEntry(entry), sectionID);
  }

  addslidergalleryitem(...entry: Parameters<Gallery['addslidergalleryitem']>) {
    return this.#list.addslidergalleryitem(...entry);
  }

  addslidergalleryitemtosection(...entry: Parameters<Gallery['addslidergalleryitemtosection']>) {
    return this.#list.addslidergalleryitemtosection(...entry);
  }

  addcolorpickergalleryitemtosection(...entry: Parameters<Gallery['addcolorpickergalleryitemtosection']>) {
    return this.#list.addcolorpickergalleryitemtosection(...entry);
  }

  addiconpickergalleryitemtosection(...entry: Parameters<Gallery['addiconpickergalleryitemtosection']>) {
    return this.#list.addiconpickergalleryitemtosection(...entry);
  }

  addcomboboxgalleryitem(...entry: Parameters<Gallery['addcomboboxgalleryitem']>) {
    return this.#list.addcomboboxgalleryitem(...entry);
  }

  addcomboboxgalleryitemtosection(...entry: Parameters<Gallery['addcomboboxgalleryitemtosection']>) {
    return this.#list.addcomboboxgalleryitemtosection(...entry);
  }

  addpropertysheettosection(...sheet: Parameters<Gallery['addpropertysheettosection']>) {
    return this.#list.addpropertysheettosection(...sheet);
  }

  /** Appends a column of big buttons to the body. */
  addsidebar(): Toolbar {
    const element = document.createElement('div');
    element.className = 'tvl-sidegallerybar';
    this.body.append(element);
    this.#sidebar = new Toolbar(element, { vertical: true });
    this.element.classList.add('tvl-sidegallery-column');
    return this.#sidebar;
  }

  addsidebarbutton(...button: PanelButton): ToolbarBtn {
    return this.#sidebar!.addtoolbarbutton(...toBarButton(button));
  }

  addsidebarseparator(): HTMLElement {
    return this.#sidebar!.addseparator();
  }

  setsidebarbtnselected(id: string, flag: boolean): void {
    this.#sidebar?.setbtnselected(id, flag);
  }

  /** The gallery that `addgallery` made last. */
  get #list(): Gallery {
    if (!this.#gallery) throw new Error('Add a gallery to the panel first.');
    return this.#gallery;
  }

  get #bar(): Toolbar {
    if (!this.#toolbar) throw new Error('The panel was made without a toolbar.');
    return this.#toolbar;
  }
}

const readPanelEntry = (entry: PanelEntryList): PanelEntry => ({
  ...readEntry(entry.slice(0, 9) as GalleryEntry),
  keepOpen: entry[9],
});

import type { DiagramProperties } from '../../../protocol';
import { translate } from '../../core';
import type { DiagramItem, DiagramRelation } from '../../diagram';
import type { SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { addDiagramFormats } from './diagramFormats';
import { FormatControls } from './formatControls';
import { FormatTabs } from './formatTabs';
import { addItemFormats } from './itemFormats';
import { addRelationFormats } from './relationFormats';
import './formatGallery.css';

const ids = {
  item: 'id-format-diagram-item',
  relation: 'id-format-diagram-relation',
  diagram: 'id-format-diagram',
} as const;

/** The panel with the looks of the selected items, of the selected relation and of the whole diagram. */
export class FormatGallery {
  readonly #grix: Workspace;
  readonly #panel: SideGallery;
  readonly #items: FormatControls<DiagramItem>;
  readonly #relation: FormatControls<DiagramRelation>;
  readonly #diagram: FormatControls<DiagramProperties>;
  readonly #tabs: FormatTabs<(typeof ids)[keyof typeof ids]>;
  /** Changes under way: until the last one is there, the controls keep what was chosen. */
  #changes = 0;
  /** What the shown tab was chosen for. */
  #selected = '';

  constructor(grix: Workspace, panel: SideGallery) {
    this.#grix = grix;
    this.#panel = panel;
    const list = panel.addgallery();
    const add = <Shown>(
      id: string,
      text: string,
      fill: (grix: Workspace, controls: FormatControls<Shown>) => void,
    ) =>
      new FormatControls(grix, panel.addgallerysection(id, translate(text), true), fill, (change) => {
        void this.#change(change);
      });
    this.#relation = add(ids.relation, 'relation', addRelationFormats);
    this.#items = add(ids.item, 'item', addItemFormats);
    this.#diagram = add(ids.diagram, 'diagram', addDiagramFormats);
    this.#tabs = new FormatTabs(list.element, [
      [ids.item, 'item', this.#items.section],
      [ids.relation, 'relation', this.#relation.section],
      [ids.diagram, 'diagram', this.#diagram.section],
    ]);
    panel.element.addEventListener('tvlpanelopen', () => this.update());
  }

  /** Brings the tab of the selected relation, or of the selected items, to the front. */
  choose(tab: 'item' | 'relation'): void {
    this.#tabs.choose(ids[tab]);
  }

  /** Shows the formats of what is selected. Another selection brings its tab to the front. */
  update(): void {
    if (this.#changes > 0 || !this.#panel.isvisible()) return;
    const { diagram, views, session } = this.#grix;
    const { selection, view } = diagram;
    const { flat, columns } = views.shown.traits;
    const items = selection.items.flatMap((id) => view.drawn?.getItem(id) ?? []);
    const relation = view.drawn?.getRelation(selection.relation);
    const key = items.length ? `i${selection.primary}` : relation ? `r${relation.id}` : '';
    if (key !== this.#selected) {
      this.#selected = key;
      this.#tabs.choose(items.length ? ids.item : relation ? ids.relation : ids.diagram);
    }
    this.#tabs.setUsable({
      [ids.item]: items.length > 0,
      [ids.relation]: relation !== undefined && flat,
      [ids.diagram]: !columns,
    });
    this.#items.show(items);
    this.#relation.show(relation ? [relation] : []);
    this.#diagram.show([session.diagramProperties]);
  }

  async #change(change: () => Promise<unknown>): Promise<void> {
    this.#changes++;
    try {
      await change();
    } finally {
      this.#changes--;
      this.update();
    }
  }
}

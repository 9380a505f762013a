/*
 * Lists the templates for items or for relations as entries of which one can be selected, with
 * commands above them that work on the selection. What differs between the two kinds stands in
 * `kinds`; the rest is shared. A change in the store or the opening of the panel leads to `#fill`,
 * which asks the store for the list, builds the entries anew and ends with `update`. That method
 * alone decides which commands are enabled, so it also has to run when the selection in the
 * diagram changes.
 */
import { itemRights, translate } from '../../core';
import type { Templates } from '../../editing';
import type { GalleryItem, GallerySection, SideGallery } from '../../widgets';
import type { Workspace } from '../../workspace';
import { mayAny, selectedTarget, type Target } from '../commands/command';
import { addCommand } from './entries';

/** Class of the section, keys of its texts, and whether there is something to read or to change. */
const kinds = {
  items: {
    id: 'id-editmode-item-template',
    header: 'item_template',
    apply: 'apply_to_item',
    hint: 'item_template_fills',
    isChosen: (_: Workspace, { items }: Target) => items.length > 0,
    mayChange: ({ rights }: Target) => mayAny(rights, itemRights.edit),
  },
  relations: {
    id: 'id-editmode-relation-template',
    header: 'relation_template',
    apply: 'apply_to_relation',
    hint: 'relation_template_fills',
    // Relations count from 0, so 0 is a chosen one and a negative number means none. Outside a
    // flat view a relation never counts as chosen.
    isChosen: ({ views }: Workspace, { relation }: Target) => relation >= 0 && views.shown.traits.flat,
    mayChange: ({ relationRights }: Target) => mayAny(relationRights, itemRights.edit),
  },
};
const hintClass = 'tvl-template-hint';

/** The list of templates of one kind, of which one may be selected, and what can be done with them. */
export class TemplateSection {
  readonly #grix: Workspace;
  readonly #kind: (typeof kinds)['items' | 'relations'];
  readonly #templates: Templates;
  readonly #section: GallerySection;
  readonly #commands: Record<'create' | 'update' | 'rename' | 'delete' | 'apply', GalleryItem>;
  readonly #hint = document.createElement('div');
  /** Number of the newest list: one that was asked for before comes too late. */
  #filling = 0;

  constructor(grix: Workspace, panel: SideGallery, kind: keyof typeof kinds) {
    const { itemTemplates, relationTemplates } = grix.editing;
    const templates = kind === 'items' ? itemTemplates : relationTemplates;
    const { id: section, header, apply } = kinds[kind];
    this.#grix = grix;
    this.#kind = kinds[kind];
    this.#templates = templates;
    this.#section = panel.addgallerysection(section, translate(header), false);
    this.#section.element.classList.add('tvl-gallery-radiolist');
    const add = (id: string, text: string, icon: number, run: () => Promise<void>) =>
      addCommand(panel, { section, id, text, icon, run, keepOpen: true });
    // Made once and kept for the life of the section; `#fill` spares them by their ids when it
    // clears the list.
    this.#commands = {
      create: add('id-new-template', 'new', 65, () => templates.create()),
      update: add('id-update-template', 'update', 33, () => templates.update()),
      rename: add('id-rename-template', 'rename', 430, () => templates.rename()),
      delete: add('id-delete-template', 'delete', 69, () => templates.delete()),
      apply: add('id-apply-template', apply, 6, () => templates.apply()),
    };
    this.#hint.className = hintClass;
    templates.store.changed.listen(async () => {
      // A hidden panel is not refilled, since its opening fills it anyway.
      if (!panel.isvisible()) return;
      // The entry to scroll to exists only after the list has been rebuilt.
      await this.#fill();
      // A new template stands at the end of a long panel.
      if (this.#section.isexpanded())
        this.#section.getselected()[0]?.element.scrollIntoView({ block: 'nearest' });
    });
    // Another window may have changed the list.
    panel.element.addEventListener('tvlpanelopen', () => void this.#fill());
  }

  /** Offers what can be done with the present selection. */
  update(): void {
    // With a template selected but nothing chosen in the diagram, only renaming and deleting are
    // enabled. Applying needs both and the right to edit as well, for it changes the target;
    // creating and updating need no such right here.
    const target = selectedTarget(this.#grix);
    const isChosen = this.#kind.isChosen(this.#grix, target);
    const hasTemplate = this.#templates.store.hasSelectedTemplate();
    const { create, update, rename, delete: remove, apply } = this.#commands;
    create.setenabled(isChosen);
    update.setenabled(isChosen && hasTemplate);
    rename.setenabled(hasTemplate);
    remove.setenabled(hasTemplate);
    apply.setenabled(isChosen && hasTemplate && this.#kind.mayChange(target));
  }

  async #fill(): Promise<void> {
    const { store } = this.#templates;
    // If two calls overlap they hold 1 and 2. Should the answer to the first come last, 1 no
    // longer equals the field's 2 and that list is dropped.
    const filling = ++this.#filling;
    // A failed request counts as an empty list, so the commands stay and the entries go.
    const templates = await store.list().catch(() => []);
    if (filling !== this.#filling) return;
    this.#section.clearexcept(Object.values(this.#commands).map((entry) => entry.getid()));
    for (const template of templates) {
      const { id } = template;
      const isSelected = id === store.selected;
      this.#section.addEntry({
        id: `id-template-${id}`,
        text: this.#templates.preview(template),
        selected: Number(isSelected),
        // A click on the entry that was selected when the list was built sends -1, which takes the
        // selection back.
        onClick: () => store.select(isSelected ? -1 : id),
      });
    }
    // The selected id may be absent from the list, for example after a failed request; then no
    // hint is added.
    const selected = templates.find(({ id }) => id === store.selected);
    if (selected) {
      this.#hint.textContent = translate(this.#kind.hint, { name: selected.TemplateName });
      // It is one element used again and again: appending moves it behind the new entries instead
      // of adding a second.
      this.#section.content.append(this.#hint);
    }
    this.update();
  }
}

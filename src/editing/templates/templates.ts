import { showNotice, translate } from '../../core';
import type { Workspace } from '../../workspace';
import { showTemplateNameDialog } from './templateNameDialog';
import {
  makeTemplateRecord,
  type NewTemplate,
  nameTemplate,
  type StoredTemplate,
  type TemplateContent,
} from './templateRecord';
import { TemplateStore } from './templateStore';

/** What one does with the templates of one kind. */
export abstract class Templates<Content extends TemplateContent = TemplateContent> {
  readonly store: TemplateStore<Content>;
  protected readonly grix: Workspace;
  readonly #dialogTitle: string;

  constructor(grix: Workspace, store: 'ItemTemplates' | 'RelationTemplates', dialogTitle: string) {
    this.grix = grix;
    this.store = new TemplateStore(store);
    this.#dialogTitle = dialogTitle;
  }

  /** What is selected, and its name as plain text. Undefined when it can't be read; the user was told. */
  protected abstract read(): Promise<{ name: string; content: Content } | undefined>;
  /** Those of its texts in which items may be linked, without these links. */
  protected abstract withoutItemLinks(template: StoredTemplate<Content>): Partial<Content>;
  /** Gives what is selected the content of the selected template. */
  abstract apply(): Promise<void>;
  /** Its name with a picture of how it looks, as markup. */
  abstract preview(template: StoredTemplate<Content>): string;

  /** The selected template as it is here: in another knowledge base its links would lead to strangers. */
  protected async getSelected(): Promise<StoredTemplate<Content> | undefined> {
    const template = await this.store.getSelectedTemplate();
    const isHome = template?.DatabaseID === this.grix.session.loadedDatabase;
    return template && !isHome ? { ...template, ...this.withoutItemLinks(template) } : template;
  }

  /** Makes a template of what is selected in the diagram. */
  async create(): Promise<void> {
    const read = await this.read();
    if (!read) return;
    showTemplateNameDialog(this.#dialogTitle, read.name, (name) =>
      this.store.addTemplate(makeTemplateRecord(name, read.content)),
    );
  }

  /** Gives the selected template the content of what is selected in the diagram. */
  async update(): Promise<void> {
    const before = await this.store.getSelectedTemplate();
    const read = before && (await this.read());
    if (!read) return;
    const { id, UUID, TemplateName, lcTemplateName } = before;
    const template = { id, UUID, TemplateName, lcTemplateName, Modified: Date.now(), ...read.content };
    await this.#change(() => this.store.updateTemplate(template), {
      text: translate('template_updated', { name: TemplateName }),
      takeBack: () => this.store.updateTemplate(before),
    });
  }

  async rename(): Promise<void> {
    const template = await this.store.getSelectedTemplate();
    if (!template) return;
    showTemplateNameDialog(this.#dialogTitle, template.TemplateName, (name) =>
      this.store.updateTemplate({ ...template, ...nameTemplate(name), Modified: Date.now() }),
    );
  }

  async delete(): Promise<void> {
    const template = await this.store.getSelectedTemplate();
    if (!template) return;
    const { id, ...content } = template;
    await this.#change(() => this.store.deleteTemplate(id), {
      text: translate('template_deleted', { name: template.TemplateName }),
      takeBack: () => this.store.addTemplate(content as unknown as NewTemplate<Content>),
    });
  }

  /** The undo steps of knowledge bases don't hold templates: these changes can be taken back at once. */
  async #change(
    change: () => Promise<void>,
    after?: { text: string; takeBack: () => Promise<void> },
  ): Promise<void> {
    try {
      await change();
    } catch {
      showNotice(translate('template_not_saved'));
      return;
    }
    if (!after) return;
    const click = () => void this.#change(after.takeBack);
    showNotice(after.text, { text: translate('undo'), click });
  }
}

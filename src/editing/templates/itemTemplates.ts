import type { ItemReply, SymbolValue } from '../../../protocol';
import { htmlToText, showNotice, translate, withWaitScreen } from '../../core';
import type { DiagramItem } from '../../diagram';
import type { ItemFields } from '../../knowledge';
import type { Workspace } from '../../workspace';
import { isItemLink, labelWithoutItemLinks, withoutItemLinks } from '../itemLinks';
import type { NewItem } from '../items/itemCreation';
import { toNewNote } from '../items/newNote';
import { isEmpty, itemStyle, pickKeys, toPropertyText, withStyle } from './styles';
import { type FoundCategory, findTemplateCategory } from './templateCategory';
import { previewItemTemplate } from './templatePreview';
import type { ItemTemplate, ItemTemplateContent } from './templateRecord';
import { Templates } from './templates';

/** Templates of items. The selected one fills every new item, and can be applied to those that are there. */
export class ItemTemplates extends Templates<ItemTemplateContent> {
  constructor(grix: Workspace) {
    super(grix, 'ItemTemplates', 'new_item_template_dialog_title');
  }

  readonly preview = previewItemTemplate;

  protected async read() {
    const { diagram, knowledge, notes, session } = this.grix;
    const { loadedDatabase } = session;
    const id = diagram.selection.getCurrentItemID();
    // What was just written belongs to it.
    if (notes.pane?.itemId === id && !(await notes.unsaved.confirmSave())) return undefined;
    return withWaitScreen(async () => {
      const item = await knowledge.items.get(id);
      if (!item.r) {
        showNotice(translate('item_gone'));
        return undefined;
      }
      const note = await notes.read(id);
      const category = item.ti < 0 ? undefined : await knowledge.categories.get('items', item.ti);
      const formats = category?.r
        ? pickKeys(category.o, [...itemStyle, 'udtype'])
        : pickKeys(item.o, itemStyle);
      const content: ItemTemplateContent = {
        Name: item.n,
        Description: item.t,
        DirectLinkURL: item.u,
        CategoryID: item.ti,
        CategoryName: item.tn,
        DatabaseID: loadedDatabase,
        Properties: toPropertyText({ ...formats, ...pickKeys(item.o, ['ud']) }),
        TextNoteHtml: note,
      };
      if (category?.r) {
        const { sym = [] } = pickKeys(item.o, ['sym']) as { sym?: SymbolValue | SymbolValue[] };
        content.OwnSymbols = [sym].flat();
      }
      return { name: htmlToText(item.n).trim(), content };
    });
  }

  /** What a new item takes from the selected template. */
  async getNewItem(): Promise<Partial<NewItem> | undefined> {
    const template = await this.getSelected();
    if (!template) return undefined;
    const { id, name } = await findTemplateCategory(this.grix, 'items', template);
    return {
      name: template.Name,
      description: template.Description,
      link: template.DirectLinkURL,
      category: { id, name, formats: categoryFormats(template) },
      properties: toPropertyText({ ...ownStyle(template), ...pickKeys(template.Properties, ['ud']) }),
      note: toNewNote(template.TextNoteHtml),
    };
  }

  protected withoutItemLinks({ Name, Description, DirectLinkURL, TextNoteHtml }: ItemTemplate) {
    return {
      Name: labelWithoutItemLinks(Name),
      Description: labelWithoutItemLinks(Description),
      DirectLinkURL: isItemLink(DirectLinkURL) ? '' : DirectLinkURL,
      TextNoteHtml: withoutItemLinks(TextNoteHtml),
    };
  }

  /** What the template lacks stays as each item has it. */
  async apply(): Promise<void> {
    const { diagram, knowledge, notes, editing } = this.grix;
    const template = await this.getSelected();
    const ids = diagram.selection.getSelectedItemIDs();
    const items = ids.flatMap((id) => diagram.view.drawn?.getItem(id) ?? []);
    if (!template || !items.length) return;
    const isNoteOpen = ids.includes(notes.pane?.itemId ?? -1);
    if (isNoteOpen && !(await notes.unsaved.confirmSave())) return;
    const undoText = translate('apply_item_template');
    await withWaitScreen(async () => {
      await editing.undo.inOneUndoStep(undoText, async () => {
        const category = await findTemplateCategory(this.grix, 'items', template);
        await this.#formatCategory(category, template, undoText);
        const wanted = { ...category, formats: categoryFormats(template) };
        await knowledge.categories.with('items', wanted, undoText, async ({ id, name }) => {
          const fields: ItemFields = {
            ...(template.Name && { itemname: template.Name }),
            ...(template.Description && { itemdescription: template.Description }),
            ...(template.DirectLinkURL && { itemdirectlinkurl: template.DirectLinkURL }),
            ...(name && { itemtemplateid: id, itemtemplatename: name }),
          };
          for (const item of items) {
            const change = ({ o }: ItemReply) => ({
              ...fields,
              ...noteFor(item, template),
              ...propertiesFor(o, template),
            });
            await knowledge.items.change(item.id, change, undoText);
          }
        });
      });
      await diagram.load();
    });
  }

  /** The very category that the template was made with looks again as it did then. */
  async #formatCategory({ id, own }: FoundCategory, template: ItemTemplate, undoText: string): Promise<void> {
    const style = pickKeys(template.Properties, itemStyle);
    if (own === undefined || isEmpty(style)) return;
    await this.grix.knowledge.categories.change(
      'items',
      id,
      ({ o }) => {
        const properties = withStyle(o, style, itemStyle);
        return properties === undefined ? undefined : { properties };
      },
      undoText,
    );
  }
}

const categoryFormats = ({ Properties }: ItemTemplate): string =>
  toPropertyText(pickKeys(Properties, [...itemStyle, 'udtype']));

/** The style of the item itself: it doesn't repeat the symbols of its category. */
function ownStyle({ Properties, OwnSymbols }: ItemTemplate) {
  const { sym, ...style } = pickKeys(Properties, itemStyle);
  const own = OwnSymbols ?? sym;
  return own === undefined || OwnSymbols?.length === 0 ? style : { ...style, sym: own };
}

function noteFor({ noteRecordId }: DiagramItem, { TextNoteHtml }: ItemTemplate): ItemFields {
  const note = toNewNote(TextNoteHtml);
  return note ? { textnoterecordid: noteRecordId, textnotehtml: note.html, textnotetext: note.text } : {};
}

/** Data fields and places of the item stay, and its symbols unless the template has others. */
function propertiesFor(stored: string, template: ItemTemplate): ItemFields {
  const style = ownStyle(template);
  const keys = itemStyle.filter((key) => key !== 'sym' || 'sym' in style);
  const itemproperties = isEmpty(style) ? undefined : withStyle(stored, style, keys);
  return itemproperties === undefined ? {} : { itemproperties };
}

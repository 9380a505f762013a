import type { RelationReply } from '../../../protocol';
import { showNotice, translate, withWaitScreen } from '../../core';
import type { Workspace } from '../../workspace';
import { labelWithoutItemLinks } from '../itemLinks';
import type { NewItem } from '../items/itemCreation';
import { categoryRelationStyle, isEmpty, pickKeys, relationStyle, toPropertyText, withStyle } from './styles';
import { findTemplateCategory } from './templateCategory';
import { previewRelationTemplate } from './templatePreview';
import type { RelationTemplate, RelationTemplateContent } from './templateRecord';
import { Templates } from './templates';

const invisible = 2;
const tableName = (name: string, isTable: number): string => (isTable ? `T:${name}` : name);

/** Templates of relations. The selected one fills every new relation, and can be applied to one that is there. */
export class RelationTemplates extends Templates<RelationTemplateContent> {
  constructor(grix: Workspace) {
    super(grix, 'RelationTemplates', 'new_relation_template_dialog_title');
  }

  readonly preview = previewRelationTemplate;

  protected async read() {
    const { diagram, knowledge, session } = this.grix;
    const { loadedDatabase } = session;
    const id = diagram.selection.relation;
    if (id < 0) return undefined;
    return withWaitScreen(async () => {
      const relation = await knowledge.relations.get(id);
      if (!relation.r) {
        showNotice(translate('relation_gone'));
        return undefined;
      }
      const { n, nt, b, bt, t, ti, tn, o } = relation;
      const category = ti < 0 ? undefined : await knowledge.categories.get('relations', ti);
      const own = pickKeys(o, relationStyle);
      const style = category?.r ? pickKeys(category.o, relationStyle) : own;
      const content: RelationTemplateContent = {
        Name: tableName(n, nt),
        BackName: tableName(b, bt),
        Description: t,
        CategoryID: ti,
        CategoryName: tn,
        DatabaseID: loadedDatabase,
        Properties: toPropertyText(own.ls === invisible ? { ...style, ls: invisible } : style),
      };
      return { name: n, content };
    });
  }

  /** What a new relation takes from the selected template. */
  async getNewRelation(): Promise<NewItem['relation']> {
    const template = await this.getSelected();
    if (!template) return undefined;
    const { id, name } = await findTemplateCategory(this.grix, 'relations', template);
    return {
      name: template.Name,
      backName: template.BackName,
      description: template.Description,
      properties: template.Properties,
      category: { id, name, formats: toPropertyText(categoryStyle(template)) },
    };
  }

  protected withoutItemLinks({ Description }: RelationTemplate) {
    return { Description: labelWithoutItemLinks(Description) };
  }

  async apply(): Promise<void> {
    const { diagram, editing, knowledge } = this.grix;
    const template = await this.getSelected();
    const relation = diagram.view.drawn?.getRelation(diagram.selection.relation);
    if (!template || !relation) return;
    const undoText = translate('apply_relation_template');
    const style = pickKeys(template.Properties, relationStyle);
    const shared = categoryStyle(template);
    const category = await findTemplateCategory(this.grix, 'relations', template);
    const keys = style.ls === invisible ? categoryRelationStyle : relationStyle;
    const findShared = async () => {
      if (category.own === undefined) return undefined;
      const { o } = await knowledge.categories.get('relations', category.id);
      return withStyle(o, shared, keys);
    };
    const wanted = { ...category, formats: toPropertyText(shared) };
    await knowledge.categories.with('relations', wanted, undoText, ({ id, name }) => {
      const fields = {
        ...(template.Name && { relationname: template.Name }),
        ...(template.BackName && { relationbackrelname: template.BackName }),
        ...(template.Description && { relationdescription: template.Description }),
        relationtemplateid: id,
        relationtemplatename: name,
      };
      const change = async ({ o }: RelationReply) => {
        if (isEmpty(style)) return fields;
        const relationproperties = withStyle(o, style, relationStyle);
        const relationtemplateproperties = await findShared();
        return {
          ...fields,
          ...(relationproperties !== undefined && { relationproperties }),
          ...(relationtemplateproperties !== undefined && { relationtemplateproperties }),
        };
      };
      return editing.relations.changeRelation(relation.id, change, undoText);
    });
  }
}

/** What all relations of the category share: invisible is only ever a single one. */
function categoryStyle({ Properties }: RelationTemplate) {
  const { ls, ...style } = pickKeys(Properties, relationStyle);
  return ls === undefined || ls === invisible ? style : { ...style, ls };
}

import type { AgentContentTool } from '../../protocol';
import {
  anyRecord,
  choice,
  color,
  either,
  flag,
  icon,
  ids,
  list,
  number,
  record,
  shape,
  type ToolDescription,
  text,
  whole,
} from './schema';

const tags = list(either([text(), whole()]), 'names or ids of categories; replaces all tags');
const note = text('HTML');
const dateOrNone = either(
  [text(), { type: 'null' }],
  '"1954", "1954-07-29" or "1954-07-29T09:30"; null removes it',
);
const categoryStyle = { color, textColor: color, shape, icon };

/** Tools that change a knowledge base, or which one is open. */
export const contentTools: Record<AgentContentTool, ToolDescription> = {
  tvl_create_node: {
    says: 'Create one item, joined to a parent if given. For several use tvl_create_subgraph.',
    needs: { name: text() },
    takes: {
      parentId: whole(),
      description: text(),
      url: text(),
      category: text('name; created if new'),
      relation: text('label of the relation from the parent'),
      note,
      tags,
    },
    dryRun: true,
    undoLabel: true,
  },
  tvl_create_subgraph: {
    says: 'Create many items and relations at once, as one step to undo. Answers the new ids by tempId.',
    needs: {
      nodes: list(
        record(
          {
            tempId: text('your name for it in this call, such as "a"; numbers are ids'),
            name: text(),
            description: text(),
            url: text(),
            category: text(),
            note,
            tags,
          },
          ['tempId', 'name'],
        ),
      ),
    },
    takes: {
      relations: list(
        record(
          {
            from: either([text(), whole()], 'tempId or id'),
            to: either([text(), whole()]),
            label: text(),
            backLabel: text(),
            category: text('an existing one (tvl_create_category)'),
          },
          ['from', 'to'],
        ),
      ),
      rootParentId: whole('joined to every new item that no relation leads to'),
    },
    dryRun: true,
    undoLabel: true,
  },
  tvl_update_node: {
    says: 'Change an item; what is left out stays.',
    needs: { itemId: whole() },
    takes: {
      name: text(),
      description: text(),
      url: text(),
      category: text('"" for none'),
      note: text('HTML in place of the present note, which must have been read; "" deletes it'),
      tags,
    },
    dryRun: true,
    undoLabel: true,
  },
  tvl_set_dates: {
    says: 'Set dates and other data fields of an item, by which the timeline shows it.',
    needs: { itemId: whole() },
    takes: {
      start: dateOrNone,
      end: dateOrNone,
      durationDays: number('in place of end'),
      durationHours: number(),
      fields: anyRecord('values by field (tvl_get_userdata_schema); null removes one'),
    },
    dryRun: true,
    undoLabel: true,
  },
  tvl_link: {
    says: 'Join two items by a relation.',
    needs: { fromId: whole(), toId: whole() },
    takes: { label: text(), backLabel: text('read from the other end'), category: text() },
    dryRun: true,
    undoLabel: true,
  },
  tvl_update_relation: {
    says: 'Change a relation; what is left out stays. For other ends link anew and delete it.',
    needs: { relationId: whole() },
    takes: {
      label: text(),
      backLabel: text(),
      asTable: flag('shown as a table at the item it starts from'),
      backAsTable: flag(),
      description: text(),
      category: text(),
      tags,
    },
    dryRun: true,
    undoLabel: true,
  },
  tvl_delete: {
    says: 'Delete items, with their relations, and relations, as one step to undo.',
    takes: { itemIds: ids(), relationIds: ids() },
    dryRun: true,
    undoLabel: true,
  },
  tvl_set_style: {
    says: 'Format drawn items and relations. Those with a category look as it says: use tvl_update_category.',
    takes: {
      itemIds: ids(),
      relationIds: ids(),
      color,
      textColor: color,
      shape,
      icon,
      lineStyle: choice('solid', 'dotted', 'invisible'),
      lineWidth: choice('veryThin', 'thin', 'medium', 'thick', 'veryThick'),
      arrows: choice('none', 'start', 'end', 'startEnd'),
    },
    dryRun: true,
    undoLabel: true,
  },
  tvl_batch: {
    says: 'Run several tools in order, as one step to undo. When one fails, those before it stay done: send only the rest again. dryRun only when every step has it.',
    needs: { steps: list(record({ cmd: text('name of a tool'), args: anyRecord() }, ['cmd'])) },
    takes: { onError: choice('stop', 'continue') },
    dryRun: true,
    undoLabel: true,
  },
  tvl_undo: {
    says: 'Undo or redo steps, by number or up to one with this label (tvl_get_undo_history).',
    takes: { steps: whole('default 1'), direction: choice('undo', 'redo'), toLabel: text() },
  },
  tvl_create_category: {
    says: 'Create a category, whose style all its members take.',
    needs: { name: text() },
    takes: { type: choice('item', 'relation'), ...categoryStyle },
    dryRun: true,
    undoLabel: true,
  },
  tvl_update_category: {
    says: 'Rename or restyle a category. For its style one of its members must be drawn.',
    needs: { categoryId: whole() },
    takes: { type: choice('item', 'relation'), name: text(), ...categoryStyle },
    dryRun: true,
    undoLabel: true,
  },
  tvl_add_attachment: {
    says: 'Attach a file that the knowledge base already holds, by its record or name.',
    needs: { attachToItemId: whole() },
    takes: { recordId: whole(), name: text(), isRelation: flag('attachToItemId is a relation') },
    dryRun: true,
    undoLabel: true,
  },
  tvl_import_attachment: {
    says: 'Store a file or picture in the knowledge base, and attach it if told where.',
    needs: { fileName: text('with extension'), dataUri: text('data:TYPE;base64,…') },
    takes: {
      previewDataUri: text('a picture'),
      name: text(),
      description: text(),
      uri: text('address inside the knowledge base'),
      text: text('content, for searching'),
      updateExisting: flag(),
      attachToItemId: whole(),
      isRelation: flag(),
    },
    dryRun: true,
    undoLabel: true,
  },
  tvl_detach_attachment: {
    says: 'Take a file off an item or relation; the knowledge base keeps it.',
    needs: { attachmentId: whole('from tvl_get_attachments') },
    dryRun: true,
    undoLabel: true,
  },
  tvl_delete_attachment: {
    says: 'Delete a file from the knowledge base and from everything it is attached to.',
    needs: { recordId: whole('from tvl_get_attachments') },
    dryRun: true,
    undoLabel: true,
  },
  tvl_import_pseudocode: {
    says: 'Turn indented lines into a tree of new items, one a line.',
    needs: { pseudocode: text() },
    takes: { parentId: whole() },
    dryRun: true,
    undoLabel: true,
  },
  tvl_import_wikipedia: {
    says: 'Always answers NOT_SUPPORTED: read the article yourself and use tvl_create_subgraph.',
    takesMore: true,
  },
  tvl_import_wikidata: {
    says: 'Always answers NOT_SUPPORTED: run the query yourself and use tvl_create_subgraph.',
    takesMore: true,
  },
  tvl_learn_record: {
    says: 'Record how the user answered learning cards, for example when you quiz him.',
    needs: {
      answers: list(
        record({ key: text('from tvl_learn_cards'), rating: whole('1 wrong, 2 hard, 3 good, 4 easy') }, [
          'key',
          'rating',
        ]),
      ),
    },
  },
  tvl_list_databases: { says: 'The knowledge bases of the user, and which is open.' },
  tvl_create_database: {
    says: 'Create an empty knowledge base and open it.',
    needs: { name: text() },
    takes: { switchTo: flag('false: keep the present one open') },
    dryRun: true,
  },
  tvl_open_database: {
    says: 'Open another knowledge base, by name or id.',
    takes: { name: text(), databaseId: whole() },
  },
  tvl_delete_database: {
    says: 'Delete a whole knowledge base, by name or id. This can not be undone: ask the user first.',
    takes: { name: text(), databaseId: whole() },
    dryRun: true,
  },
  tvl_export_database: {
    says: 'All data of the open knowledge base as JSON. Large: prefer the reading tools.',
    takes: { includeNotes: flag('default true') },
  },
  tvl_import_database: {
    says: 'Import a graph {nodes: [{id, label, description, note}], edges: [{source, target, label}]}, whose nodes add to items of the same name, or what tvl_export_database answered, as new items (ti, tr: new ids of items and relations by old ones).',
    needs: { data: either([anyRecord(), text()], 'JSON') },
    takes: { updateExisting: flag('ids mean existing items, which are changed') },
    dryRun: true,
    undoLabel: true,
  },
};

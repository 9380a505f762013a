/*
 * Moves whole knowledge bases out as JSON, and brings JSON or indented text in. Imported JSON is
 * unwrapped first; a list called nodes sends it down the path for graphs, anything else down the
 * one for records in the host's own form. Both look after a note that is open before they write.
 * Indented text becomes nodes and relations and is handed to tvl_create_subgraph. A dry run ends
 * in counts on each of these paths.
 */
import type { ImportedData } from '../../../protocol';
import { isRecord, isSameName } from '../../core';
import type { JsonGraph } from '../../exchange';
import { AgentError, wrongKnowledgeBase } from '../agentError';
import { readWhole } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { loadView } from '../shared/loadingView';
import { checkOpenNote, saveNote } from '../shared/openNote';

const tvl_export_database: Tool = async (args, command) => {
  // Notes are left out only when includeNotes is exactly false.
  const filter = { id: 1, in: args.includeNotes === false ? 0 : 1, iu: 1, io: 1, rn: 1, rb: 1, rd: 1, ro: 1 };
  const data = await command.knowledge.readAll(filter);
  return {
    format: 'json',
    databaseId: Number(command.grix.session.database),
    itemCount: data.i.length,
    relationCount: data.r.length,
    data,
  };
};

/**
 * Takes JSON text as well as a value that is already parsed, and gives back a record or throws.
 */
function parse(data: unknown): Record<string, unknown> {
  if (!data) throw new AgentError('INVALID_ARGS', 'data darf nicht leer sein.');
  let value = data;
  if (typeof data === 'string') {
    try {
      value = JSON.parse(data);
    } catch (error) {
      const message = `data ist kein gültiges JSON: ${(error as Error).message}`;
      throw new AgentError('INVALID_ARGS', message);
    }
  }
  if (!isRecord(value)) throw new AgentError('INVALID_ARGS', 'data enthält kein Objekt.');
  return value;
}

const tvl_import_database: Tool = async (args, command) => {
  const given = parse(args.data);
  // An export has its records one level down, beside databaseId. Bare records or a bare graph are
  // taken as they are.
  const data = isRecord(given.data) ? given.data : given;
  const updates = args.updateExisting === true;
  // Known when the export's wrapping came along. Without it there is nothing to compare, and the
  // import goes ahead.
  const source = readWhole(given.databaseId);
  const { database } = command.grix.session;
  // The ids mean other items here.
  if (updates && source !== undefined && String(source) !== database) {
    throw wrongKnowledgeBase(source, database);
  }
  // importRecords gets the raw argument, because there a missing updateExisting means something
  // else than false.
  return Array.isArray(data.nodes)
    ? importGraph(data as Written, updates, command)
    : importRecords(data, args.updateExisting, command);
};

type Named = Record<string, unknown>;
/** A graph as agents write it, with the words of other tools. */
type Written = Record<'nodes' | 'edges' | 'nodeCategories', Named[]>;

async function importGraph(written: Written, updates: boolean, command: Command) {
  if (!Array.isArray(written.edges ?? []))
    throw new AgentError('INVALID_ARGS', 'edges muss eine Liste sein.');
  // Entries that aren't records are dropped before the counting. A node may say name instead of
  // label, and an edge from and to instead of source and target.
  const nodes: Named[] = written.nodes
    .filter(isRecord)
    .map((node) => ({ ...node, label: node.label ?? node.name }));
  const edges = listOf(written.edges)
    .filter(isRecord)
    .map((edge) => ({ ...edge, source: edge.source ?? edge.from, target: edge.target ?? edge.to }));
  const [nodeCount, edgeCount] = [nodes.length, edges.length];
  if (command.isDryRun) {
    const nodeCategoryCount = listOf(written.nodeCategories).length;
    return { wouldImport: true, nodeCount, edgeCount, nodeCategoryCount, dryRun: true };
  }
  // Concerns nodes that bring a note. An id points to the open item only when updating, but a
  // matching name counts in both cases, because the import matches by name.
  await checkOpenNote(command, ({ itemId, itemName }) =>
    nodes.some(
      ({ id, label, note }) =>
        note && ((updates && Number(id) === itemId) || isSameName(String(label ?? ''), itemName)),
    ),
  );
  const options = {
    undoText: command.label('agent_undo_import_database'),
    unasked: true,
    updateExisting: updates,
    updateRelationsById: updates,
    matchByName: true,
    matchAnyCategory: true,
    updateExistingRelationsByEndpoints: true,
    // What an item has beside the graph belongs to it, and all that it has when it isn't to be changed.
    mergeProperties: updates,
    fillsGaps: !updates,
  };
  // The adapted nodes and edges stand after the spread, so they replace the ones that were given.
  const isComplete = await loadView(command, () =>
    command.grix.exchange.importJsonGraph({ ...written, nodes, edges } as JsonGraph, options),
  );
  // An import that stops halfway isn't taken back, so the agent must hear that a part is already
  // there.
  if (!isComplete) {
    throw new AgentError('ACTION_FAILED', 'Der Import ist nicht ganz durchgelaufen; ein Teil ist da.');
  }
  return { imported: true, nodeCount, edgeCount };
}

const listOf = (value: unknown): Named[] => (Array.isArray(value) ? value : []);

async function importRecords(data: Named, updates: unknown, command: Command) {
  // The defaults stand in for missing lists only. A null stays and fails the next check.
  const { i = [], r = [], it = [], rt = [] } = data as ImportedData;
  if (![i, r, it, rt].every((list) => Array.isArray(list) && list.every(isRecord))) {
    throw new AgentError('INVALID_ARGS', 'i, r, it und rt müssen Listen von Datensätzen sein.');
  }
  if (!(i.length + r.length + it.length + rt.length)) {
    throw new AgentError('INVALID_ARGS', 'data enthält weder nodes noch Elemente (i) oder Verbindungen (r).');
  }
  if (command.isDryRun) {
    const counts = { itemCount: i.length, relationCount: r.length, itemTemplateCount: it.length };
    return { wouldImport: true, ...counts, dryRun: true };
  }
  // Without updateExisting, the data's own uei and uer stay in force. True sets both to 1, and any
  // other value sets both to 0.
  const update =
    updates === undefined ? {} : { uei: Number(updates === true), uer: Number(updates === true) };
  // The order matters: fields after the spread overrule the same ones in the data.
  const all: ImportedData = { ...data, ji: 1, f: 1, l: 1, i, r, it, rt, ...update, u: -1 };
  // Looks at the merged value, so data that asks for updates by itself is covered as well. Items
  // without a note field don't touch the open note.
  if (Number(all.uei) === 1) {
    await checkOpenNote(command, ({ itemId }) => i.some((item) => item.i === itemId && 'a' in item));
  }
  await saveNote(command);
  command.checkPlace();
  return command.grix.exchange.importRecords(all, command.label('agent_undo_import_database'));
}

const tvl_import_pseudocode: Tool = async (args, command) => {
  const text = typeof args.pseudocode === 'string' ? args.pseudocode : '';
  if (!text.trim()) throw new AgentError('INVALID_ARGS', 'pseudocode erforderlich.');
  const nodes: { tempId: string; name: string }[] = [];
  const relations: { from: string; to: string }[] = [];
  /** What the next line may hang on, from the outermost inwards. */
  const open: { indent: number; tempId: string }[] = [];
  // The index counts blank lines, too, though they make no node. Text, blank, text gives pnode_0
  // and pnode_2, which is enough for unique ids.
  for (const [index, line] of text.split('\n').entries()) {
    const name = line.trim();
    if (!name) continue;
    // Counts characters, so a tab weighs as much as one space.
    const indent = line.search(/\S/);
    const tempId = `pnode_${index}`;
    nodes.push({ tempId, name });
    // Closes everything that isn't further out than this line. With indents 0, 2, 4, 2, the last
    // line closes 4 and the earlier 2, and hangs on 0 as a sibling of the second line.
    while (open.length && open.at(-1)!.indent >= indent) open.pop();
    const parent = open.at(-1);
    // A line without a parent gets no relation here. If parentId is given, tvl_create_subgraph
    // hangs it there.
    if (parent) relations.push({ from: parent.tempId, to: tempId });
    open.push({ indent, tempId });
  }
  const rootParentId = readWhole(args.parentId) ?? -1;
  // The checks, the import and the answer are those of the other tool; the label keeps the undo
  // step named after this one.
  return command.call(
    'tvl_create_subgraph',
    { nodes, relations, ...(rootParentId >= 0 && { rootParentId }) },
    { dryRun: command.isDryRun, undoLabel: command.label('agent_undo_import_pseudocode') },
  );
};

/** Whole knowledge bases and texts, on their way in and out. */
export const transferTools: ToolTable = { tvl_export_database, tvl_import_database, tvl_import_pseudocode };

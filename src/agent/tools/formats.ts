import type { ItemProperties, RelationProperties } from '../../../protocol';
import { HostError, withFields } from '../../core';
import type { Diagram, DiagramItem } from '../../diagram';
import { AgentError } from '../agentError';
import { type Arguments, readIds, readWhole } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { readColorArgument } from '../shared/formats';
import { readIcons } from '../shared/icons';

const invalid = (message: string) => new AgentError('INVALID_ARGS', message);

const lineStyles = { solid: 0, dotted: 1, invisible: 2 };
const lineWidths = { veryThin: 0.25, thin: 0.5, medium: 1, thick: 2, veryThick: 4 };
const arrows = { none: 0, start: 1, end: 2, startEnd: 3 };

function readChoice(args: Arguments, name: string, values: Record<string, number>): number | undefined {
  const value = args[name];
  if (!value) return undefined;
  if (typeof value === 'string' && Object.hasOwn(values, value)) return values[value];
  const names = Object.keys(values);
  throw invalid(`${name} muss ${names.slice(0, -1).join(', ')} oder ${names.at(-1)} sein.`);
}

/** What was given, null for what becomes automatic again. */
type Formats<Properties> = { [Key in keyof Properties]?: Properties[Key] | null };

const given = <Fields extends object>(fields: Fields): Fields =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined)) as Fields;

function readFormats(args: Arguments): {
  ofItems: Formats<ItemProperties>;
  ofRelations: Formats<RelationProperties>;
} {
  const sym = args.icon === undefined ? undefined : readIcons(args.icon);
  const line = {
    ls: readChoice(args, 'lineStyle', lineStyles),
    lw: readChoice(args, 'lineWidth', lineWidths),
    la: readChoice(args, 'arrows', arrows),
  };
  const color = readColorArgument(args, 'color');
  const tc = readColorArgument(args, 'textColor');
  const is = args.shape ? String(args.shape) : undefined;
  return {
    ofItems: given({ ic: color, tc, is, sym }) as Formats<ItemProperties>,
    ofRelations: given({ rc: color, tc, ...line }) as Formats<RelationProperties>,
  };
}

/** What was left behind by the load before is drawn, too, but in no size. */
function getShownItem(diagram: Diagram, id: number): DiagramItem | undefined {
  const item = diagram.getItem(id);
  return item?.disappearing ? undefined : item;
}

const isEmpty = (record: object): boolean => !Object.keys(record).length;

/** A stored text with these formats, or null when it can't be read. */
function withFormats(stored: string, formats: object): string | null {
  const changes = Object.entries(formats).map(([key, value]) => [key, value ?? undefined]);
  return withFields(stored, Object.fromEntries(changes));
}

/** Formats that a category gives hide those of its members; symbols are shown beside each other. */
function findHidden(diagram: Diagram, items: readonly DiagramItem[], relations: readonly number[]) {
  const categorized = items
    .filter(({ category }) => diagram.itemCategories.has(category))
    .map(({ id }) => id);
  const categorizedRelations = relations.filter((id) =>
    diagram.relationCategories.has(diagram.getRelation(id)!.category),
  );
  const warnings = [
    categorized.length &&
      `These nodes belong to a category, and a node with a category is drawn with the category's style only, so the colours and shape set here are stored but not visible (icons are the exception, they always belong to the node and show): ${categorized.join(', ')}. Set the style on the category with tvl_update_category (it applies to every node of that category), or remove the node from its category first.`,
    categorizedRelations.length &&
      `These relations are drawn as their category says, so what was set here is stored but not visible: ${categorizedRelations.join(', ')}. Use tvl_update_category with type "relation".`,
  ].filter(Boolean);
  return {
    ...(categorized.length && { categorized }),
    ...(categorizedRelations.length && { categorizedRelations }),
    ...(warnings.length && { warning: warnings.join(' ') }),
  };
}

/** Formats relations one after the other, and gives those that could not be. */
async function formatRelations(command: Command, ids: readonly number[], formats: object, label: string) {
  const refused: number[] = [];
  for (const id of ids) {
    try {
      const isChanged = await command.knowledge.relations.change(
        id,
        ({ r, o }) => {
          const relationproperties = r ? withFormats(o, formats) : null;
          return relationproperties === null ? undefined : { relationproperties };
        },
        label,
      );
      if (!isChanged) refused.push(id);
    } catch (error) {
      if (!(error instanceof HostError) || error.kind !== 'refused') throw error;
      refused.push(id);
    }
  }
  return refused;
}

const tvl_set_style: Tool = async (args, command) => {
  const itemIds = readIds(args.itemIds, 'itemIds');
  const relationIds = readIds(args.relationIds, 'relationIds');
  if (!itemIds.length && !relationIds.length) throw invalid('Weder itemIds noch relationIds angegeben.');
  const { ofItems, ofRelations } = readFormats(args);
  if (itemIds.length && isEmpty(ofItems)) {
    throw invalid('Keine Formatangabe für Knoten (color, textColor, shape oder icon).');
  }
  if (relationIds.length && isEmpty(ofRelations)) {
    throw invalid(
      'Keine Formatangabe für Verbindungen (color, textColor, lineStyle, lineWidth oder arrows).',
    );
  }
  if (command.isDryRun) {
    const relations = { wouldStyleRelations: relationIds, relationStyle: ofRelations };
    return { wouldStyle: itemIds, style: ofItems, ...relations, dryRun: true };
  }

  const diagram = await command.drawn();
  const drawn = itemIds.flatMap((id) => getShownItem(diagram, id) ?? []);
  const changes = drawn.flatMap((item) => {
    const text = withFormats(item.record.o, ofItems);
    return text === null ? [] : [{ item, text }];
  });
  const relations = relationIds.filter((id) => diagram.getRelation(id)?.visibleAfter);
  if (!changes.length && !relations.length) {
    const missing = [...itemIds, ...relationIds].join(', ');
    throw new AgentError(
      'ITEM_NOT_FOUND',
      `Nichts davon ist gezeichnet. Erst mit tvl_focus_node dorthin navigieren. Nicht gefunden: ${missing}`,
    );
  }

  const label = command.label('agent_undo_format');
  const styled = changes.map(({ item }) => item);
  const styledIds = styled.map(({ id }) => id);
  const formatItems = async () => {
    const texts = new Map(changes.map(({ item, text }) => [item.id, text]));
    if (texts.size) await command.knowledge.items.updateProperties(texts, label);
  };
  let refused: number[] = [];
  if (relations.length) {
    await command.knowledge.steps.inOne(label, async () => {
      refused = await formatRelations(command, relations, ofRelations, label);
      await formatItems();
    });
  } else await formatItems();

  const styledRelations = relations.filter((id) => !refused.includes(id));
  const skipped = itemIds.filter((id) => !styledIds.includes(id));
  const skippedRelations = relationIds.filter((id) => !styledRelations.includes(id));
  const isHidden = Object.keys(ofItems).some((key) => key !== 'sym');
  return {
    styled: styled.length,
    ...(styledRelations.length && { styledRelations: styledRelations.length }),
    ...(skipped.length && { skipped }),
    ...(skippedRelations.length && { skippedRelations }),
    ...findHidden(diagram, isHidden ? styled : [], styledRelations),
  };
};

const tvl_set_node_position: Tool = async (args, command) => {
  const itemId = readWhole(args.itemId);
  const [x, y] = [args.x, args.y].map((value) => Number.parseFloat(String(value))) as [number, number];
  if (itemId === undefined || !Number.isFinite(x) || !Number.isFinite(y)) {
    throw invalid('itemId, x und y müssen Zahlen sein.');
  }
  const position = { x, y };
  if (command.isDryRun) return { wouldMove: itemId, position, dryRun: true };
  const item = getShownItem(await command.drawn(), itemId);
  if (!item) {
    throw new AgentError(
      'ITEM_NOT_FOUND',
      'Der Knoten ist nicht gezeichnet. Erst mit tvl_focus_node dorthin navigieren.',
    );
  }
  const { view } = command.grix.diagram;
  if (view.hasOnlyCards()) {
    throw new AgentError(
      'NOT_SUPPORTED',
      'Das aktuelle Layout kennt keine freien Kartenlagen. Karten versetzt hier tvl_move_kanban_card.',
    );
  }
  if (item.layoutParentId < 0 && !view.isFlowchart()) {
    throw new AgentError(
      'NOT_SUPPORTED',
      'Das Element in der Mitte hat keine Lage: Von ihm aus zählen die anderen.',
    );
  }
  const property = view.shiftKey;
  // Where an item can't stand on its parent, this brings it back to where the layout puts it.
  const isFree = x === 0 && y === 0 && !view.rootIsGround();
  const place = isFree ? undefined : { ...position, ox: 0, oy: 0 };
  const places = view.isFlowchart() ? place : { ...item.properties?.[property], [item.shiftPlace]: place };
  const text = withFields(item.record.o, { [property]: places });
  if (text === null) {
    throw new AgentError(
      'ACTION_FAILED',
      'Die Formate des Elements sind unlesbar und bleiben, wie sie sind.',
    );
  }
  const label = command.label('agent_undo_card_position');
  await command.knowledge.items.updateProperties(new Map([[itemId, text]]), label);
  return { itemId, property, position };
};

/** How items and relations look, and where items stand. */
export const formatTools: ToolTable = { tvl_set_style, tvl_set_node_position };

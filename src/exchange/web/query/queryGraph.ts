import { escapeHtml, htmlToText, isHarmlessAddress } from '../../../core';
import type { UserDataField } from '../../../editing';
import type { JsonGraphEdge, JsonGraphNode } from '../../json/graph';
import { GraphBuilder, type OutlineNode } from '../../outline/graphBuilder';
import { toLabelText } from '../foreignText';
import { type LoadedPicture, picturedName, pictureHtml } from '../picturedName';
import type { ColumnGroup } from './queryColumns';
import {
  guessFieldType,
  type QueryResult,
  type QueryRow,
  type QueryValue,
  textOf,
  toFieldValue,
  toLabel,
} from './queryValues';

export interface QueryPicture extends Partial<LoadedPicture> {
  address: string;
}

const isLoaded = (picture: QueryPicture | undefined): picture is QueryPicture & LoadedPicture =>
  picture?.data !== undefined;

/** What a query names by an address. */
export interface Entity {
  name: string;
  description: string;
  picture?: QueryPicture;
  descriptionPicture?: QueryPicture;
  node?: OutlineNode;
}

/** What all queries of one import share. */
export class QueryImportState {
  /** Pictures are attached to the items in place of being drawn into their names. */
  readonly asAttachments: boolean;
  readonly findField: (key: string) => UserDataField | null;
  readonly skippedDates = new Set<string>();
  readonly skippedReferences = new Set<string>();
  readonly newFields = new Map<string, UserDataField>();
  readonly #attached = new Set<string>();

  constructor(asAttachments: boolean, findField: (key: string) => UserDataField | null) {
    this.asAttachments = asAttachments;
    this.findField = findField;
  }

  /** Whether an entity gets this picture: the same one is attached to a name only once. */
  takesPicture(name: string, address: string): boolean {
    if (!address) return false;
    const key = `${name}\n${address}`;
    if (this.asAttachments && this.#attached.has(key)) return false;
    this.#attached.add(key);
    return true;
  }
}

const mainValue = ({ columns }: ColumnGroup, row: QueryRow): QueryValue | undefined =>
  [columns.item, columns.itemName, columns.itemCategory]
    .map((column) => (column === undefined ? undefined : row[column]))
    .find((value) => value?.value);

/** Collects the entities that have a name in some row, with their pictures. */
export function collectEntities(
  { rows }: QueryResult,
  groups: readonly ColumnGroup[],
  state: QueryImportState,
): Map<string, Entity> {
  const entities = new Map<string, Entity>();
  for (const row of rows) {
    for (const group of groups) {
      const value = mainValue(group, row);
      const name = textOf(row, group.columns.itemName);
      if (value?.type !== 'uri' || !name) continue;
      let entity = entities.get(value.value!);
      if (!entity) {
        entity = { name, description: textOf(row, group.columns.itemDescription) };
        entities.set(value.value!, entity);
      }
      const picture = textOf(row, group.columns.itemImage);
      if (!entity.picture && state.takesPicture(name, picture)) entity.picture = { address: picture };
      const inDescription = textOf(row, group.columns.itemDescriptionImage);
      if (inDescription) entity.descriptionPicture ??= { address: inDescription };
    }
  }
  return entities;
}

function nameHtml({ name, picture }: Entity, asAttachment: boolean): string {
  return asAttachment || !isLoaded(picture) ? toLabelText(name) : picturedName(name, picture);
}

function descriptionHtml({ description, descriptionPicture: picture }: Entity): string {
  if (!isLoaded(picture)) return toLabelText(description);
  return `<html>${pictureHtml(picture, 15, '0.2em 0.4em 0.2em 0')}${escapeHtml(description)}</html>`;
}

function readUserData(group: ColumnGroup, row: QueryRow, state: QueryImportState): Record<string, unknown> {
  const data: Record<string, unknown> = {};
  for (const { column, key, precision } of group.data) {
    const value = row[column];
    if (!value?.value || key === '__proto__') continue;
    if (value.type === 'uri') {
      state.skippedReferences.add(value.value);
      continue;
    }
    const field = state.findField(key);
    const type = field?.type ?? guessFieldType(value);
    if (type === 'date' && value.value.startsWith('-')) {
      state.skippedDates.add(value.value);
      continue;
    }
    const stored = toFieldValue(value, textOf(row, precision), type, field);
    if (stored === undefined) continue;
    data[key] = stored;
    if (!field && key !== 'type' && !state.newFields.has(key)) {
      state.newFields.set(key, { key, type, label: column.slice(3) });
    }
  }
  return data;
}

/** Collects items and relations; ids are texts, so that they name nothing that is stored. */
class QueryGraph extends GraphBuilder {
  addNode(
    group: ColumnGroup,
    label: string,
    texts: Pick<JsonGraphNode, 'description' | 'url'>,
    data: Record<string, unknown>,
  ): OutlineNode | undefined {
    const key = htmlToText(label.trim()).toLowerCase().trim();
    if (!key) return undefined;
    const node = this.node(`${group.category}:${key}`, label, this.nodeCategory(group.category));
    if (label.length > node.label.length) node.label = label;
    if (texts.description) node.description = texts.description;
    if (texts.url) node.url = texts.url;
    if (Object.keys(data).length) {
      node.properties = { ...node.properties, ud: { ...node.properties?.ud, ...data } };
    }
    return node;
  }
}

/** Turns the rows of a result into a graph: the first item of each row is joined to the others. */
export function buildQueryGraph(
  { rows }: QueryResult,
  groups: readonly ColumnGroup[],
  entities: ReadonlyMap<string, Entity>,
  state: QueryImportState,
) {
  const graph = new QueryGraph();
  for (const row of rows) {
    let hub: OutlineNode | undefined;
    for (const group of groups) {
      const { columns } = group;
      const value = mainValue(group, row);
      if (!value) continue;
      const entity = value.type === 'uri' ? entities.get(value.value!) : undefined;
      if (value.type === 'uri' && !entity) continue;
      const label = entity ? nameHtml(entity, state.asAttachments) : toLabelText(toLabel(value));
      const description = entity
        ? descriptionHtml(entity)
        : toLabelText(textOf(row, columns.itemDescription));
      const address = textOf(row, columns.itemUrl);
      const url = isHarmlessAddress(address) ? address : '';
      const node = graph.addNode(group, label, { description, url }, readUserData(group, row, state));
      if (!node) continue;
      if (entity) entity.node = node;
      if (!hub) {
        hub = node;
        continue;
      }
      const category = graph.edgeCategory(textOf(row, columns.relationCategory));
      const edge: JsonGraphEdge | undefined = graph.edge(hub, node, category);
      const name = textOf(row, columns.relationName);
      if (edge && name) edge.label = (/^rn_t_/i.test(columns.relationName!) ? 'T:' : '') + name;
    }
  }
  return graph.build();
}

import type { AllDataReply, DataItem, DataRelation } from '../../../protocol';
import type { Grix } from '../../component';
import { type BookmarkList, inPieces, isRichLabel, parseProperties } from '../../core';
import { textOfHtml } from '../text/plainText';
import type { JsonGraph, JsonGraphCategory, JsonGraphDiagram, JsonGraphEdge, JsonGraphNode } from './graph';

interface JsonExportOptions {
  /** Names, descriptions and notes without their HTML. */
  asText: boolean;
  withNotes: boolean;
}

/** Leaves out texts that are empty and records without keys. */
function withoutEmpty<T extends object>(record: T): T {
  return Object.fromEntries(
    Object.entries(record).filter(([, value]) => value !== undefined && value !== '' && value !== null),
  ) as T;
}

function propertiesOf<T extends object>(text: string | undefined): T | undefined {
  const properties = parseProperties<T>(text);
  return properties && Object.keys(properties).length ? properties : undefined;
}

function categoriesOf(category: number, tags: number[]): number | number[] | undefined {
  if (tags.length) return [category, ...tags];
  return category >= 0 ? category : undefined;
}

function diagramOf({ core, session }: Grix): JsonGraphDiagram {
  const { diagramProperties } = session;
  const diagram: JsonGraphDiagram = {};
  if (Object.keys(diagramProperties).length) diagram.properties = diagramProperties;
  if (core.bookmarks?.bookmarks.length) diagram.views = viewsOf(core.bookmarks);
  return diagram;
}

const viewsOf = ({ bookmarks, initialviewindex }: BookmarkList): JsonGraphDiagram['views'] => ({
  bookmarks: bookmarks.map(({ f, ...view }) => ({ ...view, f: parseProperties(f) ?? {} })),
  initialviewindex,
});

/** The open knowledge base as a graph in JSON. Rejects when it could not be read. */
export async function buildJsonExport(grix: Grix, options: JsonExportOptions): Promise<string> {
  const all = { id: 1, iu: 1, io: 1, rn: 1, rb: 1, rd: 1, ro: 1, rs: 1 };
  const data = await grix.knowledge.readAll({ ...all, in: Number(options.withNotes) });
  return writeGraph(data, diagramOf(grix), options);
}

async function writeGraph(
  data: AllDataReply,
  diagram: JsonGraphDiagram,
  { asText, withNotes }: JsonExportOptions,
): Promise<string> {
  const convert = (text: string | undefined) =>
    asText && text && isRichLabel(text) ? textOfHtml(text) : text;
  const toNode = ({ i, n, d, a, u, o, ti, tg }: DataItem): JsonGraphNode => ({
    id: i,
    ...withoutEmpty({
      label: convert(n),
      description: convert(d),
      note: withNotes ? (asText ? textOfHtml(a ?? '') : a) : undefined,
      url: u,
      properties: propertiesOf(o),
      categoryId: categoriesOf(ti, tg),
    }),
  });
  const toEdge = ({ r, f, t, n, b, d, o, tr, tg }: DataRelation): JsonGraphEdge => ({
    id: r,
    source: f,
    target: t,
    ...withoutEmpty({
      label: n,
      backLabel: b,
      description: convert(d),
      properties: propertiesOf(o),
      categoryId: categoriesOf(tr, tg),
    }),
  });
  const toCategory = (id: number, name: string, o: string | undefined): JsonGraphCategory => ({
    id,
    ...withoutEmpty({ name, properties: propertiesOf(o) }),
  });
  const parts: [keyof JsonGraph, string][] = [
    ['nodes', await writeList(data.i, toNode)],
    ['edges', await writeList(data.r, toEdge)],
    ['nodeCategories', await writeList(data.it, ({ ti, tn, o }) => toCategory(ti, tn, o))],
    ['edgeCategories', await writeList(data.rt, ({ tr, tn, o }) => toCategory(tr, tn, o))],
    ['diagram', indent(diagram, 1)],
  ];
  return `{\n${parts.map(([key, text]) => `  "${key}": ${text}`).join(',\n')}\n}`;
}

/** As `JSON.stringify` with two blanks per level writes it so deep in a document. */
const indent = (value: unknown, level: number): string =>
  JSON.stringify(value, null, 2).replaceAll('\n', `\n${'  '.repeat(level)}`);

async function writeList<T>(records: readonly T[], convert: (record: T) => object): Promise<string> {
  const texts: string[] = [];
  await inPieces(records, (record) => texts.push(`    ${indent(convert(record), 2)}`));
  return texts.length ? `[\n${texts.join(',\n')}\n  ]` : '[]';
}

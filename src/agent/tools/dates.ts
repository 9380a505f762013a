import type { DateFilter } from '../../../protocol';
import { htmlToText, isRecord } from '../../core';
import { agentDateToTime, getDefinitionLabel, getUserData, isValidUserDataKey } from '../../editing';
import { AgentError } from '../agentError';
import { type Arguments, readLimit, readText, readWhole } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { formatAgentDate, parseAgentDate } from '../shared/dates';

const isGiven = (value: unknown): boolean => value !== undefined && value !== null;

function checkField(field: unknown): string {
  if (isValidUserDataKey(field)) return field;
  throw new AgentError('INVALID_ARGS', `Ungültiger Feldname: ${field}`);
}

/** The date of an argument in the form in which dates are stored. */
function needDate(args: Arguments, name: string): string {
  const date = parseAgentDate(args[name]);
  if (date) return date;
  throw new AgentError('INVALID_ARGS', `${name} ist kein gültiges Datum: ${args[name]}`);
}

const tvl_get_dates: Tool = async ({ itemIds }, command) => {
  if (!Array.isArray(itemIds) || !itemIds.length) {
    throw new AgentError('INVALID_ARGS', 'itemIds fehlt oder ist leer.');
  }
  const nodes: { itemId: number; name: string; userData: object }[] = [];
  for (const itemId of itemIds.map(readWhole)) {
    if (itemId === undefined || itemId < 0) continue;
    const { r, n, o } = await command.knowledge.items.get(itemId);
    if (r === 1) nodes.push({ itemId, name: htmlToText(n).trim(), userData: getUserData(o) });
  }
  return { nodes };
};

const tvl_get_userdata_schema: Tool = async (_, command) => {
  await command.catchUp();
  const { diagram, editing, views, session } = command.grix;
  const { fields, types } = editing.userData.getUserDataSchema();
  const { udf, udt } = session.diagramProperties;
  const sourceOf = (key: string, own: unknown) =>
    Array.isArray(own) && own.some((one) => isRecord(one) && one.key === key) ? 'database' : 'builtin';
  const categories = [...(diagram.view.drawn?.itemCategories ?? [])];
  return {
    fields: fields.map((field) => ({
      key: field.key,
      type: field.type,
      label: getDefinitionLabel(field),
      source: sourceOf(field.key, udf),
      ...(field.type === 'date' && { time: field.time === true }),
      ...(field.decimals !== undefined && { decimals: field.decimals }),
      ...(field.options && { options: field.options }),
    })),
    types: types.map((type) => ({
      key: type.key,
      label: getDefinitionLabel(type),
      fields: type.fields,
      timeline: type.timeline.map(({ start, end, shape }) => ({
        start,
        ...(end && { end }),
        shape: shape ?? 'point',
      })),
      source: sourceOf(type.key, udt),
    })),
    categories: categories.flatMap(([categoryId, { name, properties }]) =>
      properties?.udtype ? [{ categoryId, name, type: String(properties.udtype) }] : [],
    ),
    timelineFields: views.timeline.fields.fields,
    sortFields: views.timeline.fields.sort,
  };
};

const queryRules =
  'filter: {k: Feld, op: "ge" oder "lt", v: Datum} oder {op: "and", c: [Bedingungen]}; groupBy: "month".';

const tvl_find_by_date: Tool = async (args, command) => {
  const field = checkField(args.field ?? 'start');
  const conditions: DateFilter[] = [];
  if (isGiven(args.from)) conditions.push({ k: field, op: 'ge', v: needDate(args, 'from') });
  if (isGiven(args.to)) conditions.push({ k: field, op: 'lt', v: needDate(args, 'to') });
  if (isRecord(args.filter)) conditions.push(args.filter as unknown as DateFilter);
  const filter = conditions.length > 1 ? { op: 'and', c: conditions } : conditions[0];
  const groupBy = readText(args.groupBy);
  const reply = await command.ask('queryitems', {
    sort: field,
    descending: args.descending === true ? 1 : 0,
    maxresults: readLimit(args.maxResults, 200),
    ...(filter && { filter: JSON.stringify(filter) }),
    ...(groupBy && { groupby: groupBy as 'month' }),
  });
  if (reply.n !== 0) {
    const message = `Die Abfrage wurde abgewiesen, Rückgabecode ${reply.n}.`;
    throw new AgentError('INVALID_ARGS', message, queryRules);
  }
  if (groupBy) {
    return { field, groupBy, buckets: (reply.b ?? []).map(({ b, c }) => ({ period: b, count: c })) };
  }
  const found = reply.i ?? [];
  const isDate = command.grix.editing.userData.getUserDataFieldType(field) === 'date';
  const hint = `${field} ist kein bekanntes Datumsfeld. Die Felder stehen in tvl_get_userdata_schema.`;
  return {
    field,
    nodes: found.map(({ i, n, ti, o }) => ({
      itemId: i,
      name: n,
      ...(ti >= 0 && { categoryId: ti }),
      userData: o,
    })),
    truncated: reply.m === 1,
    ...(!found.length && !isDate && { hint }),
  };
};

function getTimelineState({ grix }: Command, range?: { from: number; to: number }) {
  const { timeline } = grix.views;
  const { f: field, e: endField } = timeline.getTimelineSettings();
  return {
    open: timeline.isOpen,
    autoFields: !field,
    field: field || null,
    endField: field ? endField || 'end' : null,
    fields: timeline.fields.fields,
    height: timeline.height,
    ...(range && { from: formatAgentDate(range.from), to: formatAgentDate(range.to) }),
  };
}

/** The time between two dates that the agent wants to see. */
function readRange(args: Arguments): [from: number, to: number] {
  if (!isGiven(args.from) || !isGiven(args.to)) {
    throw new AgentError('INVALID_ARGS', 'Für "range" werden from und to gebraucht.');
  }
  const [from, to] = ['from', 'to'].map((name) => agentDateToTime(needDate(args, name))!);
  if (to! <= from!) throw new AgentError('INVALID_ARGS', 'to muss nach from liegen.');
  return [from!, to!];
}

const tvl_timeline: Tool = async (args, command) => {
  const { timeline } = command.grix.views;
  const { action, field, endField } = args;
  const choose = (value: unknown) => (value === null ? null : checkField(value));
  const chosen = {
    ...(field !== undefined && { f: choose(field) }),
    ...(endField !== undefined && { e: choose(endField) }),
  };
  const height = readWhole(args.height);
  if (Object.keys(chosen).length) {
    timeline.applyTimelineSettings({ ...timeline.getTimelineSettings(), ...chosen });
  }
  if (height !== undefined) timeline.setTimelineHeight(height);
  const opens = new Map<unknown, boolean>([
    ['show', true],
    ['hide', false],
    ['toggle', !timeline.isOpen],
  ]).get(action);
  if (opens !== undefined && opens !== timeline.isOpen) timeline.showTimeline(opens);
  const line = await timeline.whenReady();
  if (!line || !timeline.isOpen) return getTimelineState(command);
  if (action === 'fit') line.fitrange();
  if (action === 'range') line.setrange(...readRange(args));
  return getTimelineState(command, line.getrange());
};

/** When things are, were or will be. */
export const dateTools: ToolTable = {
  tvl_get_dates,
  tvl_get_userdata_schema,
  tvl_find_by_date,
  tvl_timeline,
};

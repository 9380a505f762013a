/*
 * Answers the agent's questions about items, their surroundings, categories and attachments. Each
 * tool settles its arguments first, fetches records from the host or the knowledge store, and
 * renames their short keys to words that the agent can read. The tools that take a limit cut the
 * list themselves and mark the answer as truncated, so that the agent doesn't mistake a part for
 * the whole.
 */
import type { MapItemRecord } from '../../../protocol';
import { htmlToText, withoutAccents } from '../../core';
import { AgentError, explainedAs } from '../agentError';
import { needId, readLimit, readText, readWhole } from '../arguments';
import type { Tool, ToolTable } from '../command';
import { loadItem } from '../shared/items';
import { readNoteHtml } from '../shared/openNote';
import { loadRelation } from '../shared/relations';

const longestDescription = 200;

/**
 * Both sides of a comparison must go through this. Then "PLAN" is found in "Planung", because both
 * are compared in lower case.
 */
const comparable = (text: string): string => withoutAccents(text).toLowerCase();

const tvl_search_nodes: Tool = async (args, command) => {
  const wanted = comparable(readText(args.query) ?? '');
  // Tested after the conversion, because every name includes an empty string and the filter below
  // would let everything pass.
  if (!wanted) throw new AgentError('INVALID_ARGS', 'query darf nicht leer sein.');
  const limit = readLimit(args.limit, 25);
  // One more tells whether these are all.
  const request = { search: String(args.query), maxsearchresults: limit + 1 };
  const { h: found } = await command.ask('search', request).catch(explainedAs('Suche fehlgeschlagen.'));
  // The host also finds names that have the words in other places.
  const fitting = found.filter(({ v }) => comparable(v).includes(wanted));
  // The limit applies to what is left after the filter. With a limit of 25, 26 fitting names give
  // 25 hits and truncated: true.
  const shown = fitting.slice(0, limit);
  // Goes out just when the host found something and none of it fits. When the host finds nothing,
  // the empty list speaks for itself.
  const hint = `Kein Element enthält "${args.query}". Die Suche hätte ersatzweise ${found.length} unpassende Einträge geliefert; sie wurden verworfen.`;
  return {
    hits: shown.map(({ i, v }) => ({ id: i, name: v })),
    count: shown.length,
    ...(fitting.length > limit && { truncated: true }),
    ...(found.length > 0 && !shown.length && { hint }),
  };
};

const tvl_get_node: Tool = async (args, command) => {
  const id = needId(args, 'itemId');
  const unreadable = explainedAs('Element nicht lesbar.');
  const { n, t, u, tn, ti, tg } = await loadItem(command, id).catch(unreadable);
  // Without its note the item would look as if it had none, and the agent might write over it.
  const note = await readNoteHtml(command, id).catch(unreadable);
  const tags = tg.map((tag) => tag.n);
  return { id, name: n, description: t, url: u, category: tn, itemTemplateId: ti, tags, note };
};

function describe({ dt }: MapItemRecord): string {
  const text = htmlToText(dt);
  // Measured on the plain text, so markup doesn't use up the length. A text of 200 characters
  // stays whole; one of 250 becomes 200 and the ellipsis.
  return text.length > longestDescription ? `${text.slice(0, longestDescription)}…` : text;
}

const tvl_get_neighborhood: Tool = async (args, command) => {
  // A missing or negative itemId leads to the root of the session.
  const given = readWhole(args.itemId) ?? -1;
  const id = given < 0 ? command.grix.session.root : given;
  const most = readLimit(args.maxItems, 50);
  // The surplus shows whether something is left out. If 50 are wanted, 60 are asked for, and a
  // reply with 51 or more is cut and marked. totalItems therefore counts what the reply held, not
  // what the knowledge base holds.
  const asked = most + 10;
  const reply = await command
    .ask('map', {
      id,
      maxlevel: readLimit(args.depth, 1),
      maxitems: asked,
      // By itself the host leaves out all children after the first hundred, and doesn't say so.
      maxchildslevel1: asked,
      maxchildslevel2: asked,
      maxchildslevel3: asked,
      maxchildslevel4: asked,
      crosslinks: 1,
      hierarchical: 0,
      expanded: 1,
      updatetextnote: 0,
    })
    .catch(explainedAs('Nachbarschaft nicht lesbar.'));
  if (!reply.i.length) throw new AgentError('ITEM_NOT_FOUND', `Keine Daten für ID ${id}.`);
  // The reply lists the categories once, and items and relations refer to them by id. An id that
  // isn't in the list leaves the category out of the answer.
  const itemCategories = new Map(reply.it.map(({ ti, tn }) => [ti, tn]));
  const relationCategories = new Map(reply.rt.map(({ tr, tn }) => [tr, tn]));
  const items = reply.i.slice(0, most);
  // A relation stays only if both of its ends do. Otherwise the answer would name ids for which it
  // has no node.
  const kept = new Set(items.map(({ i }) => i));
  const hint = `Es wurden ${items.length} von ${reply.i.length} Elementen zurückgegeben. Mit maxItems erhöhen oder gezielter abfragen.`;
  return {
    nodes: items.map((item) => ({
      id: item.i,
      name: htmlToText(item.n),
      level: item.l,
      childCount: item.c,
      // The outermost items have no children here, which doesn't mean that nothing comes after them.
      ...(item.mr > 0 && { moreRelations: item.mr }),
      hasNote: item.a >= 0,
      hasDescription: item.d === 1,
      ...(itemCategories.has(item.ti) && { category: itemCategories.get(item.ti) }),
      ...(item.dt && { description: describe(item) }),
    })),
    relations: reply.r
      .filter(({ f, t }) => kept.has(f) && kept.has(t))
      .map(({ r, f, t, l, tr }) => ({
        id: r,
        from: f,
        to: t,
        label: htmlToText(l),
        ...(relationCategories.has(tr) && { category: relationCategories.get(tr) }),
      })),
    ...(reply.i.length > most && { truncated: true, totalItems: reply.i.length, hint }),
  };
};

const tvl_get_category_items: Tool = async (args, command) => {
  const { categories, items } = command.knowledge;
  // The name goes before the id: when both are given, categoryId isn't looked at. A name that
  // isn't found gives -1, which is an error here, while -1 without a name is let through to
  // inCategory.
  const name = readText(args.categoryName);
  const id = name
    ? ((await categories.findByName('items', name))?.id ?? -1)
    : Math.max(-1, readWhole(args.categoryId) ?? -1);
  // A negative id is accepted before the store is asked, so get is called just for ids from 0
  // upwards.
  const isThere = name ? id >= 0 : id < 0 || (await categories.get('items', id)).r === 1;
  if (!isThere) throw new AgentError('ITEM_NOT_FOUND', `Kategorie nicht gefunden: ${name ?? id}`);
  const limit = readLimit(args.limit, 1000);
  // Read whole and cut afterwards, so totalItems is the full number even when the list is
  // shortened.
  const all = await items.inCategory(id);
  return {
    categoryId: id,
    ...(name && { categoryName: name }),
    items: all.slice(0, limit).map(({ i, n }) => ({ itemId: i, name: n })),
    ...(all.length > limit && { truncated: true, totalItems: all.length }),
  };
};

const tvl_get_attachments: Tool = async (args, command) => {
  const { attachments } = command.knowledge;
  // Decides between two kinds of answer: with an id, the attachments of that one item or relation;
  // without one or with a negative one, the whole repository, where each record says what it is
  // attached to.
  const itemId = readWhole(args.itemId) ?? -1;
  if (itemId >= 0) {
    // The same number can be an item or a relation, so this flag goes along with the id. Anything
    // but true means an item.
    const isRelation = args.isRelation === true;
    const attached = await attachments.of({ id: itemId, isRelation });
    // Nothing is attached to what doesn't exist, either.
    if (!attached.length) await (isRelation ? loadRelation : loadItem)(command, itemId);
    return {
      itemId,
      isRelation,
      attachments: attached.map(({ a, r, n, t, d }) => ({
        attachmentId: a,
        recordId: r,
        name: n,
        type: t,
        description: d,
      })),
    };
  }
  const records = await attachments.records({ previews: false });
  return {
    repository: records.map(({ id, n, t, d, nt, a }) => ({
      recordId: id,
      name: n,
      type: t,
      description: d,
      isTextNote: nt === 1,
      attachedTo: a.map((link) => ({
        attachmentId: link.a,
        id: link.i,
        isRelation: link.ir === 1,
        name: link.n,
      })),
    })),
  };
};

/** Finding items, and what there is to read of them. */
export const readingTools: ToolTable = {
  tvl_search_nodes,
  tvl_get_node,
  tvl_get_neighborhood,
  tvl_get_category_items,
  tvl_get_attachments,
};

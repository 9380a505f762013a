import type { ProgressRow, ReviewRow } from '../../../protocol';
import { getSetting, htmlToText } from '../../core';
import {
  applyRating,
  cardKey,
  cardStates,
  findDue,
  type LearnProgress,
  makeLearnCard,
  midnight,
  type Rating,
  summarizeReviews,
  targetKinds,
} from '../../learning';
import { AgentError } from '../agentError';
import { readLimit, readWhole } from '../arguments';
import type { Command, Tool, ToolTable } from '../command';
import { needClosedDialogs } from '../shared/busyUser';
import { loadItem } from '../shared/items';
import { makeCardDescriber } from '../shared/learnCards';
import { saveNote } from '../shared/openNote';
import { loadRelation } from '../shared/relations';

/** Days that the statistics look back on. */
const recentDays = 30;
/** Days that a memory lasts when a card counts as known. */
const matureStability = 7;
const hardLapses = 2;
const weakRecall = 0.8;

async function readProgress(command: Command): Promise<LearnProgress> {
  const { progressStore } = await command.grix.learning.loadLessons();
  const progress = await progressStore.load();
  if (progress.keepsRows) return progress;
  const message = 'Kein Lernstand in dieser Datenbank verfügbar (nur mit Bearbeitungsrecht).';
  throw new AgentError('NOT_SUPPORTED', message);
}

/** Describes cards with the names that are on the screen. */
async function cardDescriber(command: Command, due: ReadonlySet<ProgressRow>, now: number) {
  await command.catchUp();
  return makeCardDescriber(command.grix.diagram.view.reply ?? { i: [], r: [] }, due, now);
}

const tvl_learn_cards: Tool = async ({ filter = 'due', limit }, command) => {
  const now = Date.now();
  const { rows } = await readProgress(command);
  const due = findDue(rows.values(), now);
  const describe = await cardDescriber(command, due, now);
  const isWeak = ({ lapses, recall }: ReturnType<typeof describe>) =>
    lapses >= hardLapses || (recall ?? 1) < weakRecall;
  const cards = [...(filter === 'due' ? due : rows.values())]
    .map(describe)
    .filter((card) => filter !== 'problem' || isWeak(card))
    .sort((one, two) => two.lapses - one.lapses || (one.recall ?? 1) - (two.recall ?? 1));
  const undescribed = (command.grix.diagram.view.reply?.i ?? [])
    .filter(({ d }) => !d)
    .map(({ i, n }) => ({ itemId: i, name: htmlToText(n).trim() }))
    .filter(({ name }) => name);
  return {
    total: cards.length,
    cards: cards.slice(0, readLimit(limit, 50, 500)),
    missingDescriptions: undescribed.slice(0, 100),
  };
};

const tvl_learn_stats: Tool = async (_, command) => {
  const now = Date.now();
  const { rows, newToday, reviewsToday } = await readProgress(command);
  const reviews = await command.knowledge.learning.readReviews(midnight(now, recentDays - 1));
  const { retention, activeDays, streak } = summarizeReviews(reviews, now, recentDays);
  const due = findDue(rows.values(), now);
  const describe = await cardDescriber(command, due, now);
  const all = [...rows.values()];
  const mature = all.filter(
    ({ 4: state, 5: stability }) => state === cardStates.review && stability >= matureStability,
  );
  const hard = all.filter(({ 10: lapses }) => lapses >= hardLapses);
  return {
    cards: all.length,
    due: due.size,
    mature: mature.length,
    learning: all.length - mature.length,
    retention30: retention === undefined ? null : Number(retention.toFixed(3)),
    reviews30: reviews.v.length,
    activeDays30: activeDays,
    streak,
    today: { newCards: newToday, reviews: reviewsToday },
    problemCards: hard
      .sort((one, two) => two[10] - one[10])
      .slice(0, 10)
      .map(describe),
  };
};

type Answer = [key: [kind: number, id: number, cardType: number, direction: number], rating: Rating];

function readAnswer(answer: unknown, place: number): Answer {
  const { key, rating } = (answer ?? {}) as Record<string, unknown>;
  const parts = String(key).split(':').map(readWhole);
  const given = readWhole(rating) ?? 0;
  if (parts.length === 4 && !parts.includes(undefined) && given >= 1 && given <= 4) {
    return [parts as Answer[0], given as Rating];
  }
  const message = `Ungültige Antwort an Stelle ${place}: key 'Zieltyp:Ziel:Kartenart:Richtung' und rating 1-4 erwartet.`;
  throw new AgentError('INVALID_ARGS', message);
}

const tvl_learn_record: Tool = async ({ answers }, command) => {
  if (!Array.isArray(answers) || !answers.length) {
    throw new AgentError('INVALID_ARGS', 'answers fehlt oder ist leer.');
  }
  const { rows } = await readProgress(command);
  const given = answers.map(readAnswer);
  // The host would keep the card of something that doesn't exist, and never give it back.
  for (const [key] of given) {
    const load = key[0] === targetKinds.relation ? loadRelation : loadItem;
    if (!rows.has(cardKey(key))) await load(command, key[1]);
  }
  const now = Date.now();
  const retention = getSetting('memorizeretention') / 100;
  const recorded = given.map(([key, rating]) => {
    const card = makeLearnCard(key, rows.get(cardKey(key)));
    const review: ReviewRow = [...key, ...applyRating(card, rating, now, retention), 0, now];
    return { card, review };
  });
  await command.knowledge.learning.storeProgress(
    recorded.map(({ card }) => card.toRow()),
    recorded.map(({ review }) => review),
  );
  command.grix.learning.map?.scheduleRefresh(300);
  return {
    recorded: recorded.length,
    cards: recorded.map(({ card }) => ({
      key: cardKey(card.toRow()),
      dueAt: new Date(card.dueTime).toISOString(),
      stability: Number(card.stability.toFixed(2)),
    })),
  };
};

const tvl_learn_start: Tool = async ({ scope, itemIds }, command) => {
  const { diagram, editing, learning } = command.grix;
  if (editing.documents.view.isOpen) throw new AgentError('BUSY', 'Das Lernfenster ist bereits offen.');
  await needClosedDialogs(command);
  await saveNote(command);
  const wanted = Array.isArray(itemIds) ? itemIds.map(readWhole) : [];
  if (!wanted.length) {
    const isAll = scope === 'database';
    // Until the window is there another command could open a second one.
    await learning.startLearning(isAll ? 'a' : 'd');
    return { opened: true, scope: isAll ? 'database' : 'diagram' };
  }
  const drawn = await command.drawn();
  const items = wanted.filter((id) => id !== undefined && drawn.getItem(id)) as number[];
  if (!items.length) {
    throw new AgentError('ITEM_NOT_FOUND', 'Keines der Elemente steht im angezeigten Diagramm.');
  }
  for (const [index, id] of items.entries()) diagram.selection.select(id, -1, { toggle: index > 0 });
  await learning.startLearning('s', false, items);
  return { opened: true, scope: 'selection' };
};

/** What the user learns, and how well he knows it. */
export const learningTools: ToolTable = {
  tvl_learn_cards,
  tvl_learn_stats,
  tvl_learn_record,
  tvl_learn_start,
};

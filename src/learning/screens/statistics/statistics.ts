/*
 * Turns the reviews of the last 90 days and the hardest cards of a session into a dialog with key
 * figures, a chart of 30 days and a table. Each of these parts is built as a string of markup, and
 * the strings are joined before the dialog is created, so data has to be read and summed up first.
 * Texts must be escaped on their way into the markup. A button leads back to the diagram by
 * selecting the items of the hard cards there.
 */
import type { Grix } from '../../../component';
import { escapeHtml, getLanguage, renderMath, translate, withWaitScreen } from '../../../core';
import { Dialog } from '../../../widgets';
import { midnight } from '../../scheduling/localDays';
import type { LearnSession } from '../../session';
import { findHardestCards, type HardCard } from '../../statistics/hardestCards';
import { type LearnedDay, type ReviewHistory, summarizeReviews } from '../../statistics/reviewHistory';
import './charts.css';

const daysRead = 90;
const daysShown = 30;
const highest = 66;
/** Days with little, or nothing, can be seen beside such with much. */
const lowest = 2;
/**
 * Escapes after translating, so that parameters filled into the text, such as a date, are covered
 * too.
 */
const text = (key: string, parameters = {}): string => escapeHtml(translate(key, parameters));

/** Shows how learning went in the last weeks, and what is hard. Rejects when the host doesn't answer. */
export async function showLearnStatistics(grix: Grix, session: LearnSession): Promise<void> {
  const now = Date.now();
  // Today is one of the days, so 90 days begin at the midnight 89 days ago.
  const since = midnight(now, daysRead - 1);
  const reviews = await withWaitScreen(() => grix.knowledge.learning.readReviews(since));
  const history = summarizeReviews(reviews, now, daysRead);
  const hardest = findHardestCards(session, now);
  const mark = { text: translate('mi_stats_mark'), click: () => selectItems(grix, hardest) };
  const { content } = new Dialog({
    id: 'tvl-learn-stats-dialog',
    title: translate('mi_stats_title'),
    markup: keyFigures(history) + chart(history.days.slice(0, daysShown), now) + problems(hardest),
    width: 640,
    buttons: [...(hardest.length ? [mark] : []), { text: translate('close') }],
  });
  void renderMath(content);
}

function keyFigures({ retention, streak, activeDays }: ReviewHistory): string {
  // Only a missing retention gives the dash: 0 is shown as "0 %", and 0.874 as "87 %".
  const figures = [
    [retention === undefined ? '–' : `${Math.round(100 * retention)} %`, 'mi_stats_retention'],
    [streak, streak === 1 ? 'mi_stats_streak_one' : 'mi_stats_streak'],
    [`${activeDays} / ${daysShown}`, 'mi_stats_days'],
  ] as const;
  const tiles = figures.map(
    ([value, caption]) => `<div class="tvl-stats-kpi">
      <div class="tvl-stats-kpi-val">${value}</div><div class="tvl-stats-kpi-lbl">${text(caption)}</div>
    </div>`,
  );
  return `<div class="tvl-stats-kpis">${tiles.join('')}</div>`;
}

/** Today stands at the right. */
function chart(days: readonly LearnedDay[], now: number): string {
  // This is 0 when no day has any cards, but `bar` divides by it only for a count above 0.
  const max = Math.max(...days.map(({ newCards, reviews }) => newCards + reviews));
  // With a maximum of 20, a count of 10 gets 33 px; 1 of 100 would round to 1 px and is raised to
  // 2.
  const bar = (count: number, kind: string) =>
    count
      ? `<span class="tvl-learn-bar tvl-learn-bar-${kind}" style="height:${Math.max(lowest, Math.round((highest * count) / max))}px"></span>`
      : '';
  // The index serves as the number of days ago, so `days` must begin with today; the columns are
  // reversed only when joined.
  const columns = days.map(({ newCards, reviews }, daysAgo) => {
    const date = new Date(midnight(now, daysAgo)).toLocaleDateString(getLanguage());
    const tip = text('mi_stats_day_tip', { date, new: newCards, reviews });
    const bars = bar(newCards, 'new') + bar(reviews, 'reviews');
    return `<li title="${tip}">${bars || `<span class="tvl-learn-bar" style="height:${lowest}px"></span>`}</li>`;
  });
  const sum = (of: (day: LearnedDay) => number) => days.reduce((total, day) => total + of(day), 0);
  const total = { new: sum(({ newCards }) => newCards), reviews: sum(({ reviews }) => reviews) };
  const legend = (kind: string) =>
    `<span><i class="tvl-learn-bar-${kind}"></i>${text(`mi_stats_${kind}`)}</span>`;
  return `<h3 class="tvl-stats-section-title">${text('mi_stats_per_day')}</h3>
    <div class="tvl-stats-chart">
      <ol class="tvl-learn-chart" role="img" aria-label="${text('mi_stats_chart_label', total)}">
        ${columns.reverse().join('')}
      </ol>
      <div class="tvl-stats-chart-axis">
        <span>${text('mi_stats_30_days_ago')}</span>
        <div class="tvl-stats-chart-legend">${legend('new')}${legend('reviews')}</div>
        <span>${text('mi_stats_today')}</span>
      </div>
    </div>`;
}

function problems(hardest: readonly HardCard[]): string {
  const title = `<h3 class="tvl-stats-section-title">${text('mi_stats_problems')}</h3>`;
  if (!hardest.length) return `${title}<p class="tvl-stats-no-problems">${text('mi_stats_no_problems')}</p>`;
  const rows = hardest.map(({ card, recall: share }) => {
    const { lapses, reps, front } = card;
    const recall = Math.round(100 * share);
    // Without repetitions this is no usable number, so `rate` takes it only when `reps` is above
    // 0. 8 repetitions with 2 lapses give 75.
    const known = Math.round((100 * Math.max(0, reps - lapses)) / reps);
    const rate =
      lapses > 0 && reps > 0
        ? text('mi_stats_success_rate', { rate: known })
        : text('mi_stats_recall_now', { rate: recall });
    const tip = reps > 0 ? ` title="${text('mi_stats_problem_tip', { reps, lapses, recall })}"` : '';
    const forgotten = lapses
      ? text(lapses === 1 ? 'mi_stats_lapses_one' : 'mi_stats_lapses', { count: lapses })
      : '';
    return `<tr${tip}><td>${escapeHtml(front.text)}</td><td>${forgotten}</td><td>${rate}</td></tr>`;
  });
  return `${title}<table class="tvl-stats-table"><tbody>${rows.join('')}</tbody></table>`;
}

/** The first one is brought into view; the others join it while editing. */
function selectItems({ diagram }: Grix, hardest: readonly HardCard[]): void {
  // Cards can share an item; the set keeps an id from being toggled twice, and keeps the order of
  // the cards.
  const ids = new Set(hardest.flatMap(({ card }) => card.shownItemIds));
  // Items that aren't drawn can't be selected; without a drawing the list is empty and nothing
  // happens.
  const drawn = [...ids].filter((id) => diagram.view.drawn?.getItem(id));
  // Counts only drawn items, so one of them is scrolled to even if the first id was dropped.
  for (const [index, id] of drawn.entries()) {
    if (!index) diagram.selection.select(id, -1, { scroll: true });
    else if (diagram.view.editMode) diagram.selection.select(id, -1, { toggle: true, keepsNote: true });
  }
}

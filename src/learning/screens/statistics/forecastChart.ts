/*
 * Builds the HTML of a small bar chart from a list of counts, one column per day. Bars are scaled
 * to the largest count, and translated texts are escaped before they go into the markup.
 */
import { escapeHtml, getLanguage, translate } from '../../../core';
import { midnight } from '../../scheduling/localDays';
import './charts.css';

const highest = 30;
const noBar = 2;

/** "Mon", or the day of the month where short names are long. */
function labelOf(day: Date): string {
  // Some languages end short names with a dot, which is dropped before the length is measured.
  const name = day.toLocaleDateString(getLanguage(), { weekday: 'short' }).replace(/\.$/, '');
  return name && name.length <= 3 ? name : String(day.getDate());
}

/** How many cards come back on each of the next days, tomorrow first; "" when none do. */
export function forecastChartHtml(counts: readonly number[], newPerDay: number, waiting: number): string {
  // The 0 keeps an empty list from giving -Infinity.
  const max = Math.max(0, ...counts);
  if (!max) return '';
  const now = Date.now();
  const columns = counts.map((count, index) => {
    // Index 0 is tomorrow, hence the -1.
    const day = new Date(midnight(now, -index - 1));
    const date = day.toLocaleDateString(getLanguage(), { weekday: 'long', day: 'numeric', month: 'long' });
    const tip = escapeHtml(translate('mi_forecast_day', { date, count }));
    // With a maximum of 40, a count of 10 gives 7.5, rounded to 8; a count of 1 would give 1 and
    // is raised to 2.
    const height = Math.max(noBar, Math.round((highest * count) / max));
    // Sunday is 0 and Saturday 6, so the remainder is 0 just for the weekend.
    const tag = day.getDay() % 6 === 0 ? 'b' : 'span';
    return `<li title="${tip}" aria-label="${tip}"><b>${count || ''}</b>
      <span class="tvl-learn-bar${count ? ' tvl-learn-bar-due' : ''}" style="height:${height}px"></span>
      <${tag}>${escapeHtml(labelOf(day))}</${tag}></li>`;
  });
  const perDay = { perDay: newPerDay, waiting };
  const isMore = waiting > 0 && newPerDay > 0;
  return `<div class="tvl-learn-forecast">
    <div class="tvl-learn-forecast-caption">${escapeHtml(translate('mi_forecast'))}</div>
    <ol class="tvl-learn-chart">${columns.join('')}</ol>
    ${isMore ? `<p class="tvl-learn-forecast-new">${escapeHtml(translate('mi_forecast_new_cards', perDay))}</p>` : ''}
  </div>`;
}

import { translate } from '../../core';

/** An interval in days as a rough text: "3 months". */
export function formatInterval(days: number): string {
  if (days <= 0) return translate('mi_interval_soon');
  if (days === 1) return translate('mi_interval_day');
  if (days < 30) return translate('mi_interval_days', { count: days });
  if (days < 365) {
    const months = Math.max(1, Math.round(days / 30.4));
    return months === 1 ? translate('mi_interval_month') : translate('mi_interval_months', { count: months });
  }
  const years = Math.round(days / 36.5) / 10;
  if (years === 1) return translate('mi_interval_year');
  const count = translate('mi_date_locale') === 'en-US' ? String(years) : String(years).replace('.', ',');
  return translate('mi_interval_years', { count });
}

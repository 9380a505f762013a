import { listen, makeDate, type ParsedDate, translate } from '../../../core';
import { iconSvg } from '../../icons';
import { cycleFocus } from '../cycleFocus';
import {
  type CalendarView,
  calendarViews,
  cellsOf,
  columns,
  monthText,
  moveByKey,
  nameMonth,
  nameYear,
  spanOf,
  turnPage,
  weekdays,
  yearText,
} from './calendarPages';
import './calendar.css';

interface CalendarOptions {
  /** A day, or a whole month or year, was chosen. */
  choose: (date: ParsedDate) => void;
  /** A character was typed: it is meant for the field. */
  type: () => void;
  /** Control or Command with Enter: what the field belongs to is to end. */
  finish: (event: KeyboardEvent) => void;
}

const icons = { earlier: 4, later: 6 } as const;
const isSameDay = (a: Date | undefined, b: Date): boolean => a?.toDateString() === b.toDateString();

function createButton(className: string, press: () => void): HTMLButtonElement {
  const button = document.createElement('button');
  button.type = 'button';
  button.className = className;
  button.addEventListener('click', press);
  return button;
}

/** Days, months, years or centuries to choose from, of any time. Each leads to a closer look, and back out. */
export class Calendar {
  readonly element = document.createElement('div');
  readonly #options: CalendarOptions;
  readonly #month = createButton('tvl-calendar-title', () => this.#show('months'));
  readonly #year = createButton('tvl-calendar-title', () =>
    this.#show(this.#view === 'years' ? 'centuries' : 'years'),
  );
  readonly #earlier = createButton('tvl-calendar-turn ui-datepicker-prev', () => this.#turn(-1));
  readonly #later = createButton('tvl-calendar-turn ui-datepicker-next', () => this.#turn(1));
  readonly #grid = document.createElement('table');
  readonly #foot = document.createElement('div');
  #view: CalendarView = 'days';
  /** The date that the arrow keys start from. */
  #focused = new Date();
  #chosen: ParsedDate | null = null;
  #earliest: Date | undefined;
  #latest: Date | undefined;

  constructor(options: CalendarOptions) {
    this.#options = options;
    this.element.className = 'tvl-calendar ui-datepicker';
    // Only one is open at a time, and scripts know it by this name.
    this.element.id = 'ui-datepicker-div';
    this.element.role = 'dialog';
    this.element.ariaLabel = translate('choose_date');
    const head = document.createElement('div');
    head.className = 'tvl-calendar-head';
    const titles = document.createElement('div');
    titles.append(this.#month, this.#year);
    // The new page is read out when one has turned to it.
    titles.ariaLive = 'polite';
    this.#earlier.innerHTML = iconSvg(icons.earlier);
    this.#later.innerHTML = iconSvg(icons.later);
    head.append(this.#earlier, titles, this.#later);
    this.#grid.role = 'grid';
    this.#foot.className = 'tvl-calendar-foot';
    this.element.append(head, this.#grid, this.#foot);
    // Who types goes on typing after a look at the calendar.
    this.element.addEventListener('mousedown', (event) => event.preventDefault());
    listen(this.#grid, 'click', ({ target }) => this.#pick((target as Element).closest('td')));
    listen(this.#grid, 'keydown', (event) => this.#onKey(event));
    listen(this.element, 'keydown', (event) => {
      cycleFocus(this.element, event);
      if (event.key === 'Enter' && (event.ctrlKey || event.metaKey)) this.#finish(event);
    });
  }

  /** Shows what was typed: a year opens its months, a month its days. Without a date it begins near the limits. */
  show(date: ParsedDate | null): void {
    this.#chosen = date;
    this.#focused = date?.date ?? this.#earliest ?? this.#latest ?? new Date();
    this.#show(date?.precision === 'y' ? 'months' : 'days');
  }

  /** Days before the first and after the last one can't be chosen. */
  limit(earliest?: Date, latest?: Date): void {
    this.#earliest = earliest;
    this.#latest = latest;
    if (this.element.isConnected) this.#draw();
  }

  focus(): void {
    this.#grid.querySelector<HTMLElement>('[tabindex="0"]')?.focus({ preventScroll: true });
  }

  #show(view: CalendarView): void {
    const hadFocus = this.element.contains(document.activeElement);
    this.#view = view;
    this.#draw();
    if (hadFocus) this.focus();
  }

  #turn(by: number): void {
    this.#focused = turnPage(this.#view, this.#focused, by);
    this.#draw();
  }

  #draw(): void {
    const view = this.#view;
    const date = this.#focused;
    const wide = view === 'years' || view === 'centuries';
    this.#month.hidden = view !== 'days';
    this.#month.textContent = monthText(date);
    this.#year.textContent = wide ? spanOf(view, date) : yearText(date.getFullYear());
    this.#year.disabled = view === 'centuries';
    this.#year.title = date.getFullYear() < 1 && !wide ? nameYear(date) : '';
    for (const [button, text] of [
      [this.#earlier, 'earlier'],
      [this.#later, 'later'],
    ] as const) {
      button.title = button.ariaLabel = translate(text);
    }
    this.#grid.ariaLabel = view === 'days' ? nameMonth(date) : this.#year.textContent;
    this.#grid.dataset.view = view;
    this.#grid.replaceChildren(...(view === 'days' ? [this.#weekdays()] : []), this.#cells());
    this.#drawFoot();
  }

  #weekdays(): HTMLElement {
    const head = document.createElement('thead');
    const row = head.insertRow();
    for (const { text, name } of weekdays()) {
      const cell = document.createElement('th');
      cell.scope = 'col';
      cell.abbr = cell.ariaLabel = name;
      cell.textContent = text;
      row.append(cell);
    }
    return head;
  }

  #cells(): HTMLElement {
    const body = document.createElement('tbody');
    const view = this.#view;
    const cells = cellsOf(view, this.#focused);
    const next = cells.findLastIndex(({ date, isOutside }) => !isOutside && date <= this.#focused);
    let row = body.insertRow();
    for (const [index, { date, text, name, isOutside }] of cells.entries()) {
      if (index && index % columns[view] === 0) row = body.insertRow();
      const cell = row.insertCell();
      cell.role = 'gridcell';
      if (view === 'days' && !isOutside) nameDay(cell, date, text);
      else cell.textContent = text;
      cell.ariaLabel = name;
      cell.tabIndex = index === next ? 0 : -1;
      cell.dataset.time = String(Number(date));
      cell.classList.toggle('tvl-calendar-outside', isOutside === true);
      const upTo = cells[index + 1]?.date ?? turnPage(view, date, 1);
      const isChosen = this.#chosen && this.#stands(date, upTo);
      cell.ariaSelected = String(isChosen === true);
      if (view === 'days' && isSameDay(new Date(), date)) cell.ariaCurrent = 'date';
      if (!this.#allows(date, upTo)) cell.ariaDisabled = 'true';
    }
    return body;
  }

  /** Whether the chosen date lies in a cell that is not finer than it. */
  #stands(from: Date, upTo: Date): boolean {
    const { date, precision } = this.#chosen!;
    const finest = { d: 'days', m: 'months', y: 'years' }[precision] as CalendarView;
    const isFiner = calendarViews.indexOf(this.#view) < calendarViews.indexOf(finest);
    return !isFiner && date >= from && date < upTo;
  }

  #allows(from: Date, upTo: Date): boolean {
    return !(this.#earliest && upTo <= this.#earliest) && !(this.#latest && from > this.#latest);
  }

  /** A month or a year can be all that one knows of a date. */
  #drawFoot(): void {
    const date = this.#focused;
    const [year, month] = [date.getFullYear(), date.getMonth()];
    const add = (text: string, choice: ParsedDate) => {
      const button = createButton('tvl-calendar-period', () => this.#options.choose(choice));
      button.textContent = text;
      const { date, precision } = choice;
      const one = (part: string) => Number(part === precision);
      const upTo = makeDate(
        date.getFullYear() + one('y'),
        date.getMonth() + one('m'),
        date.getDate() + one('d'),
      );
      button.disabled = !this.#allows(date, upTo);
      const isChosen = precision !== 'd' && this.#chosen?.precision === precision;
      button.ariaPressed = String(isChosen && isSameDay(this.#chosen?.date, choice.date));
      return button;
    };
    const only = (period: string) => translate('only_period', { period });
    const buttons = [
      add(translate('today'), { date: makeDate(...today()), precision: 'd' }),
      add(only(`${monthText(date, 'short')} ${yearText(year)}`), {
        date: makeDate(year, month),
        precision: 'm',
      }),
      add(only(yearText(year)), { date: makeDate(year), precision: 'y' }),
    ];
    const shown = { days: buttons, months: buttons.slice(2), years: [], centuries: [] }[this.#view];
    this.#foot.replaceChildren(...shown);
  }

  #pick(cell: HTMLTableCellElement | null): void {
    if (!cell?.dataset.time || cell.ariaDisabled) return;
    const date = new Date(Number(cell.dataset.time));
    const closer = calendarViews[calendarViews.indexOf(this.#view) - 1];
    if (!closer) {
      this.#options.choose({ date, precision: 'd' });
      return;
    }
    this.#focused = date;
    this.#show(closer);
  }

  /** The day or period that has the focus counts; a month or a year would only have led to its days. */
  #finish(event: KeyboardEvent): void {
    event.preventDefault();
    event.stopPropagation();
    const target = event.target as HTMLElement;
    const isDay = this.#view === 'days' && target.matches('td');
    if (isDay || target.matches('.tvl-calendar-period')) target.click();
    this.#options.finish(event);
  }

  #onKey(event: KeyboardEvent): void {
    const { key, ctrlKey, metaKey, altKey } = event;
    if (ctrlKey || metaKey || altKey) return;
    const target = moveByKey(this.#view, this.#focused, key, event.shiftKey);
    if (target) {
      this.#focused = target;
      this.#draw();
      this.focus();
    } else if (key === 'Enter' || key === ' ') {
      this.#pick((event.target as Element).closest('td'));
    } else {
      // The browser writes the character into the field, which has the focus by then.
      if ([...key].length === 1 || key === 'Backspace') this.#options.type();
      return;
    }
    event.preventDefault();
    event.stopPropagation();
  }
}

/** Scripts find the days of a month by these names. */
function nameDay(cell: HTMLElement, date: Date, text: string): void {
  const [month, year] = [date.getMonth(), date.getFullYear()].map(String);
  Object.assign(cell.dataset, { handler: 'selectDay', month, year });
  const day = document.createElement('a');
  day.textContent = text;
  cell.append(day);
}

function today(): [year: number, month: number, day: number] {
  const now = new Date();
  return [now.getFullYear(), now.getMonth(), now.getDate()];
}

import type { Grix } from '../../component';
import {
  escapeHtml,
  formatPercent,
  getSetting,
  limitsOfSetting,
  pause,
  setSetting,
  translate,
  withWaitScreen,
} from '../../core';
import { display } from '../../diagram';
import { Dialog } from '../../widgets';
import { type CardFamily, cardFamilies } from '../cards/cardTypes';
import type { LearnCard } from '../cards/learnCard';
import { hasExamQuestions } from '../exam';
import type { LearnData } from '../learnData';
import { OutsideCards } from '../outsideCards';
import { type LearnOptions, LearnSession } from '../session';
import { emptyStats, type LearnStats, never } from '../statistics/learnStats';
import { readCardSwitches, storeCardSwitches } from './cardSwitches';
import { canStandBeside } from './diagramBeside';
import { showExamDialog } from './exam/examDialog';
import { loadMaterial, type Material } from './material';
import { missingDescriptions, tellNothingToLearn } from './notices';
import { fitScope, itemsOfScope, type Reach, reachOf, type Scope, scopeChoices } from './scopes';
import { forecastChartHtml } from './statistics/forecastChart';
import './learnDialog.css';

interface StartOptions {
  scope: Scope | undefined;
  /** Learns what isn't due, beginning with what is nearly forgotten. */
  forced: boolean;
  /** What "s" stands for; by default the items that are selected. */
  items: readonly number[] | undefined;
}

const numbers = [
  ['memorizeitemsunitsize', 'tvl-unit-size', 'mi_setting_unit_size'],
  ['memorizeitemspossibleanswercount', 'tvl-possible-answer-count', 'mi_setting_answer_count'],
  ['memorizenewcardsperday', 'tvl-new-per-day', 'mi_setting_new_per_day'],
  ['memorizereviewsperday', 'tvl-reviews-per-day', 'mi_setting_reviews_per_day'],
  ['memorizeretention', 'tvl-retention', 'mi_setting_retention'],
] as const;

const ways = [
  ['memorizeflashcards', 'tvl-flashcards', 'mi_flashcards_option'],
  ['memorizetyping', 'tvl-typing', 'mi_typing_option'],
  ['memorizetruefalse', 'tvl-true-false', 'mi_true_false_option'],
  ['memorizediagrambeside', 'tvl-diagram-beside', 'mi_diagram_beside'],
  ['memorizeocclusion', 'tvl-occlusion', 'mi_occlusion_option'],
  ['memorizelearncontext', 'tvl-learn-context-option', 'mi_learn_context_option'],
] as const;

/** What is chosen in the dialog and isn't kept. */
interface Choice {
  scope: Scope;
  /** Undefined until the user says so: then it depends on whether anything is due. */
  forced: boolean | undefined;
  browse: boolean;
  noteFilter: LearnOptions['noteFilter'];
}

const box = (name: string, text: string, on = false, more = ''): string =>
  `<label class="tvl-mi-option"><input type="checkbox" class="${name}"${on ? ' checked' : ''}><span>${escapeHtml(translate(text))}${more}</span></label>`;

/** The cards of so many items are counted while the dialog is there already. */
const manyItems = 1500;

/** Says what there is to learn, and lets the user choose from it. */
export class LearnDialog {
  readonly #grix: Grix;
  readonly #start: StartOptions;
  readonly #selected: readonly number[];
  readonly #choice: Choice;
  readonly #stay: number;
  readonly #loaded = new Map<Reach, Material>();
  readonly #outside: OutsideCards;
  #material!: Material;
  #families!: ReadonlySet<CardFamily>;
  #dialog: Dialog | undefined;
  #session!: LearnSession;
  /** Each choice of a scope may have to load; the last one counts. */
  #newest = 0;

  private constructor(grix: Grix, start: StartOptions) {
    this.#grix = grix;
    this.#start = start;
    this.#outside = new OutsideCards(grix);
    this.#stay = grix.session.stay;
    this.#selected = start.items ?? [...grix.diagram.selection.items];
    const scope = fitScope(start.scope, this.#selected);
    this.#choice = { scope, forced: start.forced || undefined, browse: false, noteFilter: 'a' };
  }

  /** Resolves when all is counted; where there is nothing to learn it says so instead. */
  static async open(grix: Grix, start: StartOptions): Promise<void> {
    const own = new LearnDialog(grix, start);
    if (!(await own.#load(own.#choice.scope)) || !(await own.#count())) return;
    if (own.#hasCards()) {
      own.#update();
      return;
    }
    own.#dialog?.close();
    tellNothingToLearn(grix, own.#undescribed);
  }

  /** The user has left the dialog, or the knowledge base. */
  get #isLeft(): boolean {
    return this.#stay !== this.#grix.session.stay || this.#dialog?.element.isConnected === false;
  }

  /** Takes a scope once all that it needs is there. False when meanwhile another one was chosen. */
  async #load(scope: Scope): Promise<boolean> {
    const own = ++this.#newest;
    const reach = reachOf(scope);
    const ask = async () => {
      const material = await loadMaterial(this.#grix, reach, this.#outside);
      if (material.reply.i.length < manyItems) await material.count();
      return material;
    };
    const material = this.#loaded.get(reach) ?? (await withWaitScreen(ask));
    if (own !== this.#newest || this.#isLeft) return false;
    this.#loaded.set(reach, material);
    this.#material = material;
    this.#choice.scope = scope;
    this.#families = readCardSwitches(material.set);
    return true;
  }

  /** Counts the cards before the user's eyes. False when they are not the ones to show any more. */
  async #count(): Promise<boolean> {
    const material = this.#material;
    if (!material.data) {
      this.#update();
      await material.count();
    }
    return material === this.#material && !this.#isLeft;
  }

  #makeSession(options: Partial<LearnOptions> = {}): LearnSession {
    const { scope, browse, noteFilter } = this.#choice;
    const { keepsRows, newToday, reviewsToday, storeCard } = this.#material.progress;
    const all: LearnOptions = {
      families: keepsRows ? this.#families : new Set(['items']),
      scopeItems: itemsOfScope(scope, this.#material, this.#selected),
      noteFilter,
      browse,
      forced: this.#choice.forced ?? false,
      atRisk: this.#start.forced,
      unitSize: getSetting('memorizeitemsunitsize'),
      answerCount: getSetting('memorizeitemspossibleanswercount'),
      newPerDay: getSetting('memorizenewcardsperday'),
      reviewsPerDay: getSetting('memorizereviewsperday'),
      retention: getSetting('memorizeretention') / 100,
      flashcards: getSetting('memorizeflashcards'),
      typing: getSetting('memorizetyping'),
      trueFalse: getSetting('memorizetruefalse'),
      reviewAll: getSetting('memorizereviewall'),
      newToday,
      reviewsToday,
      ...options,
    };
    return new LearnSession(this.#material.data!, all, storeCard);
  }

  /** Items without a description, which give no card of their own. */
  get #undescribed(): number[] {
    const scope = itemsOfScope(this.#choice.scope, this.#material, this.#selected);
    const { noteFilter } = this.#choice;
    return this.#material.undescribed
      .filter(
        ({ i, a }) => (!scope || scope.has(i)) && (noteFilter === 'a' || a >= 0 === (noteFilter === 'n')),
      )
      .map(({ i }) => i);
  }

  #hasCards(): boolean {
    const { scope } = this.#choice;
    const { data, progress } = this.#material;
    if ((scope !== 'd' && scope !== 'a') || progress.rows.size) return true;
    const isOffered = ({ family, isOnlyBrowsed }: LearnCard) =>
      !isOnlyBrowsed && (progress.keepsRows || family === 'items');
    return data!.cards.some(isOffered);
  }

  #open(): Dialog {
    const form = document.createElement('form');
    form.autocomplete = 'off';
    form.noValidate = true;
    form.innerHTML = this.#formMarkup();
    const statistics = async () => {
      const { showLearnStatistics } = await import('./statistics/statistics');
      await showLearnStatistics(this.#grix, this.#session);
    };
    const dialog = new Dialog({
      id: 'tvl-memorize-items-dialog',
      title: translate('memorize_items'),
      content: form,
      width: 550,
      buttons: [
        { text: translate('mi_start_button'), id: 'tvl-learn-start', click: () => this.#learn() },
        ...(this.#material.progress.keepsRows
          ? [{ text: translate('mi_stats_button'), click: statistics }]
          : []),
        { text: translate('mi_exam_button'), id: 'tvl-learn-exam', click: () => this.#takeExam() },
        { text: translate('cancel') },
      ],
      // A field with the focus would bring up the keyboard of a phone.
      focus: form.querySelector<HTMLElement>('.tvl-mi-summary')!,
    });
    form.addEventListener('change', (event) => this.#take(event.target as HTMLInputElement));
    form.querySelector('details')!.addEventListener('toggle', (event) => {
      const { open } = event.currentTarget as HTMLDetailsElement;
      // It says so, too, when it is open from the start.
      if (open === getSetting('memorizesettingsopen')) return;
      setSetting('memorizesettingsopen', open);
      if (open) (event.currentTarget as Element).scrollIntoView({ block: 'nearest' });
    });
    return dialog;
  }

  #find<T extends HTMLElement = HTMLInputElement>(name: string): T {
    return this.#dialog!.content.querySelector<T>(`.${name}`)!;
  }

  #formMarkup(): string {
    const { keepsRows } = this.#material.progress;
    const title = (text: string) => `<h3>${escapeHtml(translate(text))}</h3>`;
    const filters = { a: 'mi_learn_all', n: 'mi_learn_with_note', w: 'mi_learn_without_note' };
    const filterOptions = Object.entries(filters)
      .map(([value, text]) => `<option value="${value}">${escapeHtml(translate(text))}</option>`)
      .join('');
    const fields = numbers.map(([name, className, text]) => {
      const { min, max } = limitsOfSetting(name);
      return `<label>${escapeHtml(translate(text))}<input type="number" class="${className}" min="${min}" max="${max}" value="${getSetting(name)}"></label>`;
    });
    const isDiagram = this.#grix.diagram.view.displayMode === display.diagram;
    const isOffered: Partial<Record<(typeof ways)[number][0], boolean>> = {
      memorizediagrambeside: canStandBeside(),
      memorizeocclusion: isDiagram,
      memorizelearncontext: isDiagram,
    };
    const offered = ways.filter(([name]) => isOffered[name] ?? true);
    return `
      <div class="tvl-mi-summary" tabindex="-1"></div>
      <label class="tvl-mi-select-row"><span>${escapeHtml(translate('mi_scope_label'))}</span><select class="tvl-learn-scope"></select></label>
      ${box('tvl-review-all', 'mi_review_all', getSetting('memorizereviewall'))}
      ${keepsRows ? `${title('mi_section_cards')}<div class="tvl-mi-cards">${cardFamilies.map((family) => box(`tvl-card-type tvl-card-${family}`, `mi_card_${family}`, false, ' <small></small>')).join('')}</div>` : ''}
      ${title('mi_section_session')}
      ${box('tvl-force-learning', 'mi_force_learning')}
      ${box('tvl-browse-mode', 'browse_items')}
      <label class="tvl-mi-select-row"><span>${escapeHtml(translate('mi_filter_label'))}</span><select class="tvl-filter-mode">${filterOptions}</select></label>
      <details class="tvl-mi-settings"${getSetting('memorizesettingsopen') ? ' open' : ''}>
        <summary class="tvl-mi-settings-toggle">${escapeHtml(translate('mi_section_settings'))}</summary>
        <div class="tvl-mi-numbers">${fields.join('')}</div>
        ${offered.map(([name, className, text]) => box(className, text, getSetting(name))).join('')}
      </details>
      <div class="tvl-mi-missing"></div>
      <p class="tvl-mi-empty-hint" role="status" hidden>${escapeHtml(translate('mi_no_cards_hint'))}</p>`;
  }

  /** Something was chosen: it counts at once. */
  #take(field: HTMLInputElement): void {
    const { classList, checked, value } = field;
    const number = numbers.find(([, className]) => classList.contains(className));
    const way = ways.find(([, className]) => classList.contains(className));
    if (number) {
      const [name] = number;
      const { min, max } = limitsOfSetting(name);
      const typed = Number.parseInt(value, 10);
      if (Number.isFinite(typed)) setSetting(name, Math.min(max, Math.max(min, typed)));
      field.value = String(getSetting(name));
    } else if (way) setSetting(way[0], checked);
    else if (classList.contains('tvl-review-all')) {
      setSetting('memorizereviewall', checked);
      this.#loaded.clear();
      void this.#changeScope(this.#choice.scope);
      return;
    } else if (classList.contains('tvl-force-learning')) this.#choice.forced = checked;
    else if (classList.contains('tvl-browse-mode')) this.#choice.browse = checked;
    else if (classList.contains('tvl-filter-mode'))
      this.#choice.noteFilter = value as LearnOptions['noteFilter'];
    else if (classList.contains('tvl-card-type')) this.#takeCardSwitches();
    else if (classList.contains('tvl-learn-scope')) {
      void this.#changeScope(value as Scope);
      return;
    }
    this.#update();
  }

  #takeCardSwitches(): void {
    this.#families = new Set(cardFamilies.filter((family) => this.#find(`tvl-card-${family}`).checked));
    storeCardSwitches(this.#families, this.#material.set);
    this.#grix.learning.map?.scheduleRefresh(0);
  }

  async #changeScope(scope: Scope): Promise<void> {
    try {
      if ((await this.#load(scope)) && (await this.#count())) this.#update();
    } catch (error) {
      this.#update();
      throw error;
    }
  }

  /** Shows what there is with the present choice, without numbers until the cards are counted. */
  #update(): void {
    this.#dialog ??= this.#open();
    this.#showScopes();
    this.#find('tvl-mi-missing').replaceChildren(
      ...missingDescriptions(this.#grix, this.#undescribed, () => this.#dialog!.close()),
    );
    const summary = this.#find('tvl-mi-summary');
    const { data, progress } = this.#material;
    summary.ariaBusy = String(!data);
    const { buttons } = this.#dialog;
    if (!data) {
      for (const button of buttons.slice(0, -1)) button.disabled = true;
      this.#showSwitches();
      // Takes the room that the numbers will need.
      const expected = progress.rows.size ? { dueWeek: 1, forecast: [1] } : {};
      summary.innerHTML = this.#summaryMarkup({ ...emptyStats(), ...expected }, false);
      return;
    }
    const { forced } = this.#choice;
    this.#session = this.#makeSession();
    const stats = this.#session.getLearnStats();
    const isEmptyToday = forced === undefined && !this.#choice.browse && !this.#session.hasQuestion;
    const limitReached = isEmptyToday && (this.#session.newLimitReached || this.#session.reviewLimitReached);
    const isForced = forced ?? isEmptyToday;
    if (isForced && forced === undefined) this.#session = this.#makeSession({ forced: true });
    this.#find('tvl-force-learning').checked = isForced;
    this.#find('tvl-force-learning').disabled = this.#choice.browse;
    summary.innerHTML = this.#summaryMarkup(stats, limitReached);
    this.#showSwitches(this.#session.cardCounts);
    const { hasQuestion } = this.#session;
    buttons[0]!.disabled = !hasQuestion;
    if (progress.keepsRows) buttons[1]!.disabled = false;
    void this.#offerExam(data, this.#session);
    this.#find('tvl-mi-empty-hint').hidden = hasQuestion;
  }

  async #offerExam(data: LearnData, session: LearnSession): Promise<void> {
    const isWanted = () => session === this.#session && data === this.#material.data && !this.#isLeft;
    await pause();
    const isPossible = await hasExamQuestions(data, session, isWanted);
    if (isWanted()) this.#dialog!.buttons.at(-2)!.disabled = !isPossible;
  }

  #showScopes(): void {
    const { scope } = this.#choice;
    const nameOf = (id: number) => this.#grix.diagram.view.drawn?.getItem(id)?.text ?? '';
    const choices = scopeChoices(scope, this.#material, this.#selected, nameOf);
    this.#find<HTMLSelectElement>('tvl-learn-scope').replaceChildren(
      ...choices.map(([value, name]) => new Option(name, value, false, value === scope)),
    );
  }

  /** The switches of the cards, with how many there are. */
  #showSwitches(counts?: Record<CardFamily, number>): void {
    this.#find('tvl-typing').disabled = !getSetting('memorizeflashcards');
    if (!this.#material.progress.keepsRows) return;
    for (const family of cardFamilies) {
      const field = this.#find(`tvl-card-${family}`);
      field.checked = this.#families.has(family);
      field.nextElementSibling!.querySelector('small')!.textContent = String(counts?.[family] ?? '');
    }
    this.#find('tvl-card-unlabeled').disabled = !this.#families.has('relations');
  }

  #summaryMarkup(stats: LearnStats, limitReached: boolean): string {
    const { progress, dueElsewhere } = this.#material;
    const { dueNow, dueWeek, newCount, newLater, learnedPercent, daysToNext } = stats;
    const dueOutside = stats.dueOutside + dueElsewhere;
    const tile = (name: string, value: string | number, text: string) =>
      `<div class="tvl-mi-tile ${name}"><b>${value}</b><span>${escapeHtml(translate(text))}</span></div>`;
    const short = [
      dueOutside > 0 && translate('mi_due_outside', { count: dueOutside }),
      dueWeek > 0 && translate('mi_week_short', { count: dueWeek }),
      progress.keepsRows &&
        progress.newToday + progress.reviewsToday > 0 &&
        translate('mi_today_short', { new: progress.newToday, reviews: progress.reviewsToday }),
    ].filter((text) => text !== false);
    const lines = [short.join(' · ')];
    const days = daysToNext - 1;
    if (limitReached) lines.push(translate('mi_daily_limit_reached'));
    else if (days > 0 && daysToNext < never && !dueOutside) {
      lines.push(
        days === 1
          ? translate('mi_days_until_next_learn_session_one')
          : translate('mi_days_until_next_learn_session', { days }),
      );
    }
    return `<div class="tvl-mi-tiles">
        ${tile('tvl-mi-due', dueNow + dueOutside, 'mi_due_now')}
        ${tile('tvl-mi-new', newCount, 'mi_new_label')}
        ${tile('tvl-mi-learned', formatPercent(learnedPercent / 100), 'mi_learned_label')}
      </div>${lines
        .filter(Boolean)
        .map((line) => `<p>${escapeHtml(line)}</p>`)
        .join(
          '',
        )}${forecastChartHtml(stats.forecast, getSetting('memorizenewcardsperday'), newCount + newLater)}`;
  }

  #takeExam(): void {
    const { data, reply } = this.#material;
    if (data) showExamDialog(this.#grix, this.#session, data, reply);
  }

  #learn(): boolean {
    // A number that was typed last may not have been taken yet.
    (document.activeElement as HTMLElement | null)?.blur();
    this.#update();
    if (!this.#material.data || !this.#session.hasQuestion) return false;
    this.#grix.learning.begin(this.#session, this.#material.progress);
    return true;
  }
}

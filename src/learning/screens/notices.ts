import type { Grix } from '../../component';
import { escapeHtml, makeElement, translate } from '../../core';
import { Dialog, showMessage } from '../../widgets';
import type { LearnSession } from '../session';
import { never } from '../statistics/learnStats';

const notice = { id: 'tvl-learn-notice-dialog', width: 420 };

/** Says how many items have no description; its link closes where it stands and selects them. */
export function missingDescriptions(grix: Grix, ids: readonly number[], close: () => void): HTMLElement[] {
  if (!ids.length) return [];
  const hint = document.createElement('p');
  hint.className = 'tvl-learn-missing-descriptions';
  const [one, many] = ['mi_missing_descriptions_one', 'mi_missing_descriptions'];
  hint.append(translate(ids.length === 1 ? one : many, { count: ids.length }), ' ');
  const { selection, view } = grix.diagram;
  const drawn = ids.filter((id) => view.drawn?.getItem(id));
  if (!drawn.length) return [hint];
  const link = makeElement(
    'tvl-show-missing-descriptions',
    translate('mi_show_missing_descriptions'),
    'button',
  );
  link.type = 'button';
  link.addEventListener('click', () => {
    close();
    const [first] = drawn;
    selection.select(first!, -1, { scroll: true });
    if (view.editMode) selection.selectPlaces(drawn.reverse().map((item) => ({ item, relation: -1 })));
  });
  hint.append(link);
  return [hint];
}

export function tellNothingToLearn(grix: Grix, undescribed: readonly number[]): void {
  const text = document.createElement('p');
  text.textContent = translate('no_items_to_learn_dlg');
  const content = document.createElement('div');
  const dialog = new Dialog({
    ...notice,
    title: translate('no_items_to_learn'),
    content,
    buttons: [{ text: translate('ok') }],
  });
  content.append(text, ...missingDescriptions(grix, undescribed, () => dialog.close()));
}

/** How a unit went, and when there is more. */
export function tellFinished(session: LearnSession): Promise<void> {
  const { rightCount, wrongCount, daysToMore: days } = session;
  const counts = { questions: rightCount + wrongCount, correct: rightCount };
  const text = () => {
    if (days >= never) return translate('finished_learning_never', counts);
    if (days < 1) return translate('finished_learning_dlg_one', counts);
    if (days === 1) return translate('finished_learning_tomorrow', counts);
    return translate('finished_learning_dlg', { ...counts, days });
  };
  return showMessage({ ...notice, title: translate('finished_learning'), content: text() });
}

/** Whether the user goes on with a unit that he left. Undefined: he does neither. */
export function askToContinue(session: LearnSession): Promise<boolean | undefined> {
  const { progressPercent } = session;
  const { length } = session.queue;
  const cards = length === 1 ? 'mi_continue_cards_one' : 'mi_continue_cards';
  const summary = `${translate(cards, { count: length })} · ${translate('already_learned', { percent: progressPercent })}`;
  return new Promise((resolve) => {
    let answer: boolean | undefined;
    const say = (wanted: boolean) => () => {
      answer = wanted;
    };
    new Dialog({
      ...notice,
      title: translate('continue_learning'),
      markup: `<p>${escapeHtml(translate('question_continue_learning_dlg'))}</p><p class="tvl-continue-summary">${escapeHtml(summary)}</p>`,
      buttons: [
        { text: translate('mi_go_on'), click: say(true) },
        { text: translate('mi_start_anew'), click: say(false) },
      ],
      onclose: () => resolve(answer),
    });
  });
}

import type { Grix } from '../../../component';
import {
  escapeHtml,
  getSetting,
  limitsOfSetting,
  setSetting,
  translate,
  withWaitScreen,
} from '../../../core';
import { Dialog } from '../../../widgets';
import { LearnExam } from '../../exam';
import type { LearnReply } from '../../items';
import type { LearnData } from '../../learnData';
import type { LearnSession } from '../../session';
import { tellNothingToLearn } from '../notices';
import { runExam } from './runExam';
import './exam.css';

const fields = [
  {
    setting: 'memorizeexamcount',
    name: 'tvl-exam-count',
    before: 'mi_exam_count_1',
    after: 'mi_exam_count_2',
  },
  {
    setting: 'memorizeexamminutes',
    name: 'tvl-exam-minutes',
    before: 'mi_exam_minutes_1',
    after: 'mi_exam_minutes_2',
  },
] as const;

/** Asks how long the exam shall be, and begins it with the cards in the scope of a session. */
export function showExamDialog(grix: Grix, session: LearnSession, data: LearnData, reply: LearnReply): void {
  const form = document.createElement('form');
  form.noValidate = true;
  form.autocomplete = 'off';
  const text = (key: string) => escapeHtml(translate(key).trim());
  const rows = fields.map(({ setting, name, before, after }) => {
    const { min, max } = limitsOfSetting(setting);
    return `<label for="${name}-input">${text(before)}</label>
      <input type="number" id="${name}-input" class="${name}" min="${min}" max="${max}" value="${getSetting(setting)}">
      <span>${text(after)}</span>`;
  });
  form.innerHTML = `<div class="tvl-exam-grid">${rows.join('')}</div>
    <p class="tvl-exam-info">${text('mi_exam_info')}</p>`;
  const start = async () => {
    for (const { setting, name } of fields) {
      const typed = Number.parseInt(form.querySelector<HTMLInputElement>(`.${name}`)!.value, 10);
      const { min, max } = limitsOfSetting(setting);
      if (Number.isFinite(typed)) setSetting(setting, Math.min(max, Math.max(min, typed)));
    }
    const [count, minutes] = [getSetting('memorizeexamcount'), getSetting('memorizeexamminutes')];
    const exam = await withWaitScreen(() => LearnExam.make(data, session, reply, count, minutes));
    if (exam.questions.length) runExam(grix, exam);
    else tellNothingToLearn(grix, []);
  };
  new Dialog({
    id: 'tvl-exam-dialog',
    title: translate('mi_exam_title'),
    content: form,
    width: 420,
    buttons: [{ text: translate('mi_exam_start'), click: () => void start() }, { text: translate('cancel') }],
  });
}

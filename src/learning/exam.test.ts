import { afterEach, describe, expect, it, vi } from 'vitest';
import { hasExamQuestions, isRight, LearnExam } from './exam';
import { LearnData } from './learnData';
import { LearnSession } from './session';
import { makeReply, readExampleReply } from './testing/makeReply';
import { allOptions } from './testing/options';

const reply = readExampleReply('example1_en');

async function makeExam(count: number, minutes = 0, answerCount = 4, from = reply) {
  const data = await LearnData.prepare(from, new Map());
  const session = new LearnSession(data, { ...allOptions, answerCount });
  return LearnExam.make(data, session, from, count, minutes);
}

afterEach(() => {
  vi.useRealTimers();
});

describe('an exam', () => {
  it('has the questions that were wanted, each with one right answer', async () => {
    const exam = await makeExam(30, 0, 10);
    expect(exam.questions).toHaveLength(30);
    for (const { quiz, options } of exam.questions) {
      expect(options.length).toBeLessThanOrEqual(6);
      expect(options[quiz.rightPosition]).toBe(quiz.solution);
      expect(new Set(options.map(({ text }) => text)).size).toBe(options.length);
    }
    expect((await makeExam(5000)).questions.length).toBeLessThan(1000);
  });

  it('asks about the same twice only when there is nothing else', async () => {
    const keys = ({ questions }: LearnExam) => questions.map(({ quiz }) => quiz.card.siblingKey);
    const all = keys(await makeExam(5000));
    const different = new Set(all).size;
    expect(different).toBeLessThan(all.length);
    expect(new Set(keys(await makeExam(different))).size).toBe(different);
    // Nor does a question come again that has several right answers.
    const texts = (await makeExam(60)).questions.map(({ quiz }) => quiz.card.front.text);
    expect(new Set(texts).size).toBe(60);
    // A third question about one relation comes last of all.
    const countIn = (list: string[], key: string) => list.filter((each) => each === key).length;
    const pairs = [...new Set(all)].reduce((sum, key) => sum + Math.min(2, countIn(all, key)), 0);
    expect(pairs).toBeLessThan(all.length);
    const some = keys(await makeExam(pairs));
    expect(Math.max(...some.map((key) => countIn(some, key)))).toBe(2);
  });

  it('finds out at once that a long list of alike items has no question', async () => {
    const items = Array.from({ length: 500 }, (_, k) => ({ name: `Place ${k}`, description: 'A village' }));
    const data = await LearnData.prepare(makeReply(items), new Map());
    const session = new LearnSession(data, allOptions);
    const tried = vi.spyOn(data, 'makeExamQuestion');
    expect(await hasExamQuestions(data, session, () => true)).toBe(false);
    expect(tried.mock.calls.length).toBeLessThan(50);
  });

  it('says what a wrong answer would have meant, without half a formula', async () => {
    const long = `${'It goes on. '.repeat(19)}\\(a=\\frac{b}{c}\\) and on`;
    const two = makeReply([
      { name: 'Alpha', description: 'The first letter' },
      { name: 'Beta', description: long },
    ]);
    const exam = await makeExam(2, 0, 4, two);
    const question = exam.questions.find(({ quiz }) => quiz.solution.text === 'Alpha')!;
    expect(exam.explain(question)).toBe('');
    question.answer = question.quiz.rightPosition === 0 ? 1 : 0;
    expect(exam.explain(question)).toBe(`${'It goes on. '.repeat(19)}…`);
  });

  it('is answered in any order, and counts only what was right in the end', async () => {
    const exam = await makeExam(4);
    const [first, , third] = exam.questions;
    exam.choose(first!.quiz.rightPosition === 0 ? 1 : 0);
    expect(exam.move(-1)).toBe(false);
    exam.move(2);
    exam.choose(third!.quiz.rightPosition);
    exam.move(-2);
    exam.choose(first!.quiz.rightPosition);
    exam.submit();
    exam.choose(first!.quiz.rightPosition === 0 ? 1 : 0);
    expect(exam.questions.map(isRight)).toEqual([true, false, true, false]);
    expect(exam.answeredCount).toBe(2);
    const branches = exam.resultsBy('branch');
    expect(branches.reduce((sum, { total }) => sum + total, 0)).toBe(4);
    const shares = branches.map(({ right, total }) => right / total);
    expect(shares).toEqual(shares.toSorted());
  });

  it('finds an end where items stand above each other in a ring', async () => {
    const ring = makeReply([
      { name: 'Alpha', description: 'The first letter' },
      { name: 'Beta', description: 'Comes second' },
      { name: 'Gamma', description: 'Third of all' },
    ]);
    for (const [index, item] of ring.i.entries()) item.p = (index + 1) % 3;
    expect((await makeExam(3, 0, 4, ring)).questions).toHaveLength(3);
  });

  it('has so many minutes', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: 0 });
    const exam = await makeExam(2, 1);
    expect(exam.secondsLeft).toBe(60);
    vi.setSystemTime(90_000);
    expect(exam.secondsLeft).toBe(0);
  });
});

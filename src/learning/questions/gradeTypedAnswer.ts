import { normalizeAnswerText } from '../texts/answerTexts';
import { collectWholeVariants } from '../texts/blanks';
import type { QuizQuestion } from './question';
import { era, isSameDate } from './typedDates';

/** How many letters have to be put in, taken out or changed; more than `most` don't matter. */
function countSlips(one: string, other: string, most: number): number {
  if (Math.abs(one.length - other.length) > most) return most + 1;
  let previous = Array.from({ length: other.length + 1 }, (_, index) => index);
  for (let i = 1; i <= one.length; i++) {
    const row = [i];
    for (let j = 1; j <= other.length; j++) {
      const changed = previous[j - 1]! + (one[i - 1] === other[j - 1] ? 0 : 1);
      row.push(Math.min(changed, previous[j]! + 1, row[j - 1]! + 1));
    }
    previous = row;
  }
  return previous[other.length]!;
}

const numbersIn = (text: string): string => (text.match(/\p{N}+/gu) ?? []).join(' ');

/** What counts as the name: also without an article, and without what stands in brackets behind it. */
const waysToSay = (answer: string): string[] => [
  ...collectWholeVariants(answer),
  ...collectWholeVariants(answer.replace(/\s*[([][^)\]]*[)\]]\s*$/, '')),
];

/** One of several words for a thing is enough: "town" for "town, city", but not "Marie" for "Curie, Marie". */
const splitWords = (answer: string): string[] => answer.split(/;|\s\/\s|,(?=\s*\p{Ll})/u);

const withGender = 'der|die|das|de[mns]|ein(?:e[mnrs]?)?|el|la|los|las|un|una|unos|unas';
/** Says nothing before a typed answer, unless the right one has its own, which has to be known: "der See". */
const article = new RegExp(`^(?:the|an?|${withGender}) `);
const ownArticle = new RegExp(`^(?:${withGender}) `);

const toCompare = (answers: readonly string[]): string[] =>
  answers.flatMap(waysToSay).map(normalizeAnswerText).filter(Boolean);

function isSlip(typed: string, accepted: readonly string[]): boolean {
  return accepted.some((each) => {
    const allowed = Math.min(3, Math.ceil(each.length / 6));
    return numbersIn(each) === numbersIn(typed) && countSlips(typed, each, allowed) <= allowed;
  });
}

/**
 * 3 right, 2 nearly, 1 wrong. Case, accents and punctuation don't matter. A wrong number is no slip, nor is the name of
 * something else, which `names` holds as they are compared.
 */
export function gradeTypedAnswer(
  { card, accepted: right }: QuizQuestion,
  typed: string,
  names: ReadonlySet<string>,
): 1 | 2 | 3 {
  const isDate = card.cardType === 'date';
  const isBeforeZero = isDate && /(?:^| )-\d/.test(card.back.text);
  const answer = normalizeAnswerText(isBeforeZero ? typed.replace(era, '') : typed);
  if (!answer) return 1;
  const words = isDate ? right : [...right, ...card.notWrong].flatMap((each) => [each, ...splitWords(each)]);
  const accepted = toCompare(words);
  if (accepted.includes(answer)) return 3;
  if (isDate) return isSameDate(typed, card.back.text) ? 3 : 1;
  const isAnother = (text: string) =>
    names.has(text) || card.wrongAnswers.some((wrong) => normalizeAnswerText(wrong) === text);
  if (isAnother(answer)) return 1;
  const bare = answer.replace(article, '');
  const acceptedBare = toCompare(words.filter((each) => !ownArticle.test(normalizeAnswerText(each))));
  if (acceptedBare.includes(bare)) return 3;
  if (isAnother(bare)) return 1;
  return isSlip(answer, accepted) || isSlip(bare, acceptedBare) ? 2 : 1;
}

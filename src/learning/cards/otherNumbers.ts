import { shifts } from './dateCards';

const numerals = [
  'zero one two three four five six seven eight nine ten eleven twelve',
  'null eins zwei drei vier fünf sechs sieben acht neun zehn elf zwölf',
  'cero uno dos tres cuatro cinco seis siete ocho nueve diez once doce',
].map((words) => words.split(' '));

/** What comes into question where a text is asked: among words a number would stand out, and the other way round. */
type NumberKind = 'digits' | 'numeral' | 'none';
export function numberKindOf(text: string): NumberKind {
  if (/^[+\-−~]?\d/.test(text)) return 'digits';
  return numerals.some((words) => words.includes(text.toLowerCase())) ? 'numeral' : 'none';
}

const lastNumber = /(?<!\d[.,]?)\d+(?:[.,]\d+)*(?=\D*$)/;
const steps = [1, -1, 2, -2, 3, -3, 4, 5, 6];

/** Puts separators where the number had them. */
function writeLike(like: string, value: number): string {
  const decimals = /[.,]\d{1,2}$/.exec(like)?.[0].length ?? 1;
  let digits = String(value).padStart(decimals, '0');
  for (const { index, 0: separator } of [...like.matchAll(/[.,]/g)].reverse()) {
    const place = digits.length - (like.length - index - 1);
    if (place > 0) digits = digits.slice(0, place) + separator + digits.slice(place);
  }
  return digits;
}

/** Whether two texts with digits are of one kind: as long, and with the same unit. */
export function isLikeNumber(text: string, other: string): boolean {
  const shapeOf = (each: string) => each.replace(/\d/g, '0');
  return shapeOf(text) === shapeOf(other);
}

/** Other numbers in the place of one: years near by, amounts that differ as much as a guess does. */
export function findOtherNumbers(text: string): string[] {
  const words = numerals.find((each) => each.includes(text.toLowerCase()));
  if (words) {
    const place = words.indexOf(text.toLowerCase());
    return steps.map((step) => words[place + step]).filter((word) => word !== undefined);
  }
  const [number] = lastNumber.exec(text) ?? [];
  if (!number) return [];
  const value = Number(number.replace(/\D/g, ''));
  const isYear = /^(?:1\d|20)\d\d$/.test(number);
  const order = 10 ** (String(value).length - 1);
  const unit = value === 0 ? 10 : order > 1 && value < 3 * order ? order / 2 : order;
  const others = (isYear ? shifts.y : steps.map((step) => step * unit)).map((shift) => value + shift);
  return others
    .filter((other) => other > 0)
    .map((other) => text.replace(lastNumber, () => writeLike(number, other)));
}

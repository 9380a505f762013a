import type { Grix } from '../../../component';
import type { LearnCard } from '../../cards/learnCard';

/** The picture of a card's item, if it has one. */
export function pictureOf({ session }: Grix, { subjects, kind }: LearnCard): HTMLImageElement[] {
  const record = kind === 0 ? subjects[0]?.record : undefined;
  if (!record) return [];
  const kept = session.itemImageCache.get(record.i)?.image;
  const source = record.k
    ? `data:image/png;base64,${record.k}`
    : kept instanceof HTMLImageElement
      ? kept.src
      : '';
  if (!source) return [];
  const picture = new Image();
  picture.className = 'tvl-quiz-picture';
  picture.alt = '';
  picture.src = source;
  return [picture];
}

const partPicture = 'img.tvl-io-img';

/** Where a picture with a hidden part is asked, no answer may show the whole one. */
export function hidePartPictures(asked: HTMLElement, answers: readonly HTMLElement[]): void {
  if (!asked.querySelector(partPicture)) return;
  for (const answer of answers) answer.querySelector(partPicture)?.remove();
}

/** The picture with the hidden part and the whole one stand in one place: a click changes between them. */
export function joinPartPictures(asked: HTMLElement, answer: HTMLElement): void {
  const hidden = asked.querySelector<HTMLImageElement>(partPicture);
  const whole = answer.querySelector<HTMLImageElement>(partPicture);
  if (!hidden || !whole) return;
  whole.remove();
  let [shown, other] = [hidden.src, whole.src];
  const change = () => {
    [shown, other] = [other, shown];
    hidden.src = shown;
  };
  hidden.addEventListener('click', change);
  change();
}

import { clauseBreak, gap, sharedOccurrences, type TermText } from './terms';

/** What has been merged into the place before; to undo it, where the phrase ended in a stop word. */
interface Merge {
  into: number;
  undo?: { first: number; second: number };
}

/** Longer phrases are repeated sentences, not terms. */
const mostPasses = 50;

/** Makes one term of words that often follow each other. Phrases never begin or end with a stop word. */
export function mergeCollocations(text: TermText): void {
  const merges = new Map<number, Merge>();
  for (let pass = 0; pass < mostPasses; pass++) if (!mergeOnce(text, merges)) break;
  const { sequence } = text;
  for (let place = sequence.length - 1; place >= 0; place--) {
    const merge = merges.get(place);
    if (merge?.undo) {
      sequence[merge.into] = merge.undo.first;
      sequence[place] = merge.undo.second;
    } else if (merge) place = merge.into;
  }
}

/** One pass, in which a phrase grows by one word at most; tells whether any did. */
function mergeOnce({ terms, sequence }: TermText, merges: Map<number, Merge>): boolean {
  const keyOf = (first: number, second: number) => first * 2 ** 26 + second;
  const counts = new Map<number, number>();
  /** Calls for each term after one that is no stop word; the step says whether it took the term. */
  const walk = (step: (before: number, place: number) => boolean) => {
    let before = -1;
    for (const [place, id] of sequence.entries()) {
      if (id === gap) continue;
      const isTaken = before >= 0 && id !== clauseBreak && step(before, place);
      before = isTaken || terms[sequence[place]!]!.isStop ? -1 : place;
    }
  };

  walk((before, place) => {
    const key = keyOf(sequence[before]!, sequence[place]!);
    counts.set(key, (counts.get(key) ?? 0) + 1);
    return false;
  });

  const phrases = new Map<number, number>();
  let merged = false;
  walk((before, place) => {
    const [first, second] = [sequence[before]!, sequence[place]!];
    const key = keyOf(first, second);
    const count = counts.get(key)!;
    const term = terms[second]!;
    if (count < 2 || term.endsInStop) return false;

    let next = place + 1;
    while (sequence[next] === gap) next++;
    const follower = sequence[next] ?? clauseBreak;
    const rival = term.isStop || terms[follower]!.isStop ? undefined : keyOf(second, follower);
    const rivalCount = rival === undefined ? 0 : (counts.get(rival) ?? 0);
    if (count < rivalCount) return false;

    let phrase = phrases.get(key);
    if (phrase === undefined) {
      const occurrences = sharedOccurrences(terms[first]!, term);
      phrase = terms.push({ isStop: false, endsInStop: term.isStop, count: 0, occurrences }) - 1;
      phrases.set(key, phrase);
    }
    terms[phrase]!.count++;
    merges.set(place, { into: before, ...(term.isStop && { undo: { first, second } }) });
    sequence[before] = phrase;
    sequence[place] = gap;
    if (rival !== undefined) counts.set(rival, rivalCount - 1);
    merged = true;
    return true;
  });
  return merged;
}

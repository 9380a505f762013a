import { languageData, splitWords } from './languages';

const opening = '([{«»"\'„“‘’”';
const closing = ',.!?;:)]}«»"\'“‘’”';
/** What stands around words without ending or beginning anything. */
const clutter = String.raw`\d()[\]{}«»"'„“‘’”`;
const longestAbbreviation = 50;
const isOrdinal = (token: string): boolean => /^\d{0,2}\.$/.test(token);

/** The end is looked for once in each run of such characters, not from every one of them. */
const trailing = (more = ''): RegExp => new RegExp(`(?<![${clutter}${more}])[${clutter}${more}]+$`);
const [clutterEnd, clauseEnd, sentenceEnd] = [trailing(), trailing('!?;:'), trailing('!?;')];
const openingStart = new RegExp(`^[${opening.replace(/[[\]]/g, '\\$&')}]+`);

export interface WordOptions {
  language: string;
  /** What the user adds, separated by blanks. */
  endings: string;
  abbreviations: string;
}

/** How the words of one language are taken out of a text and brought to their stems. */
export class Words {
  readonly #endings = new Map<number, Set<string>>();
  readonly #lengths: number[];
  readonly #abbreviations: Set<string>;
  readonly #elisions: RegExp | undefined;
  readonly #stems = new Map<string, string>();

  constructor({ language, endings, abbreviations }: WordOptions) {
    const data = Object.hasOwn(languageData, language) ? languageData[language] : undefined;
    for (const ending of splitWords(`${data?.endings ?? ''} ${endings}`)) {
      const set = this.#endings.get(ending.length) ?? new Set();
      this.#endings.set(ending.length, set.add(ending));
    }
    this.#lengths = [...this.#endings.keys()].sort((a, b) => b - a);
    this.#abbreviations = new Set(
      splitWords(`${data?.abbreviations ?? ''} ${abbreviations}`).map(
        (word) => `${word.replace(/\.$/, '')}.`,
      ),
    );
    this.#elisions = data?.elisions;
  }

  /** The word without its endings; words of one stem count as one. */
  stemWord(word: string): string {
    const known = this.#stems.get(word);
    if (known !== undefined) return known;
    let stem = this.withoutElision(word.replace(/’/g, "'"));
    for (let cut: number | undefined = 0; cut !== undefined; ) {
      stem = stem.slice(0, stem.length - cut);
      cut = this.#lengths.find(
        (length) => stem.length > length && this.#endings.get(length)!.has(stem.slice(-length)),
      );
    }
    this.#stems.set(word, stem);
    return stem;
  }

  /** "l'amour" is about "amour". */
  withoutElision(word: string): string {
    const found = this.#elisions?.exec(word.replace(/’/g, "'"));
    return found ? word.slice(found[0].length) : word;
  }

  isAbbreviation(token: string): boolean {
    return token.length < longestAbbreviation && this.#abbreviations.has(token.toLowerCase());
  }

  /** The token without the punctuation around it; abbreviations may keep their dot. */
  trimWordPunctuation(token: string, withoutDots: boolean): string {
    let word = token;
    for (let before = ''; before !== word; ) {
      before = word;
      if (opening.includes(word[0] ?? ' ')) word = word.slice(1);
      const stays = isOrdinal(word) || (!withoutDots && this.isAbbreviation(word));
      if (!stays && closing.includes(word.at(-1) ?? ' ')) word = word.slice(0, -1);
    }
    return word;
  }

  endsClause(token: string): boolean {
    if (!closing.includes(token.at(-1) ?? ' ') || isOrdinal(token)) return false;
    return !this.isAbbreviation(token.replace(openingStart, '').replace(clauseEnd, ''));
  }

  endsSentence(token: string): boolean {
    const end = token.replace(clutterEnd, '');
    if (end.length <= 2 || !'.!?;'.includes(end.at(-1)!) || isOrdinal(end)) return false;
    return !this.isAbbreviation(token.replace(openingStart, '').replace(sentenceEnd, ''));
  }
}

export const opensClause = (token: string): boolean => opening.includes(token[0] ?? ' ');

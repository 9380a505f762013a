import { translate } from '../../../core';
import { textOfHtml, tidy } from '../../text/plainText';
import type { WantedArticle } from './articleImport';
import type { Wiki, WikiHit } from './wikiApi';

/** The text with the words marked that were searched. */
function markWords(text: string, words: readonly string[]): Node[] {
  const lower = text.toLowerCase();
  const nodes: Node[] = [];
  let done = 0;
  while (done < text.length) {
    const found = words
      .map((word) => ({ word, place: lower.indexOf(word, done) }))
      .filter(({ place }) => place >= 0)
      .sort((a, b) => a.place - b.place || b.word.length - a.word.length)[0];
    // Some letters have another length in small letters: then nothing is marked.
    if (!found || lower.length !== text.length) break;
    const mark = document.createElement('mark');
    mark.textContent = text.slice(found.place, found.place + found.word.length);
    nodes.push(document.createTextNode(text.slice(done, found.place)), mark);
    done = found.place + found.word.length;
  }
  return [...nodes, document.createTextNode(text.slice(done))];
}

/** The articles that a search found, to be ticked off. */
export class SearchResults {
  readonly element = document.createElement('div');
  readonly #list = document.createElement('div');
  readonly #message = document.createElement('p');
  #hits: { hit: WikiHit; box: HTMLInputElement }[] = [];
  #searches = 0;
  /** What is shown belongs to an older search: it can't be taken. */
  isOutdated = true;

  constructor() {
    this.element.className = 'tvl-search-results';
    this.#message.className = 'tvl-exchange-note';
    this.#message.setAttribute('role', 'status');
    this.element.append(this.#message, this.#list);
  }

  get chosen(): WantedArticle[] {
    return this.#hits
      .filter(({ box }) => box.checked)
      .map(({ hit: { title, snippet } }) => ({ title, snippet }));
  }

  /** Shows what a wiki finds. An answer that comes after a newer search is dropped. */
  async search(wiki: Wiki, text: string, limit: number): Promise<boolean> {
    const search = ++this.#searches;
    if (!text) {
      this.#show([], '');
      this.#say('wiki_enter_text');
      return false;
    }
    this.#say('wiki_searching');
    const hits = await wiki.search(text, limit);
    if (search !== this.#searches) return false;
    if (!hits) {
      this.#say('wiki_search_failed');
      return false;
    }
    this.#show(hits, text);
    this.isOutdated = false;
    this.#say(hits.length ? '' : 'wiki_nothing_found');
    return true;
  }

  /** Asks the user to choose something. */
  remind(): void {
    if (this.#hits.length) this.#say('wiki_choose_articles');
  }

  #say(key: string): void {
    this.#message.textContent = key && translate(key);
  }

  #show(hits: WikiHit[], text: string): void {
    const words = text
      .toLowerCase()
      .split(/[\s()]+/)
      .filter(Boolean);
    this.#hits = hits.map((hit) => {
      const box = document.createElement('input');
      box.type = 'checkbox';
      box.checked = true;
      return { hit, box };
    });
    const lines = this.#hits.map(({ hit, box }, index) => {
      const line = document.createElement('label');
      const title = document.createElement('span');
      title.className = 'tvl-title';
      title.append(box, `${index + 1}) `, ...markWords(hit.title, words));
      line.append(title);
      const snippet = tidy(textOfHtml(hit.snippet));
      if (snippet) {
        const part = document.createElement('span');
        part.className = 'tvl-snippet';
        part.append(...markWords(snippet, words));
        line.append(part);
      }
      return line;
    });
    this.#list.replaceChildren(...lines);
  }
}

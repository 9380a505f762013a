import { htmlToText, translate } from '../core';
import { askQuestion } from '../widgets';

const shownLength = 500;

/** The texts that the person at a dialog has seen. No other may be written over without a question. */
export class KnownTexts<Change extends string, Key extends string> {
  /** Each text as it is named in the request and in the reply. */
  readonly #fields: readonly (readonly [Change, Key])[];
  readonly #known: Set<unknown>;
  /** The person wants to go on editing instead of replacing what somebody else has written. */
  isHeldBack = false;

  constructor(fields: readonly (readonly [Change, Key])[], stored: Record<Key, unknown>) {
    this.#fields = fields;
    this.#known = new Set(fields.map(([, key]) => stored[key]));
  }

  /** Gives the changes back when they may be stored. Asks when somebody else has written one of these texts. */
  async confirm<Changes extends { [Name in Change]?: unknown }>(
    changes: Changes,
    stored: Record<Key, unknown>,
  ): Promise<Changes | undefined> {
    this.isHeldBack = !(await this.#mayReplace(changes, stored));
    return this.isHeldBack ? undefined : changes;
  }

  async #mayReplace(changes: { [Name in Change]?: unknown }, stored: Record<Key, unknown>): Promise<boolean> {
    const changed = this.#fields.filter(([name]) => changes[name] !== undefined);
    // Texts that were sent may be stored although the answer got lost.
    for (const [name] of changed) {
      const sent = String(changes[name]);
      this.#known.add(sent);
      // The reply says apart from the name that a relation is shown as a table.
      this.#known.add(sent.replace(/^T:/, ''));
    }
    const other = changed.find(([, key]) => !this.#known.has(stored[key]));
    for (const [, key] of changed) this.#known.add(stored[key]);
    return !other || this.#ask(htmlToText(String(stored[other[1]])).trim());
  }

  #ask(text: string): Promise<boolean> {
    const shown = text.length > shownLength ? `${text.slice(0, shownLength)}…` : text;
    return askQuestion({
      title: translate('text_changed_elsewhere'),
      content: translate('text_changed_elsewhere_question', { text: shown }),
      yes: translate('replace_one'),
      no: translate('continue_editing'),
      width: 480,
    });
  }
}

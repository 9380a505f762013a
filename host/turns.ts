/** So long others wait for a request that is still coming in, in ms. */
const patience = 2000;

/**
 * Lets the actions of one page run one after another, in order of arrival, however long their requests take to come
 * in. One that comes in too slowly loses its place; other pages never wait for it.
 */
export class Turns {
  readonly #last = new Map<string, Promise<unknown>>();

  async take<Input, Result>(
    page: string,
    input: Promise<Input>,
    work: (input: Input) => Result,
  ): Promise<Result> {
    const before = this.#last.get(page);
    const turn = Promise.allSettled([before, input]).then(async () => work(await input));
    let timer: NodeJS.Timeout | undefined;
    const tooLong = new Promise<void>((resolve) => {
      timer = setTimeout(resolve, patience);
    });
    const over = Promise.race([turn.catch(() => {}), Promise.all([before, tooLong])]).finally(() => {
      clearTimeout(timer);
      if (this.#last.get(page) === over) this.#last.delete(page);
    });
    this.#last.set(page, over);
    return turn;
  }
}

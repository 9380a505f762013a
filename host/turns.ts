/** So long others wait for a request that is still coming in, in ms. */
const patience = 2000;

interface Turn {
  begun: number;
  over: Promise<void>;
}

/**
 * Lets the actions of one page run one after another, in order of arrival, however long their requests take to come
 * in. One that comes in too slowly loses its place; other pages never wait for it.
 */
export class Turns {
  readonly #last = new Map<string, Turn>();

  take<Input, Result>(
    page: string,
    input: Promise<Input>,
    work: (input: Input) => Result,
  ): Promise<Awaited<Result>> {
    const before = this.#last.get(page);
    // It may fail before its turn comes.
    if (before) input.catch(() => {});
    const turn = (before ? untilOver(before).then(() => input) : input).then(work);
    const end = () => {
      if (this.#last.get(page) === own) this.#last.delete(page);
    };
    const own: Turn = { begun: performance.now(), over: turn.then(end, end) };
    this.#last.set(page, own);
    return turn as Promise<Awaited<Result>>;
  }
}

function untilOver({ begun, over }: Turn): Promise<void> {
  let timer: NodeJS.Timeout;
  const tooLong = new Promise<void>((resolve) => {
    timer = setTimeout(resolve, begun + patience - performance.now());
  });
  return Promise.race([over, tooLong]).finally(() => clearTimeout(timer));
}

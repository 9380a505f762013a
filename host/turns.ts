/** Lets the actions run one after another, in order of arrival, however long their requests take to come in. */
export class Turns {
  #last: Promise<unknown> = Promise.resolve();

  async take<Input, Result>(input: Promise<Input>, work: (input: Input) => Result): Promise<Result> {
    const before = this.#last;
    const turn = Promise.allSettled([before, input]).then(async () => work(await input));
    this.#last = turn;
    return turn;
  }
}

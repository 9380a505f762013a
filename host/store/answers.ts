import type { Store } from './store';

/** So many changes are known by what was answered to them. */
const kept = 20;

/**
 * Does what a request asks for, unless it was done already and only the answer got lost on its way: then the page gets
 * it again. `once` is the page's own number for the request.
 */
export function answerOnce<Reply>(store: Store, once: string, work: () => Reply): Reply {
  const known = store.value<string>(
    "SELECT v FROM meta WHERE k>='answer' AND k<'answers' AND substr(v, 1, ?)=?",
    once.length + 1,
    `${once} `,
  );
  if (known !== undefined) return JSON.parse(known.slice(once.length + 1));
  return store.write(() => {
    const before = store.meta('counter');
    const reply = work();
    const counter = store.meta('counter');
    if (counter !== before) {
      const answer = `${once} ${JSON.stringify(reply)}`;
      store.run('REPLACE INTO meta(k, v) VALUES(?, ?)', `answer${counter % kept}`, answer);
    }
    return reply;
  });
}

export function forgetAnswers(store: Store): void {
  store.run("DELETE FROM meta WHERE k>='answer' AND k<'answers'");
}

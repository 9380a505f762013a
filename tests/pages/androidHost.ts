/** Stands for the application around the page: it keeps what it is asked and answers as a new knowledge base. */
const calls: unknown[][] = [];
const answers: Record<string, (...parameters: string[]) => unknown> = {
  getResourceString: (key) => (key === 'language_code' ? 'de' : key),
  getAutoSave: () => true,
  isExternalImportAvailable: () => false,
  processAction(json) {
    const { action } = JSON.parse(json!) as { action: string };
    if (action === 'getdatabaseid') return '"content"';
    if (action !== 'map') return '{}';
    return JSON.stringify({
      n: 0,
      d: 1,
      p: '',
      bm: '',
      ui: [],
      ri: [],
      i: [],
      r: [],
      it: [],
      rt: [],
      hl: [],
    });
  },
};
const host = new Proxy(answers, {
  get:
    (_, name: string) =>
    (...parameters: string[]) => {
      calls.push([name, ...parameters]);
      return answers[name]?.(...parameters);
    },
});
Object.assign(window, { calls, JSInterface: host });
// Only then may the page look for its host.
void import('../../src/main');

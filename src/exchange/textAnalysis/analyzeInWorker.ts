import { unlessCancelled } from '../transfer/cancelling';
import type { AnalysisTask } from './analysisWorker';
import { findKeyTerms, type TermPair } from './findKeyTerms';
import { languageData } from './languages';

/**
 * How often the words of a language are used; "" for a language of the user's own. The lists are scripts of ours
 * that name their text, so that they load wherever the page does; each stays as long as the page lives.
 */
export async function loadWordList(language: string): Promise<string> {
  if (!Object.hasOwn(languageData, language)) return '';
  const name = `wf_${language}`;
  const lists = window as unknown as Record<string, string | undefined>;
  if (lists[name] === undefined) {
    const script = document.createElement('script');
    script.src = `wordlists/${name}.js`;
    await new Promise((resolve, reject) => {
      script.onload = resolve;
      script.onerror = reject;
      document.head.append(script);
    }).finally(() => script.remove());
  }
  return lists[name]!;
}

/** Analyses a text without holding up the page; undefined when the user cancelled. */
export async function analyzeInWorker(task: AnalysisTask): Promise<TermPair[] | undefined> {
  const { text, list, options } = task;
  let worker: Worker | undefined;
  try {
    worker = new Worker(new URL('./analysisWorker.ts', import.meta.url), { type: 'module' });
  } catch {
    // Some native hosts allow no worker.
    return findKeyTerms(text, list, options);
  }
  const result = new Promise<TermPair[]>((resolve) => {
    worker.onmessage = ({ data }: MessageEvent<TermPair[]>) => resolve(data);
    worker.onerror = () => resolve(findKeyTerms(text, list, options));
    worker.postMessage(task);
  });
  return unlessCancelled(result).finally(() => worker.terminate());
}

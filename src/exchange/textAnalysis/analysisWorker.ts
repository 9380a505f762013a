/*
 * Waits in a worker for tasks, runs the analysis on each and posts the pairs of terms back to the
 * page.
 */
import { type AnalysisOptions, findKeyTerms, type TermPair } from './findKeyTerms';

export interface AnalysisTask {
  text: string;
  list: string;
  options: AnalysisOptions;
}

const page = globalThis as unknown as {
  onmessage: ((event: MessageEvent<AnalysisTask>) => void) | null;
  postMessage(pairs: TermPair[]): void;
};

page.onmessage = ({ data: { text, list, options } }) => page.postMessage(findKeyTerms(text, list, options));

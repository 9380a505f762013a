import { getStoredInt, storeValue } from '../../core';
import { isSpeaking, listVoices, say, whenVoicesCome } from '../voice';
import type { ScreenplayRun } from './run';

/** Voices come some time after they are asked for first. */
const voicesTime = 1000;

/** The voice of scripts, by its place in the list, and its rate in percent. */
export const scriptVoice = {
  get index(): number {
    return getStoredInt('scriptvoiceindex', 0, 0);
  },
  get rate(): number {
    return getStoredInt('scriptvoicerate', 100, 50, 200);
  },
  choose(index: number, rate: number): void {
    storeValue('scriptvoiceindex', index);
    storeValue('scriptvoicerate', Math.max(50, Math.min(200, Math.round(rate) || 100)));
  },
};

/** Begins to speak; without voices nothing is said. */
export async function screenplaySpeak(text: string, run: ScreenplayRun): Promise<void> {
  if ('speechSynthesis' in window && !listVoices().length) await run.within(voicesTime, whenVoicesCome());
  void say(text, scriptVoice.index, scriptVoice.rate);
}

/** Waits until nobody speaks. */
export async function whenSilent(run: ScreenplayRun): Promise<void> {
  while (isSpeaking()) await run.rest(100);
}

import { removeEmoji } from '../core';

/** Milliseconds between two looks at whether somebody still speaks: not every browser tells when a text is over. */
const interval = 125;
/** Voices that come over the net stop in the midst of long texts, unless they are woken. */
const wakeAfter = 10_000;
/** A voice that has not finished by then never will: so long for each letter, and at least. */
const patience = { letter: 300, least: 15_000 };

const wait = (time: number) => new Promise((resolve) => setTimeout(resolve, time));

const synthesis = (): SpeechSynthesis | undefined => globalThis.speechSynthesis;

/** They come some time after somebody has asked for them first. */
export const listVoices = (): SpeechSynthesisVoice[] => synthesis()?.getVoices() ?? [];
export const whenVoicesCome = (): Promise<unknown> =>
  new Promise((resolve) => synthesis()?.addEventListener('voiceschanged', resolve, { once: true }));

export const isSpeaking = (): boolean => Boolean(synthesis()?.speaking || synthesis()?.pending);

/**
 * Says a text in the voice at that place of the list, so many percent as fast as usual. Resolves when it is over;
 * without voices nothing is said.
 */
export async function say(text: string, index: number, percent: number): Promise<void> {
  const speech = synthesis();
  const said = removeEmoji(text);
  if (!speech || !said.trim()) return;
  const voices = listVoices();
  const voice = voices[index] ?? voices[0];
  if (!voice) return;
  const utterance = new SpeechSynthesisUtterance(said);
  const rate = percent / 100;
  Object.assign(utterance, { voice, lang: voice.lang, rate });
  speech.speak(utterance);
  const end = performance.now() + Math.max(patience.least, (patience.letter * said.length) / rate);
  let woken = performance.now();
  while (isSpeaking()) {
    await wait(interval);
    const now = performance.now();
    if (now > end) speech.cancel();
    else if (!voice.localService && now - woken > wakeAfter) {
      speech.pause();
      speech.resume();
      woken = now;
    }
  }
}

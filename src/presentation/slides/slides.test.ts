/*
 * Checks the parts of a presentation that need no drawn diagram: the order of slides, the room for
 * a caption, and reading aloud. The first two and the speech settings are plain functions compared
 * with fixed results. The queue of spoken texts runs against a stubbed browser voice and a fake
 * clock, so seconds of speech pass at once. Stubs and clock are undone after each test of that
 * group.
 */
import { afterEach, describe, expect, it, vi } from 'vitest';
import type { Diagram } from '../../diagram';
import { listSlides } from './listSlides';
import { captionWidth } from './slidePicture';
import { Speech, textsOf } from './speech';
import { clampRate, type SpeechSettings } from './speechSettings';

/** Items as "id:parent", which stand in the order of their ids; a gone one ends in "!". */
const drawnItems = (text: string) => ({
  items: text.split(' ').map((entry) => {
    // The mark goes before the split, or "1!" would become NaN as a parent.
    const [id, parentId] = entry.replace('!', '').split(':').map(Number);
    return { id, parentId, sequence: id, disappearing: entry.endsWith('!') };
  }) as Diagram['items'],
});

it('leads through each branch to its end, whatever the order of the items', () => {
  // Item 3 stands before 2 here, yet the slides follow the sequence. Item 7 is disappearing and
  // shows up neither as a slide nor as a child of 1.
  const diagram = drawnItems('1:-1 3:1 2:1 4:2 5:3 6:2 7:1!');
  expect(listSlides(diagram, 1, false)).toEqual([
    { item: 1, children: [2, 3], context: [] },
    { item: 2, children: [4, 6], context: [1] },
    { item: 4, children: [], context: [2] },
    { item: 6, children: [], context: [2] },
    { item: 3, children: [5], context: [1] },
    { item: 5, children: [], context: [3] },
  ]);
  // With siblings the context holds all children of the parent, the item itself included, and then
  // the parent: 4, 6, 2. The root has no context, though 2 hangs on 1.
  expect(listSlides(diagram, 2, true)).toEqual([
    { item: 2, children: [4, 6], context: [] },
    { item: 4, children: [], context: [4, 6, 2] },
    { item: 6, children: [], context: [4, 6, 2] },
  ]);
  // Items that hang on each other have an end, too.
  expect(listSlides(drawnItems('1:2 2:1'), 1, false).map(({ item }) => item)).toEqual([1, 2]);
});

it('puts a caption beside a picture only where it has room, the zoomed one included', () => {
  const page = { width: 1600, height: 800 };
  const square = { width: 500, height: 500 };
  // The square is scaled by 1.6 to a width of 800, which leaves 400 on each side. Less the gaps of
  // 48 that is 352; the zoom takes another 0.35 * 800 / 2 = 140, which leaves 212.
  expect([true, false].map((zooms) => captionWidth(square, page, zooms))).toEqual([212, 352]);
  // There would be room, but not for words.
  expect(captionWidth({ width: 600, height: 500 }, page, true)).toBeUndefined();
  // Scaled to 1280, this picture leaves only 160 on each side, below the least side of 260, so it
  // fails even without zoom.
  expect(captionWidth({ width: 800, height: 500 }, page, false)).toBeUndefined();
});

describe('reading aloud', () => {
  const settings = (name: string, description: string): SpeechSettings => {
    const read = (text: string) => {
      // An empty text gives voice 0 and, for want of a second part, rate 100; it also counts as
      // not read.
      const [voice, rate] = text.split('@').map(Number);
      return { isRead: text !== '', voice: voice || 0, rate: rate || 100 };
    };
    return { name: read(name), description: read(description) };
  };

  // Name and description become one text only when voice and rate both agree; a rate of 120 beside
  // 100 is enough to part them.
  it.each([
    ['1@100', '1@100', ['Sun\nHot.']],
    ['1@100', '1@120', ['Sun', 'Hot.']],
    ['1@100', '', ['Sun']],
    ['', '2@100', ['Hot.']],
    ['', '', []],
  ])('with the voices "%s" and "%s"', (name, description, texts) => {
    expect(textsOf('Sun', 'Hot.', settings(name, description)).map(({ text }) => text)).toEqual(texts);
    expect(textsOf('Sun', '', settings(name, description)).map(({ text }) => text)).toEqual(
      name ? ['Sun'] : [],
    );
  });

  it('takes speeds from 50 to 200 percent', () => {
    expect(['300', '20', '85', '', 'fast'].map(clampRate)).toEqual([200, 50, 85, 100, 100]);
  });

  /** Speaks each text for some milliseconds of a clock that is turned by hand. */
  function makeVoices(voices: { lang: string; localService: boolean }[], time: number) {
    vi.useFakeTimers();
    const heard: string[] = [];
    const synthesis = {
      speaking: false,
      pending: false,
      getVoices: () => voices,
      speak({ text }: { text: string }) {
        heard.push(text);
        synthesis.speaking = true;
        // No end event is ever sent, so the code under test can learn only from the speaking flag
        // that a text is over.
        setTimeout(() => synthesis.cancel(), time);
      },
      cancel: () => {
        synthesis.speaking = false;
      },
      pause: () => heard.push('pause'),
      resume: () => {},
    };
    vi.stubGlobal('speechSynthesis', synthesis);
    vi.stubGlobal(
      'SpeechSynthesisUtterance',
      class {
        readonly text: string;
        constructor(text: string) {
          this.text = text;
        }
      },
    );
    return heard;
  }
  afterEach(() => {
    vi.unstubAllGlobals();
    vi.useRealTimers();
  });

  it('says one text after the other, wakes voices from the net, and stops for another slide', async () => {
    const heard = makeVoices([{ lang: 'en', localService: false }], 25_000);
    const speech = new Speech();
    const long = 'One '.repeat(30);
    speech.queueSpeech(`${long}🚀`, 3, 100);
    speech.queueSpeech('', 0, 100);
    speech.queueSpeech('Two', 0, 100);
    const spoken = speech.speakQueue();
    await vi.advanceTimersByTimeAsync(24_000);
    // At 24 seconds the first text, which takes 25, is still being spoken. It was passed on
    // without its emoji, and the pauses that keep a voice from the net awake are in the list, too.
    expect(heard).toEqual([long, 'pause', 'pause']);
    await vi.advanceTimersByTimeAsync(2000);
    expect(heard.at(-1)).toBe('Two');
    speech.cancel();
    // The clock must move on before the promise is awaited, since nothing else turns it.
    await vi.advanceTimersByTimeAsync(1000);
    expect(await spoken).toBe(false);
  });

  it('waits neither for voices that there are not nor for one that never ends', async () => {
    makeVoices([], 1000);
    const speech = new Speech();
    speech.queueSpeech('One', 0, 100);
    // Nobody turns the fake clock here, so this would hang if an empty list of voices made the
    // queue wait for a timer.
    expect(await speech.speakQueue()).toBe(true);
    vi.useRealTimers();
    // This voice would speak for 1e9 milliseconds. The queue has to give it up within the 20
    // seconds below and still resolve to true, as after a normal end.
    makeVoices([{ lang: 'en', localService: true }], 1e9);
    speech.queueSpeech('One', 0, 100);
    const spoken = speech.speakQueue();
    await vi.advanceTimersByTimeAsync(20_000);
    expect(await spoken).toBe(true);
  });
});

/*
 * Drives the note editor with random keys and checks after each of them that the text is still
 * sound. A seed picks the text to begin with and the draws that follow, so a failing run can be
 * repeated from the seed in its message. `typeAtRandom` presses a key, has `inspect` look at the
 * page, types a letter and has it look again; the two views together tell whether the letter
 * arrived. A run without faults ends with undoing and redoing everything and comparing the texts.
 */
import type { Kit, NotePage } from './noteDriver';

/** Numbers that look random and come again with the same seed. */
export function dice(seed: number): (sides: number) => number {
  // The product may be larger than 32 bits; the bitwise operators of the first draw cut it down.
  // Each draw also adds a constant, so seed 0, whose state starts at 0, doesn't stay there.
  let state = seed * 2654435761;
  return (sides) => {
    state = (Math.imul(state ^ (state >>> 15), 2246822519) + 374761393) | 0;
    // `>>> 0` makes the number unsigned before the remainder is taken; a negative one would give a
    // negative index into `keys`.
    return ((state ^ (state >>> 13)) >>> 0) % sides;
  };
}

/** Texts to begin with, with the caret. */
const starts = [
  '<h2>Title</h2><p>First line.</p><ul><li>one</li><li>two</li></ul><p>Last line|</p>',
  'loose one<br>two<br><br>three|',
  '<table><tbody><tr><td>a</td><td>b</td></tr><tr><td>c</td><td>d</td></tr></tbody></table><p>x|</p>',
  '<p>one</p><pre>if\n  a\nend</pre><table><tbody><tr><td><p>a</p><ul><li>e</li></ul></td><td colspan="2">b|</td></tr></tbody></table>',
  '<ul class="tvl-checklist"><li>a<ul><li>b</li><li>c<ol><li>d|</li></ol></li></ul></li><li>e</li></ul>',
  '<blockquote><p>a</p><ul><li>b</li></ul><p>c|</p></blockquote><hr><h3>t</h3>',
  '<p>a <a href="https://a.b">link</a> <b>bold <i>both</i></b> end|</p><div>div one</div><div>div two<br>more</div>',
  '',
];
/**
 * A key that is listed more than once is drawn more often: 'Enter' stands here three times, so it
 * comes three times as often as 'Tab'. The grouping itself has no effect.
 */
const keys = [
  ...[
    '!checklist',
    '!h3',
    '!p',
    '!splitCell',
    '!insertColAfter',
    '!deleteRow',
    '!toggleHeaderRow',
    '!outdent',
    '!selectAll',
    '!<pre>x\n y</pre>',
    '!<p>one</p><table><tr><td>x</td></tr></table>',
    '!<li>x</li>',
    '!<span>x y</span>',
    '!<blockquote><p>x</p></blockquote>',
    '!<b>x</b> y',
    '!font-size:2em',
    '!removeFormat',
    '!unlink',
    '!increaseFontSize',
    'Control+Backspace',
    'Control+Delete',
    'Shift+ArrowUp',
    'Shift+ArrowUp',
    'Control+Shift+ArrowRight',
    'Control+a',
    'Control+Shift+Home',
    '> ',
    '[] ',
    '``` ',
    '## ',
    'PageUp',
    'Control+x',
    'Control+Shift+ArrowLeft',
  ],
  ...[
    'Enter',
    'Enter',
    'Enter',
    'Backspace',
    'Backspace',
    'Backspace',
    'Delete',
    'Tab',
    'Shift+Tab',
    'Shift+Enter',
  ],
  ...[
    'ArrowUp',
    'ArrowDown',
    'ArrowLeft',
    'ArrowLeft',
    'ArrowRight',
    'Home',
    'End',
    'Control+Home',
    'Control+End',
  ],
  ...['Shift+ArrowDown', 'Shift+ArrowLeft', 'Shift+ArrowRight', 'Shift+End', 'Control+b', 'Control+i'],
  ...['Control+Shift+Digit7', 'Control+Shift+Digit8', 'Control+Shift+Digit1', 'Control+Shift+Digit0'],
  ...[
    '!blockquote',
    '!pre',
    '!checklist',
    '!color:red',
    '!color:',
    '!insertRowAfter',
    '!deleteCol',
    '!mergeCells',
  ],
  ...[
    '!insertHorizontalRule',
    '!indent',
    '!justifyCenter',
    '!<ul><li>x</li><li>y</li></ul>',
    '!<h2>x</h2><p>y</p>',
  ],
  ...[
    '!<table><tr><td>x</td><td>y</td></tr></table>',
    'Control+z',
    'Control+z',
    'Control+Shift+z',
    '# ',
    '- ',
    '1. ',
  ],
];

/** What is wrong with a text: blocks where they can't be, and lines that no caret gets into. */
function inspect(): { faults: string[]; text: string; html: string; selected: string } {
  // Playwright sends the source of this function to the page, so it can use nothing from the
  // module around it; the table of faults has to stand inside.
  const { editor } = window as unknown as Kit;
  const { body, range } = editor;
  const faults: string[] = [];
  const wrong: Record<string, string> = {
    'an item outside of lists': ':not(ul, ol) > li',
    'a list that holds more than items': ':is(ul, ol) > :not(li)',
    'a block in a paragraph':
      ':is(p, h1, h2, h3, h4, h5, h6, pre, b, i, u, span, a) :is(p, h1, h2, ul, ol, li, table, pre, blockquote, hr)',
    'a cell outside of rows': ':not(tr) > :is(td, th)',
    'an empty list or table': ':is(ul, ol, table, tbody, tr):empty',
    'an empty line': ':is(p, li, td, th, h1, h2, h3, pre, blockquote):empty',
    'an empty format': ':is(b, i, u, span, a):empty',
  };
  for (const [fault, selector] of Object.entries(wrong)) if (body.querySelector(selector)) faults.push(fault);
  for (const line of body.querySelectorAll('p, li, td, th, h1, h2, h3')) {
    // The text is taken as it is here, so a zero-width space is enough for a line to count as
    // filled.
    if (!line.textContent && !line.querySelector('br, img, table, hr')) faults.push('a line without height');
  }
  const texts = editor.document.createTreeWalker(body, NodeFilter.SHOW_TEXT);
  while (texts.nextNode()) {
    const { data, parentElement } = texts.currentNode as Text;
    if (data.includes('\n') && !parentElement!.closest('pre')) faults.push('a line end outside of code');
    if (/\S/.test(data) && parentElement!.matches('ul, ol, table, tr'))
      faults.push('text beside items or cells');
  }
  if (!range) faults.push('no caret');
  // Zero-width spaces and line ends are left out of both, so that one of them coming or going
  // doesn't look like a lost letter.
  const [text, selected] = [body.textContent!, String(range)].map((all) => all.replace(/[\u200b\n]/g, ''));
  return { faults, text: text!, html: body.innerHTML, selected: selected! };
}

/**
 * Presses keys at random and types a letter after each of them. Gives the first thing that went wrong: a letter that
 * got lost, typed or not selected, or a text that is no longer sound.
 */
export async function typeAtRandom(note: NotePage, seed: number, steps: number): Promise<string | undefined> {
  const roll = dice(seed);
  const { page } = note;
  await note.load(starts[seed % starts.length]!);
  const start = await page.evaluate(() => (window as unknown as Kit).editor.body.innerHTML);
  for (let step = 0; step < steps; step++) {
    const key = keys[roll(keys.length)]!;
    const seen = await note.read();
    await note.press(key);
    const letter = String.fromCharCode(97 + roll(26));
    const old = await page.evaluate(inspect);
    await page.keyboard.press(letter);
    const now = await page.evaluate(inspect);
    // A letter replaces the selection: 10 characters of which 3 are selected have to become 8.
    // With nothing selected they become 11.
    const isTyped = now.text.length === old.text.length - old.selected.length + 1;
    if (isTyped && now.faults.length === 0 && note.errors.length === 0) {
      continue;
    }
    const faults = [...now.faults, ...note.errors, ...(isTyped ? [] : [`${letter} is lost`])];
    return `seed ${seed}, step ${step}: ${faults}\n${seen}\n${key}\n${old.html}\n${letter}\n${now.html}`;
  }
  const [end, undone, redone] = await page.evaluate(() => {
    const { editor } = window as unknown as Kit;
    const end = editor.body.innerHTML;
    while (editor.undo());
    const undone = editor.body.innerHTML;
    while (editor.redo());
    return [end, undone, editor.body.innerHTML];
  });
  // Only runs of fewer than 60 steps have to get back to the first text; the redo is compared in a
  // run of any length.
  if (steps < 60 && undone !== start) return `seed ${seed}: undone to ${undone}`;
  return redone === end ? undefined : `seed ${seed}: redone to ${redone}\nin place of ${end}`;
}

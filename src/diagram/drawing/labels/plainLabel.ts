import type { DiagramItem } from '../../model/diagramItem';
import { headerPadding, lineHeight, verticalPadding } from './labelContent';
import { labelFontFamily } from './labelFont';

/** Texts are measured in this size: their width grows with it evenly. */
const unit = 100;
const most = 20_000;

/** Scripts that run to the left, and those whose letters join or are broken into lines by rules of their own. */
const special = /[\u0590-\u08ff\u0900-\u0dff\u0e00-\u0fff\u1000-\u109f\u1780-\u17ff\ufb1d-\ufefc\n\r\t]/;

/** A name as the lines in which it stands on its card. */
interface PlainText {
  lines: string[];
  width: number;
  height: number;
}

/** Breaks plain names into lines and measures them without the page. */
export class PlainLabels {
  readonly #context = new OffscreenCanvas(1, 1).getContext('2d')!;
  /** Widths by font and text. */
  readonly #widths = new Map<string, Map<string, number>>();
  /** The font of the context: to set it takes longer than to measure a text. */
  #font: string | undefined;

  forget(): void {
    this.#widths.clear();
    this.#font = undefined;
  }

  /** Measures a name before its label is laid out. */
  learn(item: DiagramItem): void {
    this.#measureIn(item.getFontName(), unit)(item.text);
  }

  /** Undefined for what only the page can break and measure. `textSize` is in percent of the text layer's 10 px. */
  layOut(item: DiagramItem, textSize: number, maxWidth: number): PlainText | undefined {
    const { text } = item;
    if (special.test(text)) return undefined;
    const fontSize = textSize / 10;
    const padding = 2 * headerPadding * fontSize;
    const widthOf = this.#measureIn(item.getFontName(), fontSize);
    const room = maxWidth - padding;
    let lines = [text];
    let widest = widthOf(text);
    if (widest > room) {
      const words = text.split(/\s+/);
      const lengths = words.map(widthOf);
      const blank = widthOf(' ');
      widest = Math.max(...lengths);
      if (widest > room || words.length === 1) return undefined;
      const count = breakInto(lengths, blank, room).length;
      // The lines become as even as they can be without one more.
      let [low, high] = [widest, room];
      for (let step = 0; step < 12; step++) {
        const middle = (low + high) / 2;
        if (breakInto(lengths, blank, middle).length > count) low = middle;
        else high = middle;
      }
      let from = 0;
      lines = breakInto(lengths, blank, high).map((end) => {
        const line = words.slice(from, end).join(' ');
        from = end;
        return line;
      });
      widest = Math.max(...lines.map(widthOf));
    }
    const height = (lines.length * lineHeight + 2 * verticalPadding) * fontSize;
    const width = Math.max(widest + padding, 0.3 * textSize);
    return { lines, width: Math.min(Math.ceil(width) + 1, Math.ceil(maxWidth)), height: Math.ceil(height) };
  }

  #measureIn(font: string, fontSize: number): (text: string) => number {
    let widths = this.#widths.get(font);
    if (!widths || widths.size > most) {
      widths = new Map();
      this.#widths.set(font, widths);
    }
    const known = widths;
    return (text) => {
      let width = known.get(text);
      if (width === undefined) {
        if (this.#font !== font) {
          this.#context.font = `${unit}px ${labelFontFamily(font)}`;
          this.#context.textRendering = 'geometricPrecision';
          this.#font = font;
        }
        width = this.#context.measureText(text).width;
        known.set(text, width);
      }
      return (width * fontSize) / unit;
    };
  }
}

/** Fills lines with words; gives for each the index of the first word after it. */
function breakInto(lengths: number[], blank: number, room: number): number[] {
  const ends: number[] = [];
  let width = -blank;
  for (const [index, length] of lengths.entries()) {
    if (width + blank + length > room) {
      ends.push(index);
      width = -blank;
    }
    width += blank + length;
  }
  return [...ends, lengths.length];
}

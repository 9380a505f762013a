/**
 * Measures names in the current font and shortens those wider than this many pixels, remembering
 * each result by its full name.
 */
const widest = 260;

export interface Label {
  text: string;
  width: number;
}

/** The names of entries as they are drawn. Each is measured once; long ones are cut. */
export class Labels {
  readonly #context: CanvasRenderingContext2D;
  readonly #known = new Map<string, Label>();
  #font = '';

  constructor(context: CanvasRenderingContext2D) {
    this.#context = context;
  }

  useFont(font: string): void {
    // Remembered widths hold for one font only.
    if (font !== this.#font) this.#known.clear();
    this.#font = font;
    this.#context.font = font;
  }

  get(name: string): Label {
    let label = this.#known.get(name);
    if (!label) {
      label = this.#measure(name);
      this.#known.set(name, label);
    }
    return label;
  }

  #measure(name: string): Label {
    const measure = (text: string) => ({ text, width: this.#context.measureText(text).width });
    const label = measure(name.slice(0, 200));
    if (label.width <= widest) return label;
    // Halves the gap between a length that fits and one that is too long until they are
    // neighbours, which leaves the longest cut that fits with its ellipsis.
    let [fits, tooLong] = [0, label.text.length];
    while (tooLong - fits > 1) {
      const middle = (fits + tooLong) >> 1;
      if (measure(`${label.text.slice(0, middle)}…`).width <= widest) fits = middle;
      else tooLong = middle;
    }
    return measure(`${label.text.slice(0, fits).trimEnd()}…`);
  }
}

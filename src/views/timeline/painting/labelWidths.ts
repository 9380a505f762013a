const widest = 260;
/** Letters of European languages stand beside each other: a name is as wide as they are together. */
const simple = /^[ -\u024f]*$/;

export interface Label {
  text: string;
  width: number;
}

/** The names of entries as they are drawn. Each is measured once, and each letter; long names are cut. */
export class Labels {
  readonly #context: CanvasRenderingContext2D;
  readonly #known = new Map<string, Label>();
  readonly #letters = new Map<string, number>();
  #font = '';

  constructor(context: CanvasRenderingContext2D) {
    this.#context = context;
  }

  useFont(font: string): void {
    if (font !== this.#font) {
      this.#known.clear();
      this.#letters.clear();
    }
    this.#font = font;
    this.#context.font = font;
  }

  get(name: string): Label {
    let label = this.#known.get(name);
    if (!label) {
      label = this.#cut(name);
      this.#known.set(name, label);
    }
    return label;
  }

  /** Asking the browser for thousands of names would take too long for a frame. */
  #measure(text: string): Label {
    if (!simple.test(text)) return { text, width: this.#context.measureText(text).width };
    let width = 0;
    for (const letter of text) width += this.#widthOf(letter);
    return { text, width };
  }

  #widthOf(letter: string): number {
    let width = this.#letters.get(letter);
    if (width === undefined) {
      width = this.#context.measureText(letter).width;
      this.#letters.set(letter, width);
    }
    return width;
  }

  #cut(name: string): Label {
    const label = this.#measure(name.slice(0, 200));
    if (label.width <= widest) return label;
    let [fits, tooLong] = [0, label.text.length];
    while (tooLong - fits > 1) {
      const middle = (fits + tooLong) >> 1;
      if (this.#measure(`${label.text.slice(0, middle)}…`).width <= widest) fits = middle;
      else tooLong = middle;
    }
    return this.#measure(`${label.text.slice(0, fits).trimEnd()}…`);
  }
}

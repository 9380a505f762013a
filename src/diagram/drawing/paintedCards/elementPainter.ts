/** What is more than boxes, texts and pictures. */
const others = 'math, svg, canvas, video, audio, iframe, object, embed, input, button, progress, meter';

/**
 * Holds client rectangles in page pixels as well as boxes in the element's own units; `#boxOf`
 * turns the first into the second.
 */
interface Box {
  left: number;
  top: number;
  width: number;
  height: number;
}

interface Ink {
  font: string;
  color: string;
  spacing: string;
  /** Lines under or through the text. */
  lines: string;
  /**
   * Text nodes keep the letters as written, so CSS capitals have to be applied when a word is
   * painted.
   */
  upper: boolean;
}

const sides = ['Top', 'Right', 'Bottom', 'Left'] as const;
/**
 * `none` is listed with an empty marker to differ from styles that are not listed: those get a
 * number.
 */
const markers = new Map(Object.entries({ disc: '•', circle: '◦', square: '▪', none: '' }));
const transparent = /^(transparent|rgba\(\d+, \d+, \d+, 0\))$/;

export const canPaintElement = (element: Element): boolean => !element.querySelector(others);

/**
 * Paints an element as the browser has laid it out, at once: its boxes, texts and pictures. The context is to be in the
 * element's own units, with its upper left corner at 0.
 */
export function paintElement(context: CanvasRenderingContext2D, element: HTMLElement): void {
  // The rectangle includes zoom and transforms, the offset sizes don't: a card 200 wide that is
  // shown 300 wide gives a scale of 1.5. Without any width 0 / 0 is NaN, and 1 is taken.
  const { left, top, width } = element.getBoundingClientRect();
  const { offsetWidth, offsetHeight } = element;
  context.textBaseline = 'alphabetic';
  context.textRendering = 'geometricPrecision';
  new ElementPainter(context, left, top, width / offsetWidth || 1).paint(element);
  // What is cut off has smooth corners.
  const box = { left: 0, top: 0, width: offsetWidth, height: offsetHeight };
  // Keeps what is painted already only where the next shape covers it, so this has to come last.
  // The mode stays set: nothing more can be added to this context in the usual way.
  context.globalCompositeOperation = 'destination-in';
  context.fillStyle = '#000';
  context.beginPath();
  context.roundRect(0, 0, offsetWidth, offsetHeight, radiiOf(getComputedStyle(element), box));
  context.fill();
}

/**
 * Walks the elements depth first. Saving and restoring the context follows their nesting, so that
 * opacity and clipping reach the children but not the siblings.
 */
class ElementPainter {
  readonly #context: CanvasRenderingContext2D;
  readonly #left: number;
  readonly #top: number;
  /** How large the element is shown on the page. */
  readonly #scale: number;
  readonly #range = document.createRange();
  /**
   * The font that `#dip` set last. `paint` clears it on the way in and out, because `restore`
   * changes the context's font without this field knowing.
   */
  #font = '';
  /**
   * From the top of a line's box to its baseline, in the element's units. It belongs to the font
   * set last, so `#dip` has to run before it is used.
   */
  #ascent = 0;

  constructor(context: CanvasRenderingContext2D, left: number, top: number, scale: number) {
    this.#context = context;
    this.#left = left;
    this.#top = top;
    this.#scale = scale;
  }

  /** `lines`: those of the text around it, for all but the first one. */
  paint(element: HTMLElement, lines?: string): void {
    const style = getComputedStyle(element);
    // An element that is not displayed has no rectangle and is left out with all its children.
    const shown = element.getClientRects()[0];
    if (!shown || style.visibility === 'collapse') return;
    const context = this.#context;
    const box = this.#boxOf(shown);
    const radii = radiiOf(style, box);
    context.save();
    this.#font = '';
    // Multiplied, not set: a half transparent element in another one is painted with 0.25.
    context.globalAlpha *= Number(style.opacity);
    this.#paintBox(style, box, radii);
    // The outermost element comes without `lines` and is not clipped here, as `paintElement` trims
    // it at the end. Children are always given a string, even if no line runs through them.
    if (lines !== undefined && style.overflowX !== 'visible') {
      context.beginPath();
      context.roundRect(box.left, box.top, box.width, box.height, radii);
      context.clip();
    }
    if (element instanceof HTMLImageElement) paintPicture(context, element, style.objectFit, box, radii);
    const ink = inkOf(style, lines);
    if (style.display === 'list-item') this.#paintMarker(element, style, ink, box);
    for (const child of element.childNodes) {
      if (child instanceof HTMLElement) this.paint(child, ink.lines);
      else if (child instanceof Text) this.#paintText(child, ink);
    }
    context.restore();
    this.#font = '';
  }

  #boxOf({ left, top, width, height }: Box): Box {
    const scale = this.#scale;
    return {
      left: (left - this.#left) / scale,
      top: (top - this.#top) / scale,
      width: width / scale,
      height: height / scale,
    };
  }

  #paintBox(style: CSSStyleDeclaration, { left, top, width, height }: Box, radii: number[]): void {
    const context = this.#context;
    const { backgroundColor, backgroundImage } = style;
    const gradients = backgroundImage === 'none' ? [] : readGradients(backgroundImage);
    const fills: (string | CanvasGradient)[] = gradients.map((gradient) =>
      fillOf(context, gradient, { left, top, width, height }),
    );
    if (!transparent.test(backgroundColor)) fills.push(backgroundColor);
    // CSS names the uppermost layer first and puts the colour below all of them. Reversed, the
    // colour is painted first and the uppermost gradient last.
    for (const fill of fills.reverse()) {
      context.fillStyle = fill;
      context.beginPath();
      context.roundRect(left, top, width, height, radii);
      context.fill();
    }
    const widths = sides.map((side) => Number.parseFloat(style[`border${side}Width`]) || 0);
    if (widths.every((thick) => thick && thick === widths[0])) {
      const [thick] = widths;
      context.strokeStyle = style.borderTopColor;
      context.lineWidth = thick;
      context.beginPath();
      // A stroke lies half on each side of its path. With a border of 2 the path runs 1 inside the
      // edge, and the stroke fills 0 to 2.
      context.roundRect(left + thick / 2, top + thick / 2, width - thick, height - thick, radii);
      context.stroke();
      return;
    }
    const [above, right, below, before] = widths;
    for (const [side, x, y, wide, high] of [
      ['Top', left, top, width, above],
      ['Right', left + width - right, top, right, height],
      ['Bottom', left, top + height - below, width, below],
      ['Left', left, top, before, height],
    ] as const) {
      if (!wide || !high) continue;
      context.fillStyle = style[`border${side}Color`];
      context.fillRect(x, y, wide, high);
    }
  }

  /** Word by word: each stands where the browser has put it, however the text was broken. */
  #paintText(node: Text, ink: Ink): void {
    for (const { index, 0: word } of node.data.matchAll(/\S+/g)) {
      // More than one box means that the word itself was broken across lines, and then its letters
      // are placed singly. They are taken by code points, so `at` moves on by 2 for a surrogate
      // pair.
      const boxes = this.#boxesOf(node, index, index + word.length);
      if (boxes.length === 1) this.#write(word, ink, boxes[0]);
      else if (boxes.length) {
        let at = index;
        for (const letter of word) {
          const [box] = this.#boxesOf(node, at, at + letter.length);
          if (box) this.#write(letter, ink, box);
          at += letter.length;
        }
      }
    }
    if (!ink.lines) return;
    const size = this.#ascent;
    // One stroke for each line of text, through the spaces too. With an ascent of 15 an underline
    // lies 16.8 below the top of the box and is 1.05 thick.
    for (const { left, top, width } of this.#boxesOf(node, 0, node.length)) {
      const thick = Math.max(1, 0.07 * size);
      if (ink.lines.includes('underline')) this.#context.fillRect(left, top + 1.12 * size, width, thick);
      if (ink.lines.includes('line-through')) this.#context.fillRect(left, top + 0.7 * size, width, thick);
    }
  }

  #boxesOf(node: Text, start: number, end: number): Box[] {
    this.#range.setStart(node, start);
    this.#range.setEnd(node, end);
    // Boxes without width are dropped, or they would make a whole word look broken.
    return [...this.#range.getClientRects()].flatMap((rect) => (rect.width ? [this.#boxOf(rect)] : []));
  }

  #write(text: string, ink: Ink, { left, top }: Box): void {
    const context = this.#context;
    this.#dip(ink);
    context.fillText(ink.upper ? text.toUpperCase() : text, left, top + this.#ascent);
  }

  #dip({ font, color, spacing }: Ink): void {
    const context = this.#context;
    context.fillStyle = color;
    // Measuring is saved while the font stays. Spacing may be skipped with it, since an element
    // has one ink and `paint` clears `#font` between elements.
    if (font === this.#font) return;
    this.#font = font;
    context.font = font;
    context.letterSpacing = spacing;
    context.textAlign = 'left';
    this.#ascent = context.measureText('x').fontBoundingBoxAscent;
  }

  #paintMarker(element: HTMLElement, { listStyleType }: CSSStyleDeclaration, ink: Ink, box: Box): void {
    const items = [...(element.parentElement?.children ?? [])];
    const symbol = markers.get(listStyleType);
    // Numbers count the element's place among its parent's children: the third one gets "3.".
    const marker = symbol ?? `${items.indexOf(element) + 1}.`;
    this.#range.selectNodeContents(element);
    const [first] = this.#range.getClientRects();
    if (!marker || !first) return;
    this.#dip(ink);
    const context = this.#context;
    context.textAlign = 'right';
    context.fillText(
      marker,
      box.left - (symbol ? 0.62 : 0.4) * this.#ascent,
      this.#boxOf(first).top + this.#ascent,
    );
    // The item's text has the same font, so `#dip` returns early and would not set this back.
    context.textAlign = 'left';
  }
}

/**
 * The computed style of a child doesn't name its parent's decoration, though the line runs on
 * through it. So it is handed down: an underlined parent and a struck child give both lines.
 */
function inkOf(style: CSSStyleDeclaration, inherited = ''): Ink {
  const { fontStyle, fontWeight, fontSize, fontFamily, color, letterSpacing, textDecorationLine } = style;
  return {
    font: `${fontStyle} ${fontWeight} ${fontSize} ${fontFamily}`,
    color,
    spacing: letterSpacing === 'normal' ? '0px' : letterSpacing,
    lines: textDecorationLine === 'none' ? inherited : `${inherited} ${textDecorationLine}`,
    upper: style.textTransform === 'uppercase',
  };
}

/** From the upper left corner, clockwise. */
const radiiOf = (style: CSSStyleDeclaration, { width, height }: Box): number[] =>
  (['TopLeft', 'TopRight', 'BottomRight', 'BottomLeft'] as const).map((corner) => {
    const radius = style[`border${corner}Radius`];
    const size = Number.parseFloat(radius) || 0;
    // For a box of 40 by 20, 50% gives 10.
    return radius.includes('%') ? (size / 100) * Math.min(width, height) : size;
  });

function paintPicture(
  context: CanvasRenderingContext2D,
  image: HTMLImageElement,
  fit: string,
  { left, top, width, height }: Box,
  radii: number[],
): void {
  const { naturalWidth, naturalHeight } = image;
  // A broken image counts as complete too, but has no natural size.
  if (!image.complete || !naturalWidth || !naturalHeight) return;
  const [across, down] = [width / naturalWidth, height / naturalHeight];
  // A picture of 200 by 100 in a box of 100 by 100: `cover` takes scale 1 and lets 50 stick out on
  // either side for the clip to cut; otherwise 0.5 leaves 25 free above and below.
  const scale = fit === 'cover' ? Math.max(across, down) : Math.min(across, down);
  const [wide, high] = fit === 'fill' ? [width, height] : [scale * naturalWidth, scale * naturalHeight];
  context.save();
  context.beginPath();
  context.roundRect(left, top, width, height, radii);
  context.clip();
  context.imageSmoothingQuality = 'medium';
  context.drawImage(image, left + (width - wide) / 2, top + (height - high) / 2, wide, high);
  context.restore();
}

interface Gradient {
  /** Clockwise, 0 leads upwards. */
  angle: number;
  stops: { color: string; at: string }[];
}

/** Reads the gradients of cards, the uppermost first. */
function readGradients(image: string): Gradient[] {
  return [...image.matchAll(/linear-gradient\(((?:[^()]|\([^()]*\))*)\)/g)].map(([, content]) => {
    // Splits at commas outside parentheses only, so that `rgb(1, 2, 3) 20%` stays one part.
    const parts = content.split(/,\s*(?![^(]*\))/);
    const angle = parts[0].startsWith('to right') ? 90 : Number.parseFloat(parts[0]);
    const stops = parts.slice(1).map((part) => {
      const [, color, at] = /^(.*?\)|\S+)\s*(.*)$/.exec(part) ?? [];
      return { color, at };
    });
    return { angle, stops };
  });
}

function fillOf(
  context: CanvasRenderingContext2D,
  { angle, stops }: Gradient,
  { left, top, width, height }: Box,
): CanvasGradient {
  const turn = (angle * Math.PI) / 180;
  const way = { x: Math.sin(turn), y: -Math.cos(turn) };
  // Long enough for the end colours to meet the corners: a box of 100 by 50 gives 100 at 90
  // degrees and about 106 at 45.
  const length = Math.abs(width * way.x) + Math.abs(height * way.y);
  const [x, y] = [left + width / 2, top + height / 2];
  const reach = { x: (way.x * length) / 2, y: (way.y * length) / 2 };
  const gradient = context.createLinearGradient(x - reach.x, y - reach.y, x + reach.x, y + reach.y);
  for (const [index, { color, at }] of stops.entries()) {
    const size = Number.parseFloat(at);
    const share = at.endsWith('px') ? size / length : size / 100;
    // Stops without a position are spread evenly by index, the second of three at 0.5. In a length
    // of 100, `20px` gives 0.2.
    const place = at ? share : index / Math.max(1, stops.length - 1);
    // `addColorStop` throws outside 0 to 1, so stops beyond the ends are moved onto them.
    gradient.addColorStop(Math.max(0, Math.min(1, place)), color);
  }
  return gradient;
}

import { type Point, type Rgb, toCssRgba } from '../../../core';

/** Draws patterns in units that grow with the zoom, so that a pattern zooms with the diagram. */
export class PatternPainter {
  readonly context: CanvasRenderingContext2D;
  /** The area to fill, in pattern units. */
  readonly width: number;
  readonly height: number;
  /** Canvas pixels per unit. */
  readonly scale: number;
  #seed = 0;

  constructor(context: CanvasRenderingContext2D, width: number, height: number, scale: number) {
    this.context = context;
    this.width = width;
    this.height = height;
    this.scale = scale;
    context.lineWidth = 1 / scale;
  }

  /** Random numbers that are the same in every drawing. */
  seed(value: number): void {
    this.#seed = value;
  }

  seededRandom(): number {
    const x = Math.sin(this.#seed++) * 10000;
    return x - Math.floor(x);
  }

  fill(style: Rgb | CanvasPattern, area: Point = { x: this.width, y: this.height }): void {
    this.context.fillStyle = Array.isArray(style) ? toCssRgba(style, 1) : style;
    this.context.fillRect(0, 0, area.x, area.y);
  }

  /** Lines of one width and colour, each [x1, y1, x2, y2]. */
  lines(color: Rgb, width: number, lines: Iterable<readonly number[]>, dash: number[] = []): void {
    const { context } = this;
    context.save();
    context.strokeStyle = toCssRgba(color, 1);
    context.lineWidth = width;
    context.setLineDash(dash);
    context.beginPath();
    for (const [x1, y1, x2, y2] of lines) {
      context.moveTo(x1, y1);
      context.lineTo(x2, y2);
    }
    context.stroke();
    context.restore();
  }

  circle(x: number, y: number, radius: number, color: Rgb, alpha = 1): void {
    const { context } = this;
    context.fillStyle = toCssRgba(color, alpha);
    context.beginPath();
    context.arc(x, y, radius, 0, 2 * Math.PI);
    context.fill();
  }

  /** A tile that repeats. It is painted in units of its own and takes `size` units of the pattern. */
  tile(size: number, units: number, paint: (painter: PatternPainter) => void): CanvasPattern | null {
    const canvas = document.createElement('canvas');
    const pixels = Math.max(1, Math.round(size * this.scale));
    canvas.width = canvas.height = pixels;
    const context = canvas.getContext('2d');
    if (!context) return null;
    context.scale(pixels / units, pixels / units);
    paint(new PatternPainter(context, units, units, pixels / units));
    const pattern = this.context.createPattern(canvas, 'repeat');
    pattern?.setTransform(new DOMMatrix().scale(size / pixels));
    return pattern;
  }
}

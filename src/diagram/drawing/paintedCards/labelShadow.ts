import { type Point, toCssRgba } from '../../../core';
import { paintPicture } from '../canvas/paintPicture';

export const shadowModes = { none: 0, hard: 1, soft: 2 } as const;

interface LabelBoxPlace {
  left: number;
  top: number;
  width: number;
  height: number;
}

interface Look {
  mode: number;
  zoom: number;
  /** Corner radius of the card. */
  radius: number;
  /** Pixels of the canvas per page pixel. */
  scale: number;
  opacity: number;
  /** Of the view, 0 to 100: a tilted view throws longer ground shadows. */
  perspective: number;
}

interface Sprite {
  canvas: ImageBitmap;
  /** Distance of the card from the sprite's edges. */
  margin: number;
  width: number;
}

const most = 400;
/** Widths of cards that move, in page pixels, are rounded to this for their shadows: nobody can tell. */
const widthStep = 4;
/** Milliseconds of a frame in which shadows are painted for cards that move. */
const slice = 2;

/** How much is seen of a soft shadow. */
const softness = 0.2;

/** Room that a shadow takes beyond its card. */
const marginOf = (blur: number): number => Math.ceil(1.5 * blur + 1);

/**
 * Draws the shadows of label cards. A blur costs more than all the rest of a frame: each is painted once for a
 * height and then stretched to the width of the card.
 */
export class LabelShadows {
  readonly #sprites = new Map<string, Sprite>();
  /** Whole soft shadows: a part of a picture takes the browser several times as long. */
  readonly #whole = new Map<string, ImageBitmap>();
  /** When no more of them are painted for the present frame. */
  #deadline = 0;

  /** A frame begins that moves. */
  beginFrame(): void {
    this.#deadline = performance.now() + slice;
  }

  /** The same for a card that moves. */
  drawMoving(context: CanvasRenderingContext2D, box: LabelBoxPlace, centre: Point, look: Look): void {
    const { mode, scale, zoom, opacity } = look;
    const shadow = mode === shadowModes.soft && this.#wholeShadow(box, look);
    if (!shadow) {
      this.draw(context, box, centre, look);
      return;
    }
    const [width, height] = [shadow.width / scale, shadow.height / scale];
    // As far below the card as above and beside it.
    const left = box.left + Math.round((box.width - width) / 2);
    const top = box.top + Math.round((box.height - height) / 2 + 6 * zoom);
    context.globalAlpha = opacity;
    paintPicture(context, shadow, { left, top, width, height }, scale);
    context.globalAlpha = 1;
  }

  /** Undefined when the frame has no more time for a new one. */
  #wholeShadow(box: LabelBoxPlace, look: Look): ImageBitmap | undefined {
    const width = widthStep * Math.round(box.width / widthStep);
    const height = Math.round(box.height);
    const key = [width, height, look.radius, look.zoom, look.scale].join();
    const known = this.#whole.get(key);
    if (known || performance.now() > this.#deadline) return known;
    if (this.#whole.size >= most) this.#whole.clear();
    const margin = marginOf(18 * look.zoom);
    const canvas = new OffscreenCanvas(
      Math.ceil((width + 2 * margin) * look.scale),
      Math.ceil((height + 2 * margin) * look.scale),
    );
    const context = canvas.getContext('2d') as unknown as CanvasRenderingContext2D | null;
    if (!context) return undefined;
    context.scale(look.scale, look.scale);
    context.globalAlpha = softness;
    this.#drawSoft(context, { left: margin, top: margin - 6 * look.zoom, width, height }, look);
    const shadow = canvas.transferToImageBitmap();
    this.#whole.set(key, shadow);
    return shadow;
  }

  /** `centre` is the item's point, to which the card's pointer leads. */
  draw(context: CanvasRenderingContext2D, box: LabelBoxPlace, centre: Point, look: Look): void {
    if (look.mode === shadowModes.none || box.width < 1 || box.height < 1) return;
    if (look.mode === shadowModes.soft) {
      context.globalAlpha = softness * look.opacity;
      this.#drawSoft(context, box, look);
      context.globalAlpha = 1;
    } else {
      context.save();
      const lean = 0.2 * (1 + (2 * look.perspective) / 100);
      context.globalAlpha = 0.35 * look.opacity;
      context.transform(1, 0, -lean, 0.5, lean * centre.y, 0.5 * centre.y);
      const pointer = Math.max(0, Math.round(centre.y - box.top - box.height));
      const sprite = this.#sprite(
        Math.round(box.width),
        Math.round(box.height),
        pointer,
        3 * look.zoom,
        look,
      );
      const { canvas, margin } = sprite;
      context.drawImage(
        canvas,
        box.left - margin,
        box.top - margin,
        canvas.width / look.scale,
        canvas.height / look.scale,
      );
      context.restore();
    }
  }

  #drawSoft(context: CanvasRenderingContext2D, box: LabelBoxPlace, look: Look): void {
    const blur = 18 * look.zoom;
    // Beyond this width the middle of the shadow is the same all along.
    const enough = Math.ceil(2 * (look.radius + 1.5 * blur));
    const sprite = this.#sprite(
      Math.min(Math.round(box.width), enough),
      Math.round(box.height),
      0,
      blur,
      look,
    );
    const { canvas, margin, width } = sprite;
    const { scale } = look;
    const left = box.left - margin;
    const top = box.top - margin + 6 * look.zoom;
    const height = canvas.height / scale;
    if (box.width <= width + 1) {
      context.drawImage(canvas, left, top, canvas.width / scale, height);
      return;
    }
    const side = Math.floor(canvas.width / 2);
    const end = canvas.width - side;
    const middle = box.width - width;
    context.drawImage(canvas, 0, 0, side, canvas.height, left, top, side / scale, height);
    context.drawImage(canvas, side, 0, 1, canvas.height, left + side / scale, top, middle, height);
    context.drawImage(
      canvas,
      side,
      0,
      end,
      canvas.height,
      left + side / scale + middle,
      top,
      end / scale,
      height,
    );
  }

  #sprite(width: number, height: number, pointer: number, blur: number, look: Look): Sprite {
    const key = [look.mode, width, height, pointer, look.radius, look.zoom, look.scale].join();
    const known = this.#sprites.get(key);
    if (known) return known;
    if (this.#sprites.size >= most) this.#sprites.clear();
    const margin = marginOf(blur);
    const { scale, radius } = look;
    const canvas = new OffscreenCanvas(
      Math.ceil((width + 2 * margin) * scale),
      Math.ceil((height + pointer + 2 * margin) * scale),
    );
    const context = canvas.getContext('2d');
    if (context) {
      // The card itself lies outside the sprite: only its shadow falls into it.
      const away = canvas.width / scale + width + 1000;
      context.scale(scale, scale);
      context.shadowColor = look.mode === shadowModes.soft ? toCssRgba([15, 23, 42], 1) : '#000';
      context.shadowBlur = blur * scale;
      context.shadowOffsetX = away * scale;
      const [x, y] = [margin - away, margin];
      context.beginPath();
      context.roundRect(x, y, width, height, Math.min(radius, width / 2, height / 2));
      if (pointer > 0) {
        const middle = x + width / 2;
        context.moveTo(middle - 0.4 * pointer, y + height);
        context.lineTo(middle + 0.4 * pointer, y + height);
        context.lineTo(middle, y + height + pointer);
      }
      context.fill();
    }
    const sprite = { canvas: canvas.transferToImageBitmap(), margin, width };
    this.#sprites.set(key, sprite);
    return sprite;
  }
}

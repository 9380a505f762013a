import { type Point, toCssRgba } from '../../core';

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

/**
 * Draws the shadows of label cards. A blur costs more than all the rest of a frame: each is painted once for a
 * height and then stretched to the width of the card.
 */
export class LabelShadows {
  readonly #sprites = new Map<string, Sprite>();

  /** `centre` is the item's point, to which the card's pointer leads. */
  draw(context: CanvasRenderingContext2D, box: LabelBoxPlace, centre: Point, look: Look): void {
    if (look.mode === shadowModes.none || box.width < 1 || box.height < 1) return;
    if (look.mode === shadowModes.soft) {
      context.globalAlpha = 0.2 * look.opacity;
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
    const margin = Math.ceil(1.5 * blur + 1);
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

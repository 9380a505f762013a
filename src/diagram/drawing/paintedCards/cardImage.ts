import type { DiagramItem } from '../../model/diagramItem';
import { paintPicture } from '../canvas/paintPicture';
import { labelImageSize, smallImagePadding } from '../labels/labelContent';
import type { LabelSize, LabelWish } from '../labels/labelSizes';

interface Painted {
  key: string;
  picture: ImageBitmap;
}

/** Pictures in the size in which their cards show them: to scale them in every frame would take too long. */
const painted = new WeakMap<HTMLImageElement, Painted>();

/** The picture of a card can be painted: there is one, and it has arrived. */
export const hasCardImage = ({ image }: DiagramItem): boolean => !!image?.complete && image.naturalWidth > 0;

/** Paints the picture of a card whose upper left corner is given; `scale` is how large the card is drawn. */
export function paintCardImage(
  context: CanvasRenderingContext2D,
  { item, textSize, maxWidth }: LabelWish,
  card: LabelSize,
  { left, top, scale, ratio, radius }: Record<'left' | 'top' | 'scale' | 'ratio' | 'radius', number>,
): void {
  const image = item.image!;
  const shown = labelImageSize(image, maxWidth, textSize / 130);
  const unit = textSize / 10;
  // Larger ones fill the upper part of the card.
  const width = shown.small ? shown.width : card.width;
  const x = (card.width - width) / 2;
  const y = shown.small ? smallImagePadding * unit : 0;
  const corners = shown.small ? 0.3 * unit : [radius, radius, 0, 0];
  const size = [width * scale, shown.height * scale];
  const [across, down] = size.map((length) => Math.max(1, Math.round(length * ratio)));
  const key = [across, down, corners, item.imageBorder].join();
  let known = painted.get(image);
  if (known?.key !== key) {
    const canvas = new OffscreenCanvas(across, down);
    const inner = canvas.getContext('2d')!;
    inner.scale(across / width, down / shown.height);
    inner.roundRect(0, 0, width, shown.height, corners);
    inner.clip();
    inner.imageSmoothingQuality = 'medium';
    // What is left over on two sides is cut off.
    const fit = Math.max(width / image.naturalWidth, shown.height / image.naturalHeight);
    const [wide, high] = [fit * image.naturalWidth, fit * image.naturalHeight];
    inner.drawImage(image, (width - wide) / 2, (shown.height - high) / 2, wide, high);
    if (item.imageBorder) {
      inner.strokeStyle = 'rgb(27 36 51 / 25%)';
      inner.strokeRect(0.5, 0.5, width - 1, shown.height - 1);
    }
    known = { key, picture: canvas.transferToImageBitmap() };
    painted.set(image, known);
  }
  const place = { left: left + x * scale, top: top + y * scale, width: across / ratio, height: down / ratio };
  paintPicture(context, known.picture, place, ratio);
}

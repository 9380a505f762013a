import type { Workspace } from '../../workspace';
import type { ItemLabel } from '../drawing/labels/itemLabels';
import { copyLabel, drawLabelCopies } from './labelCopies';

/** Pixels per pixel of the picture that it is drawn on: so labels stay sharp between two whole pixels. */
const fineness = 2;
const sheetWidth = 4096;
/** Browsers draw nothing at all on larger canvases. */
const largestSheet = 2 ** 26;

interface Cell {
  /** Corner of the card on the sheet, and what is drawn around it. */
  x: number;
  y: number;
  reach: number;
}

/** The labels of the diagram on one picture, from which each is drawn wherever it is wanted. */
export class LabelSheet {
  readonly #sheet: HTMLCanvasElement;
  readonly #cells: ReadonlyMap<ItemLabel, Cell>;
  readonly #scale: number;

  private constructor(sheet: HTMLCanvasElement, cells: ReadonlyMap<ItemLabel, Cell>, scale: number) {
    this.#sheet = sheet;
    this.#cells = cells;
    this.#scale = scale;
  }

  /** For pictures on which a page pixel is `scale` pixels wide. */
  static async make(grix: Workspace, scale: number): Promise<LabelSheet> {
    const { drawing, view } = grix.diagram;
    const labels = [...drawing.labels.all()];
    const area = labels.reduce((sum, { width, height }) => sum + (width + 50) * (height + 50), 0);
    const fine = Math.min(fineness * scale, Math.sqrt(largestSheet / 2 / Math.max(1, area)));
    const { cells, width, height } = arrange(labels, fine, view.zoom);
    const copies = labels.map((label) => {
      const copy = copyLabel(label);
      const { x, y } = cells.get(label)!;
      copy.style.transform = `translate(${x}px,${y}px) scale(${fine * view.zoom})`;
      copy.style.opacity = '';
      return copy;
    });
    const page = { left: 0, top: 0, width, height, scale: 1 };
    return new LabelSheet(await drawLabelCopies(grix, copies, page), cells, fine);
  }

  /** Draws a label with the corner of its card at a place, on a canvas that counts in page pixels. */
  draw(context: CanvasRenderingContext2D, label: ItemLabel, left: number, top: number): void {
    const cell = this.#cells.get(label);
    if (!cell) return;
    const { x, y, reach } = cell;
    const scale = this.#scale;
    const [width, height] = [label.width * scale + 2 * reach, label.height * scale + 2 * reach];
    context.drawImage(
      this.#sheet,
      x - reach,
      y - reach,
      width,
      height,
      left - reach / scale,
      top - reach / scale,
      width / scale,
      height / scale,
    );
  }
}

/** Puts labels side by side, in rows. */
function arrange(labels: ItemLabel[], scale: number, zoom: number) {
  const cells = new Map<ItemLabel, Cell>();
  let [x, y, rowHeight, width] = [0, 0, 0, 1];
  for (const label of labels.toSorted((one, other) => other.height - one.height)) {
    // Symbols stand over the corner of their card, and the pointer below it.
    const reach = Math.ceil(scale * (Math.max(label.pointer, 0.25 * label.wish.textSize * zoom) + 2));
    const [cellWidth, cellHeight] = [label.width, label.height].map(
      (side) => Math.ceil(side * scale) + 2 * reach,
    );
    if (x > 0 && x + cellWidth > sheetWidth) {
      y += rowHeight;
      x = rowHeight = 0;
    }
    cells.set(label, { x: x + reach, y: y + reach, reach });
    x += cellWidth;
    width = Math.max(width, x);
    rowHeight = Math.max(rowHeight, cellHeight);
  }
  return { cells, width, height: Math.max(1, y + rowHeight) };
}

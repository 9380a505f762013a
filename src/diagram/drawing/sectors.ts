import type { Area, Frame } from './frame';
import { boxOf } from './relations/relationLine';

/** Edge of a sector in page pixels. */
const edge = 480;

/** What reaches over more sectors than this is looked at everywhere: to enter it into each would take long. */
const mostSectors = 100;

interface Sector {
  /** Places in the lists of the frame. */
  items: number[];
  relations: number[];
}

type Drawn = Pick<Frame, 'drawOrder' | 'relations'>;

/** Knows what of a diagram that rests lies where: a picture of a part of it is drawn without a look at all the rest. */
export class Sectors {
  readonly #frame: Frame;
  readonly #sectors = new Map<number, Sector>();
  /** Relations that run far or may run anywhere. */
  readonly #everywhere: number[] = [];

  constructor(frame: Frame) {
    this.#frame = frame;
    const { diagram, drawOrder, relations, zoom } = frame;
    for (const [place, index] of drawOrder.entries()) {
      const item = diagram.items[index];
      const { x, y, radius } = item.now;
      const shape = 8 * item.getFontScale() * radius;
      const card = frame.cardOf(item);
      const across = Math.max(shape, card ? card.right - card.left : 0);
      const down = Math.max(shape, card ? card.bottom - card.top + 60 * zoom : 0);
      const box = { left: x - across, top: y - down, right: x + across, bottom: y + down };
      for (const sector of this.#under(box)) sector.items.push(place);
    }
    for (const [place, relation] of relations.entries()) {
      const box = boxOf(frame, relation);
      if (!box || countUnder(box) > mostSectors) this.#everywhere.push(place);
      else for (const sector of this.#under(box)) sector.relations.push(place);
    }
  }

  /** What may be seen in an area, in the order of the frame. */
  in(area: Area): Drawn {
    const { drawOrder, relations } = this.#frame;
    const sectors = [...this.#under(area)];
    const placesOf = (key: keyof Sector, others: number[] = []) =>
      [...new Set([...others, ...sectors.flatMap((sector) => sector[key])])].sort((a, b) => a - b);
    return {
      drawOrder: placesOf('items').map((place) => drawOrder[place]),
      relations: placesOf('relations', this.#everywhere).map((place) => relations[place]),
    };
  }

  *#under(area: Area): Generator<Sector> {
    const { column, row, columns, rows } = sectorsUnder(area);
    for (let across = 0; across < columns; across++) {
      for (let down = 0; down < rows; down++) {
        const key = 100_000 * (row + down) + column + across;
        let sector = this.#sectors.get(key);
        if (!sector) {
          sector = { items: [], relations: [] };
          this.#sectors.set(key, sector);
        }
        yield sector;
      }
    }
  }
}

/** The first column and row of sectors that an area touches, and their numbers. */
function sectorsUnder({ left, top, right, bottom }: Area) {
  const [column, row] = [Math.floor(left / edge), Math.floor(top / edge)];
  return {
    column,
    row,
    columns: Math.floor(right / edge) - column + 1,
    rows: Math.floor(bottom / edge) - row + 1,
  };
}

function countUnder(area: Area): number {
  const { columns, rows } = sectorsUnder(area);
  return columns * rows;
}

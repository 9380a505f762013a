/** Where a picture stands: how large, and by how much of its own size it is moved, in percent. */
interface PicturePlace {
  zoom: number;
  x: number;
  y: number;
}

/** A slow movement over a picture. */
export interface KenBurns {
  /** The preset that was asked for. */
  name?: string;
  from: PicturePlace;
  to: PicturePlace;
  /** In milliseconds. */
  duration: number;
  easing: string;
}

export interface KenBurnsOptions {
  /** One of `kenBurnsPresets`, in any case. */
  ken?: string;
  /** In place of where the preset begins and ends. */
  kenFrom?: Partial<PicturePlace>;
  kenTo?: Partial<PicturePlace>;
  kenDuration?: number;
  kenEasing?: string;
}

const place = (zoom: number, x = 0, y = 0): PicturePlace => ({ zoom, x, y });
const near = 1.06;

const kenBurnsPresets: Readonly<Record<string, readonly [from: PicturePlace, to: PicturePlace]>> = {
  none: [place(1), place(1)],
  in: [place(1), place(near)],
  out: [place(near), place(1)],
  left: [place(near, -2), place(near, 2)],
  right: [place(near, 2), place(near, -2)],
  up: [place(near, 0, -2), place(near, 0, 2)],
  down: [place(near, 0, 2), place(near, 0, -2)],
};

const isNumber = (value: unknown): value is number => typeof value === 'number' && Number.isFinite(value);

/** A time in milliseconds, or the usual one. */
export function readTime(value: unknown, usual: number): number {
  const time = typeof value === 'string' && value.trim() ? Number(value) : value;
  return isNumber(time) && time >= 0 ? time : usual;
}

function change(preset: PicturePlace, wanted: Partial<PicturePlace> | undefined): PicturePlace {
  const own = Object.entries(wanted ?? {}).filter(
    ([name, value]) => Object.hasOwn(preset, name) && isNumber(value),
  );
  return { ...preset, ...Object.fromEntries(own) };
}

export function readKenBurns({ ken, kenFrom, kenTo, kenDuration, kenEasing }: KenBurnsOptions): KenBurns {
  const wanted = String(ken ?? '').toLowerCase();
  const name = Object.hasOwn(kenBurnsPresets, wanted) ? wanted : undefined;
  const [from, to] = kenBurnsPresets[name ?? (kenFrom || kenTo ? 'none' : 'in')]!;
  return {
    name,
    from: change(from, kenFrom),
    to: change(to, kenTo),
    duration: readTime(kenDuration, 8000),
    easing: kenEasing ? String(kenEasing) : 'linear',
  };
}

export const transformTo = ({ zoom, x, y }: PicturePlace): string => `translate(${x}%, ${y}%) scale(${zoom})`;

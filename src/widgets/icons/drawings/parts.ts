import { box, disc, line, ring, solid } from '../strokes';

/** What several drawings have in common, so that the same thing looks the same everywhere. */

const atRing = (radius: number, turn: number, x = 12, y = 12) => {
  const angle = turn * 2 * Math.PI;
  return `${+(x + radius * Math.cos(angle)).toFixed(1)} ${+(y + radius * Math.sin(angle)).toFixed(1)}`;
};

/** Points at the given fractions of a full turn, clockwise from the right. */
export const aroundCentre = (count: number, radius: number, start = 0, x = 12, y = 12): string[] =>
  Array.from({ length: count }, (_, n) => atRing(radius, start + n / count, x, y));

export const closed = (points: string[]) => line(`M${points.join('L')}z`);

/** A star with five points, the first one straight up. */
export const star = closed(
  aroundCentre(5, 10, -0.25, 12, 12.5).flatMap((tip, n) => [tip, aroundCentre(5, 4.2, -0.15, 12, 12.5)[n]]),
);

export const gear =
  closed(
    Array.from({ length: 8 }, (_, tooth) => [
      atRing(7, (tooth - 0.5) / 8),
      atRing(9.5, (tooth - 0.22) / 8),
      atRing(9.5, (tooth + 0.22) / 8),
      atRing(7, (tooth + 0.5) / 8),
    ]).flat(),
  ) + ring(12, 12, 3.15);

export const page = line('M14 3H7a2 2 0 0 0-2 2v14a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V8zM14 3v5h5');
export const pencil = line(
  'M4 20l1.2-4.7L16.3 4.2a2 2 0 0 1 2.8 0l.7.7a2 2 0 0 1 0 2.8L8.7 18.8zM14 6.5l3.5 3.5',
);
export const magnifier = line('M15.5 15.5l5 5') + ring(10.5, 10.5, 6.8);
export const picture =
  box(3, 4, 18, 16, 2.5) + disc(8.3, 9.2, 1.7) + line('M3.5 17.5l5-4.2 3.2 2.7 4-4 4.8 4.5');
export const table = box(3, 4, 18, 16) + line('M3 10h18M10 4v16');
export const link = line('M10 7H8a5 5 0 0 0 0 10h2M14 7h2a5 5 0 0 1 0 10h-2M8.5 12h7');
export const cube = line('M12 3l8 4.5v9L12 21l-8-4.5v-9zM4 7.5l8 4.5 8-4.5M12 12v9');
export const cap = line(
  'M12 4.5l10 4.8-10 4.8L2 9.3zM6 11.5v4.7c0 1.5 2.7 2.8 6 2.8s6-1.3 6-2.8v-4.7M22 9.5V15',
);
export const board =
  box(3, 3.5, 18, 13) +
  line('M7 12c1-3.5 2.5-4.5 3.3-2.5s1.7 2.5 2.7.5 2-1.5 4-1.5M8 16.5L6.5 21M16 16.5l1.5 4.5');

/** Badges stand in the lower right corner, beside a drawing that was shrunk to make room. */
export const plusBadge = line('M18.5 15.5v6M15.5 18.5h6');
export const minusBadge = line('M15.5 18.5h6');
export const crossBadge = line('M16.3 16.3l5 5M21.3 16.3l-5 5');
export const pencilBadge = line('M14.8 21.7l.6-2.8 4.2-4.2a1.55 1.55 0 0 1 2.2 2.2l-4.2 4.2z');

/** Marks a button that opens a menu. */
export const menuMark = solid('M16.2 17.5h5.6q.9 0 .3.7l-2.6 2.8q-.5.5-1 0l-2.6-2.8q-.6-.7.3-.7z');

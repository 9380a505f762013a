export const dayLength = 86_400_000;

/** Local midnight before a time, so many days earlier or, when negative, later. */
export function midnight(time: number, daysBefore = 0): number {
  const day = new Date(time);
  return new Date(day.getFullYear(), day.getMonth(), day.getDate() - daysBefore).getTime();
}

/** How many local days lie between two times; days with a changed clock are days, too. */
export const dayOffset = (from: number, to: number): number =>
  Math.round((midnight(to) - midnight(from)) / dayLength);

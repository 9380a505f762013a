/** How much a bench does. The tests take the small size: they only look whether all benches still run. */
export const size = <Size>(usual: Size, small: Size): Size => (process.env.VITEST ? small : usual);

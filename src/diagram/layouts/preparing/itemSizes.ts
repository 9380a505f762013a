/** Sizes of an item as factors of the units below. */
interface ItemSizes {
  radiusFactor: number;
  fontFactor: number;
}

/** Shape radius in pixels, label text in percent of the text layer's 10 px, and label width in pixels. */
export const sizeUnits = { radius: 12, text: 130, labelWidth: 200 } as const;

/** How children shrink: the values of the view's `childDecrease`. */
export const childDecrease = { sameHeight: 0, byChildCount: 1, byLevel: 2 } as const;

const ordinaryText = 0.96;
/** Text factors of the levels when items shrink by level; deeper ones keep the last, which is still readable. */
const levelText = [1.2, 1.04, 0.95, 0.88];
const levelRadius = [1.4, 1.05, 0.8, 0.65];

/**
 * How large an item is drawn: the root stands out, branches have larger shapes than leaves. Drawing, measuring
 * and layouts all ask here. The item's own font scale is not part of it: whoever draws multiplies by it.
 */
export function itemSizes(
  item: { l: number; c: number },
  largestChildCount: number,
  decrease: number,
): ItemSizes {
  if (decrease === childDecrease.byLevel) {
    const level = Math.min(Math.max(0, item.l), levelText.length - 1);
    return { radiusFactor: levelRadius[level], fontFactor: levelText[level] };
  }
  if (decrease === childDecrease.byChildCount) {
    const share = Math.sqrt(Math.min(1, item.c / Math.max(1, largestChildCount)));
    return { radiusFactor: 0.65 + 0.75 * share, fontFactor: 0.88 + 0.32 * share };
  }
  if (item.l === 0) return { radiusFactor: 1.4, fontFactor: 1.15 };
  return { radiusFactor: item.c > 0 ? 1 : 0.75, fontFactor: ordinaryText };
}

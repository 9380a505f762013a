/*
 * Turns the colours of items and relations into values for drawing and keeps them in maps keyed by
 * the model objects themselves. The first request for an object computes its entry, and later
 * requests return that same entry. A change to an item, its diagram's background or a relation
 * therefore shows only after `forget` has emptied the maps.
 */
import { type Rgb, toCssRgb, toCssRgba } from '../../../core';
import { lineOn, mixColors } from '../../model/cardColors';
import type { DiagramGroup } from '../../model/diagramGroup';
import type { DiagramItem } from '../../model/diagramItem';
import type { DiagramRelation } from '../../model/diagramRelation';
import { type LabelChip, visibleChipsOf } from '../labels/labelChips';
import { hasExtras } from './cardExtras';

interface ShapeColors {
  fill: string;
  /** Of the rim along its edge. */
  rim: string;
  outline: string;
}

interface CardLook {
  card: Rgb;
  fill: string;
  text: string;
  chips: LabelChip[];
  /** It has symbols or a link. */
  hasExtras: boolean;
}

/** Colours as the canvas wants them. They stay the same for all frames of a transition. */
export class FrameColors {
  readonly #shapes = new Map<DiagramItem, ShapeColors>();
  readonly #cards = new Map<DiagramItem, CardLook>();
  readonly #lines = new Map<DiagramRelation, Rgb>();

  /**
   * The maps hold their keys strongly, so items and relations stay in memory until this runs.
   */
  forget(): void {
    this.#shapes.clear();
    this.#cards.clear();
    this.#lines.clear();
  }

  /**
   * Callers share the stored object: altering it would alter later frames too.
   */
  ofShape(item: DiagramItem): ShapeColors {
    let colors = this.#shapes.get(item);
    if (!colors) {
      const [color] = item.computeItemColor('icd');
      // A hidden item gets a fill and outline of alpha 0.2, while its rim stays opaque.
      const alpha = item.hidden ? 0.2 : 1;
      colors = {
        fill: toCssRgba(color, alpha),
        rim: toCssRgb(mixColors(color, [255, 255, 255], 0.6)),
        outline: toCssRgba(lineOn(item.diagram.backgroundColor, color), alpha),
      };
      this.#shapes.set(item, colors);
    }
    return colors;
  }

  ofCard(item: DiagramItem): CardLook {
    let colors = this.#cards.get(item);
    if (!colors) {
      const [card] = item.computeItemColor('ici');
      const text = toCssRgb(item.getItemTextColor('ici')[0]);
      colors = {
        card,
        fill: toCssRgb(card),
        text,
        chips: visibleChipsOf(item),
        hasExtras: hasExtras(item),
      };
      this.#cards.set(item, colors);
    }
    return colors;
  }

  /** A relation that leads to other frames halfway takes their colour then. */
  ofLine(relation: DiagramRelation, item: DiagramItem, group: DiagramGroup | undefined): Rgb {
    // With a group the colour is computed anew each time: the map is keyed by relation alone, so a
    // stored one would also be returned for calls without a group.
    if (group) return relation.getLineColor(item, group, 'icd')[0];
    let color = this.#lines.get(relation);
    if (!color) {
      [color] = relation.getLineColor(item, group, 'icd');
      this.#lines.set(relation, color);
    }
    return color;
  }
}

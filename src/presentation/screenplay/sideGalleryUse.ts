import { findElement } from '../selectors';
import { isGiven, type ScreenplayAction, textOf } from './action';
import { fitsWindow } from './conditions';
import { fillMacroParameters } from './macros/fillMacroParameters';
import { macroTable } from './macros/macroTable';

/** What a step means for a panel: it works in it, somewhere else, closes it, or says nothing of that. */
type SideGalleryUse = 'in' | 'out' | 'close' | 'skip';

/** Macros call macros, but not for ever. */
const deepest = 3;

const isRecord = (value: unknown): value is Record<string, unknown> =>
  typeof value === 'object' && value !== null;

/** Any list may stand where a step is expected. */
export const readStep = (value: unknown): ScreenplayAction => (isRecord(value) ? value : {});

function classifySideGalleryUse(value: unknown, panel: Element, depth = 0): SideGalleryUse {
  const step = readStep(value);
  const uses = (selector: unknown) =>
    findElement(textOf(selector))?.closest('.tvl-sidegallery') === panel ? 'in' : undefined;
  if (!fitsWindow(step)) return 'skip';
  if (step.m) {
    const { m, p = [] } = step;
    if (m === 'showSideGallery') return uses(`${textOf(p[0])}-gallery`) ?? 'out';
    const steps = Object.hasOwn(macroTable, m) && depth <= deepest ? macroTable[m] : undefined;
    if (!steps) return 'out';
    return firstUse(Array.isArray(p) ? fillMacroParameters(steps, p) : steps, panel, depth + 1) ?? 'skip';
  }
  switch (step.a) {
    case undefined:
    case 'sna':
      return 'skip';
    case 'sco':
    case 'hco':
    case 'hcoa': {
      const target = isRecord(step.co) && isRecord(step.co.target) ? step.co.target : {};
      const isInDiagram = ['itemId', 'itemName', 'kanban'].some((key) => isGiven(target[key]));
      return uses(target.iifs ?? target.selector) ?? (isInDiagram ? 'out' : 'skip');
    }
    case 'csg':
      return uses(step.sg) ? 'close' : 'out';
    case 'dfit':
    case 'kbfit':
      return panel.classList.contains('id-viewmode-gallery') ? 'in' : 'out';
    default:
      return uses(isGiven(step.iifs) ? step.iifs : step.i) ?? 'out';
  }
}

/** What the first of the steps that says something means for a panel. */
export function firstUse(
  steps: readonly unknown[],
  panel: Element,
  depth = 0,
): Exclude<SideGalleryUse, 'skip'> | undefined {
  for (const step of steps) {
    const use = classifySideGalleryUse(step, panel, depth);
    if (use !== 'skip') return use;
  }
  return undefined;
}

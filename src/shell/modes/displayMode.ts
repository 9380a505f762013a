import type { Grix } from '../../component';
import { display } from '../../diagram';

/** The diagram is the one mode there is: whatever a knowledge base remembers, it opens as a diagram. */
export function applyDisplayMode({ diagram }: Grix, _mode: number): void {
  diagram.stopRotationAnimation();
  diagram.view.displayMode = display.diagram;
}

import type { Grix } from '../component';
import { DiagramView } from './view';

/** The diagram: its view state, loading, layouts, drawing and gestures. */
export class DiagramRoom {
  readonly view: DiagramView;

  constructor(grix: Grix) {
    this.view = new DiagramView(grix);
  }
}

import type { Grix } from '../../component';

/** After a choice that shows in the diagram: on a phone the panel in which it was made hides nearly all of that. */
export function uncoverDiagram({ shell }: Grix): void {
  if (!shell.galleries.leavesRoom) shell.galleries.closeUnpinned();
}

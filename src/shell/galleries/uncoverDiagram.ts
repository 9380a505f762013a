import type { Workspace } from '../../workspace';

/** After a choice that shows in the diagram: on a phone the panel in which it was made hides nearly all of that. */
export function uncoverDiagram({ shell }: Workspace): void {
  if (!shell.galleries.leavesRoom) shell.galleries.closeUnpinned();
}

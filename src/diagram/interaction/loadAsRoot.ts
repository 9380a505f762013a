import { callDesktop, defaultAnimationTime } from '../../core';
import type { Workspace } from '../../workspace';

/** Goes to an item: the diagram is loaded around it, unless it is already. */
export async function loadAsRoot({ diagram, session }: Workspace, id: number): Promise<void> {
  if (id === session.root) return;
  callDesktop({ action: 'onitemselected', i: id, r: -1, search: '', setasroot: 1, redraw: 1 });
  await diagram.load({ root: id, duration: defaultAnimationTime, scroll: true });
}

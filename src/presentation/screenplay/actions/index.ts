import type { Act } from '../action';
import { clickActions } from './clicks';
import { dragActions } from './drags';
import { kanbanActions } from './kanban';
import { overlayActions } from './overlays';
import { paceActions } from './pace';
import { sceneActions } from './scene';
import { timelineActions } from './timeline';
import { typingActions } from './typing';
import { viewActions } from './view';
import { whiteboardActions } from './whiteboard';

/** What steps do, by the names that scripts use. */
export const actions: Readonly<Record<string, Act>> = {
  ...paceActions,
  ...clickActions,
  ...dragActions,
  ...typingActions,
  ...viewActions,
  ...kanbanActions,
  ...whiteboardActions,
  ...timelineActions,
  ...sceneActions,
  ...overlayActions,
};

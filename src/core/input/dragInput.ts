import { listen, unlisten } from './events';
import { bindMouseOrTouchEvent, type InputEvent, isTouchEvent } from './pointerInput';

interface DragSteps {
  move(event: InputEvent): unknown;
  /** Without an event the drag is given up. */
  end(event?: InputEvent): unknown;
  /** Whether something follows the pointer yet. Before that, Escape closes whatever else it would. */
  isMoving(): boolean;
}

/**
 * Follows what was pressed across the whole page until it is let go. Escape gives the drag up, and so does a touch that
 * the browser takes for itself. Gives the function that ends the listening.
 */
export function followDrag(owner: string, { move, end, isMoving }: DragSteps): () => void {
  const giveUp = () => {
    end();
  };
  bindMouseOrTouchEvent(document, `mousemove.${owner}`, (event) => {
    // The button was let go where the page was told nothing, as over a menu of the system.
    const isOver = !isTouchEvent(event) && (event as MouseEvent).buttons === 0;
    return isOver ? giveUp() : move(event);
  });
  bindMouseOrTouchEvent(document, `mouseup.${owner}`, end);
  // A finger that scrolls goes on to tell where it is.
  listen(window, `touchcancel.${owner} pointercancel.${owner}`, giveUp);
  // Whatever texts it passes would be selected.
  listen(window, `selectstart.${owner}`, () => false);
  listen(
    window,
    `keydown.${owner}`,
    ({ key }) => {
      if (key !== 'Escape' || !isMoving()) return undefined;
      giveUp();
      return false;
    },
    { capture: true },
  );
  return () => unlisten([document, window], `.${owner}`);
}

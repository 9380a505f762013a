/*
 * Adds a button that starts learning and a switch for the learning map, and keeps both in step
 * with the map's state. The same update function runs when the map reports a change and when the
 * caller refreshes the panel.
 */
import { translate } from '../../core';
import { setShown } from '../galleries/entries';
import type { ToolsFiller } from './toolsGallery';
import './learningTools.css';

/** Starts learning, says how many cards are due, and colours the diagram by what is known. */
export const fillLearningTools: ToolsFiller = (grix, panel) => {
  const { learning, shell, views } = grix;
  const learn = panel.addgalleryitem(
    'id-memorize-items',
    translate('memorize_items'),
    '',
    208,
    209,
    -1,
    true,
    false,
    () => {
      shell.galleries.closeUnpinned();
      void learning.startLearning();
    },
  );
  const map = panel.addgalleryitem(
    'id-learn-map',
    translate('mi_learn_map'),
    '',
    494,
    495,
    0,
    true,
    false,
    (_, on) => void learning.toggleLearnMap(on),
  );
  const badge = document.createElement('span');
  badge.className = 'tvl-learn-due-badge';

  const update = () => {
    // Without a map the switch is off and nothing counts as due.
    const { isOn = false, dueCount = 0 } = learning.map ?? {};
    setShown(learn, !views.shown.columns);
    map.setselected(isOn);
    // Taken off first, so that a count of 0 leaves no old badge behind; otherwise the same element
    // is put back.
    badge.remove();
    if (!dueCount) return;
    badge.textContent = String(dueCount);
    // A count of 1 has a text of its own; 5 uses the general one.
    badge.title = badge.ariaLabel = translate(dueCount === 1 ? 'mi_due_badge_one' : 'mi_due_badge', {
      count: dueCount,
    });
    learn.element.append(badge);
  };
  learning.mapChanged.listen(update);
  return update;
};

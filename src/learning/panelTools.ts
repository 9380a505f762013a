import type { Grix } from '../component';
import { translate } from '../core';
import { addCommand, addSwitch, setShown } from '../shell';
import type { SideGallery } from '../widgets';
import './panelTools.css';

/** Starts learning, says how many cards are due, and colours the diagram by what is known. */
export function fillLearningTools({ learning, views }: Grix, panel: SideGallery): () => void {
  const learn = addCommand(panel, {
    id: 'id-memorize-items',
    text: 'memorize_items',
    icon: 208,
    run: () => learning.startLearning(),
  });
  const map = addSwitch(panel, {
    id: 'id-learn-map',
    text: 'mi_learn_map',
    icon: 494,
    change: (on) => learning.toggleLearnMap(on),
  });
  const badge = document.createElement('span');
  badge.className = 'tvl-learn-due-badge';

  const update = () => {
    const { isOn = false, dueCount = 0 } = learning.map ?? {};
    setShown(learn, !views.shown.columns);
    map.setselected(isOn);
    badge.remove();
    if (!dueCount) return;
    badge.textContent = String(dueCount);
    badge.title = badge.ariaLabel = translate(dueCount === 1 ? 'mi_due_badge_one' : 'mi_due_badge', {
      count: dueCount,
    });
    learn.element.append(badge);
  };
  learning.mapChanged.listen(update);
  return update;
}

import type { Grix } from '../../component';
import { requestAction, translate } from '../../core';

/** Items with this tag are drawn faintly, and can be left out of the diagram by its filter. */
const hiddenTag = '#hidden';

/** Hides an item by its tag, or shows it again. The diagram is drawn, not loaded. */
export async function toggleItemHidden(grix: Grix, id: number, redraw = true): Promise<void> {
  const { core, diagram, editing } = grix;
  const { view, drawing } = diagram;
  const drawn = view.diagram;
  const item = drawn?.getItem(id);
  if (!drawn || !item) return;
  const before = item.tags;
  const hides = !before.includes(drawn.hiddenTagId);
  const others = before.filter((tag) => tag !== drawn.hiddenTagId);
  item.tags = hides ? [...others, drawn.hiddenTagId] : others;
  const itemtags = JSON.stringify(item.tags.map((tag) => (tag < 0 ? hiddenTag : tag)));
  try {
    await editing.updateItem(id, { itemtemplateid: -1, itemtags }, translate('edit_item'), { reload: false });
    if (drawn.hiddenTagId < 0) {
      // The host has made the tag just now.
      const { tg } = await requestAction({ action: 'getitem', id, database: core.session.database });
      drawn.hiddenTagId = tg?.find(({ n }) => n === hiddenTag)?.i ?? -1;
      item.tags = [...others, drawn.hiddenTagId];
    }
    if (hides && drawn.hiddenTagId >= 0) view.hideItemsMode?.tags.add(drawn.hiddenTagId);
  } catch (error) {
    item.tags = before;
    throw error;
  } finally {
    if (redraw) await drawing.drawFrameWhenImagesLoaded();
  }
}

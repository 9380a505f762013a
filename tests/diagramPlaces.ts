import type { Page } from 'playwright-core';
import type {} from './pages/component';

/** Nothing loads or moves any more. */
export const settled = (page: Page) =>
  page.waitForFunction(
    () => window.app?.diagram.view.reply && !document.querySelector('.overlay, .waitanim'),
  );

/** Ids of items by their names. */
export function idsOf(page: Page, ...names: string[]): Promise<number[]> {
  return page.evaluate((names) => {
    const shown = window.app!.diagram.view.diagram!.items.filter((item) => !item.disappearing);
    return names.map((name) => shown.find(({ text }) => text === name)!.id);
  }, names);
}

/** Where an item is in the window: its point, and the middle of its card. */
export async function placeOf(page: Page, name: string) {
  const [id] = await idsOf(page, name);
  return page.evaluate((id) => {
    const { diagram } = window.app!;
    const item = diagram.view.diagram!.getItem(id)!;
    const label = diagram.drawing.labels.get(item.id)!;
    const { left, top } = diagram.surface.getBoundingClientRect();
    const card = { x: left + label.left + label.width / 2, y: top + label.top + label.height / 2 };
    return { id: item.id, x: left + item.after.x, y: top + item.after.y, card };
  }, id);
}

/** Where the relation between two items would have its label. */
export function relationPlace(page: Page, from: string, to: string) {
  return page.evaluate(
    ([from, to]) => {
      const { diagram } = window.app!;
      const { items, relations } = diagram.view.diagram!;
      const relation = relations.find((r) => items[r.fromItem].text === from && items[r.toItem].text === to)!;
      const { left, top } = diagram.surface.getBoundingClientRect();
      const { x, y } = relation.getLabelAnchor()!;
      return { id: relation.id, x: left + x, y: top + y };
    },
    [from, to] as const,
  );
}

/** Names of the selected items, the selected relation and the root. */
export function stateOf(page: Page) {
  return page.evaluate(() => {
    const { core, diagram } = window.app!;
    const drawn = diagram.view.diagram!;
    const nameOf = (id: number) => drawn.getItem(id)?.text;
    return {
      selected: drawn.selectedItemIds.map(nameOf),
      relation: drawn.selectedRelationId,
      root: nameOf(core.session.root),
    };
  });
}

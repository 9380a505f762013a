import { defaultAnimationTime } from '../../core';
import type { TooltipOptions } from '../../widgets';
import type { Workspace } from '../../workspace';

/** What the card of an item needs wherever it opens. From now on this item's card is the wanted one. */
export function itemTooltipOptions(grix: Workspace, id: number): TooltipOptions {
  const { diagram, editing, session } = grix;
  globalThis.lastTooltipItemID = id;
  globalThis.lastTooltipRelationID = -1;
  return {
    action: 'tooltip',
    id,
    database: session.database,
    rootItemID: session.root,
    showAsRoot: (root) => void diagram.load({ root, duration: defaultAnimationTime, scroll: true }),
    openAttachments: (of, isRelation, record) => void editing.openAttachments(of, isRelation, record),
    openDocument: (address) => editing.openDocument(address),
    launchFileOrUrl: (address, isFile) => editing.launchFileOrUrl(address, isFile),
    fadeIn: diagram.view.animateTransitions !== 0,
  };
}

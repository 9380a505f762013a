/*
 * Runs one editing session for an existing item, from a fresh fetch through the dialog to storing.
 * The texts first fetched are remembered, and on closing they are compared with what is stored by
 * then, so that somebody else's text is replaced only after a question. The diagram is loaded
 * again after that.
 */
import type { ItemReply } from '../../../protocol';
import { callDesktop, canEditProperties, showNotice, translate } from '../../core';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import { askForDialog, dialogFont, isDialogOpen } from '../dialogFrame';
import { KnownTexts } from '../knownTexts';
import { getUserData } from '../userData/storedValues';
import { placeOfItem } from './itemPlaces';

/**
 * Category, tags and user data are not compared, so a change to them elsewhere raises no question.
 */
const texts = [
  ['itemname', 'n'],
  ['itemdescription', 't'],
  ['itemdirectlinkurl', 'u'],
] as const;

/** Opens the item dialog for an existing item and saves what was changed in it. */
export async function editItem(grix: Workspace, id: number, x?: number, y?: number): Promise<void> {
  const { diagram, editing, knowledge } = grix;
  diagram.rotation.stop();
  if (!diagram.view.findItem(id) || isDialogOpen(grix)) return;
  const item = diagram.view.drawn?.getItem(id);
  tvltooltip.close();
  // Must be read before the selection changes below.
  const wasSelected = diagram.selection.primary === id;
  if (item) diagram.selection.select(id, -1);
  const answer = await askForDialog(Promise.all([knowledge.items.get(id), editing.loadDialogs()]));
  if (!answer) return;
  const [reply, { ItemDialog }] = answer;
  if (!reply.r) {
    showNotice(translate('item_gone'));
    await diagram.load();
  }
  // Asked again because another dialog may have opened during the waiting.
  if (!reply.r || isDialogOpen(grix)) return;
  const known = new KnownTexts(texts, reply);
  new ItemDialog(grix, placeOfItem(grix, id, x, y), {
    itemId: id,
    content: {
      name: reply.n,
      description: reply.t,
      link: reply.u,
      category: { id: reply.ti, name: reply.tn },
      tags: reply.tg,
      userData: canEditProperties(reply.o) ? getUserData(reply.o) : undefined,
    },
    fontFamily: item ? `'${item.getFontName()}',${dialogFont}` : dialogFont,
    end: async (cancelled, dialog) => {
      if (cancelled || !dialog.isChanged) return undefined;
      // If the name was "A" on opening, is "B" now and becomes "C" here, the question comes; a
      // stored "A" or "C" passes.
      const change = (now: ItemReply) => known.confirm(dialog.mergeChanges(now), now);
      await editing.items.changeItem(id, change, translate('edit_item'), { reload: false });
      // `changeItem` doesn't tell whether anything was stored, so a refused replacement shows only
      // here.
      if (known.isHeldBack) return false;
      diagram.load({ select: id });
      return undefined;
    },
  });
  callDesktop({ action: 'seteditmode', editmode: 1 });
  if (!wasSelected) {
    callDesktop({ action: 'onitemselected', i: id, r: -1, search: '', setasroot: 0, redraw: 1 });
  }
}

import type { RelationReply } from '../../../protocol';
import { callDesktop, defaultAnimationTime, showNotice, translate } from '../../core';
import { tvltooltip } from '../../widgets';
import type { Workspace } from '../../workspace';
import { askForDialog, isDialogOpen } from '../dialogFrame';
import { KnownTexts } from '../knownTexts';
import { placeOfRelation } from './relationPlace';

const texts = [
  ['relationname', 'n'],
  ['relationbackrelname', 'b'],
  ['relationdescription', 't'],
] as const;

/** Opens the relation dialog and saves what was changed in it. */
export async function showRelationDialog(grix: Workspace, id: number): Promise<void> {
  const { diagram, editing, knowledge } = grix;
  const drawn = diagram.view.drawn;
  const relation = drawn?.getRelation(id);
  if (!drawn || !relation || isDialogOpen(grix)) return;
  diagram.rotation.stop();
  tvltooltip.close();
  diagram.selection.select(-1, id);
  const answer = await askForDialog(Promise.all([knowledge.relations.get(id), editing.loadDialogs()]));
  if (!answer) return;
  const [content, { RelationDialog }] = answer;
  if (!content.r) {
    showNotice(translate('relation_gone'));
    await diagram.load();
  }
  if (!content.r || isDialogOpen(grix)) return;
  const nameOf = (index: number) => drawn.items[index]?.text ?? '';
  const known = new KnownTexts(texts, content);
  new RelationDialog(grix, placeOfRelation(grix, id), {
    content,
    ends: [nameOf(relation.fromItem), nameOf(relation.toItem)],
    end: async (cancelled, dialog) => {
      if (cancelled || Object.keys(dialog.readChanges()).length === 0) return undefined;
      const change = (now: RelationReply) => known.confirm(dialog.mergeChanges(now), now);
      await editing.relations.changeRelation(id, change, translate('edit_relation'), { reload: false });
      if (known.isHeldBack) return false;
      // There the names have places of their own.
      diagram.load({ duration: diagram.view.isConceptMap() ? defaultAnimationTime : 0 });
    },
  });
  callDesktop({ action: 'seteditmode', editmode: 1 });
  const start = drawn.items[relation.fromItem]?.id ?? -1;
  callDesktop({ action: 'onrelationselected', i: start, r: id, redraw: 1 });
}

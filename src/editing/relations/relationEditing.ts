import type { RelationReply } from '../../../protocol';
import type { Grix } from '../../component';
import { requestAction, translate } from '../../core';
import { tvltooltip } from '../../widgets';
import { isDialogOpen, tellDesktop } from '../dialogFrame';
import { RelationDialog } from './relationDialog';
import { placeOfRelation } from './relationPlace';

/** Opens the relation dialog and saves what was changed in it. */
export class RelationEditing {
  readonly #grix: Grix;

  constructor(grix: Grix) {
    this.#grix = grix;
  }

  async showRelationDialog(id: number): Promise<void> {
    const grix = this.#grix;
    const { diagram, editing } = grix;
    const drawn = diagram.view.diagram;
    const relation = drawn?.getRelation(id);
    if (!drawn || !relation || isDialogOpen(grix)) return;
    diagram.stopRotationAnimation();
    tvltooltip.close();
    diagram.select(-1, id);
    const reply: RelationReply = await requestAction({ action: 'getrelation', id });
    if (isDialogOpen(grix)) return;
    new RelationDialog(grix, placeOfRelation(grix, id), {
      content: reply,
      end: async (cancelled, dialog) => {
        const changes = cancelled ? {} : dialog.readChanges();
        if (Object.keys(changes).length === 0) return;
        await editing.updateRelation(id, changes, translate('edit_relation'), { reload: false });
        diagram.load({ root: -1 });
      },
    });
    tellDesktop({ action: 'seteditmode', editmode: 1 });
    const start = drawn.items[relation.fromItem]?.id ?? -1;
    tellDesktop({ action: 'onrelationselected', i: start, r: id, redraw: 1 });
  }
}

import { callDesktop, guardUnsavedWork, pause, showNotice, translate } from '../core';
import {
  controlOf,
  offerToContinue,
  openDialogs,
  TabbedDialog,
  type TabbedDialogOptions,
  withdrawOffer,
} from '../widgets';
import type { Workspace } from '../workspace';
import type { DialogPlace } from './dialogFrame';

interface EditDialogOptions extends TabbedDialogOptions {
  isChanged: () => boolean;
  /** Gives what opens the dialog again with everything that it holds now. */
  keep: () => () => void;
}

/** Only the texts that the person changed. */
export function changedTexts<Texts extends object>(before: Texts, now: Texts): Partial<Texts> {
  const entries = Object.entries(now) as [keyof Texts, string][];
  return Object.fromEntries(entries.filter(([key, text]) => text !== before[key])) as Partial<Texts>;
}

/** A dialog over the diagram in which nothing that was typed gets lost; the rest of the interface rests. */
export function createEditDialog(
  grix: Workspace,
  { isChanged, keep, ...options }: EditDialogOptions,
): TabbedDialog {
  grix.shell.galleries.closeUnpinned();
  grix.notes.pane?.serveDialog(true);
  const element = document.createElement('div');
  grix.element.append(element);
  const openKnowledgeBase = () => `${grix.session.database} ${grix.session.loadedDatabase}`;
  const own = openKnowledgeBase();
  /** The ids of another knowledge base mean other items. */
  const isOwnOpen = () => {
    if (openKnowledgeBase() === own) return true;
    showNotice(translate('knowledge_base_left'));
    return false;
  };
  const offerAgain = () => {
    const reopen = keep();
    offerToContinue(async () => {
      if (!isOwnOpen()) return;
      // What was opened meanwhile makes room.
      openDialogs()
        .find(({ keeps }) => keeps)
        ?.close();
      const other = controlOf(grix.element.querySelector('.tvl-tabbed-dialog'), TabbedDialog);
      other?.enddialog(false, true);
      // Without one the next key finds this dialog.
      if (other) await pause();
      reopen();
    });
  };
  const release = guardUnsavedWork(isChanged);
  const dialog = new TabbedDialog(element, {
    ...options,
    editcanceltext: translate('cancel_btn'),
    addcontenteditabletoolbarmenus: grix.notes.addContentEditableToolbarMenus,
    onenddialog: (cancelled, frame) => {
      if (!cancelled && !isOwnOpen()) return false;
      if (isChanged()) {
        if (cancelled) offerAgain();
        else withdrawOffer();
      }
      return options.onenddialog?.(cancelled, frame);
    },
    onclose: () => {
      release();
      cover.remove();
      grix.notes.pane?.serveDialog(false);
      callDesktop({ action: 'seteditmode', editmode: 0 });
    },
  });
  const close = () => dialog.enddialog(false, true);
  const cover = grix.shell.covers.open({ name: 'edit-dialog', blocks: 'everything', close });
  return dialog;
}

export function showDialog(
  grix: Workspace,
  dialog: TabbedDialog,
  firstPage: string,
  place: DialogPlace,
): void {
  const { page } = grix.diagram;
  dialog.handlevirtualkeyboard(grix.element, page);
  dialog.activatetab(firstPage);
  dialog.show(page, place.x, place.y, place.horizontal, place.vertical, place.width, place.height);
}

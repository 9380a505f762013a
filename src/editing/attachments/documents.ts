import { isHarmlessAddress, launchFileOrUrl, makeElement, nativeHost, translate } from '../../core';
import type { Workspace } from '../../workspace';
import type { AttachmentViewer } from './attachmentViewer';
import { DocumentView, headerButton } from './documentView';
import type { RecordStage, ShownRecord } from './shownRecord';

/** Opens web pages, files and attachments inside the application. */
export class Documents {
  readonly view: DocumentView;
  readonly #grix: Workspace;
  #attachments: AttachmentViewer | undefined;
  /** The file that the view shows alone. */
  #single: { stage: RecordStage; title: HTMLElement; record: ShownRecord } | undefined;

  constructor(grix: Workspace) {
    this.#grix = grix;
    this.view = new DocumentView(grix);
    grix.core.changes.editMode.listen((on) => this.#attachments?.setEditable(on));
    // An undone step may have brought attachments back.
    grix.core.changes.loaded.listen(({ changed }) => {
      if (changed && this.view.isOpen) void this.#attachments?.refresh();
    });
  }

  /** Shows the attachments of an item or relation, beginning with a record; -1 for the first. */
  async openAttachments(id: number, ofRelation: boolean, recordId: number): Promise<void> {
    const { diagram, editing } = this.#grix;
    diagram.selection.select(ofRelation ? -1 : id, ofRelation ? id : -1);
    diagram.hover.clear();
    const { AttachmentViewer } = await editing.loadFiles();
    const viewer = new AttachmentViewer(this.#grix, this.view, { id, isRelation: ofRelation });
    if (!(await viewer.open(recordId))) return;
    this.#attachments = viewer;
    this.#single = undefined;
  }

  /** Opens a web page in the view, and what can't stand there wherever the system opens it. */
  openDocument(address: string): void {
    const complete =
      address.includes('://') || /^(?:mailto|tel):/i.test(address) ? address : `http://${address}`;
    if (!/^https?:/i.test(complete)) {
      launchFileOrUrl(complete, false);
      return;
    }
    if (!isHarmlessAddress(complete)) return;
    this.#grix.diagram.hover.clear();
    const header = document.createElement('div');
    header.id = 'docheader';
    const line = document.createElement('a');
    line.id = 'tabbar';
    line.className = 'tvl-docheader-url';
    line.textContent = line.title = line.href = complete;
    line.target = '_blank';
    line.rel = 'noopener noreferrer';
    const close = this.view.closeButton();
    close.id = 'closebtn';
    header.append(line, close);
    const content = this.view.replace(header, complete);
    const page = document.createElement(nativeHost() === 'store' ? 'x-ms-webview' : 'iframe');
    // The page may do what it does anywhere, but not take the place of the application.
    page.setAttribute(
      'sandbox',
      'allow-scripts allow-same-origin allow-forms allow-modals allow-downloads allow-popups allow-popups-to-escape-sandbox',
    );
    page.setAttribute('referrerpolicy', 'no-referrer');
    page.setAttribute('src', complete);
    page.title = complete;
    content.append(page);
    this.#attachments = undefined;
    this.#single = undefined;
    this.view.slideIn();
  }

  /** Shows a file of the repository beside its panel; the one that stands there already is closed. */
  async openRepositoryRecord(record: ShownRecord): Promise<void> {
    const { repository } = this.#grix.editing;
    const shown = this.view.isOpen && this.view.isDocked ? this.#single : undefined;
    if (shown?.record.id === record.id) {
      void this.view.close();
      return;
    }
    if (shown) {
      shown.record = record;
      shown.title.textContent = record.name;
      void shown.stage.show(record);
      this.view.fit();
    } else await this.#openSingle(record);
    repository.markCurrentRepositoryRecord(this.view.isDocked ? record.id : -1);
  }

  async #openSingle(record: ShownRecord): Promise<void> {
    const { openRecordOutside, RecordStage } = await this.#grix.editing.loadFiles();
    const header = document.createElement('div');
    header.className = 'tvl-docheader';
    const title = makeElement('tvl-doctitle', record.name);
    const open = () => {
      if (this.#single) void openRecordOutside(this.#grix, this.#single.record.id);
    };
    header.append(
      title,
      headerButton('tvl-openbtn', 'openexternal', translate('open_attachment'), open),
      this.view.closeButton(),
    );
    const content = this.view.replace(header, record.name);
    this.view.changed = false;
    const stage = new RecordStage(this.#grix, content);
    this.#single = { stage, title, record };
    this.#attachments = undefined;
    void stage.show(record);
    this.view.slideIn({ besidePanels: true });
  }
}

/** What is needed only when files are taken in or looked at. */
export { AttachmentViewer } from './attachments/attachmentViewer';
export { attachPictures } from './attachments/import/attachPictures';
export { showBackgroundImageDialog } from './attachments/import/backgroundDialog';
export { ImportDialog } from './attachments/import/importDialog';
export { RepositoryPanel } from './attachments/repository/repositoryPanel';
export { openRecordOutside, RecordStage } from './attachments/shownRecord';

/** What other rooms need to take a text from a file, a drop or the keyboard. */
export { fieldRow, labelled, selectList } from './fields';
export { ImportDialog } from './importDialog';
export { readJson } from './readJson';
export { UnreadableText } from './unreadableText';

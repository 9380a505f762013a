/** What is needed only when an item or a relation is edited in a dialog. */
export { ItemDialog } from './items/itemDialog';
export { RelationDialog } from './relations/relationDialog';

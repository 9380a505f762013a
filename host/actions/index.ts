import { categoryActions } from './categories';
import { attachmentActions } from './files';
import { historyActions } from './history';
import { itemActions } from './items';
import { contentActions } from './knowledgeBases';
import { learningActions } from './learning';
import { map } from './map';
import { queryitems } from './queryItems';
import { relationActions } from './relations';
import { searchActions } from './search';
import { tooltipActions } from './tooltips';
import { transferActions } from './transfer';

/** The actions on one open knowledge base. */
export const storeActions = {
  map,
  ...historyActions,
  ...itemActions,
  ...relationActions,
  ...categoryActions,
  ...searchActions,
  queryitems,
  ...tooltipActions,
  ...attachmentActions,
  ...transferActions,
  ...learningActions,
  ...contentActions,
};

export { fileActions } from './knowledgeBases';

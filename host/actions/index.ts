import { historyActions } from './history';
import { itemActions } from './items';
import { contentActions } from './knowledgeBases';
import { map } from './map';
import { relationActions } from './relations';
import { searchActions } from './search';

/** The actions on one open knowledge base. */
export const storeActions = {
  map,
  ...historyActions,
  ...itemActions,
  ...relationActions,
  ...searchActions,
  ...contentActions,
};

export { fileActions } from './knowledgeBases';

import type * as elements from './elements';
import type { AnyRequest, EmptyReply } from './fields';
import type * as files from './files';
import type * as bases from './knowledgeBases';
import type * as learning from './learning';
import type { MapRequest, MapResponse } from './map';
import type * as search from './search';
import type * as transfer from './transfer';

interface Action<Request, Reply> {
  request: Request;
  reply: Reply;
}

/** Every host action: its request fields and its reply. */
export interface Actions {
  map: Action<MapRequest, MapResponse>;

  /** Position for `combineundoactionsupto`, never negative. */
  getnextundopos: Action<AnyRequest, number>;
  /** Joins all steps from a position on into one. */
  combineundoactionsupto: Action<elements.CombineUndoRequest, EmptyReply>;
  /** The reply is the JSON text of the view to return to (`UndoView`), or "". */
  undoredo: Action<elements.UndoRedoRequest, string | elements.OtherTabsStep>;

  getitem: Action<elements.IdRequest, elements.ItemReply>;
  newitem: Action<elements.NewItemRequest, elements.NewItemReply>;
  updateitem: Action<elements.UpdateItemRequest, elements.UpdateItemReply>;
  updateitems: Action<elements.UpdateItemsRequest, EmptyReply>;
  deleteitem: Action<elements.DeleteElementsRequest, elements.DeleteElementsReply>;

  getrelation: Action<elements.IdRequest, elements.RelationReply>;
  newrelation: Action<elements.NewRelationRequest, elements.NewRelationReply>;
  updaterelation: Action<elements.UpdateRelationRequest, EmptyReply>;
  deleterelation: Action<elements.DeleteElementsRequest, elements.DeleteElementsReply>;
  sortrelations: Action<elements.SortRelationsRequest, EmptyReply>;

  getitemtemplate: Action<elements.IdRequest, elements.CategoryReply>;
  getrelationtemplate: Action<elements.IdRequest, elements.CategoryReply>;
  newitemtemplate: Action<elements.NewItemCategoryRequest, elements.NewCategoryReply>;
  newrelationtemplate: Action<elements.NewRelationCategoryRequest, elements.NewCategoryReply>;
  updateitemtemplate: Action<elements.UpdateItemCategoryRequest, EmptyReply>;
  updaterelationtemplate: Action<elements.UpdateRelationCategoryRequest, EmptyReply>;
  deleteitemtemplate: Action<elements.DeleteRequest, EmptyReply>;
  deleterelationtemplate: Action<elements.DeleteRequest, EmptyReply>;
  getitemsincategory: Action<elements.ItemsInCategoryRequest, elements.ItemsInCategoryReply>;

  search: Action<search.SearchRequest, search.SearchReply>;
  searchtemplate: Action<search.SearchCategoriesRequest, search.SearchReply>;
  searchdata: Action<search.SearchDataRequest, search.SearchDataReply>;
  queryitems: Action<search.QueryItemsRequest, search.QueryItemsReply>;
  tooltip: Action<search.TooltipRequest, search.TooltipReply>;
  reltip: Action<search.TooltipRequest, search.RelationTooltipReply>;

  setdiagramproperty: Action<elements.SetDiagramPropertyRequest, EmptyReply>;

  /** The reply is the undo position for the next file of the run, on request with the record that was written. */
  importimage: Action<files.ImportImageRequest, number | files.ImportedRecord>;
  listrepository: Action<files.RepositoryRequest, files.RepositoryReply>;
  attachments: Action<files.AttachmentsRequest, files.AttachmentsReply>;
  attachrecord: Action<files.AttachRecordRequest, EmptyReply>;
  updateattachments: Action<files.UpdateAttachmentsRequest, EmptyReply>;
  deleteattachment: Action<elements.DeleteRequest, EmptyReply>;
  deleterepositoryrecord: Action<elements.DeleteRequest, files.DeleteRecordReply>;

  getalldata: Action<transfer.AllDataRequest, transfer.AllDataReply>;
  importdata: Action<transfer.ImportDataRequest, transfer.ImportDataReply>;
  /** Text or data address; null when it could not be fetched. */
  getremotefile: Action<transfer.RemoteFileRequest, string | null>;

  getlearnprogress: Action<learning.LearnProgressRequest, learning.LearnProgressReply>;
  setlearnprogress: Action<learning.SetLearnProgressRequest, { r: number }>;
  getlearnreviews: Action<learning.LearnProgressRequest, learning.LearnReviewsReply>;

  /** The reply is the id of the content, the same from one opening to the next. */
  getdatabaseid: Action<bases.DatabaseIdRequest, string>;
  getavailabledatabases: Action<AnyRequest, bases.KnowledgeBasesReply>;
  /** 1: opened; 0: unknown. */
  setuserdatabaseid: Action<bases.OpenKnowledgeBaseRequest, number>;
  newdatabase: Action<bases.NewKnowledgeBaseRequest, bases.KnowledgeBaseReply>;
  copydatabase: Action<bases.NewKnowledgeBaseRequest, bases.KnowledgeBaseReply>;
  deletedatabase: Action<bases.DeleteKnowledgeBaseRequest, bases.DeleteKnowledgeBaseReply>;
  getdatabasestatistics: Action<AnyRequest, bases.StatisticsReply>;
  shrinkdatabase: Action<AnyRequest, EmptyReply>;

  /** 1: kept. */
  savefile: Action<files.SaveFileRequest, number>;
}

export type ActionName = keyof Actions;

/** What changes a knowledge base. In the page `knowledge/` sends it, and a tour that takes itself back in one that was left. */
export type ChangingActionName =
  | 'undoredo'
  | 'combineundoactionsupto'
  | `${'new' | 'update' | 'delete'}${'item' | 'relation'}${'' | 'template'}`
  | 'updateitems'
  | 'sortrelations'
  | 'setdiagramproperty'
  | 'importimage'
  | 'attachrecord'
  | 'updateattachments'
  | 'deleteattachment'
  | 'deleterepositoryrecord'
  | 'importdata'
  | 'setlearnprogress';

export type ActionReply<Name extends ActionName> = Actions[Name]['reply'];

import type {
  CategoryProperties,
  DiagramProperties,
  ItemProperties,
  RelationProperties,
} from '../../../protocol';
import type { StoredBookmark } from '../../core';

/** Ids tie the parts of a graph together; 5 and "5" are the same. */
export type GraphId = number | string;

/** A category, or a list of the main category (-1 for none) and tags. */
export type GraphCategories = GraphId | GraphId[];

/** An item. Texts are plain, or HTML that begins with "<html>"; a note is always HTML. */
export interface JsonGraphNode {
  id?: GraphId;
  label?: string;
  description?: string;
  note?: string;
  url?: string;
  properties?: ItemProperties & Record<string, unknown>;
  categoryId?: GraphCategories;
  /** Others have its name, too: a stored item is meant only where it stands under this node. */
  under?: GraphId;
}

/** A relation. Its ends may also be items of the open knowledge base. */
export interface JsonGraphEdge {
  id?: GraphId;
  source: GraphId;
  target: GraphId;
  label?: string;
  backLabel?: string;
  description?: string;
  properties?: RelationProperties & Record<string, unknown>;
  categoryId?: GraphCategories;
}

export interface JsonGraphCategory {
  id?: GraphId;
  name?: string;
  properties?: CategoryProperties & Record<string, unknown>;
}

/** A saved view with its filter as a record. */
export type JsonGraphView = Omit<StoredBookmark, 'f'> & { f?: Record<string, unknown> };

export interface JsonGraphDiagram {
  properties?: DiagramProperties;
  views?: { bookmarks?: JsonGraphView[]; initialviewindex?: number };
}

/** A knowledge base or a piece of one, as it is exchanged with other programs. */
export interface JsonGraph {
  nodes?: JsonGraphNode[];
  edges?: JsonGraphEdge[];
  nodeCategories?: JsonGraphCategory[];
  edgeCategories?: JsonGraphCategory[];
  diagram?: JsonGraphDiagram;
}

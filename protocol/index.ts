/**
 * What page, host and relay say to each other: types only, each short key explained where it stands. Some things have
 * other names here than everywhere else: a "template" is a category, a "database" a knowledge base, a "textnote" the note
 * on an item, and "map" asks for what a diagram, a table or the 3D view shows.
 */
export type * from './actions';
export type * from './agent';
export type * from './elements';
export type * from './fields';
export type * from './files';
export type * from './knowledgeBases';
export type * from './learning';
export type * from './map';
export type * from './native';
export type * from './properties';
export type * from './search';
export type * from './transfer';

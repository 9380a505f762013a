import type { SymbolValue } from '../../../protocol';
import { newGuid } from '../../core';

/** What every template holds, under the names in which the browser keeps it. */
export interface TemplateContent {
  /** Of the item or relation; "" leaves that of whatever the template is applied to. */
  Name: string;
  Description: string;
  CategoryID: number;
  CategoryName: string;
  /** The knowledge base that it was made in: only there the id of its category means that category. */
  DatabaseID: string;
  /** The formats that one saw, of the category if there was one; and an item's data fields. JSON text. */
  Properties: string;
}

export interface ItemTemplateContent extends TemplateContent {
  DirectLinkURL: string;
  TextNoteHtml: string;
  /** Symbols that the item had beside those of its category. */
  OwnSymbols?: SymbolValue[];
}

/** "T:" stands before the names of relations that are shown as a table. */
export interface RelationTemplateContent extends TemplateContent {
  BackName: string;
}

interface Label {
  TemplateName: string;
  /** Orders the list. */
  lcTemplateName: string;
  UUID: string;
  /** When it was last written, in milliseconds since 1970. */
  Modified: number;
}

export type NewTemplate<Content> = Content & Label;
export type StoredTemplate<Content> = NewTemplate<Content> & { id: number };

export type ItemTemplate = StoredTemplate<ItemTemplateContent>;
export type RelationTemplate = StoredTemplate<RelationTemplateContent>;

export const nameTemplate = (name: string): Pick<Label, 'TemplateName' | 'lcTemplateName'> => ({
  TemplateName: name,
  lcTemplateName: name.toLowerCase(),
});

export const makeTemplateRecord = <Content>(name: string, content: Content): NewTemplate<Content> => ({
  ...nameTemplate(name),
  UUID: newGuid(),
  Modified: Date.now(),
  ...content,
});

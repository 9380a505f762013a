import { stripHtmlTags } from '../../core';
import type { NewItem } from './itemCreation';

/** The note of an item that is made as a copy. */
export const toNewNote = (html: string): NewItem['note'] =>
  html ? { html, text: stripHtmlTags(html), name: '', description: '' } : undefined;

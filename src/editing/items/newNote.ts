import { parsePage, textOfNode } from '../../core';
import type { NewItem } from './itemCreation';

/** The note of an item that is made as a copy. */
export const toNewNote = (html: string): NewItem['note'] =>
  html ? { html, text: textOfNode(parsePage(html).body), name: '', description: '' } : undefined;

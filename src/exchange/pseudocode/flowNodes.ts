import { escapeHtml, newGuid, translate } from '../../core';

/** Kinds of items in a flowchart: each is a category, and the order is that of the columns. */
export const nodeKinds = [
  'cmd',
  'if',
  'switch',
  'while',
  'do',
  'for',
  'function',
  'call',
  'return',
  'functions',
  'comment',
] as const;
export type NodeKind = (typeof nodeKinds)[number];

export type ArrowKind =
  | 'next'
  | 'yes'
  | 'no'
  | 'case'
  | 'loop'
  | 'continueloop'
  | 'endloop'
  | 'callsubroutine'
  | 'return'
  | 'function';

/** One item of the flowchart. */
export interface FlowNode {
  /** HTML with an identifier of its own: no two nodes have the same name. */
  name: string;
  description: string;
  note: string;
  kind: NodeKind;
}

const cell = 'display:table-cell;vertical-align:middle';

/** Sets the emoji of a label big beside the rest. */
function emojiTable(label: string, attributes = ''): string | undefined {
  const [, emoji, text] = /^(\p{Extended_Pictographic}\uFE0F?) (.*)$/u.exec(label) ?? [];
  if (!emoji) return undefined;
  return (
    `<span${attributes} style="display:inline-table"><span style="${cell};font-size:1.75em;">${emoji}</span>` +
    `<span style="${cell}"><b> ${escapeHtml(text)}</b></span></span>`
  );
}

const identifier = (): string => ` data-guid="${newGuid()}"`;

/** The name of a statement under the label of its kind; the text is HTML. */
export function statementName(labelKey: string, html: string): string {
  const label = labelKey && translate(labelKey);
  const header = label && `${emojiTable(label) ?? `<b>${escapeHtml(label)}</b>`}<br>`;
  return `<html>${header}<span${identifier()}>${html}</span></html>`;
}

/** The name of a node that ends or begins a chart: its label alone. */
export function terminalName(labelKey: string): string {
  const label = translate(labelKey);
  const id = identifier();
  return `<html>${emojiTable(label, id) ?? `<span${id}><b>${escapeHtml(label)}</b></span>`}</html>`;
}

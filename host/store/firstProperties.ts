import type { DiagramProperties } from '../../protocol';

/** How a new knowledge base looks: each branch and the lines that lead there have a calm colour of their own. */
export const firstProperties: DiagramProperties = { ics: 'Set2', col: 4, ico: 1, irc: 1 };

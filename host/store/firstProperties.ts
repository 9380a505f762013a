import type { DiagramProperties } from '../../protocol';

/**
 * How a new knowledge base looks: each group of siblings and the lines that lead there have a calm colour of their own.
 */
export const firstProperties: DiagramProperties = { ics: 'Set2', col: 2, ico: 1, irc: 1 };

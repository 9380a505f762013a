/*
 * Turns source text into a flat list of statements, with braces as entries of their own. Lines are
 * read in order, because a comment waits in pending for the code below it. Each line loses its
 * comment first, then its outer closing braces, and what is left is split and sorted by first
 * word.
 */
import { inPieces } from '../../core';
import { cutClosingBraces, findClosing, splitComment, splitStatements, unquoteComments } from './sourceLines';

const keywords = [
  '{',
  '}',
  'if',
  'else',
  'else if',
  'elif',
  'switch',
  'case',
  'default',
  'break',
  'while',
  'do',
  'for',
  'continue',
  'function',
  'call',
  'return',
] as const;

export interface Statement {
  /** "" for a plain command. */
  kind: (typeof keywords)[number] | 'comment' | '';
  /**
   * What follows the keyword; for plain commands and recognised calls the whole line.
   */
  text: string;
  /** Its comment. */
  description: string;
  indentation: number;
}

const withBrackets: Statement['kind'][] = ['if', 'else if', 'elif', 'switch', 'while', 'for'];
/**
 * Allows a target of one or two words, as in "int x = foo(1)". Arguments end at the first ")", so
 * "foo(bar(1))" doesn't match.
 */
const call =
  /^(?:[\p{L}_][\p{L}\p{N}_]*(?:\s+[\p{L}_][\p{L}\p{N}_]*)?\s*=\s*)?[\p{L}_][\p{L}\p{N}_]*\s*\([^)]*\)$/u;
const returnedCall = /^[\p{L}_][\p{L}\p{N}_]*\s*\([^)]*\)$/u;

/** Takes off the brackets around a whole condition: those of "(a) || (b)" belong to it. */
const withoutBrackets = (text: string): string =>
  text.startsWith('(') && findClosing(text, 0) === text.length - 1 ? text.slice(1, -1).trim() : text;

/** Tells the kind of a statement by its first word. */
function readKind(line: string): Pick<Statement, 'kind' | 'text'> {
  // The lookahead keeps names such as "if2", "for.x" or "case[0]" from passing for keywords.
  const [, word = '', rest = ''] = /^([\p{L}]+|[{}])(?![\p{L}\p{N}_.[])\s*(.*)$/su.exec(line) ?? [];
  let kind = word.toLowerCase() as Statement['kind'] | 'def';
  let text = rest;
  if (kind === 'def') kind = 'function';
  // Covers "elseif" and "elsif".
  if (/^else?if$/.test(kind)) kind = 'else if';
  if (kind === 'else' && /^if\b/i.test(text)) {
    kind = 'else if';
    text = text.slice(2).trim();
  }
  const isKeyword = (keywords as readonly string[]).includes(kind);
  // "do" begins a loop only when it stands alone; an assignment is one whatever its name.
  const isOther = !isKeyword || /^=(?!=)/.test(text) || (kind === 'do' && text !== '');
  // "if (a)" looks like a call, too, so kinds with a condition are left out here.
  if (isOther || (call.test(line) && !withBrackets.includes(kind) && kind !== 'call' && kind !== 'return')) {
    return { kind: call.test(line) ? 'call' : '', text: line };
  }
  return { kind, text: withBrackets.includes(kind) ? withoutBrackets(text) : text };
}

/** Reads program text or pseudocode into its statements. */
export async function readStatements(source: string): Promise<Statement[]> {
  const statements: Statement[] = [];
  let pending = '';
  let indentation = 0;
  const add = (kind: Statement['kind'], text: string, description = '') =>
    statements.push({ kind, text, description, indentation });
  const addPending = () => {
    if (pending) add('comment', pending);
    pending = '';
  };

  const addStatement = (line: string, comment: string) => {
    const { kind, text } = readKind(line.replace(/;$/, '').trim().replace(/:$/, '').trim());
    const isEnd = kind === 'return' || kind === 'break';
    // An end carries no comment itself: "return sum(a) // total" becomes the comment, the call
    // sum(a) and then the return.
    if (isEnd && comment) add('comment', comment);
    if (kind === 'return' && returnedCall.test(text)) add('call', text);
    add(kind, text, isEnd ? '' : comment);
  };

  await inPieces(unquoteComments(source).split('\n'), (line) => {
    if (!line.trim()) {
      addPending();
      return;
    }
    const [code, ownComment] = splitComment(line.replace(/\t+/g, ' '));
    if (!code) {
      pending += (pending && ownComment && ' ') + ownComment;
      return;
    }
    // Counted in the untouched line, where each tab is one column. It is set before addPending, so
    // a comment written out here gets the indentation of this line.
    indentation = line.search(/\S/);
    let comment = ownComment;
    // A comment at the end of a block belongs into it.
    if (comment || code.startsWith('}')) addPending();
    else [comment, pending] = [pending, ''];

    let rest = code;
    while (rest.startsWith('}')) {
      add('}', '');
      rest = rest.slice(1).trim();
    }
    const [own, closed] = cutClosingBraces(rest);
    for (const part of splitStatements(own)) {
      const opens = part.endsWith('{');
      const statement = opens ? part.slice(0, -1).trim() : part;
      if (statement === '}') add('}', '');
      else if (statement && statement !== ';') {
        addStatement(statement, comment);
        // Only the first statement of a line takes the comment.
        comment = '';
      }
      if (opens) add('{', '');
    }
    for (let i = 0; i < closed; i++) add('}', '');
    // A lone "{" has used up no comment, so it passes on to the first statement inside the block.
    if (code === '{') pending = comment;
  });
  addPending();
  return statements;
}

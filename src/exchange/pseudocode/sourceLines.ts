import { tidy } from '../text/plainText';

/** What stands behind an opening quotation mark, up to the one that closes it. */
const quoted = new Map([
  ['"', /(?:\\.|[^"\\])*"/y],
  ["'", /(?:\\.|[^'\\])*'/y],
  ['`', /[^`]*`/y],
]);

/** The line with its quoted texts blanked out, so that what they hold is not taken for code. */
function maskStrings(line: string): string {
  let masked = '';
  let at = 0;
  const unclosed = new Set<string>();
  for (const { 0: mark, index } of line.matchAll(/["`]|(?<![\p{L}\p{N}])'/gu)) {
    if (index < at || unclosed.has(mark)) continue;
    const text = quoted.get(mark)!;
    text.lastIndex = index + 1;
    if (text.test(line)) {
      masked += line.slice(at, index) + '_'.repeat(text.lastIndex - index);
      at = text.lastIndex;
    } else unclosed.add(mark);
  }
  return masked + line.slice(at);
}

/** What stands below a quoted key is its value. */
const notBelowKey = String.raw`(?<!^[ \t]*["'].*:[ \t\r]*\n)`;
const belowHeader = String.raw`(:[ \t\r]*\n${notBelowKey}[ \t]*)`;
/** Behind a sign or bracket that ends the line above it is a value. */
const onOwnLine = String.raw`((?<![([{,=+>\\][ \t\r]*\n)${notBelowKey}^[ \t]*)`;
const openingMarks = String.raw`("""|'''|["'](?<=^[ \t]*(?:def|class)\b.*:[ \t\r]*\n[ \t]*.))`;
/** They may hold such marks, too. */
const otherTexts = String.raw`\\.|(?:#|//).*|"(?:\\.|[^"\\\n])*"|'(?:\\.|[^'\\\n])*'`;
const quotedComment = new RegExp(
  String.raw`(?:${belowHeader}|${onOwnLine}|)[ru]?${openingMarks}([^]*?)\3(?=[ \t\r]*(.?))|${otherTexts}`,
  'gim',
);

/** Puts "//" in place of the quotation marks around texts that say what a program, or the function above them, does. */
export const unquoteComments = (source: string): string =>
  source.replace(
    quotedComment,
    (whole, header?: string, indentation?: string, _?: string, text = '', next = '') => {
      const isValue = (header ?? indentation) === undefined || !/^#?$/.test(next);
      return isValue ? whole : `${header ? ': ' : ''}// ${tidy(text)}`;
    },
  );

/** Splits a line into its code and the comment behind "//" or "#". */
export function splitComment(line: string): [code: string, comment: string] {
  const masked = maskStrings(line);
  const slashes = masked.search(/(?<!:)\/\//);
  const place = slashes >= 0 ? slashes : masked.indexOf('#');
  if (place < 0) return [line.trim(), ''];
  return [
    line.slice(0, place).trim(),
    line
      .slice(place)
      .replace(/^(?:\/\/|#)\s*/, '')
      .trim(),
  ];
}

/** Where the bracket at a place is closed, -1 when it is not. */
export function findClosing(text: string, open: number): number {
  const masked = maskStrings(text);
  let depth = 0;
  for (let i = open; i < masked.length; i++) {
    if ('([{'.includes(masked[i]!)) depth++;
    else if (')]}'.includes(masked[i]!) && --depth === 0) return i;
  }
  return -1;
}

/** Splits at a sign that stands outside of brackets and quotes. */
function splitOutside(text: string, sign: ';' | ':', mostParts = Number.POSITIVE_INFINITY): string[] {
  const masked = maskStrings(text);
  const parts: string[] = [];
  let [depth, start] = [0, 0];
  for (let i = 0; i < masked.length && parts.length < mostParts - 1; i++) {
    if ('([{'.includes(masked[i]!)) depth++;
    else if (')]}'.includes(masked[i]!)) depth--;
    else if (masked[i] === sign && depth === 0) {
      parts.push(text.slice(start, i));
      start = i + 1;
    }
  }
  return [...parts, text.slice(start)].map((part) => part.trim());
}

const headerWithBrackets = /^(?:else\s+)?(?:if|elif|while|for|switch|function|def)\b[^(]*\(/i;
const joinsConditions = /^(?:and|or|xor|is|in|not|then|do|mod|div)\b/i;

/** Splits a header such as "if (a)" from a body on the same line; without one the body is "". */
function splitHeader(line: string): [header: string, body: string] {
  if (/^else\b(?!\s*if\b)/i.test(line)) return [line.slice(0, 4), line.slice(4).replace(/^\s*:/, '').trim()];
  const open = headerWithBrackets.test(line) ? line.indexOf('(') : -1;
  const close = open < 0 ? -1 : findClosing(line, open);
  if (close >= 0) {
    const body = line
      .slice(close + 1)
      .replace(/^\s*:/, '')
      .trim();
    if (/^(?:[\p{L}_${]|\+\+|--)/u.test(body) && !joinsConditions.test(body))
      return [line.slice(0, close + 1), body];
  }
  if (!/^(?:if|elif|while|for|def|case|default)\b/i.test(line)) return [line, ''];
  const [header, body = ''] = splitOutside(line, ':', 2);
  return [header!, body];
}

/** Cuts off the braces at the end of a line that close blocks begun on earlier ones. */
export function cutClosingBraces(line: string): [line: string, count: number] {
  const masked = maskStrings(line);
  const balance = (masked.match(/\{/g)?.length ?? 0) - (masked.match(/\}/g)?.length ?? 0);
  let rest = line;
  let count = 0;
  for (; count < -balance && rest.endsWith('}'); count++) rest = rest.slice(0, -1).trim();
  return [rest, count];
}

/** No program has more levels on one line. */
const deepest = 50;

/**
 * Takes apart what stands on one line but means several: "if (a) return b;" becomes the header and its body in
 * braces, "case 1: go(); break;" three statements.
 */
export function splitStatements(line: string, depth = 0): string[] {
  if (depth > deepest) return [line];
  const split = (part: string) => splitStatements(part, depth + 1);
  const [header, body] = splitHeader(line);
  if (!body || body === ';' || body === '{') return [line];
  const close = body.startsWith('{') ? findClosing(body, 0) : -1;
  if (close < 0 && body.startsWith('{')) return [line];
  const behind = close < 0 ? '' : body.slice(close + 1).trim();
  const inner = close < 0 ? body : body.slice(1, close);
  const parts = splitOutside(inner, ';').filter(Boolean);
  if (/^(?:case|default)\b/i.test(header)) return [header, ...parts.flatMap(split)];
  const other = parts.findIndex((part) => /^else\b/i.test(part));
  const own = other < 0 ? parts : parts.slice(0, other);
  const rest = other < 0 ? split(behind) : split(parts.slice(other).join('; '));
  return [header, '{', ...own.flatMap(split), '}', ...rest];
}

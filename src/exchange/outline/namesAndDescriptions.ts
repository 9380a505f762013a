/**
 * Takes the bracketed part off the end of a text: what its last bracket closes, and what stands before it.
 * Undefined when the text ends otherwise or its brackets don't match.
 */
export function cutBracketed(
  text: string,
  brackets: '()' | '[]',
): [before: string, inside: string] | undefined {
  const [open, close] = brackets;
  if (!text.endsWith(close!)) return undefined;
  let depth = 0;
  for (let i = text.length - 1; i >= 0; i--) {
    if (text[i] === close) depth++;
    else if (text[i] === open && --depth === 0)
      return [text.slice(0, i).trim(), text.slice(i + 1, -1).trim()];
  }
  return undefined;
}

/** A colon between two texts; those of times, addresses and smileys belong to the text. */
const separator = /(?<!\d(?=:\d)):(?![/\\()-])/;

interface Named {
  name: string;
  description: string;
}

/** Reads "Ann: engineer" and "Ann (engineer)" as a name with its description. */
export function splitDescription(text: string): Named {
  const parts = text
    .split(separator)
    .map((part) => part.trim())
    .filter(Boolean);
  if (parts.length === 2) return { name: parts[0]!, description: parts[1]! };
  const [name, description] = cutBracketed(text, '()') ?? [];
  return name ? { name, description: description! } : { name: text, description: '' };
}

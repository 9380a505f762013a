/** The line in which a text breaks; undefined when the parser doesn't say. */
export const errorLine = (message: string): number | undefined => {
  const [, line] = /line(?: number)?:? (\d+)/i.exec(message) ?? [];
  return line === undefined ? undefined : Number(line);
};

/** An XML document, or what the parser has to say against the text. */
export function parseXml(text: string): Document | string {
  const document = new DOMParser().parseFromString(text.trimStart(), 'application/xml');
  const error = document.querySelector('parsererror');
  return error ? (error.textContent ?? '') : document;
}

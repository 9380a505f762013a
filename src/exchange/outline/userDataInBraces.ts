const unsafeKeys = new Set(['__proto__', 'constructor', 'prototype']);

/** A number only where it says the same as what was written: "007" and "1.10" are texts. */
function readValue(text: string): string | number {
  const value = text.replace(/^(["'])(.*)\1$/, '$2');
  return /^\d+(\.\d+)?$/.test(text) && String(Number(text)) === text ? Number(text) : value;
}

function parseFields(text: string): [key: string, value: unknown][] {
  try {
    return Object.entries(JSON.parse(`{${text}}`));
  } catch {
    return text.split(',').flatMap((piece): [string, unknown][] => {
      const colon = piece.indexOf(':');
      return colon < 0 ? [] : [[piece.slice(0, colon).trim(), readValue(piece.slice(colon + 1).trim())]];
    });
  }
}

/** Reads "type: task, start: 2026-02-02", or the same as JSON; undefined when it holds no field. */
export function readUserData(text: string): Record<string, unknown> | undefined {
  const fields = parseFields(text).filter(([key]) => key && !unsafeKeys.has(key));
  return fields.length ? Object.fromEntries(fields) : undefined;
}

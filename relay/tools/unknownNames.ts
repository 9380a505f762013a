import type { Schema } from './schema';

/** Tells of an argument that was made up, at any depth: the validator wouldn't say which it is. */
export function explainUnknown(value: unknown, schema: Schema | undefined, place = ''): string | undefined {
  if (!value || typeof value !== 'object' || !schema) return undefined;
  const { items, properties = {}, additionalProperties } = schema;
  for (const [name, entry] of Object.entries(value)) {
    const isKnown = Array.isArray(value) || Object.hasOwn(properties, name);
    if (!isKnown && additionalProperties === false) {
      const known = Object.keys(properties).join(', ') || 'none';
      return `There is no "${name}"${place && ` in ${place}`}. Arguments: ${known}.`;
    }
    const inner = Array.isArray(value) ? items : isKnown ? properties[name] : undefined;
    const unknown = explainUnknown(entry, inner, place ? `${place}/${name}` : name);
    if (unknown) return unknown;
  }
  return undefined;
}

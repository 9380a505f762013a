/** The part of JSON Schema that the tools need. */
export interface Schema {
  type?: 'string' | 'integer' | 'number' | 'boolean' | 'array' | 'object' | 'null';
  description?: string;
  enum?: readonly string[];
  items?: Schema;
  properties?: Record<string, Schema>;
  required?: string[];
  additionalProperties?: boolean;
  anyOf?: Schema[];
}

/** What an assistant is told about a tool; it may read all of them in every conversation, so it is short. */
export interface ToolDescription {
  says: string;
  /** Arguments that it can't do without. */
  needs?: Record<string, Schema>;
  takes?: Record<string, Schema>;
  /** It also takes arguments that are not known here. */
  takesMore?: true;
  /** It can answer with what it would do. */
  dryRun?: true;
  /** Its change is a step to undo, which can be given a name. */
  undoLabel?: true;
}

const described = (schema: Schema, description?: string): Schema =>
  description ? { ...schema, description } : schema;

export const text = (description?: string) => described({ type: 'string' }, description);
export const whole = (description?: string) => described({ type: 'integer' }, description);
export const number = (description?: string) => described({ type: 'number' }, description);
export const flag = (description?: string) => described({ type: 'boolean' }, description);
export const choice = (...names: string[]): Schema => ({ type: 'string', enum: names });
export const list = (items: Schema, description?: string) => described({ type: 'array', items }, description);
export const either = (kinds: Schema[], description?: string) => described({ anyOf: kinds }, description);

const openRecord = (properties: Record<string, Schema>, required: string[] = []): Schema => ({
  type: 'object',
  properties,
  ...(required.length > 0 && { required }),
});
/** Other names than these are refused. */
export const record = (...parts: Parameters<typeof openRecord>): Schema => ({
  ...openRecord(...parts),
  additionalProperties: false,
});
export const anyRecord = (description?: string) => described({ type: 'object' }, description);

export const ids = (description?: string) => list(whole(), description);
export const point = (description?: string) =>
  described(openRecord({ x: number(), y: number() }, ['x', 'y']), description);
export const point3D = (description?: string) =>
  described(openRecord({ x: number(), y: number(), z: number() }, ['x', 'y', 'z']), description);

/** Formats that items, relations and categories share. */
export const color = either([text(), list(whole())], '"#rrggbb" or [r,g,b]');
export const shape = choice('default', 'circle', 'rect', 'rhomb', 'hexagon', 'triangle', 'para', 'trapez');
const symbol = either([whole(), text()]);
export const icon = either([symbol, list(symbol)], 'symbol 0-74, "e:" and an emoji, or a list of these');

/** The schema of all arguments. */
export function argumentsOf({ needs, takes, takesMore, dryRun, undoLabel }: ToolDescription): Schema {
  return {
    type: 'object',
    properties: {
      ...needs,
      ...takes,
      ...(dryRun && { dryRun: flag() }),
      ...(undoLabel && { undoLabel: text() }),
    },
    ...(needs && { required: Object.keys(needs) }),
    ...(!takesMore && { additionalProperties: false }),
  };
}

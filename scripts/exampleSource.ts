// Reads the text files of the examples; examples/README.md explains how they are written.

export interface ExampleItem {
  name: string;
  category?: string;
  tags: string[];
  description: string;
  link: string;
  /** File name of a drawing. */
  picture?: string;
  attachments: { file: string; name: string }[];
  /** Where it lies on whiteboards, by the name of the board's item. */
  places: Map<string, { x: number; y: number }>;
  /** Formats of the item, as JSON. */
  format: Record<string, unknown>;
  /** Data fields by key. */
  data: Record<string, string | number>;
  /** Lines of the note. */
  note: string[];
}

export interface ExampleRelation {
  from: number;
  to: number;
  name: string;
  back: string;
  /** Name of the category when it isn't that of the relation. */
  category?: string | undefined;
  /** False for the relations of the outline. */
  across: boolean;
  /** Shown wherever both ends are, not only around one of them. */
  everywhere?: boolean;
}

interface Named {
  name: string;
  properties: Record<string, unknown>;
}

export interface ExampleSource {
  settings: Record<string, unknown>;
  categories: Named[];
  relationCategories: Named[];
  /** Saved views, in the order in which they are listed. */
  views: Named[];
  /** What stands in pictures in the place of "{{key}}". */
  words: Record<string, string>;
  items: ExampleItem[];
  relations: ExampleRelation[];
}

/** Of a plan from autumn to summer the one that is under way at a time, or comes next: the year in which it begins. */
const yearOfPlan = (now: Date): number => now.getFullYear() - (now.getMonth() < 6 ? 1 : 0);

export function readExample(text: string, now = new Date()): ExampleSource {
  const settings: Record<string, unknown> = {};
  const fields: { key: string; type: string }[] = [];
  const types: unknown[] = [];
  let plannedFor: number | undefined;
  const example: ExampleSource = {
    settings,
    categories: [],
    relationCategories: [],
    views: [],
    words: {},
    items: [],
    relations: [],
  };
  const across: (Omit<ExampleRelation, 'to' | 'across'> & { to: string; line: number })[] = [];
  /** The items above the line that is read, by depth. */
  const above: number[] = [];
  let item: ExampleItem | undefined;

  const lines = text.split(/\r?\n/);
  for (const [index, line] of lines.entries()) {
    const fail = (message: string): never => {
      throw new Error(`Line ${index + 1}: ${message}`);
    };
    const content = line.trim();
    if (!content || content.startsWith('#')) continue;

    const directive = /^@(\w+) ([^{]*)(\{.*\})$/.exec(content);
    if (directive) {
      const [, kind, name, json] = directive as unknown as [string, string, string, string];
      const value = parseProperties(json);
      const named = { name: name.trim(), properties: value };
      if (kind === 'settings') Object.assign(settings, value);
      else if (kind === 'words') Object.assign(example.words, value);
      else if (kind === 'plan') plannedFor = Number(value.year);
      else if (kind === 'field') fields.push(value as { key: string; type: string });
      else if (kind === 'type') types.push(value);
      else if (kind === 'category') example.categories.push(named);
      else if (kind === 'relation') example.relationCategories.push(named);
      else if (kind === 'view') example.views.push(named);
      else fail(`"@${kind}" is unknown.`);
      continue;
    }

    const head = /^( *)- (.+?)(?: \[(.+?)\])?((?: #\S+)*)$/.exec(line);
    if (head) {
      const [, blanks, name, category, tags] = head as unknown as [string, string, string, string?, string?];
      const depth = blanks.length / 2;
      if (depth > above.length || !Number.isInteger(depth)) fail('this item is not under another one.');
      item = {
        name,
        category,
        tags: (tags ?? '').split(' #').slice(1),
        description: '',
        link: '',
        attachments: [],
        places: new Map(),
        format: {},
        data: {},
        note: [],
      };
      const id = example.items.push(item) - 1;
      if (depth > 0) {
        example.relations.push({ from: above[depth - 1]!, to: id, name: '', back: '', across: false });
      }
      above.splice(depth, above.length, id);
      continue;
    }
    if (!item) {
      fail('an item is expected here.');
      continue;
    }

    const id = example.items.length - 1;
    const pair = /^([a-z]+): (.+)$/.exec(content);
    if (/^\|(?: |$)/.test(content)) {
      item.note.push(content.slice(2));
    } else if (content.startsWith('>')) {
      const link = /^>(>?)(?: \[(.+?)\])?(?: (.+?))??(?: \/ (.+?))?: (.+)$/.exec(content);
      const [, step, category, name = '', back = '', targets = ''] = link ?? [];
      if (!link || (!step && !back)) {
        fail('a relation has the form "> there / back: items" or ">> there: items".');
      }
      const relation = { from: id, line: index + 1, name, back, category, everywhere: Boolean(step) };
      for (const to of targets.split('; ')) across.push({ ...relation, to });
    } else if (pair) {
      const [, key, value] = pair as unknown as [string, string, string];
      if (key === 'parent') {
        const relation = example.relations.findLast((each) => each.to === id);
        const [name = '', back = ''] = value.split(' / ');
        if (relation) Object.assign(relation, { name, back });
      } else if (key === 'link') item.link = value;
      else if (key === 'picture') item.picture = value;
      else if (key === 'format') item.format = parseProperties(value);
      else if (key === 'attach') {
        const [file = '', ...name] = value.split(' ');
        item.attachments.push({ file, name: name.join(' ') || file });
      } else if (key === 'place') {
        const place = /^(.+) (-?\d+) (-?\d+)$/.exec(value);
        if (!place) fail('a place has the form "place: Board x y".');
        const [, board, x, y] = place as unknown as [string, string, string, string];
        item.places.set(board, { x: Number(x), y: Number(y) });
      } else {
        const isNumber = key === 'estimate' || fields.some((own) => own.key === key && own.type === 'number');
        item.data[key] = isNumber ? Number(value) : value;
      }
    } else {
      item.description = item.description ? `${item.description} ${content}` : content;
    }
  }

  for (const { line, to, ...relation } of across) {
    const target = example.items.findIndex((each) => each.name === to);
    if (target < 0) throw new Error(`Line ${line}: there is no item "${to}".`);
    example.relations.push({ ...relation, to: target, across: true });
  }
  if (plannedFor) moveDates(example.items, yearOfPlan(now) - plannedFor);
  pinCards(example);
  if (fields.length) settings.udf = fields;
  if (types.length) settings.udt = types;
  return example;
}

/** Whole years keep the seasons as they are. */
function moveDates(items: readonly ExampleItem[], years: number): void {
  for (const { data } of items) {
    for (const key of ['start', 'end', 'due'].filter((each) => each in data)) {
      data[key] = String(data[key]).replace(/^\d+/, (year) => String(Number(year) + years));
    }
  }
}

/** A whiteboard shows what is related to it: cards that hang on nothing there get a relation from the board. */
function pinCards({ items, relations }: ExampleSource): void {
  const parents = new Map(relations.filter(({ across }) => !across).map(({ from, to }) => [to, from]));
  for (const [to, item] of items.entries()) {
    const parent = parents.get(to) ?? -1;
    for (const board of item.places.keys()) {
      const from = items.findIndex(({ name }) => name === board);
      if (from < 0) throw new Error(`"${item.name}" lies on "${board}", which is no item.`);
      if (parent === from || items[parent]?.places.has(board)) continue;
      relations.push({ from, to, name: '', back: '', across: true });
    }
  }
}

/** Colours are written "#rrggbb" here and stored as [red, green, blue]. */
function parseProperties(json: string): Record<string, unknown> {
  return JSON.parse(json, (_key, value) => {
    if (typeof value !== 'string' || !/^#[0-9a-f]{6}$/i.test(value)) return value;
    return [1, 3, 5].map((at) => Number.parseInt(value.slice(at, at + 2), 16));
  });
}

/** Puts ids in the place of "[[Item]]" and "[[#Category]]", also where these are keys. */
export function withIds<T>(value: T, idOf: (name: string) => number): T {
  const replace = (part: unknown): unknown => {
    if (typeof part === 'string') {
      const name = /^\[\[(.+)\]\]$/.exec(part)?.[1];
      return name ? idOf(name) : part;
    }
    if (Array.isArray(part)) return part.map(replace);
    if (typeof part !== 'object' || part === null) return part;
    return Object.fromEntries(
      Object.entries(part).map(([key, each]) => [String(replace(key)), replace(each)]),
    );
  };
  return replace(value) as T;
}

// Reads the text files of the examples; examples/example1_en.txt explains how they are written.

export interface ExampleItem {
  name: string;
  category?: string;
  tags: string[];
  description: string;
  link: string;
  /** File name of a drawing. */
  picture?: string;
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
  /** False for the relations of the outline. */
  across: boolean;
}

export interface ExampleSource {
  settings: Record<string, unknown>;
  categories: { name: string; properties: Record<string, unknown> }[];
  relationCategories: { name: string; properties: Record<string, unknown> }[];
  items: ExampleItem[];
  relations: ExampleRelation[];
}

export function readExample(text: string): ExampleSource {
  const settings: Record<string, unknown> = {};
  const fields: { key: string; type: string }[] = [];
  const types: unknown[] = [];
  const example: ExampleSource = {
    settings,
    categories: [],
    relationCategories: [],
    items: [],
    relations: [],
  };
  const across: { from: number; line: number; name: string; back: string; to: string }[] = [];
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
      if (kind === 'settings') Object.assign(settings, value);
      else if (kind === 'field') fields.push(value as { key: string; type: string });
      else if (kind === 'type') types.push(value);
      else if (kind === 'category') example.categories.push({ name: name.trim(), properties: value });
      else if (kind === 'relation') example.relationCategories.push({ name: name.trim(), properties: value });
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
    if (content.startsWith('| ')) {
      item.note.push(content.slice(2));
    } else if (content.startsWith('> ')) {
      const link = /^> (.+?) \/ (.+?): (.+)$/.exec(content);
      if (!link) fail('a relation has the form "> there / back: items".');
      const [, name, back, targets] = link as unknown as [string, string, string, string];
      for (const to of targets.split('; ')) across.push({ from: id, line: index + 1, name, back, to });
    } else if (pair) {
      const [, key, value] = pair as unknown as [string, string, string];
      if (key === 'parent') {
        const relation = example.relations.findLast((each) => each.to === id);
        const [name = '', back = ''] = value.split(' / ');
        if (relation) Object.assign(relation, { name, back });
      } else if (key === 'link') item.link = value;
      else if (key === 'picture') item.picture = value;
      else if (key === 'format') item.format = parseProperties(value);
      else {
        const isNumber = fields.some((field) => field.key === key && field.type === 'number');
        item.data[key] = isNumber ? Number(value) : value;
      }
    } else {
      item.description = item.description ? `${item.description} ${content}` : content;
    }
  }

  for (const { from, line, name, back, to } of across) {
    const target = example.items.findIndex((each) => each.name === to);
    if (target < 0) throw new Error(`Line ${line}: there is no item "${to}".`);
    example.relations.push({ from, to: target, name, back, across: true });
  }
  if (fields.length) settings.udf = fields;
  if (types.length) settings.udt = types;
  return example;
}

/** Colours are written "#rrggbb" here and stored as [red, green, blue]. */
function parseProperties(json: string): Record<string, unknown> {
  return JSON.parse(json, (_key, value) => {
    if (typeof value !== 'string' || !/^#[0-9a-f]{6}$/i.test(value)) return value;
    return [1, 3, 5].map((at) => Number.parseInt(value.slice(at, at + 2), 16));
  });
}

/** The HTML of a note; `addressOf` gives the address of an item by its name. */
export function noteHtml(lines: readonly string[], addressOf: (name: string) => string): string {
  const escaped = (text: string) =>
    text.replace(/[&<>"]/g, (sign) => ({ '&': '&amp;', '<': '&lt;', '>': '&gt;', '"': '&quot;' })[sign]!);
  const inline = (text: string) =>
    escaped(text)
      .replace(/\*\*(.+?)\*\*/g, '<b>$1</b>')
      .replace(/(^|\s)_(.+?)_(?=\s|$)/g, '$1<i>$2</i>')
      .replace(/\[\[(.+?)\]\]/g, (_all, name) => `<a href="${addressOf(name)}">${name}</a>`)
      .replace(/\[(.+?)\]\((.+?)\)/g, '<a href="$2">$1</a>');
  return lines
    .map((line) => {
      if (line.startsWith('## ')) return `<h2>${inline(line.slice(3))}</h2>`;
      if (line.startsWith('* ')) return `<ul><li>${inline(line.slice(2))}</li></ul>`;
      return `<p>${inline(line)}</p>`;
    })
    .join('')
    .replaceAll('</ul><ul>', '');
}

import { Failure } from './failure';

/** The fields of one request, read by type. What is missing or unreadable is -1, 0 or undefined. */
export class Fields {
  readonly #values = new Map<string, string[]>();

  constructor(form: string) {
    for (const [key, value] of new URLSearchParams(form)) {
      const values = this.#values.get(key);
      if (values) values.push(value);
      else this.#values.set(key, [value]);
    }
  }

  has(key: string): boolean {
    return this.#values.has(key);
  }

  text(key: string): string | undefined {
    return this.#values.get(key)?.[0];
  }

  int(key: string): number {
    const text = this.text(key)?.trim() ?? '';
    const value = /^-?\d+$/.test(text) ? Number(text) : -1;
    return Number.isSafeInteger(value) ? value : -1;
  }

  flag(key: string): boolean {
    const text = this.text(key);
    return text === '1' || text === 'true';
  }

  list(key: string): string[] {
    return this.#values.get(`${key}[]`) ?? [];
  }

  /** A record of a JSON field; {} when the field is missing or empty. */
  record<Shape extends object>(key: string): Partial<Shape> {
    const value = this.#json(key) ?? {};
    if (typeof value !== 'object' || Array.isArray(value)) throw unreadable(key);
    return value;
  }

  /** A list of a JSON field; undefined when the field is missing or empty. */
  array(key: string): unknown[] | undefined {
    const value = this.#json(key);
    if (value !== undefined && !Array.isArray(value)) throw unreadable(key);
    return value;
  }

  /** The ids of a JSON field. */
  ids(key: string): Set<number> {
    return new Set((this.array(key) ?? []).map(Number).filter(Number.isSafeInteger));
  }

  #json(key: string): unknown {
    const text = this.text(key);
    if (!text?.trim()) return undefined;
    try {
      return JSON.parse(text) ?? undefined;
    } catch {
      throw unreadable(key);
    }
  }
}

function unreadable(key: string): Failure {
  return new Failure(400, `The field "${key}" can't be read.`);
}

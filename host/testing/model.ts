/** A knowledge base as plain lists and snapshots, to compare the host with. */

interface ModelItem {
  name: string;
  descr: string;
  props: string;
  cat: number;
  tags: number[];
  note: string;
  /** Relations in order, whichever end the item stands at. */
  list: number[];
  files: number[];
}

interface ModelRelation {
  f: number;
  t: number;
  name: string;
  back: string;
  cat: number;
  tags: number[];
  props: string;
}

interface State {
  items: Record<number, ModelItem>;
  relations: Record<number, ModelRelation>;
  categories: Record<number, { kind: number; name: string; props: string }>;
  /** Name and text of each stored file. */
  records: Record<number, { name: string; text: string }>;
  properties: Record<string, string>;
}

interface Step {
  first: number;
  last: number;
  label: string;
  before: State;
  after: State;
  viewBefore: string;
  viewAfter: string;
}

export class Model {
  state: State = { items: {}, relations: {}, categories: {}, records: {}, properties: {} };
  undo: Step[] = [];
  redo: Step[] = [];
  counter = 0;
  #position = 0;
  readonly #last = { items: 0, relations: 0, categories: 0, records: 0 };

  /** Ids are never used twice, not even after an undo. */
  #next(table: 'items' | 'relations' | 'categories' | 'records'): number {
    this.#last[table]++;
    return this.#last[table];
  }

  /** Carries out a change as one step, unless it changes nothing. */
  change<Result>(label: string, view: string, work: (state: State) => Result, always = false): Result {
    const before = structuredClone(this.state);
    const result = work(this.state);
    if (always || JSON.stringify(before) !== JSON.stringify(this.state)) {
      const after = structuredClone(this.state);
      const position = this.#position++;
      this.undo.push({
        first: position,
        last: position,
        label,
        before,
        after,
        viewBefore: view,
        viewAfter: '',
      });
      this.redo = [];
      this.counter++;
    }
    return result;
  }

  nextPosition(): number {
    return (this.undo.at(-1)?.last ?? -1) + 1;
  }

  join(position: number, label: string): void {
    const joined = this.undo.filter((step) => step.first >= position);
    const [first, last] = [joined[0], joined.at(-1)];
    if (!first || !last) return;
    this.undo = this.undo.filter((step) => step.first < position);
    this.undo.push({ ...first, last: last.last, label, after: last.after });
  }

  undoSteps(count: number, view: string): string {
    const steps = this.undo.splice(Math.max(0, this.undo.length - count)).reverse();
    let following = view;
    for (const step of steps) {
      step.viewAfter = following;
      following = step.viewBefore;
      this.state = structuredClone(step.before);
    }
    this.redo.push(...steps);
    if (steps.length) this.counter++;
    return steps.length ? following : '';
  }

  redoSteps(count: number): string {
    const steps = this.redo.splice(Math.max(0, this.redo.length - count)).reverse();
    for (const step of steps) this.state = structuredClone(step.after);
    this.undo.push(...steps);
    if (steps.length) this.counter++;
    return steps.at(-1)?.viewAfter ?? '';
  }

  category(kind: number, name: string): number {
    const found = Object.entries(this.state.categories).find(
      ([, category]) => category.kind === kind && category.name === name,
    );
    if (found) return Number(found[0]);
    const id = this.#next('categories');
    this.state.categories[id] = { kind, name, props: '' };
    return id;
  }

  /** `former` is the id of a deleted one. */
  addItem(item: Partial<ModelItem>, former = -1): number {
    const isFree = former > 0 && former <= this.#last.items && !this.state.items[former];
    const id = isFree ? former : this.#next('items');
    const empty = { name: '', descr: '', props: '', cat: -1, tags: [], note: '', list: [], files: [] };
    this.state.items[id] = { ...empty, ...item };
    return id;
  }

  addRelation(relation: Partial<ModelRelation> & { f: number; t: number }, sequence = -1): number {
    const id = this.#next('relations');
    this.state.relations[id] = { name: '', back: '', cat: -1, tags: [], props: '', ...relation };
    this.place(relation.f, id, sequence);
    this.place(relation.t, id, -1);
    return id;
  }

  /** Puts a relation behind the last other one whose number is at most `sequence`, or at the end. */
  place(item: number, relation: number, sequence: number): void {
    const { list } = this.state.items[item]!;
    if (sequence < 0) {
      if (!list.includes(relation)) list.push(relation);
      return;
    }
    const before = list.slice(0, Math.floor(sequence / 10)).filter((id) => id !== relation);
    const others = list.filter((id) => id !== relation);
    this.state.items[item]!.list = [...before, relation, ...others.slice(before.length)];
  }

  deleteRelation(id: number): void {
    const relation = this.state.relations[id];
    if (!relation) return;
    for (const end of [relation.f, relation.t]) {
      const item = this.state.items[end]!;
      item.list = item.list.filter((each) => each !== id);
    }
    delete this.state.relations[id];
  }

  deleteItem(id: number): void {
    for (const relation of [...(this.state.items[id]?.list ?? [])]) this.deleteRelation(relation);
    delete this.state.items[id];
  }

  otherEnd(relation: number, item: number): number {
    const { f, t } = this.state.relations[relation]!;
    return f === item ? t : f;
  }

  addFile(name: string, text: string): number {
    const id = this.#next('records');
    this.state.records[id] = { name, text };
    return id;
  }
}

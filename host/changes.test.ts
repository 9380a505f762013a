/*
 * Compares the host with a plain model in memory through a long random sequence of changes, undos
 * and redos, then tests a few effects of changes one by one. In the long test each action is
 * carried out on the model and on the host with the same values, and compare then reads the host
 * back through several requests. The model starts out empty, so that test has to be the first to
 * use the shared host. The later ones make their own data and don't depend on what it left behind.
 */
import { afterAll, beforeAll, expect, test } from 'vitest';
import { openTestHost, post, type TestHost } from './testing/client';
import { clock } from './testing/growth';
import { Model } from './testing/model';

let open: TestHost;

beforeAll(async () => {
  open = await openTestHost();
});
afterAll(() => open.close());

/**
 * None of these words is contained in another. The model can therefore look for a word anywhere in
 * a text while the host looks for beginnings of words, and both find the same items.
 */
const words = ['amber', 'birch', 'cedar', 'dune', 'ember', 'fjord'];
/**
 * Three dates of different precision and one text that isn't a date. The leading zero of 0999
 * makes the order as text the same as the order in time.
 */
const days = ['2024-03-01', '0999-12', '2023-07-09T10:30', 'soon'];

/** A sequence of numbers that is the same in every run. */
function dice(seed: number) {
  let state = seed;
  const roll = (sides: number) => {
    // Math.imul keeps the product within 32 bits and the shift makes the state unsigned. Dividing
    // by 2 to the 32nd then gives a fraction below 1: a state of 2147483648 is 0.5, so roll(6)
    // gives 3.
    state = (Math.imul(state, 1664525) + 1013904223) >>> 0;
    return Math.floor((state / 2 ** 32) * sides);
  };
  // An empty list gives undefined, which callers have to expect.
  return { roll, pick: <Value>(values: Value[]): Value => values[roll(values.length)]! };
}

/**
 * Whole-number keys of an object come in ascending order, which is the order of the host's lists
 * by id. The comparisons below rely on it without sorting.
 */
const ids = (table: object) => Object.keys(table).map(Number);

test('every change, join, undo and redo leaves what a plain model expects', async () => {
  const { client } = open;
  // The fixed seed makes a failing run repeat exactly. Adding or removing a roll anywhere changes
  // everything that follows it.
  const { roll, pick } = dice(20);
  const model = new Model();
  const send = client.send.bind(client);
  // The undo position that a later join goes back to. Neither a join nor an undo resets it, so a
  // join may also name a position that is out of date by then.
  let bracket = 0;

  // With nothing to pick from, -1 stands for no element, and most actions are sent with it all the
  // same to see that the host leaves everything unchanged.
  const anyItem = () => pick(ids(model.state.items)) ?? -1;
  const anyRelation = () => pick(ids(model.state.relations)) ?? -1;
  const anyRecord = () => pick(ids(model.state.records)) ?? -1;
  const name = () => `${pick(words)} ${roll(30)}`;
  // The broken text contains the key that dates stand under, so it checks that unreadable
  // properties are stored as they are and count as having no date.
  const properties = () => pick(['', JSON.stringify({ ud: { day: pick(days) } }), '{broken "ud"']);
  // Places in a list are ten apart. The values cover no wish, before the first, behind an existing
  // one, between two and possibly past the end; -1 is there twice to be more frequent.
  const sequence = () => pick([-1, -1, 0, 10, 15, 40]);

  /** Each carries out one action on the host and on the model, under the same label and view. */
  const actions: Record<string, (label: string, view: string) => Promise<void>> = {
    async newitem(undotext, undoproperties) {
      // One time in four the item is made without a parent, and then no relation is expected
      // either.
      const parent = pick([-1, anyItem(), anyItem(), anyItem()]);
      const [itemname, note, category, tag, at] = [
        name(),
        pick(['', pick(words)]),
        pick(['', 'Tree']),
        name(),
        sequence(),
      ];
      // One that was deleted, one that is there, or one that nobody has had.
      const formerid = pick([-1, roll(40), 10 ** 12]);
      const made = model.change(undotext, undoproperties, () => {
        // The category is made before the tag. Both may be new, and compare checks their ids
        // against those that the host gave out.
        const cat = category ? model.category(0, category) : -1;
        const tags = [model.category(0, tag)];
        const item = model.addItem({ name: itemname, cat, tags, note: note && `<p>${note}</p>` }, formerid);
        return { i: item, r: parent < 0 ? -1 : model.addRelation({ f: parent, t: item, name: 'has' }, at) };
      });
      // The tag is sent twice although the model has it once, so the host must drop the
      // repetition.
      const reply = await send('newitem', {
        id: parent,
        sequencefrom: at,
        formerid,
        itemname,
        itemtemplatename: category,
        itemtags: JSON.stringify([tag, tag]),
        textnotehtml: note && `<p>${note}</p>`,
        relationname: 'has',
        undotext,
        undoproperties,
      });
      expect(reply).toMatchObject(made);
    },
    async updateitem(undotext, undoproperties) {
      const id = anyItem();
      const [descr, props, note] = [pick(['', pick(words)]), properties(), pick(['', '', pick(words)])];
      // An undefined name drops out of the request, and the stored name must stay.
      const newName = pick([undefined, name()]);
      model.change(undotext, undoproperties, ({ items }) => {
        const item = items[id];
        if (!item) return;
        Object.assign(item, { name: newName ?? item.name, descr, props, note });
      });
      await send('updateitem', {
        id,
        itemname: newName,
        itemdescription: descr,
        itemproperties: props,
        textnotehtml: note,
        textnoterecordid: note ? 5 : -2,
        undotext,
        undoproperties,
      });
    },
    async updateitems(undotext, undoproperties) {
      // An item may be picked more than once but is sent once. With no items at all the list is
      // empty.
      const changed = [...new Set([anyItem(), anyItem(), anyItem()])].filter((id) => id >= 0);
      const props = properties();
      model.change(undotext, undoproperties, ({ items }) => {
        for (const id of changed) items[id]!.props = props;
      });
      await send('updateitems', {
        ids: changed,
        itemproperties: changed.map(() => props),
        undotext,
        undoproperties,
      });
    },
    async deleteitem(undotext, undoproperties) {
      const id = anyItem();
      model.change(undotext, undoproperties, () => model.deleteItem(id));
      await send('deleteitem', { id, undotext, undoproperties });
    },
    async newrelation(undotext, undoproperties) {
      const [idfrom, idto, at] = [anyItem(), anyItem(), sequence()];
      const relationname = pick(['T:colour', 'likes', '']);
      // Equal ends are refused with -1, which also covers the case where there are no items and
      // both are -1.
      const made = model.change(undotext, undoproperties, () =>
        idfrom === idto ? -1 : model.addRelation({ f: idfrom, t: idto, name: relationname }, at),
      );
      const reply = await send('newrelation', {
        idfrom,
        idto,
        sequencefrom: at,
        relationname,
        undotext,
        undoproperties,
      });
      expect(reply.r).toBe(made);
    },
    async updaterelation(undotext, undoproperties) {
      const id = anyRelation();
      const relation = model.state.relations[id];
      if (!relation) return;
      // One time in three the two ends change places; otherwise the start may move to another item
      // while the end stays.
      const turned = roll(3) === 0;
      const start = turned ? relation.t : pick([relation.f, anyItem()]);
      const end = turned ? relation.f : relation.t;
      // The host answers equal ends with a failure, which would stop the run here.
      if (start === end) return;
      const [from, to, tag] = [sequence(), sequence(), pick(words)];
      model.change(undotext, undoproperties, ({ items, relations }) => {
        const tags = [model.category(1, tag)];
        // An item that is no longer an end loses the relation from its list. If relation 5 moves
        // from items 1 and 2 to items 3 and 2, the list of 1 drops it, and the place calls below
        // put it into the lists of 3 and 2.
        for (const old of [relation.f, relation.t]) {
          if (old !== start && old !== end) items[old]!.list = items[old]!.list.filter((each) => each !== id);
        }
        relations[id] = { ...relation, f: start, t: end, tags };
        model.place(start, id, from);
        model.place(end, id, to);
      });
      await send('updaterelation', {
        id,
        idfrom: start,
        idto: end,
        sequencefrom: from,
        sequenceto: to,
        relationtags: JSON.stringify([tag]),
        undotext,
        undoproperties,
      });
    },
    async deleterelation(undotext, undoproperties) {
      const id = anyRelation();
      model.change(undotext, undoproperties, () => model.deleteRelation(id));
      await send('deleterelation', { id, undotext, undoproperties });
    },
    async sortrelations(undotext, undoproperties) {
      const id = anyItem();
      const descending = roll(2);
      // Has to be set up like the collator of the host, or names with numbers would sort
      // differently.
      const order = new Intl.Collator(undefined, { numeric: true });
      model.change(undotext, undoproperties, ({ items }) => {
        const nameAt = (relation: number) => items[model.otherEnd(relation, id)]!.name;
        // The sign turns the comparison instead of reversing the list, so relations to items with
        // equal names keep their order, as they do on the host.
        items[id]?.list.sort((one, two) => order.compare(nameAt(one), nameAt(two)) * (descending ? -1 : 1));
      });
      await send('sortrelations', { id, descending, undotext, undoproperties });
    },
    async categories(undotext, undoproperties) {
      const kind = roll(2);
      const table = kind ? 'relation' : 'item';
      const fields = { [`${table}templatename`]: name(), undotext, undoproperties };
      // Undefined when this kind has no category yet; only making a new one can go on without it.
      const category = pick(
        ids(model.state.categories).filter((id) => model.state.categories[id]!.kind === kind),
      );
      const change = pick(['new', 'update', 'delete'] as const);
      if (change === 'new') {
        const made = model.change(undotext, undoproperties, () =>
          model.category(kind, fields[`${table}templatename`]!),
        );
        expect((await post(client.address, `new${table}template`, fields)).reply).toEqual({ i: made });
        return;
      }
      if (category === undefined) return;
      model.change(undotext, undoproperties, ({ categories, items, relations }) => {
        if (change === 'update') {
          categories[category]!.name = fields[`${table}templatename`]!;
          return;
        }
        // Deleting a category must also clear it from the elements of its kind, both as their
        // category and among their tags.
        delete categories[category];
        const elements: { cat: number; tags: number[] }[] = Object.values(kind ? relations : items);
        for (const element of elements) {
          if (element.cat === category) element.cat = -1;
          element.tags = element.tags.filter((tag) => tag !== category);
        }
      });
      expect(await client.status(`${change}${table}template`, { id: category, ...fields })).toBe(200);
    },
    async setdiagramproperty(undotext, undoproperties) {
      const value = `{"mi":${roll(3)}}`;
      model.change(
        undotext,
        undoproperties,
        ({ properties }) => {
          properties.dp = value;
        },
        true,
      );
      await send('setdiagramproperty', { name: 'dp', value, undotext, undoproperties });
    },
    async importimage(undotext, undoproperties) {
      const [item, text] = [anyItem(), pick(words)];
      // Read before the change, since the reply gives the position from which the import can be
      // taken back.
      const position = model.nextPosition();
      model.change(undotext, undoproperties, ({ items }) => {
        const record = model.addFile('letter', text);
        // Without an item the file still goes into the repository, just attached to nothing.
        items[item]?.files.push(record);
      });
      // The content travels as Base64, while the model keeps the plain text because the search has
      // to find it.
      const file = { i: item, n: 'letter', dt: 'txt', mt: 'text/plain', id: btoa(text), u: -1 };
      expect(
        await send('importimage', { jsonimagedata: JSON.stringify(file), undotext, undoproperties }),
      ).toBe(position);
    },
    async attachments(undotext, undoproperties) {
      const [item, record] = [anyItem(), anyRecord()];
      if (record < 0 || item < 0) return;
      if (roll(4) === 0) {
        // Deleting a record takes it away from each item that has it attached.
        model.change(undotext, undoproperties, ({ items, records }) => {
          delete records[record];
          for (const each of Object.values(items)) each.files = each.files.filter((file) => file !== record);
        });
        await send('deleterepositoryrecord', { id: record, undotext, undoproperties });
        return;
      }
      model.change(undotext, undoproperties, ({ items }) => {
        // Attaching a record again must not list it twice.
        if (!items[item]!.files.includes(record)) items[item]!.files.push(record);
      });
      await send('attachrecord', { id: record, itemid: item, undotext, undoproperties });
      // The model knows only records, so the ids of the attachments have to be asked for. The
      // record was just attached, which means that the list has at least one entry.
      const { a } = await send('attachments', { id: item });
      if (roll(4) === 0) {
        model.change(undotext, undoproperties, ({ items }) => {
          items[item]!.files.shift();
        });
        await send('deleteattachment', { id: a[0]!.a, undotext, undoproperties });
        return;
      }
      // The order is sent as attachment ids but compared as record ids, because the model keeps
      // the latter.
      const reversed = a.toReversed();
      model.change(undotext, undoproperties, ({ items }) => {
        items[item]!.files = reversed.map((file) => file.r);
      });
      await send('updateattachments', {
        sortedids: reversed.map((file) => file.a),
        undotext,
        undoproperties,
      });
    },
    async importdata(undotext, undoproperties) {
      // The position is taken before the model changes, as the import has to report where it
      // began.
      const [target, position] = [anyItem(), model.nextPosition()];
      const renamed = name();
      // With uei set, a stored target is renamed in place, while 7000 isn't stored and becomes a
      // new item. Both must end up in one step.
      model.change(undotext, undoproperties, ({ items }) => {
        const item = items[target];
        if (item) item.name = renamed;
        else model.addItem({ name: renamed });
        const added = model.addItem({ name: 'cedar', tags: [model.category(0, 'Tree')] });
        if (item) model.addRelation({ f: target, t: added });
      });
      // Besides the good records there are some to be passed over: tag 901 names no category,
      // relation 2 joins an item to itself, and relation 1 starts at the unknown 8000 when there
      // is no target.
      const jsondata = JSON.stringify({
        it: [{ ti: 900, tn: 'Tree' }],
        i: [
          { i: target, n: renamed },
          { i: 7000, n: 'cedar', tg: [900, 901] },
        ],
        r: [
          { r: 1, f: model.state.items[target] ? target : 8000, t: 7000 },
          { r: 2, f: 7000, t: 7000 },
        ],
        uei: 1,
      });
      expect((await send('importdata', { jsondata, undotext, undoproperties })).u).toBe(position);
    },
    async bracket(label) {
      // Half of the turns remember the next position, the others join what was done since the
      // remembered one.
      if (roll(2)) {
        bracket = model.nextPosition();
        expect(await send('getnextundopos')).toBe(bracket);
        return;
      }
      model.join(bracket, label);
      await send('combineundoactionsupto', { undostepid: bracket, description: label });
    },
    async undo(_, view) {
      // May ask for more steps than there are; the model then tells which reply to expect.
      const steps = 1 + roll(4);
      const expected = model.undoSteps(steps, view);
      expect(await send('undoredo', { undo: 1, steps, undoproperties: view })).toBe(expected);
    },
    async redo() {
      const steps = 1 + roll(3);
      expect(await send('undoredo', { undo: 0, steps })).toBe(model.redoSteps(steps));
    },
  };

  // Reads the host back after a turn and holds it against the model: first the complete lists,
  // then views of a few elements picked at random.
  async function compare() {
    const { items, relations, categories, records, properties: stored } = model.state;
    const filter = { id: 1, in: 1, io: 1, rn: 1 };
    const all = await send('getalldata', { jsonfilter: JSON.stringify(filter) });
    expect(all.i).toEqual(
      ids(items).map((i) => {
        const { cat, name: n, tags, descr, note, props } = items[i]!;
        return { i, ti: cat, n, tg: tags, d: descr, a: note, o: props };
      }),
    );
    expect(all.r).toEqual(
      ids(relations).map((r) => {
        const { f, t, cat, tags, name: n } = relations[r]!;
        return { r, f, t, tr: cat, tg: tags, n };
      }),
    );
    // The model keeps both kinds of category in one table, so the two lists of the host are put
    // together. Both sides are sorted the same way, as the host's lists are separate.
    expect([...all.it.map(({ ti, tn }) => [ti, tn]), ...all.rt.map(({ tr, tn }) => [tr, tn])].sort()).toEqual(
      ids(categories)
        .map((id) => [id, categories[id]!.name])
        .sort(),
    );
    const { e } = await send('listrepository');
    expect(e.map((record) => record.id)).toEqual(ids(records));

    const root = anyItem();
    // Limits above what the run can produce, so the map leaves out no child.
    const limits = { maxitems: 1000, maxchildslevel1: 1000, displaymode: 1, tablerelations: 1 };
    const map = await send('map', { id: root, ...limits });
    // The model adds new steps at the end of its lists, while the host names the latest first.
    expect([map.d, map.p, map.ui, map.ri]).toEqual([
      model.counter,
      stored.dp ?? '',
      model.undo.map((step) => step.label).reverse(),
      model.redo.map((step) => step.label).reverse(),
    ]);
    if (root < 0) return;
    // The expected numbers count up in tens from the first child, whatever gaps earlier moves and
    // deletions left.
    const children = items[root]!.list.map((relation, index) => [
      model.otherEnd(relation, root),
      (index + 1) * 10,
    ]);
    // An item joined to the root more than once is shown once, at its first place. A list leading
    // to 4, 7 and 4 gives 4 at 10 and 7 at 20.
    const first = children.filter(
      ([other], index) => children.findIndex(([each]) => each === other) === index,
    );
    // The first item of the map is the root itself.
    expect(map.i.slice(1).map((item) => [item.i, item.sn])).toEqual(first);
    const { a } = await send('attachments', { id: root });
    expect(a.map((file) => file.r)).toEqual(items[root]!.files);

    const word = pick(words);
    // Name, note and attached files count for the search. Descriptions are left out, although
    // updateitem fills them with the same words.
    const textsOf = (id: number) =>
      [items[id]!.name, items[id]!.note, ...items[id]!.files.map((file) => records[file]!.text)].join(' ');
    const found = await send('searchdata', { searchterms: [word], itemcount: 1000 });
    expect(found.i.map((item) => item.i)).toEqual(
      ids(items)
        .filter((id) => textsOf(id).includes(word))
        .reverse(),
    );
    const category = pick([-1, ...ids(categories).filter((id) => categories[id]!.kind === 0)]);
    const members = await send('getitemsincategory', { id: category });
    // Items that have the category as their own come first, then those that only carry it as a
    // tag, so an item with both is listed once. For -1 the first group is the items without a
    // category and the second is empty.
    const own = ids(items).filter((id) => items[id]!.cat === category);
    const tagged = ids(items).filter((id) => items[id]!.tags.includes(category) && !own.includes(id));
    expect(members.i.map((item) => item.i)).toEqual([...own, ...tagged]);
    const dated = await send('queryitems', { sort: 'day' });
    // Looks for the date with its quotes in the raw properties. An item with soon, with broken
    // properties or with none has no day and must be missing from the answer; equal days go by id.
    const dayOf = (id: number) => days.find((day) => day !== 'soon' && items[id]!.props.includes(`"${day}"`));
    expect(dated.i!.map((item) => item.i)).toEqual(
      ids(items)
        .filter(dayOf)
        .sort((one, two) => dayOf(one)!.localeCompare(dayOf(two)!) || one - two),
    );
  }

  // A new knowledge base comes with a look of its own.
  model.state.properties.dp = (await send('map', {})).p ?? '';
  const names = Object.keys(actions);
  // Repeating a name makes it more likely. Additions have to outweigh deletions, or the later
  // turns would work on an almost empty knowledge base.
  const weighted = [
    ...names,
    'newitem',
    'newitem',
    'newitem',
    'newrelation',
    'newrelation',
    'updaterelation',
    'undo',
    'redo',
  ];
  const trace: string[] = [];
  for (let turn = 0; turn < 400; turn++) {
    // The first five turns make items, so that the other actions have something to work on.
    const action = turn < 5 ? 'newitem' : pick(weighted);
    trace.push(action);
    try {
      // The turn number makes each label and view unique, so a step in the wrong place shows up in
      // the comparison.
      await actions[action]!(`${action} ${turn}`, `{"ri":${turn}}`);
      await compare();
    } catch (error) {
      // Names the turn and the six latest actions, since the cause often lies some turns before
      // the difference shows.
      throw new Error(`Turn ${turn}, after ${trace.slice(-6).join(', ')}`, { cause: error });
    }
  }
}, 240_000);

test('undoing much takes no longer when its answer is kept for a page that may miss it', async () => {
  const { client } = open;
  const d = 'x'.repeat(1000);
  // The sent ids are negative and start below -1, which stands for no item. They serve only to tie
  // the relations to the items within the request.
  const i = Array.from({ length: 10_000 }, (_, index) => ({ i: -3 - index, n: `Word ${index}`, d }));
  const r = i.map((item) => ({ r: item.i, f: -2, t: item.i, n: 'has' }));
  await client.send('importdata', { jsondata: JSON.stringify({ i: [{ i: -2, n: 'Words' }, ...i], r }) });
  const travel = async (undo: 0 | 1, once?: string) => {
    const start = clock();
    await client.send('undoredo', { undo, steps: 1, ...(once && { once }) });
    return clock() - start;
  };
  // An undo followed by a redo ends where it began, so both measurements do the same work on the
  // same data.
  const plain = (await travel(1)) + (await travel(0));
  const kept = (await travel(1, 'a')) + (await travel(0, 'b'));
  expect(kept).toBeLessThan(3 * plain);
}, 60_000);

test('boards find their columns by the new names of categories, in the settings and in saved views', async () => {
  const { client } = open;
  const { i: id } = await client.send('newitemtemplate', { itemtemplatename: 'Doing' });
  // Mixes the name under test with another name, a number, a null and an object that holds the
  // name under n. Only the name may change, in both of its positions.
  const axes = (name: string) => JSON.stringify([name, 'Done', 7, null, { n: name, r: 't' }]);
  // The unreadable setting must come through unchanged, and so must the title of the saved view,
  // although it reads Doing like the category.
  const texts = (name: string) => ({
    dp: JSON.stringify({ dl: 20, kbcv: axes(name), kblv: '[broken' }),
    bookmarks: JSON.stringify({
      bookmarks: [{ n: 'Doing', kb: { cv: null, lv: axes(name) } }, { kb: null }],
    }),
  });
  // The settings are stored with doing while the category is called Doing, so the names have to be
  // matched without regard to case.
  for (const name of ['dp', 'bookmarks'] as const)
    await client.send('setdiagramproperty', { name, value: texts('doing')[name], undotext: '' });
  const stored = async () => {
    const { p: dp, bm: bookmarks } = await client.send('map', { bookmarks: 1 });
    return { dp, bookmarks };
  };
  await client.send('updateitemtemplate', { id, itemtemplatename: 'Now' });
  expect(await stored()).toEqual(texts('Now'));
  // An import that updates a category must carry its new name into the settings just as the direct
  // change does.
  await client.send('importdata', { jsondata: JSON.stringify({ it: [{ ti: id, tn: 'Later' }], uei: 1 }) });
  expect(await stored()).toEqual(texts('Later'));
  // Takes back the import and the renaming together, down to the lower-case spelling that no
  // category had.
  await client.send('undoredo', { undo: 1, steps: 2 });
  expect(await stored()).toEqual(texts('doing'));
});

test('a deletion names the items that lose a relation, table relations where they are shown', async () => {
  const { client } = open;
  const make = async (itemname: string) => (await client.send('newitem', { id: -1, itemname })).i;
  // Builds car and lorry, both joined to engine, and joins car to red by a table relation. It then
  // deletes car and tells whether engine and red are named in the reply.
  const joined = async (shown: number) => {
    const [car, lorry, engine, red] = [
      await make('car'),
      await make('lorry'),
      await make('engine'),
      await make('red'),
    ];
    for (const idfrom of [car, lorry]) await client.send('newrelation', { idfrom, idto: engine });
    await client.send('newrelation', { idfrom: car, idto: red, relationname: 'T:Colour' });
    const { j } = await client.send('deleteitem', { id: car, others: [lorry], tablerelations: shown });
    return [engine, red].map((id) => j?.includes(id));
  };
  // Engine is named both times, although it is still joined to lorry. Red is named only when table
  // relations are shown.
  expect([await joined(0), await joined(1)]).toEqual([
    [true, false],
    [true, true],
  ]);
});

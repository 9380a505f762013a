import { existsSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, expect, test, vi } from 'vitest';
import { insertItem } from './items';
import { Store } from './store';

const folder = mkdtempSync(join(tmpdir(), 'tavrel-journal-'));
afterAll(() => rmSync(folder, { recursive: true, force: true }));

test('the journal that a crash left is played into its own file only', () => {
  const file = join(folder, 'a.qdb');
  Store.make(file).close();
  const store = Store.open(file);
  const add = (name: string) => store.write(() => insertItem(store, { name }));
  const settled = (name: string) => {
    add(name);
    store.settle();
    return readFileSync(file);
  };
  const backup = settled('one');
  settled('two');
  const crashed = settled('three');
  add('four');
  add('five');
  const journal = readFileSync(`${file}-wal`);
  store.close();
  // The crash came while the changes were moved: the first page is there already.
  const halfMoved = Buffer.from(crashed);
  journal.copy(halfMoved, 0, 56, 56 + journal.readUInt32BE(8));

  const say = vi.spyOn(console, 'error').mockReturnValue();
  const all = ['one', 'two', 'three', 'four', 'five'];
  for (const [content, names] of [
    [crashed, all],
    [halfMoved, all],
    [backup, ['one']],
  ] as const) {
    writeFileSync(file, content);
    writeFileSync(`${file}-wal`, journal);
    const opened = Store.open(file);
    expect(opened.column('SELECT name FROM item')).toEqual(names);
    // Another crash, after more changes.
    opened.write(() => insertItem(opened, { name: 'six' }));
    const [again, more] = [readFileSync(file), readFileSync(`${file}-wal`)];
    opened.close();
    writeFileSync(file, again);
    writeFileSync(`${file}-wal`, more);
    const reopened = Store.open(file);
    expect(reopened.column('SELECT name FROM item')).toEqual([...names, 'six']);
    reopened.close();
  }
  expect(say).toHaveBeenCalledTimes(1);
  expect(existsSync(`${file}-wal.old`)).toBe(true);
});

test('a journal that began before its mark is known by any of its marks', () => {
  const file = join(folder, 'b.qdb');
  Store.make(file).close();
  const store = Store.open(file);
  // A change of the schema touches the first page on its own.
  store.db.exec('CREATE TABLE extra(a); DROP TABLE extra');
  store.write(() => insertItem(store, { name: 'one' }));
  const before = readFileSync(file);
  const journal = readFileSync(`${file}-wal`);
  store.settle();
  const moved = readFileSync(file).subarray(0, journal.readUInt32BE(8));
  store.close();
  writeFileSync(file, Buffer.concat([moved, before.subarray(moved.length)]));
  writeFileSync(`${file}-wal`, journal);
  const opened = Store.open(file);
  expect(opened.column('SELECT name FROM item')).toEqual(['one']);
  opened.close();
});

test('nothing is left in the journal of a file that was written anew', () => {
  const file = join(folder, 'c.qdb');
  Store.make(file).close();
  const store = Store.open(file);
  store.write(() => insertItem(store, { name: 'one' }));
  store.compact();
  expect(readFileSync(`${file}-wal`).length).toBe(0);
  store.close();
});

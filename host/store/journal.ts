import { randomInt } from 'node:crypto';
import { closeSync, openSync, readSync, renameSync, statSync, truncateSync } from 'node:fs';

/*
 * After a crash SQLite plays the journal into whatever file has its name, and would ruin a backup that was put
 * there meanwhile. So every journal has a mark in its copy of the first page, in the number that SQLite leaves
 * to its users: the upper half is new, the lower half is the upper one of the file that it was begun for.
 */
const markOffset = 60;
const frameHead = 24;
const journalHead = 32;

export function nextMark(mark: number): number {
  return randomInt(1, 2 ** 15) * 2 ** 16 + (mark >>> 16);
}

/** Whether a file has a journal with changes that are not in it yet. */
export function hasJournal(file: string): boolean {
  return (statSync(`${file}-wal`, { throwIfNoEntry: false })?.size ?? 0) > journalHead;
}

/** Whether the file has a journal that was begun for another one of its name. */
function hasForeignJournal(file: string): boolean {
  if (!hasJournal(file)) return false;
  const marks = marksOfJournal(`${file}-wal`);
  const own = readNumbers(file, (numberAt) => numberAt(markOffset));
  // The file has a mark of the journal itself when a crash interrupted the moving of the changes.
  return marks.length > 0 && !marks.includes(own) && own >>> 16 !== (marks[0]! & 0xffff);
}

/** Before a file is opened. */
export function setForeignJournalAside(file: string): void {
  if (!hasForeignJournal(file)) return;
  renameSync(`${file}-wal`, `${file}-wal.old`);
  console.error(`A journal belongs to another file than ${file} and is now ${file}-wal.old.`);
}

/** While the file is open: what can't be read any more can't be moved into it either. */
export function emptyForeignJournal(file: string): void {
  if (hasForeignJournal(file)) truncateSync(`${file}-wal`);
}

/** The marks in all its copies of the first page; none when it leaves that page as it is. */
function marksOfJournal(journal: string): number[] {
  const { size } = statSync(journal);
  return readNumbers(journal, (numberAt) => {
    const marks: number[] = [];
    const frame = frameHead + numberAt(8);
    for (let start = journalHead; start + frame <= size; start += frame) {
      if (numberAt(start) === 1) marks.push(numberAt(start + frameHead + markOffset));
    }
    return marks;
  });
}

function readNumbers<Result>(path: string, read: (numberAt: (offset: number) => number) => Result): Result {
  const file = openSync(path, 'r');
  const bytes = Buffer.alloc(4);
  try {
    return read((offset) => {
      readSync(file, bytes, 0, 4, offset);
      return bytes.readUInt32BE();
    });
  } finally {
    closeSync(file);
  }
}

import type { Command } from '../command';
import { saveNote } from './openNote';

/** Does something that loads the view by itself, once all that was stored before is on the screen. */
export async function loadView<Result>(command: Command, work: () => Promise<Result>): Promise<Result> {
  await command.catchUp();
  await saveNote(command);
  command.checkPlace();
  const result = await work();
  command.hasLoaded();
  return result;
}

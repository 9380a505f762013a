import type { MapResponse } from '../../protocol';
import type { Grix } from '../component';
import type { HostError } from './transports';

/**
 * Changes something that another tab may be changing, too. `work` reads it and sends what follows with the change
 * counter as `ground`: when anything was stored in between, the host doesn't take it, and `work` begins anew.
 */
export async function buildOnStored<Result>(
  { diagram }: Grix,
  action: Parameters<Grix['diagram']['askForSettings']>[0],
  work: (stored: MapResponse) => Promise<Result>,
): Promise<Result> {
  for (;;) {
    const stored = await diagram.askForSettings(action);
    try {
      return await work(stored);
    } catch (error) {
      if ((error as HostError).kind !== 'outdated') throw error;
    }
  }
}

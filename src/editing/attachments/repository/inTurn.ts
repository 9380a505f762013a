import { tellUntold } from '../../../core';
import type { Workspace } from '../../../workspace';

/**
 * Does the same with one record after the other. One that fails leaves the others to be done, the user is told; in
 * another knowledge base, though, the ids mean other records.
 */
export async function inTurn(
  { session }: Workspace,
  ids: readonly number[],
  work: (id: number) => Promise<unknown>,
): Promise<void> {
  const { stay } = session;
  for (const id of ids) {
    if (session.stay !== stay) return;
    await work(id).catch(tellUntold);
  }
}

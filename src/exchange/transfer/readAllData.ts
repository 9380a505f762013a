import type { AllDataReply, DataFilter } from '../../../protocol';
import type { Grix } from '../../component';
import { HostError, requestAction, tellFailure } from '../../core';

/** Everything in the open knowledge base. Rejects when it could not be read; the user was told. */
export async function readAllData(grix: Grix, filter: DataFilter): Promise<AllDataReply> {
  const { database } = grix.session;
  const request = { jsonfilter: JSON.stringify(filter), database };
  const reply = await requestAction({ action: 'getalldata', ...request });
  if (reply.n === 0) return reply;
  const error = new HostError('refused', 'The data could not be read.');
  tellFailure('getalldata', error);
  throw error;
}

import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { ActionName, ActionReply, Actions, ConnectReply } from '../../protocol';
import { type Host, type HostOptions, startHost } from '../server';

/** Sends an action as the page does and answers status and reply. */
export async function post(
  address: string,
  action: string,
  fields: object,
  headers: Record<string, string> = {},
): Promise<{ status: number; reply: unknown }> {
  const form = new URLSearchParams({ action });
  for (const [key, value] of Object.entries(fields)) {
    if (Array.isArray(value)) for (const each of value) form.append(`${key}[]`, String(each));
    else if (value !== undefined) form.append(key, String(value));
  }
  const response = await fetch(`${address}processaction.php`, { method: 'POST', body: form, headers });
  return { status: response.status, reply: await response.json() };
}

/** One open page: sends actions and expects them to be answered. */
export class Client {
  readonly address: string;
  readonly base: number;

  private constructor(address: string, base: number) {
    this.address = address;
    this.base = base;
  }

  static async connect(host: string, base?: number): Promise<Client> {
    const body = new URLSearchParams(base === undefined ? {} : { kb: String(base) });
    const response = await fetch(`${host}connect`, { method: 'POST', body });
    const { c, i } = (await response.json()) as ConnectReply;
    return new Client(`${host}c/${c}/`, i);
  }

  async send<Name extends ActionName>(
    action: Name,
    fields: Actions[Name]['request'] = {} as Actions[Name]['request'],
  ): Promise<ActionReply<Name>> {
    const { status, reply } = await post(this.address, action, fields);
    if (status !== 200) throw new Error(`${action}: ${status} ${JSON.stringify(reply)}`);
    return reply as ActionReply<Name>;
  }

  async status(action: string, fields: object = {}): Promise<number> {
    return (await post(this.address, action, fields)).status;
  }
}

export interface TestHost {
  host: Host;
  data: string;
  client: Client;
  close(): Promise<void>;
}

/** A host on a data folder of its own, with one page connected. */
export async function openTestHost(options: Partial<HostOptions> = {}): Promise<TestHost> {
  const data = mkdtempSync(join(tmpdir(), 'tavrel-host-'));
  const host = await startHost({ data, page: join(data, 'page'), port: 0, ...options });
  return {
    host,
    data,
    client: await Client.connect(host.address),
    async close() {
      await host.close();
      rmSync(data, { recursive: true, force: true });
    },
  };
}

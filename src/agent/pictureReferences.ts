import type { AgentReply } from '../../protocol';
import { hashOf, isRecord } from '../core';
import { AgentError } from './agentError';

/** What these tools answer is handed on, not read. */
const handsOn: ReadonlySet<string> = new Set(['tvl_export_database', 'tvl_get_comment_image']);

const picture = /data:image\/[\w.+-]+;base64,[\w+/=]+/g;
const reference = /picture:\/\/[^\s"'<>\\]+/g;

function mapTexts(value: unknown, change: (text: string) => string): unknown {
  if (typeof value === 'string') return change(value);
  if (Array.isArray(value)) return value.map((one) => mapTexts(one, change));
  if (!isRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([key, one]) => [key, mapTexts(one, change)]));
}

/** Pictures are most of the texts that hold them: the agent reads short references, and writes them back. */
export class PictureReferences {
  /** What the references stand for that the agent has read; the browser may keep it on its disk. */
  readonly #known = new Map<string, Blob>();

  shorten(cmd: string, { partial, ...reply }: AgentReply): AgentReply {
    const shorten = <Told>(tool: string, told: Told): Told =>
      handsOn.has(tool) ? told : (mapTexts(told, (text) => text.replace(picture, this.#refer)) as Told);
    const steps = partial?.map((step) => shorten(step.cmd, step));
    return { ...(shorten(cmd, reply) as AgentReply), ...(steps && { partial: steps }) };
  }

  readonly #refer = (address: string): string => {
    const name = `picture://${hashOf(address)}`;
    if (!this.#known.has(name)) this.#known.set(name, new Blob([address]));
    return name;
  };

  /** Puts the pictures back into what the agent has written. */
  async restore<Written>(written: Written): Promise<Written> {
    const names = new Set<string>();
    mapTexts(written, (text) => {
      for (const [name] of text.matchAll(reference)) names.add(name);
      return text;
    });
    const pictures = new Map<string, string>();
    for (const name of names) {
      const known = this.#known.get(name);
      if (!known) {
        const message = `Das Bild ${name} ist hier nicht bekannt. Den Text, in dem es steht, noch einmal lesen und seine Adresse unverändert übernehmen.`;
        throw new AgentError('INVALID_ARGS', message);
      }
      pictures.set(name, await known.text());
    }
    if (!pictures.size) return written;
    return mapTexts(written, (text) => text.replace(reference, (name) => pictures.get(name)!)) as Written;
  }
}

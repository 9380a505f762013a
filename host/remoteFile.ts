import { lookup as resolveName } from 'node:dns';
import { get as getHttp, type IncomingMessage } from 'node:http';
import { get as getHttps } from 'node:https';
import { BlockList, isIP, type LookupFunction } from 'node:net';
import { networkInterfaces } from 'node:os';
import type { Readable } from 'node:stream';
import { createBrotliDecompress, createGunzip, createInflate } from 'node:zlib';
import { Failure } from './failure';

export interface RemoteSettings {
  /** Lets the page reach addresses of this machine and of private networks. */
  allowPrivate?: boolean | undefined;
  /** Product, version and a contact in parentheses: some services refuse requests without them. */
  userAgent?: string | undefined;
  /** How long a machine may say nothing, in ms. */
  patience?: number | undefined;
}

const patience = 20_000;
const timeLimit = 45_000;
const sizeLimit = 50 * 2 ** 20;
const mostRedirects = 10;

// Two lists, because one would hold IPv4 addresses against the IPv6 ranges too.
const privateIpv4 = new BlockList();
const privateIpv6 = new BlockList();
for (const [net, bits] of [
  ['0.0.0.0', 8],
  ['10.0.0.0', 8],
  ['100.64.0.0', 10],
  ['127.0.0.0', 8],
  ['169.254.0.0', 16],
  ['172.16.0.0', 12],
  ['192.0.0.0', 24],
  ['192.168.0.0', 16],
  ['198.18.0.0', 15],
  ['224.0.0.0', 3],
] as const) {
  privateIpv4.addSubnet(net, bits, 'ipv4');
}
// Everything outside the global range, and the parts of it that lead on to IPv4 addresses.
for (const [net, bits] of [
  ['::', 3],
  ['4000::', 2],
  ['8000::', 1],
  ['2001::', 32],
  ['2002::', 16],
] as const) {
  privateIpv6.addSubnet(net, bits, 'ipv6');
}

export function isPrivateAddress(address: string): boolean {
  const mapped = /^::ffff:(\d+\.\d+\.\d+\.\d+)$/i.exec(address)?.[1];
  if (mapped) return isPrivateAddress(mapped);
  const own = Object.values(networkInterfaces()).some((each) => each?.some((one) => one.address === address));
  return own || (isIP(address) === 6 ? privateIpv6.check(address, 'ipv6') : privateIpv4.check(address));
}

/** Resolves a name only to addresses that may be reached, so that what was checked is what is connected to. */
const publicLookup: LookupFunction = (name, options, done) => {
  resolveName(name, { ...options, all: true }, (error, addresses) => {
    const open = error ? [] : addresses.filter(({ address }) => !isPrivateAddress(address));
    const first = open[0];
    if (!first) done(error ?? new Error('This address is private.'), '', 0);
    else if (options.all) done(null, open);
    else done(null, first.address, first.family);
  });
};

class Silence extends Error {}

function request(url: URL, settings: RemoteSettings, signal: AbortSignal): Promise<IncomingMessage> {
  if (url.protocol !== 'http:' && url.protocol !== 'https:')
    throw new Error('Only web addresses are fetched.');
  const host = url.hostname.replace(/^\[|\]$/g, '');
  if (!settings.allowPrivate && isIP(host) && isPrivateAddress(host))
    throw new Error('This address is private.');
  return new Promise((resolve, reject) => {
    const get = url.protocol === 'https:' ? getHttps : getHttp;
    const asked = get(
      url,
      {
        signal,
        timeout: settings.patience ?? patience,
        headers: {
          'User-Agent': settings.userAgent || 'Tavrel/0.1 (personal knowledge base)',
          Accept: '*/*',
          'Accept-Encoding': 'gzip, deflate, br',
        },
        ...(settings.allowPrivate ? {} : { lookup: publicLookup }),
      },
      resolve,
    );
    asked.on('error', reject);
    asked.on('timeout', () => asked.destroy(new Silence()));
  });
}

const decoders = new Map(
  Object.entries({ gzip: createGunzip, br: createBrotliDecompress, deflate: createInflate }),
);

function decompressed(response: IncomingMessage): Readable {
  const decoder = decoders.get(response.headers['content-encoding'] ?? '')?.();
  if (!decoder) return response;
  response.on('error', (error) => decoder.destroy(error));
  return response.pipe(decoder);
}

async function readAll(response: IncomingMessage): Promise<Buffer> {
  const chunks: Buffer[] = [];
  let size = 0;
  for await (const chunk of decompressed(response)) {
    size += chunk.length;
    if (size > sizeLimit) throw new Error('This file is too large.');
    chunks.push(chunk);
  }
  return Buffer.concat(chunks);
}

/** The type of a reply. Servers behind others may send it twice: then the last one counts, with any charset named. */
function typeOf({ headers }: IncomingMessage): string {
  const types = (headers['content-type'] ?? '').split(/,\s*(?=[\w.+-]+\/)/);
  const last = types.at(-1)!;
  const kind = last.split(';')[0]!;
  return types.findLast((type) => type.startsWith(kind) && /charset=/i.test(type)) ?? last;
}

function decodeText(bytes: Buffer, contentType: string): string {
  const charset = /charset="?([^";\s]+)/i.exec(contentType)?.[1];
  try {
    return new TextDecoder(charset).decode(bytes);
  } catch {
    return new TextDecoder().decode(bytes);
  }
}

/**
 * Fetches a web address: as text, or as a data address; null when it can't be had. That nothing came at all is a
 * failure of its own, after which the page may give up on other addresses, too.
 * @param wanted ends when nobody waits for the file any more
 */
export async function fetchRemoteFile(
  address: string,
  isBinary: boolean,
  settings: RemoteSettings,
  wanted: AbortSignal,
): Promise<string | null> {
  const signal = AbortSignal.any([wanted, AbortSignal.timeout(timeLimit)]);
  let response: IncomingMessage | undefined;
  try {
    let url = new URL(address);
    for (let redirects = 0; ; redirects++) {
      response = await request(url, settings, signal);
      const { location } = response.headers;
      if (![301, 302, 303, 307, 308].includes(response.statusCode ?? 0) || !location) break;
      response.destroy();
      if (redirects === mostRedirects) return null;
      url = new URL(location, url);
    }
    const status = response.statusCode ?? 0;
    if ([429, 502, 503, 504].includes(status)) {
      // Importers know this text as "try again later".
      const text = `Too many requests (${status})`;
      return isBinary ? `data:text/plain;base64,${Buffer.from(text).toString('base64')}` : text;
    }
    if (status < 200 || status > 299) return null;
    const type = typeOf(response);
    const bytes = await readAll(response);
    return isBinary ? `data:${type};base64,${bytes.toString('base64')}` : decodeText(bytes, type);
  } catch (error) {
    if (error instanceof Silence) throw new Failure(504, 'This address does not answer.');
    return null;
  } finally {
    response?.destroy();
  }
}

import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { join } from 'node:path';
import type { ErrorReply, OutdatedReply } from '../protocol';
import { fileActions, storeActions } from './actions';
import { connect, type Session } from './actions/knowledgeBases';
import { Failure } from './failure';
import { Fields } from './fields';
import { KnowledgeBases } from './knowledgeBases';
import { sendPageFile } from './pageFiles';
import { fetchRemoteFile, type RemoteSettings } from './remoteFile';
import { answerOnce } from './store/answers';
import type { Store } from './store/store';
import { receiveKnowledgeBase, sendKnowledgeBase, sendStoredFile } from './storedFiles';
import { Turns } from './turns';

export interface HostOptions {
  /** Folder of the knowledge bases. */
  data: string;
  /** Folder of the built page. */
  page: string;
  /** 0 takes any free port. */
  port: number;
  /** Folder of the shipped samples; by default beside the page. */
  examples?: string;
  /** How web addresses are fetched for the page. */
  remote?: RemoteSettings;
}

export interface Host {
  port: number;
  /** Address to open in a browser, with a slash at the end. */
  address: string;
  close(): Promise<void>;
}

const bodyLimit = 200 * 2 ** 20;

/** Others wait for a request that stopped coming in, but no longer than this, in ms. */
const longestPause = 10_000;

/** How often changes move from the journals into the files, in ms. */
const settlePause = 1000;

/** Serves the page and answers its actions from the knowledge bases in the data folder. */
export async function startHost(options: HostOptions): Promise<Host> {
  const bases = new KnowledgeBases(options.data, options.examples ?? join(options.page, '..', 'examples'));
  const turns = new Turns();
  const server = createServer((request, response) => {
    answer(request, response).catch((error) => refuse(response, error));
  });

  function sessionOf(connection: string): Session {
    const base = bases.catalog.baseOf(connection);
    if (base === undefined) throw new Failure(404, 'This connection is unknown: load the page again.');
    return { bases, connection, base };
  }

  // A browser may send a change over a connection just as it is being closed for idleness.
  server.keepAliveTimeout = 300_000;

  async function answer(request: IncomingMessage, response: ServerResponse): Promise<void> {
    checkSender(request, port);
    const url = new URL(request.url ?? '/', 'http://localhost');
    const [, connection, address] = /^\/c\/([^/]+)\/(.*)$/.exec(url.pathname) ?? [];
    if (url.pathname === '/connect' && request.method === 'POST') {
      const fields = new Fields(await readBody(request));
      sendJson(response, connect(bases, fields.int('kb'), fields.list('declined').map(Number)));
    } else if (connection) {
      await answerPage(connection, `${request.method} ${address}`, url.searchParams, request, response);
    } else if (request.method === 'GET' || request.method === 'HEAD') {
      sendPageFile(options.page, decodePath(url.pathname), response);
    } else {
      throw new Failure(404, 'There is nothing at this address.');
    }
  }

  async function answerPage(
    connection: string,
    address: string,
    query: URLSearchParams,
    request: IncomingMessage,
    response: ServerResponse,
  ): Promise<void> {
    const { base } = sessionOf(connection);
    const action = query.get('action');
    if (address === 'POST processaction.php') {
      const reply = await turns.take(connection, readBody(request), (body) => {
        const fields = new Fields(body);
        const session = sessionOf(connection);
        // The only action that others need not wait for.
        if (fields.text('action') === 'getremotefile') return { remote: fields };
        return { value: runAction(session, fields) };
      });
      sendJson(response, reply.remote ? await fetchFor(response, reply.remote) : reply.value);
    } else if (address === 'POST upload') {
      sendJson(response, await receiveKnowledgeBase(bases, query.get('name') ?? '', request));
    } else if (address === 'GET processaction.php' && action === 'repository') {
      const isSet = (name: string) => query.get(name) === '1';
      const file = { id: Number(query.get('id')), isPreview: isSet('preview'), fromWeb: isSet('web') };
      sendStoredFile(bases.store(base), file, request, response);
    } else if (address === 'GET processaction.php' && action === 'downloaddatabase') {
      await sendKnowledgeBase(bases, base, response);
    } else {
      throw new Failure(404, 'There is nothing at this address.');
    }
  }

  /** Goes on only as long as the page waits. */
  function fetchFor(response: ServerResponse, fields: Fields): Promise<string | null> {
    const leaving = new AbortController();
    response.on('close', () => leaving.abort());
    const isBinary = fields.flag('isbinary');
    return fetchRemoteFile(fields.text('url') ?? '', isBinary, options.remote ?? {}, leaving.signal);
  }

  try {
    await new Promise<void>((resolve, reject) => {
      server.once('error', reject).listen(options.port, '127.0.0.1', resolve);
    });
  } catch (error) {
    bases.close();
    throw error;
  }
  const { port } = server.address() as AddressInfo;
  const settling = setInterval(() => bases.settle(), settlePause);
  return {
    port,
    address: `http://127.0.0.1:${port}/`,
    close: async () => {
      clearInterval(settling);
      await new Promise<void>((resolve) => {
        server.close(() => resolve());
        server.closeAllConnections();
      });
      bases.close();
    },
  };
}

/** Other pages may hold a link to the start page, which then asks by itself. */
const isFollowedLink = ({ headers, method, url = '' }: IncomingMessage): boolean =>
  method === 'GET' &&
  /^\/(?:\?|$)/.test(url) &&
  headers['sec-fetch-mode'] === 'navigate' &&
  headers['sec-fetch-dest'] === 'document';

/** Other pages in the browser, and names that lead here, must not reach the host. */
function checkSender(request: IncomingMessage, port: number): void {
  const { headers } = request;
  // Browsers leave out the usual port of the web.
  const ending = port === 80 ? '' : `:${port}`;
  const hosts = [`127.0.0.1${ending}`, `localhost${ending}`];
  const isOwn =
    hosts.includes(headers.host ?? '') &&
    (headers.origin === undefined || headers.origin === `http://${headers.host}`) &&
    (['same-origin', 'none', undefined].includes(headers['sec-fetch-site'] as string | undefined) ||
      isFollowedLink(request));
  if (!isOwn) throw new Failure(403, 'Requests from elsewhere are not answered.');
}

function decodePath(path: string): string {
  try {
    return decodeURIComponent(path);
  } catch {
    throw new Failure(400, 'This address can’t be read.');
  }
}

function readBody(request: IncomingMessage): Promise<string> {
  return new Promise((resolve, reject) => {
    const chunks: Buffer[] = [];
    let size = 0;
    const refuse = () => reject(new Failure(413, 'This is more than the host takes at once.'));
    if (Number(request.headers['content-length'] ?? 0) > bodyLimit) {
      refuse();
      return;
    }
    request.setTimeout(longestPause, () => {
      const { bytesRead } = request.socket;
      // What came while the host was busy is read only after this.
      setImmediate(() => {
        if (request.socket.bytesRead === bytesRead) request.destroy();
      });
    });
    request.on('data', (chunk: Buffer) => {
      size += chunk.length;
      if (size <= bodyLimit) {
        chunks.push(chunk);
        return;
      }
      request.pause();
      refuse();
    });
    request.on('end', () => {
      request.setTimeout(0);
      resolve((chunks.length === 1 ? chunks[0]! : Buffer.concat(chunks)).toString('utf8'));
    });
    request.on('error', reject);
    request.on('close', () => reject(new Failure(400, 'The request ended too early.')));
  });
}

function runAction(session: Session, fields: Fields): unknown {
  const name = fields.text('action') ?? '';
  if (Object.hasOwn(fileActions, name)) return fileActions[name as keyof typeof fileActions](session, fields);
  if (Object.hasOwn(storeActions, name)) {
    const store = session.bases.store(session.base);
    store.authors.welcome(session.connection);
    return runStoreAction(name as keyof typeof storeActions, store, fields);
  }
  throw new Failure(400, `There is no action "${name}".`);
}

function runStoreAction(name: keyof typeof storeActions, store: Store, fields: Fields): unknown {
  const run = () => {
    const counter = store.meta('counter');
    const isOutdated = fields.has('ground') && fields.int('ground') !== counter;
    return isOutdated ? ({ g: counter } satisfies OutdatedReply) : storeActions[name](store, fields);
  };
  const once = fields.text('once');
  return once ? answerOnce(store, once, run) : run();
}

function sendJson(response: ServerResponse, value: unknown, status = 200): void {
  const body = Buffer.from(JSON.stringify(value));
  response.writeHead(status, {
    'Content-Type': 'application/json; charset=utf-8',
    'Content-Length': body.length,
    'Cache-Control': 'no-store',
  });
  response.end(body);
}

/** Tells the page what went wrong; addresses are never logged, they hold connections. */
function refuse(response: ServerResponse, error: unknown): void {
  // When the page went away in the middle nobody is left to be told.
  const { code } = (error ?? {}) as NodeJS.ErrnoException;
  if (response.destroyed || code === 'ERR_STREAM_PREMATURE_CLOSE' || code === 'ECONNRESET') return;
  const failure = asFailure(error);
  if (failure.status >= 500 && failure.status !== 504)
    console.error(error instanceof Error ? error.stack : error);
  if (response.headersSent) {
    response.destroy();
    return;
  }
  if (failure.status === 413) response.setHeader('Connection', 'close');
  sendJson(response, { error: failure.message } satisfies ErrorReply, failure.status);
}

/** What the errors of the database and the disk mean, by the beginning of their code. */
const meanings: [code: string, status: number, sentence: string][] = [
  ['SQLITE_FULL', 507, 'The disk is full.'],
  ['ENOSPC', 507, 'The disk is full.'],
  ['SQLITE_TOOBIG', 413, 'This is more than a knowledge base takes in one piece.'],
  ['SQLITE_NOTADB', 422, 'This file is not a knowledge base.'],
  ['SQLITE_CORRUPT', 500, 'The file of this knowledge base is damaged.'],
  ['SQLITE_BUSY', 500, 'Another program has the file of this knowledge base open.'],
  ['SQLITE_READONLY', 423, 'The file of this knowledge base is write-protected.'],
  ['SQLITE_CANTOPEN', 500, 'Tavrel may not open the file of this knowledge base.'],
];

function asFailure(error: unknown): Failure {
  if (error instanceof Failure) return error;
  const code = (error as NodeJS.ErrnoException | undefined)?.code ?? '';
  const [, status, sentence] = meanings.find(([start]) => code.startsWith(start)) ?? [];
  return new Failure(status ?? 500, sentence ?? 'The host could not do this.');
}

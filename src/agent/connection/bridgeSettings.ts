import { getStoredBool, getStoredInt, getStoredString, storeValue } from '../../core';

const keys = {
  enabled: 'tvlagentenabled',
  host: 'tvlagenthost',
  port: 'tvlagentport',
  token: 'tvlagenttoken',
};

const usualHost = '127.0.0.1';
const usualPort = 8765;

interface Endpoint {
  host: string;
  port: number;
}

/** Whether and where an assistant may reach this browser; all its tabs share it. Without storage it holds for the page. */
export class BridgeSettings {
  #enabled = false;
  #endpoint: Endpoint = { host: usualHost, port: usualPort };
  #token = '';

  constructor() {
    this.read();
  }

  /** Takes over what is stored, which another tab may have changed. Tells whether it was something else. */
  read(): boolean {
    const before = this.#asText;
    this.#enabled = getStoredBool(keys.enabled, false);
    const port = getStoredInt(keys.port, usualPort);
    this.#endpoint = { host: getStoredString(keys.host, usualHost), port: port || usualPort };
    this.#token = getStoredString(keys.token, '');
    return this.#asText !== before;
  }

  get #asText(): string {
    return JSON.stringify([this.#enabled, this.#endpoint, this.#token]);
  }

  get enabled(): boolean {
    return this.#enabled;
  }
  set enabled(on: boolean) {
    this.#enabled = storeValue(keys.enabled, on);
  }

  get endpoint(): Endpoint {
    return this.#endpoint;
  }
  set endpoint({ host, port }: Endpoint) {
    this.#endpoint = { host: storeValue(keys.host, host), port: storeValue(keys.port, port) };
  }

  /** Shows the relay that this browser was paired with it; empty: it wasn't. */
  get token(): string {
    return this.#token;
  }
  set token(token: string) {
    this.#token = token;
    if (token) storeValue(keys.token, token);
    else forget(keys.token);
  }

  /** Reads "port", "host" or "host:port" as the user typed it; undefined when it is none of them. */
  parseEndpoint(text: string): Endpoint | undefined {
    const typed = text.trim();
    if (/^\d+$/.test(typed)) return checked({ host: usualHost, port: Number(typed) });
    const [host = '', port] = typed.split(':');
    return checked({
      host: host.trim(),
      port: port === undefined ? this.#endpoint.port : Number.parseInt(port, 10),
    });
  }
}

const checked = (endpoint: Endpoint): Endpoint | undefined =>
  endpoint.host && endpoint.port > 0 && endpoint.port <= 65_535 ? endpoint : undefined;

function forget(key: string): void {
  try {
    localStorage.removeItem(key);
  } catch {}
}

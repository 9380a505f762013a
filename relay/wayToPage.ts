import { EventEmitter, once } from 'node:events';
import { setTimeout as wait } from 'node:timers/promises';
import { type Carrier, type Command, type Outcome, refusal } from './command';
import { OtherRelay } from './otherRelay';
import { OwnPort } from './ownPort';
import { pageReturn } from './pages';
import { Secrets } from './secrets';

/** A larger message closes the connection, and all commands are lost. */
const maxPayload = 256 * 1024 * 1024;

/** Time in which relays that start or end together sort out who has the port. */
const confusion = 3000;

interface WayOptions {
  port: number;
  /** Where secrets are kept. */
  folder: string;
  /** How long a page may take to come back. */
  pageReturn?: number;
}

/**
 * Assistants often start a relay twice. The first has the port; the second hands its commands to it, and
 * takes its place when it ends.
 */
export class WayToPage {
  readonly #options: WayOptions;
  readonly #secrets: Secrets;
  readonly #changes = new EventEmitter().setMaxListeners(0);
  #carrier: Carrier | undefined;
  #isBlocked = false;
  #isClosed = false;

  constructor(options: WayOptions) {
    this.#options = options;
    this.#secrets = new Secrets(options.folder);
    void this.#keepOpen();
  }

  async carry(command: Command): Promise<Outcome> {
    for (;;) {
      const carrier = this.#carrier;
      const outcome = await carrier?.carry(command);
      if (outcome) return outcome;
      if (this.#isBlocked) {
        const { port } = this.#options;
        return refusal('PORT_IN_USE', `Another program uses port ${port}, at which Tavrel looks for you.`);
      }
      if (carrier === this.#carrier) await once(this.#changes, 'change');
    }
  }

  close(): void {
    this.#isClosed = true;
    this.#carrier?.close();
  }

  async #keepOpen(): Promise<void> {
    let since = Date.now();
    while (!this.#isClosed) {
      const carrier = await this.#find();
      this.#carrier = carrier;
      this.#isBlocked = !carrier && Date.now() - since > confusion;
      this.#changes.emit('change');
      if (!carrier) {
        await wait(this.#isBlocked ? 2000 : 100);
        continue;
      }
      if (this.#isClosed) carrier.close();
      await carrier.ended;
      this.#carrier = undefined;
      since = Date.now();
    }
  }

  async #find(): Promise<Carrier | undefined> {
    const { port, pageReturn: time = pageReturn } = this.#options;
    return (
      (await OwnPort.open(port, this.#secrets, time, maxPayload)) ??
      (await OtherRelay.join(port, this.#secrets.ofRelay, maxPayload))
    );
  }
}

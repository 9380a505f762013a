/** Why a request brought no answer. */
type FailureKind = 'unreachable' | 'refused' | 'full' | 'left' | 'outdated';

export class HostError extends Error {
  override readonly name = 'HostError';
  readonly kind: FailureKind;
  /** Status of a web reply. */
  readonly status: number | undefined;
  /** The action that failed, while the user doesn't know of it yet. */
  untold: string | undefined;
  /** How much may be stored, where the host says so when the storage is full. */
  quota?: unknown;

  constructor(kind: FailureKind, message: string, status?: number) {
    super(message);
    this.kind = kind;
    this.status = status;
  }
}

interface Names {
  n?: string | undefined;
  b?: string | undefined;
}

const agree = (one = '', other = ''): boolean => !one || !other || one === other;

/** Takes names on one line. Two different names never mean the same relation; no name means any. */
export const areNamedAlike = (one: Names, other: Names): boolean =>
  agree(one.n, other.n) && agree(one.b, other.b);

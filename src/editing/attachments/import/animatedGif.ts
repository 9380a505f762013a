/** Whether a file is a GIF of more than one picture. Never throws. */
export function isAnimatedGif(bytes: Uint8Array): boolean {
  if (String.fromCharCode(...bytes.subarray(0, 4)) !== 'GIF8') return false;
  /** Bytes of the colour table that the flags announce. */
  const colors = (flags = 0) => (flags & 0x80 ? 3 * 2 ** ((flags & 7) + 1) : 0);
  let at = 13 + colors(bytes[10]);
  let pictures = 0;
  while (at < bytes.length) {
    const kind = bytes[at];
    if (kind === 0x2c) {
      if (++pictures > 1) return true;
      at += 11 + colors(bytes[at + 9]);
    } else if (kind === 0x21) at += 2;
    else break;
    // What follows comes in blocks that begin with their length; an empty one ends them.
    while (bytes[at]) at += bytes[at]! + 1;
    at++;
  }
  return false;
}

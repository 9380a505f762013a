const textAt = (bytes: Uint8Array, at: number) => String.fromCharCode(...bytes.subarray(at, at + 4));

/** The picture inside a WebP file that was written with loss: a key frame of a VP8 video. */
export function keyFrameOf(file: Uint8Array<ArrayBuffer>): Uint8Array<ArrayBuffer> {
  if (textAt(file, 0) !== 'RIFF' || textAt(file, 8) !== 'WEBP') throw new Error('This is no WebP picture.');
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  for (let at = 12; at + 8 <= file.length; ) {
    const size = view.getUint32(at + 4, true);
    if (textAt(file, at) === 'VP8 ') return file.subarray(at + 8, at + 8 + size);
    at += 8 + size + (size % 2);
  }
  throw new Error('This WebP picture holds no frame of a video.');
}

const exif = 0x45786966;

/** How a camera was held: 1 to 8, -1 when a JPEG does not tell, -2 for other files. Never throws. */
export function getJpegOrientation(bytes: Uint8Array): number {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  try {
    if (view.getUint16(0) !== 0xffd8) return -2;
    for (let at = 2; view.getUint16(at + 2) > 8; at += 2 + view.getUint16(at + 2)) {
      const marker = view.getUint16(at);
      if (marker >> 8 !== 0xff) return -1;
      if (marker === 0xffe1) return readExif(view, at + 4);
    }
  } catch {
    // Cut off in the middle.
  }
  return -1;
}

function readExif(view: DataView, at: number): number {
  if (view.getUint32(at) !== exif) return -1;
  const start = at + 6;
  const little = view.getUint16(start) === 0x4949;
  const directory = start + view.getUint32(start + 4, little);
  const count = view.getUint16(directory, little);
  for (let entry = directory + 2; entry < directory + 2 + count * 12; entry += 12) {
    if (view.getUint16(entry, little) === 0x0112) return view.getUint16(entry + 8, little);
  }
  return -1;
}

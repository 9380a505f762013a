/** The encoding that the page names in its head. */
const declared = /<meta[^>]+charset\s*=\s*["']?\s*([\w-]+)/i;

function decode(encoding: string | undefined, bytes: Uint8Array, fatal: boolean): string | undefined {
  try {
    return encoding && new TextDecoder(encoding, { fatal }).decode(bytes);
  } catch {
    return undefined;
  }
}

/** Reads a fetched page by the encoding of its bytes, of its header or of its head. */
export function decodePage(file: string): string {
  const comma = file.indexOf(',');
  const binary = atob(file.slice(comma + 1));
  const bytes = new Uint8Array(binary.length);
  // Taking them as a list is many times slower.
  for (let i = 0; i < bytes.length; i++) bytes[i] = binary.charCodeAt(i);
  const [first, second] = bytes;
  const marked =
    first === 0xff && second === 0xfe
      ? 'utf-16le'
      : first === 0xfe && second === 0xff
        ? 'utf-16be'
        : undefined;
  const inHeader = /charset="?([\w-]+)/i.exec(file.slice(0, comma))?.[1];
  const inHead = declared.exec(new TextDecoder('latin1').decode(bytes.subarray(0, 4000)))?.[1];
  return (
    decode(marked ?? inHeader ?? inHead, bytes, false) ??
    decode('utf-8', bytes, true) ??
    decode('windows-1252', bytes, false) ??
    ''
  );
}

/** The kinds of pictures by what their base64 text begins with. */
const signatures: [begin: string, kind: string][] = [
  ['/9j/', 'jpeg'],
  ['iVBORw0KGgo', 'png'],
  ['R0lGOD', 'gif'],
  ['UklGR', 'webp'],
  ['Qk', 'bmp'],
];

/** A data address with the type that its bytes have; null when they are no picture of a known kind. */
export function normalizeDataImageUrl(address: string): string | null {
  const comma = address.indexOf(',');
  if (!/^data:image\/[a-z\d+.-]+;base64$/i.test(address.slice(0, comma))) return null;
  const kind = signatures.find(([begin]) => address.startsWith(begin, comma + 1))?.[1];
  return kind ? `data:image/${kind};base64,${address.slice(comma + 1)}` : null;
}

interface PictureType {
  extension: string;
  mime: string;
  /** Whether the first bytes are those of this type. */
  matches(bytes: Buffer): boolean;
}

function startsWith(...codes: number[]): (bytes: Buffer) => boolean {
  return (bytes) => codes.every((code, index) => bytes[index] === code);
}

const pictureTypes: PictureType[] = [
  { extension: 'png', mime: 'image/png', matches: startsWith(0x89, 0x50, 0x4e, 0x47) },
  { extension: 'jpg', mime: 'image/jpeg', matches: startsWith(0xff, 0xd8, 0xff) },
  { extension: 'gif', mime: 'image/gif', matches: startsWith(0x47, 0x49, 0x46, 0x38) },
  {
    extension: 'webp',
    mime: 'image/webp',
    matches: (bytes) =>
      bytes.toString('latin1', 0, 4) === 'RIFF' && bytes.toString('latin1', 8, 12) === 'WEBP',
  },
  { extension: 'bmp', mime: 'image/bmp', matches: startsWith(0x42, 0x4d) },
  { extension: 'ico', mime: 'image/x-icon', matches: startsWith(0, 0, 1, 0) },
  {
    extension: 'svg',
    mime: 'image/svg+xml',
    matches: (bytes) =>
      /^\s*(?:<\?xml[^>]*>\s*|<!--(?:(?!-->)[\s\S])*-->\s*|<!DOCTYPE[^>]*>\s*)*<svg\b/i.test(
        bytes.toString('utf8', 0, 4096),
      ),
  },
];

/** What some servers call a type. */
const otherNames = new Map(
  Object.entries({
    'image/jpg': 'image/jpeg',
    'image/vnd.microsoft.icon': 'image/x-icon',
  }),
);

interface FileType {
  extension: string;
  mime: string;
  isPicture: boolean;
}

/** Completes what is known of a file's type, if need be from its first bytes. */
export function fileTypeOf(extension: string, mime: string, bytes: Buffer): FileType {
  const name = extension === 'jpeg' ? 'jpg' : extension;
  const usualMime = otherNames.get(mime) ?? mime;
  const known = pictureTypes.find((type) =>
    extension || mime ? type.mime === usualMime || type.extension === name : type.matches(bytes),
  );
  return {
    extension: extension || known?.extension || '',
    mime: mime || known?.mime || '',
    isPicture: known !== undefined,
  };
}

export function isText(mime: string): boolean {
  return /^(?:text\/|application\/(?:.+\+)?json\b)/.test(mime);
}

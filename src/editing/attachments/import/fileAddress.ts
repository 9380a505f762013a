/**
 * The address under which a file is found again by its name. Different names have different ones; only small and
 * capital letters count as the same.
 */
export function makeFileAddress(name: string, extension: string): string {
  const write = (text: string) =>
    text
      .normalize('NFC')
      .toLowerCase()
      .replace(/[^\p{L}\p{M}\p{N} ]/gu, (sign) => `~${sign.codePointAt(0)!.toString(16)}~`)
      .replaceAll(' ', '-');
  return `file-${write(name)}-${write(extension)}`;
}

let webp: boolean | undefined;

/** Whether this browser can write WebP pictures. */
export function supportsWebp(): boolean {
  webp ??= document.createElement('canvas').toDataURL('image/webp').startsWith('data:image/webp');
  return webp;
}

import { createReadStream, statSync } from 'node:fs';
import type { ServerResponse } from 'node:http';
import { extname, resolve, sep } from 'node:path';
import { Failure } from './failure';

const mimeTypes: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.mjs': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json; charset=utf-8',
  '.txt': 'text/plain; charset=utf-8',
  '.svg': 'image/svg+xml',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.ico': 'image/x-icon',
  '.woff2': 'font/woff2',
  '.woff': 'font/woff',
  '.ttf': 'font/ttf',
  '.wasm': 'application/wasm',
  '.glb': 'model/gltf-binary',
  '.mp4': 'video/mp4',
};

/**
 * Stands behind the cleaning of what people store: nothing runs but the page's own scripts, and nothing is asked
 * of other machines. Outside files come through the host, when the user wants them. What remains open is used by
 * documents in frames and by programs on this machine that the page talks to.
 */
const policy = Object.entries({
  'default-src': "'self'",
  'style-src': "'self' 'unsafe-inline'",
  'img-src': "'self' data: blob:",
  'media-src': "'self' data: blob:",
  'font-src': "'self' data:",
  'connect-src': "'self' data: blob: ws://127.0.0.1:* ws://localhost:*",
  'worker-src': "'self' blob:",
  'frame-src': "'self' data: blob: http: https:",
  'object-src': "'none'",
  'base-uri': "'self'",
  'form-action': "'self'",
  'frame-ancestors': "'self'",
})
  .map(([name, sources]) => `${name} ${sources}`)
  .join('; ');

/** Answers with a file of the page. */
export function sendPageFile(folder: string, path: string, response: ServerResponse): void {
  const file = resolve(folder, `.${path.endsWith('/') ? `${path}index.html` : path}`);
  const info =
    file.startsWith(resolve(folder) + sep) && !file.includes('\0')
      ? statSync(file, { throwIfNoEntry: false })
      : undefined;
  if (!info?.isFile()) throw new Failure(404, 'There is no such page.');
  response.writeHead(200, {
    'Content-Type': mimeTypes[extname(file).toLowerCase()] ?? 'application/octet-stream',
    'Content-Length': info.size,
    'X-Content-Type-Options': 'nosniff',
    'Content-Security-Policy': policy,
    // Else browsers look up the names in links as soon as they are shown.
    'X-DNS-Prefetch-Control': 'off',
    // The build names these files by their content.
    'Cache-Control': path.startsWith('/assets/') ? 'max-age=31536000, immutable' : 'no-cache',
  });
  createReadStream(file)
    .on('error', () => response.destroy())
    .pipe(response);
}

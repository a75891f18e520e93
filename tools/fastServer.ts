/** Serves a built game like a good host: over HTTP/2, with gzipped texts. Browsers must not check its certificate. */
import { execFileSync } from 'node:child_process';
import { mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { createSecureServer } from 'node:http2';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { extname, join, relative } from 'node:path';
import { gzipSync } from 'node:zlib';

/**
 * Keys are extensions with their dot, as `extname` returns them. A file with another extension is
 * sent as `application/octet-stream`, and so without gzip.
 */
const types: Readonly<Record<string, string>> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript',
  '.css': 'text/css',
  '.json': 'application/json',
  '.txt': 'text/plain',
  '.webp': 'image/webp',
  '.png': 'image/png',
  '.mp3': 'audio/mpeg',
  '.woff2': 'font/woff2',
};
/**
 * Tested against the content type, not the extension: `text/javascript` and `application/json`
 * match, while images, MP3 and WOFF2 don't, since their formats are already compressed.
 */
const GZIPPED_TYPES = /text|json/;

interface FileResponse {
  status: number;
  headers: Record<string, string>;
  body: Uint8Array;
}
const notFound: FileResponse = { status: 404, headers: {}, body: new Uint8Array() };

/**
 * Makes a self-signed certificate for one day. `-nodes` leaves the key without a passphrase, so
 * that the server can use it as it is. Throws if `openssl` can't be run or fails.
 */
function makeCertificate(): { key: Buffer; cert: Buffer } {
  const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
  const [key, cert] = [join(folder, 'key'), join(folder, 'cert')];
  const options = ['-x509', '-newkey', 'rsa:2048', '-nodes', '-days', '1', '-subj', '/CN=127.0.0.1'];
  try {
    execFileSync('openssl', ['req', ...options, '-keyout', key, '-out', cert], { stdio: 'pipe' });
    return { key: readFileSync(key), cert: readFileSync(cert) };
  } finally {
    // Also runs if `openssl` fails. On success both files are already in memory by now.
    rmSync(folder, { recursive: true });
  }
}

/**
 * Reads and compresses all files before the server starts, so requests never wait for the disk,
 * and later changes in the folder don't show.
 */
export async function serveOverHttp2(folder: string): Promise<{ url: string; close(): void }> {
  const files = new Map<string, FileResponse>(
    readdirSync(folder, { recursive: true, withFileTypes: true })
      .filter((entry) => entry.isFile())
      .map((entry) => {
        const path = join(entry.parentPath, entry.name);
        const type = types[extname(path)] ?? 'application/octet-stream';
        const isGzipped = GZIPPED_TYPES.test(type);
        const headers = { 'content-type': type, 'cache-control': 'max-age=600' };
        const content = readFileSync(path);
        const response: FileResponse = isGzipped
          ? { status: 200, headers: { ...headers, 'content-encoding': 'gzip' }, body: gzipSync(content) }
          : { status: 200, headers, body: content };
        return [relative(folder, path).replaceAll('\\', '/'), response];
      }),
  );

  const server = createSecureServer(makeCertificate(), ({ url = '' }, response) => {
    // `/config/a.json?v=1` becomes `/config/a.json`, then the key `config/a.json`.
    const path = url.replace(/[?#].*/, '');
    const { status, headers, body } = files.get(path === '/' ? 'index.html' : path.slice(1)) ?? notFound;
    response.writeHead(status, headers);
    response.end(body);
  });
  // Port 0 lets the system choose a free port, which `address()` knows only once the server is
  // listening.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return { url: `https://127.0.0.1:${(server.address() as AddressInfo).port}/`, close: () => server.close() };
}

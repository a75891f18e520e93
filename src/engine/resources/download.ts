/** One file over a network that may be slow, break off, or want a login first. */
import { lost, useless } from './errors';

/** Seconds of silence after which a connection counts as lost. */
const SILENCE = 15;
/** Answers that mean "not now", like all from 500 on. */
const BUSY = [408, 425, 429];

class Broken extends Error {}

/** Rejects with a `LoadError`. `anew`: past the browser's cache, which may have kept the wrong answer. `limit`: seconds
 *  that it may take in all. */
export async function download<T>(
  path: string,
  anew: boolean,
  decode: (content: Blob) => Promise<T>,
  limit = Number.POSITIVE_INFINITY,
): Promise<T> {
  try {
    return await decode(await fetchWhole(path, anew ? 'reload' : 'default', limit));
  } catch (fault) {
    throw (fault instanceof Broken || fault instanceof TypeError ? lost : useless)(path, fault);
  }
}

async function fetchWhole(path: string, cache: RequestCache, limit: number): Promise<Blob> {
  const line = new AbortController();
  let silence: ReturnType<typeof setTimeout> | undefined;
  const hear = () => {
    clearTimeout(silence);
    silence = setTimeout(() => line.abort(new Broken(`silent for ${SILENCE} s`)), SILENCE * 1000);
  };
  hear();
  const end = Number.isFinite(limit)
    ? setTimeout(() => line.abort(new Broken(`not there after ${limit} s`)), limit * 1000)
    : undefined;
  try {
    const { ok, status, headers, body } = await fetch(path, {
      signal: line.signal,
      cache,
    });
    if (!ok) throw new (status >= 500 || BUSY.includes(status) ? Broken : Error)(`status ${status}`);
    if (headers.get('content-type')?.startsWith('text/html')) throw new Error('a page came in its place');
    const parts = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(part, out) {
        hear();
        out.enqueue(part);
      },
    });
    return await new Response(body?.pipeThrough(parts), { headers }).blob();
  } finally {
    clearTimeout(end);
    clearTimeout(silence);
  }
}

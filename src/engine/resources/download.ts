/** Downloads one file, over a network that may be slow, fail, or send its login page instead. */
import { lost, useless } from './errors';
import { addressOf, lookForNewer } from './release';

/** Seconds without data after which a connection counts as lost. */
const SILENCE = 15;
/** Status codes that mean "try again later", as do all from 500 up. */
const BUSY = [408, 425, 429];

class Broken extends Error {}

/** Rejects with a `LoadError`. `anew`: ignores the browser's cache, which may contain a wrong response. `limit`:
 *  seconds that the whole download may take. */
export async function download<T>(
  path: string,
  anew: boolean,
  decode: (content: Blob) => Promise<T>,
  limit = Number.POSITIVE_INFINITY,
): Promise<T> {
  try {
    return await decode(await fetchWhole(path, anew ? 'reload' : 'default', limit));
  } catch (fault) {
    if (fault instanceof Broken || fault instanceof TypeError) throw lost(path, fault);
    await lookForNewer();
    throw useless(path, fault);
  }
}

async function fetchWhole(path: string, cache: RequestCache, limit: number): Promise<Blob> {
  const line = new AbortController();
  // kept here, as some browsers reject with an error of their own, whatever reason `abort` is given
  let given: Broken | undefined;
  const giveUp = (why: string) => {
    given = new Broken(why);
    line.abort();
  };
  let silence: ReturnType<typeof setTimeout> | undefined;
  const hear = () => {
    clearTimeout(silence);
    silence = setTimeout(() => giveUp(`silent for ${SILENCE} s`), SILENCE * 1000);
  };
  hear();
  const end = Number.isFinite(limit) ? setTimeout(() => giveUp(`not there after ${limit} s`), limit * 1000) : undefined;
  try {
    const { ok, status, headers, body } = await fetch(addressOf(path), {
      signal: line.signal,
      cache,
    });
    if (!ok) throw new (status >= 500 || BUSY.includes(status) ? Broken : Error)(`status ${status}`);
    if (headers.get('content-type')?.startsWith('text/html')) throw new Error('a page came in its place');
    const parts: Uint8Array<ArrayBuffer>[] = [];
    const reader = body?.getReader();
    for (let part = await reader?.read(); part?.value; part = await reader?.read()) {
      hear();
      parts.push(part.value);
    }
    return new Blob(parts, { type: headers.get('content-type') ?? '' });
  } catch (fault) {
    throw given ?? fault;
  } finally {
    clearTimeout(end);
    clearTimeout(silence);
  }
}

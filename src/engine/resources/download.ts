/** Downloads one file, over a network that may be slow, fail, or send its login page instead. */
import { finalError, retryableError } from './errors';
import { addressOf, checkForNewerBuild } from './release';

/** Seconds without data after which a connection counts as lost. */
const MAX_SILENCE = 15;
/** Status codes that mean "try again later", as do all from 500 up. */
const TRY_LATER = [408, 425, 429];

class ConnectionError extends Error {}

/** What a file contains, in the parts in which it arrived. `type`: the server's `Content-Type`, or ''. */
export interface Content {
  parts: Uint8Array<ArrayBuffer>[];
  type: string;
}

/** On failure, rejects with a `LoadError`. `skipCache`: the browser's cache may contain a wrong response. `maxSeconds`:
 *  for the whole download. */
export async function download<T>(
  path: string,
  decode: (content: Content) => Promise<T>,
  { skipCache = false, maxSeconds = Number.POSITIVE_INFINITY },
): Promise<T> {
  try {
    return await decode(await fetchContent(path, skipCache ? 'reload' : 'default', maxSeconds));
  } catch (fault) {
    const isTemporary = fault instanceof ConnectionError || fault instanceof TypeError;
    if (isTemporary) throw retryableError(path, fault);

    // the server may lack the file because it has a newer build now
    await checkForNewerBuild();
    throw finalError(path, fault);
  }
}

async function fetchContent(path: string, cache: RequestCache, maxSeconds: number): Promise<Content> {
  const controller = new AbortController();
  // `fetch` should reject with this error, but some browsers reject with one of their own
  let abortReason: ConnectionError | undefined;
  const abort = (why: string) => {
    abortReason = new ConnectionError(why);
    controller.abort();
  };
  let silenceTimeout: ReturnType<typeof setTimeout> | undefined;
  const restartSilenceTimeout = () => {
    clearTimeout(silenceTimeout);
    silenceTimeout = setTimeout(() => abort(`no data for ${MAX_SILENCE} s`), MAX_SILENCE * 1000);
  };
  restartSilenceTimeout();
  const totalTimeout = Number.isFinite(maxSeconds)
    ? setTimeout(() => abort(`not finished after ${maxSeconds} s`), maxSeconds * 1000)
    : undefined;

  try {
    const { ok, status, headers, body } = await fetch(addressOf(path), {
      signal: controller.signal,
      cache,
    });
    if (status >= 500 || TRY_LATER.includes(status)) throw new ConnectionError(`status ${status}`);
    if (!ok) throw new Error(`status ${status}`);
    if (headers.get('content-type')?.startsWith('text/html')) throw new Error('the server sent a web page instead');

    const parts: Content['parts'] = [];
    const reader = body?.getReader();
    for (let part = await reader?.read(); part?.value; part = await reader?.read()) {
      restartSilenceTimeout();
      parts.push(part.value);
    }
    return { parts, type: headers.get('content-type') ?? '' };
  } catch (fault) {
    throw abortReason ?? fault;
  } finally {
    clearTimeout(totalTimeout);
    clearTimeout(silenceTimeout);
  }
}

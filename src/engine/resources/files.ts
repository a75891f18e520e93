/** Where the bytes of the game's files come from: the page's server, or a function in plain Node. */
import type { Headless, LoadError } from '../types';
import { Pixels } from './atlas';
import { download } from './download';
import { lost, useless } from './errors';

export type Got<T> = (error: LoadError | null, content: T | null) => void;

export interface Files {
  /** `late`: after everything else that waits. */
  read(path: string, done: Got<Uint8Array>, late?: boolean): void;
  /** `size` in pixels, for where no picture can be decoded. */
  picture(path: string, size: { w: number; h: number }, done: Got<Pixels>): void;
}

export function readText(files: Files, path: string, done: Got<string>): void {
  files.read(path, (error, bytes) => done(error, bytes && new TextDecoder().decode(bytes)));
}

export function readJson<T>(files: Files, path: string, done: Got<T>): void {
  readText(files, path, (error, text) => {
    if (text === null) return done(error, null);
    let content: T;
    try {
      content = JSON.parse(text);
    } catch (failure) {
      return done(useless(path, failure), null);
    }
    done(null, content);
  });
}

export function headlessFiles(read: Headless['read']): Files {
  return {
    read(path, done) {
      let bytes: Uint8Array | null;
      try {
        bytes = read(path);
      } catch (failure) {
        return done(lost(path, failure), null);
      }
      if (bytes) done(null, bytes);
      else done(useless(path, 'not found'), null);
    },
    picture: (path, { w, h }, done) => done(null, new Pixels(path, w, h, null)),
  };
}

/** Browsers open only so many connections; past these, what matters more goes first. */
const AT_ONCE = 8;
/** Pictures from other servers have lanes of their own, for which nothing else waits, and one try of so many seconds. */
const OUTSIDE = { atOnce: 4, seconds: 15 };
/** Seconds until what did not come is asked for again. Only when the last try fails, too, the game hears of it. */
const PAUSES = [0, 0.3, 1];
export function pageFiles(): Files {
  const first: Job[] = [];
  const later: Job[] = [];
  const outside: Job[] = [];
  const next = lanes(AT_ONCE, first, later);
  const nextOutside = lanes(OUTSIDE.atOnce, outside);
  const get = <T>(
    path: string,
    queue: 'push' | 'unshift' | 'late',
    decode: (content: Blob) => Promise<T>,
    done: Got<T>,
  ) => {
    let failures = 0;
    const job = () =>
      download(path, failures > 0, decode).then(
        (content) => done(null, content),
        (error: LoadError) => {
          const pause = PAUSES[failures++];
          if (pause === undefined) return done(error, null);
          setTimeout(() => {
            first.push(job);
            next();
          }, pause * 1000);
        },
      );
    if (queue === 'late') later.push(job);
    else first[queue](job);
    next();
  };
  return {
    read: (path, done, late = false) =>
      get(path, late ? 'late' : 'push', async (content) => new Uint8Array(await content.arrayBuffer()), done),
    picture(path, _size, done) {
      const decode = async (content: Blob) => {
        const image = await createImageBitmap(content);
        return new Pixels(path, image.width, image.height, image);
      };
      // The rest of what has begun to load: it goes before anything new.
      if (!/^https:/i.test(path)) return get(path, 'unshift', decode, done);
      outside.push(() =>
        download(path, false, decode, OUTSIDE.seconds).then(
          (pixels) => done(null, pixels),
          (error: LoadError) => done(error, null),
        ),
      );
      nextOutside();
    },
  };
}

type Job = () => Promise<void>;

/** Runs so many jobs at once, of the first queue that has any. To be called after each new one. */
function lanes(atOnce: number, ...queues: Job[][]): () => void {
  let open = 0;
  const next = () => {
    const job = open < atOnce ? queues.find(({ length }) => length > 0)?.shift() : undefined;
    if (!job) return;
    open++;
    void job().finally(() => {
      open--;
      next();
    });
  };
  return next;
}

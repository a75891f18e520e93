/** Where the bytes of the game's files come from: the page's server, or a function in plain Node. */
import type { Headless, LoadError } from '../types';
import { Pixels } from './atlas';

export type Got<T> = (error: LoadError | null, content: T | null) => void;

export interface Files {
  /** `late`: after everything else that waits. */
  read(path: string, done: Got<Uint8Array>, late?: boolean): void;
  /** `size` in pixels, for where no picture can be decoded. */
  picture(path: string, size: { w: number; h: number }, done: Got<Pixels>): void;
}

export const lost = (path: string, why: unknown): LoadError => ({
  message: `${path}: ${why instanceof Error ? why.message : why}`,
  final: false,
});
export const useless = (path: string, why: unknown): LoadError => ({ ...lost(path, why), final: true });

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

export function pageFiles(): Files {
  const first: (() => Promise<void>)[] = [];
  const later: (() => Promise<void>)[] = [];
  let open = 0;
  const next = () => {
    const job = open < AT_ONCE ? (first.shift() ?? later.shift()) : undefined;
    if (!job) return;
    open++;
    void job().finally(() => {
      open--;
      next();
    });
  };
  const get = <T>(
    path: string,
    queue: 'push' | 'unshift' | 'late',
    decode: (reply: Response) => Promise<T>,
    done: Got<T>,
  ) => {
    const job = async () => {
      let reply: Response;
      try {
        reply = await fetch(path);
      } catch (failure) {
        return done(lost(path, failure), null);
      }
      if (reply.status >= 400 && reply.status < 500) return done(useless(path, `status ${reply.status}`), null);
      if (!reply.ok) return done(lost(path, `status ${reply.status}`), null);
      let content: T;
      try {
        content = await decode(reply);
      } catch (failure) {
        return done(failure instanceof TypeError ? lost(path, failure) : useless(path, failure), null);
      }
      done(null, content);
    };
    if (queue === 'late') later.push(job);
    else first[queue](job);
    next();
  };
  return {
    read: (path, done, late = false) =>
      get(path, late ? 'late' : 'push', async (reply) => new Uint8Array(await reply.arrayBuffer()), done),
    picture: (path, _size, done) =>
      get(
        path,
        // The rest of what has begun to load: it goes before anything new.
        'unshift',
        async (reply) => {
          const image = await createImageBitmap(await reply.blob());
          return new Pixels(path, image.width, image.height, image);
        },
        done,
      ),
  };
}

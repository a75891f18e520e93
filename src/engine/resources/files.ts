/** Where the bytes of the game's files come from: the page's server, or a function in plain Node. */
import type { Headless, LoadError } from '../types';
import { Pixels } from './atlas';
import { download } from './download';
import { lost, useless } from './errors';

export type Got<T> = (error: LoadError | null, content: T | null) => void;

export interface Files {
  /** `late`: after everything else that waits. */
  read(path: string, done: Got<Uint8Array>, late?: boolean): void;
  /** From now on nothing late is fetched, and the pictures of these atlases are late, too; null: all of it comes. */
  holdLate?(atlases: readonly string[] | null): void;
  /** Fetches the picture into `pixels`, however often that fails, and calls back. Answers whether this atlas is one that
   *  can do without it until then. */
  bringLate?(atlas: string, pixels: Pixels, come: () => void): boolean;
  /** Late pictures that have not come. */
  readonly missing?: number;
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
/** The same for a late picture, which is asked for until it comes. */
const AGAIN = 5;
export function pageFiles(): Files {
  const first: Job[] = [];
  const later: Job[] = [];
  const outside: Job[] = [];
  const next = lanes(AT_ONCE, first, later);
  const nextOutside = lanes(OUTSIDE.atOnce, outside);
  /** What waits while late files are held, and the atlases whose pictures do. */
  const held = { pictures: [] as Job[], files: [] as Job[] };
  let patient: readonly string[] | null = null;
  let missing = 0;

  const get = <T>(path: string, enqueue: (job: Job) => void, decode: (content: Blob) => Promise<T>, done: Got<T>) => {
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
    enqueue(job);
    next();
  };

  return {
    read(path, done, late = false) {
      const queue = late ? (patient ? held.files : later) : first;
      const decode = async (content: Blob) => new Uint8Array(await content.arrayBuffer());
      get(path, (job) => queue.push(job), decode, done);
    },
    picture(path, _size, done) {
      // The rest of what has begun to load: it goes before anything new.
      if (!/^https:/i.test(path)) return get(path, (job) => first.unshift(job), decodeImage, pixelsOf(path, done));
      outside.push(() =>
        download(path, false, decodeImage, OUTSIDE.seconds).then(
          (image) => pixelsOf(path, done)(null, image),
          (error: LoadError) => done(error, null),
        ),
      );
      nextOutside();
    },

    holdLate(atlases) {
      patient = atlases;
      if (atlases) return;
      later.push(...held.pictures.splice(0), ...held.files.splice(0));
      for (let i = 0; i < AT_ONCE; i++) next();
    },
    bringLate(atlas, pixels, come) {
      if (!patient?.includes(atlas)) return false;
      missing++;
      const ask = (): void =>
        get(
          pixels.path,
          (job) => (patient ? held.pictures : first).push(job),
          decodeImage,
          (error, image) => {
            if (error) return void setTimeout(ask, AGAIN * 1000);
            missing--;
            pixels.image = image;
            come();
          },
        );
      ask();
      return true;
    },
    get missing() {
      return missing;
    },
  };
}

const decodeImage = (content: Blob) => createImageBitmap(content);
const pixelsOf =
  (path: string, done: Got<Pixels>): Got<ImageBitmap> =>
  (error, image) =>
    done(error, image && new Pixels(path, image.width, image.height, image));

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

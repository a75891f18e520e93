/** Where the bytes of the game's files come from: the page's server, or a function in plain Node. */
import type { Headless, LoadError } from '../types';
import { Pixels } from './atlas';
import { download } from './download';
import { lost, useless } from './errors';

export type Got<T> = (error: LoadError | null, content: T | null) => void;

export interface Files {
  /** `late`: after everything else that waits. */
  read(path: string, done: Got<Uint8Array>, late?: boolean): void;
  /** Nothing late is fetched until it is called with null; the pictures of these atlases are late, too, and come in this
   *  order. */
  holdLate?(atlases: readonly string[] | null): void;
  /** Fetches the picture into `pixels`, however often that fails, and calls back. Answers whether this atlas can do
   *  without it until then: one of those named, or one of which something is there already. */
  bringLate?(atlas: string, pixels: Pixels, hasFirst: boolean, come: () => void): boolean;
  /** Late files of this asset come next. Answers whether a late picture is missing, and `come` will be called. */
  hurry?(asset: string, come?: () => void): boolean;
  lacks?(atlas?: string): boolean;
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

/** So many files are asked for at once; past these, what matters more goes first. Late ones leave the line free. */
const AT_ONCE = 32;
const LATE_AT_ONCE = 4;
/** Pictures from other servers have lanes of their own, for which nothing else waits, and one try of so many seconds. */
const OUTSIDE = { atOnce: 4, seconds: 15 };
/** Seconds until what did not come is asked for again. Only when the last try fails, too, the game hears of it. */
const PAUSES = [0, 0.3, 1];
/** The same for a late picture, which is asked for until it comes. */
const AGAIN = 5;
export function pageFiles(): Files {
  const first: Queue = { jobs: [], atOnce: AT_ONCE };
  const pictures: Queue = { jobs: [], atOnce: LATE_AT_ONCE };
  const later: Queue = { jobs: [], atOnce: LATE_AT_ONCE };
  const outside: Queue = { jobs: [], atOnce: OUTSIDE.atOnce };
  const next = lanes(first, pictures, later);
  const nextOutside = lanes(outside);
  /** While late files are held: the atlases whose pictures are late, too. */
  let patient: readonly string[] | null = null;
  /** Who waits for a late picture, by its atlas. */
  const missing = new Map<string, (() => void)[]>();

  const get = <T>(path: string, enqueue: (job: Job) => void, decode: (content: Blob) => Promise<T>, done: Got<T>) => {
    let failures = 0;
    const run = () =>
      download(path, failures > 0, decode).then(
        (content) => done(null, content),
        (error: LoadError) => {
          const pause = PAUSES[failures++];
          if (pause === undefined) return done(error, null);
          setTimeout(() => {
            first.jobs.push(job);
            next();
          }, pause * 1000);
        },
      );
    const job = { path, run };
    enqueue(job);
    next();
  };

  return {
    read(path, done, late = false) {
      const decode = async (content: Blob) => new Uint8Array(await content.arrayBuffer());
      get(path, (job) => (late ? later : first).jobs.push(job), decode, done);
    },
    picture(path, _size, done) {
      // The rest of what has begun to load: it goes before anything new.
      if (!/^https:/i.test(path)) return get(path, (job) => first.jobs.unshift(job), decodeImage, pixelsOf(path, done));
      const run = () =>
        download(path, false, decodeImage, OUTSIDE.seconds).then(
          (image) => pixelsOf(path, done)(null, image),
          (error: LoadError) => done(error, null),
        );
      outside.jobs.push({ path, run });
      nextOutside();
    },

    holdLate(atlases) {
      const order = patient ?? [];
      const rank = ({ path }: Job) => order.findIndex((atlas) => isOf(atlas, path));
      pictures.jobs.sort((a, b) => rank(a) - rank(b));
      patient = atlases;
      pictures.atOnce = later.atOnce = atlases ? 0 : LATE_AT_ONCE;
      next();
    },
    bringLate(atlas, pixels, hasFirst, come) {
      if (!patient || !(hasFirst || patient.includes(atlas))) return false;
      const waiting = [come];
      missing.set(atlas, waiting);
      const ask = (): void =>
        get(
          pixels.path,
          (job) => pictures.jobs.push(job),
          decodeImage,
          (error, image) => {
            if (error) return void setTimeout(ask, AGAIN * 1000);
            missing.delete(atlas);
            pixels.image = image;
            for (const tell of waiting) tell();
          },
        );
      ask();
      return true;
    },
    hurry(asset, come) {
      if (patient) return false;
      for (const { jobs } of [pictures, later]) {
        const at = jobs.findIndex(({ path }) => isOf(asset, path));
        if (at >= 0) first.jobs.push(...jobs.splice(at, 1));
      }
      next();
      const waiting = missing.get(asset);
      if (come) waiting?.push(come);
      return waiting !== undefined;
    },
    lacks: (atlas) => (atlas === undefined ? missing.size > 0 : missing.has(atlas)),
  };
}

const isOf = (asset: string, path: string) => path.startsWith(`resources/${asset}.`);
const decodeImage = (content: Blob) => createImageBitmap(content);
const pixelsOf =
  (path: string, done: Got<Pixels>): Got<ImageBitmap> =>
  (error, image) =>
    done(error, image && new Pixels(path, image.width, image.height, image));

interface Job {
  path: string;
  run(): Promise<void>;
}
interface Queue {
  jobs: Job[];
  /** It goes on only while fewer jobs of all queues are open. */
  atOnce: number;
}

/** Runs the jobs of the first queue that has any. To be called after each new one. */
function lanes(...queues: Queue[]): () => void {
  let open = 0;
  return function next() {
    for (;;) {
      const job = queues.find(({ jobs, atOnce }) => jobs.length > 0 && open < atOnce)?.jobs.shift();
      if (!job) return;
      open++;
      void job.run().finally(() => {
        open--;
        next();
      });
    }
  };
}

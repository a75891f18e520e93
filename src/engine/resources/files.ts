/** Where the bytes of the game's files come from: the page's server, or a function in plain Node. */
import type { Headless, LoadError, Loaded, Part } from '../types';
import { Pixels } from './atlas';
import { download } from './download';
import { lost, useless } from './errors';
import { type LateImage, LateImages } from './late';
import { DownloadQueues, type Job } from './line';

export interface Files {
  /** Sounds need no files, only their lengths. */
  readonly silent?: true;
  /** `late`: after everything else that waits. */
  read(path: string, done: Loaded<Uint8Array>, late?: boolean): void;
  /** Which images of an atlas are needed by now. Nothing late is fetched before the `rest` is wanted, `second` images
   *  come before all else, and nothing at all is needed of the `unseen` atlases, which come later in this order. */
  want?(part: Part, unseen: readonly string[]): void;
  /** Fetches an image that is not needed yet, for as long as the line is down, and calls back. False if it is needed. */
  bringLate?(image: LateImage, come: () => void): boolean;
  /** What is needed of this asset comes next. Answers whether an image of that is missing, and `done` will be called. */
  hurry?(asset: string, done?: (error: LoadError | null) => void): boolean;
  /** Whether any image is missing. */
  lacks?(atlas?: string): boolean;
  /** `size` in pixels, for where no picture can be decoded. */
  picture(path: string, size: { w: number; h: number }, done: Loaded<Pixels>): void;
}

export function readText(files: Files, path: string, done: Loaded<string>): void {
  files.read(path, (error, bytes) => done(error, bytes && new TextDecoder().decode(bytes)));
}

export function readJson<T>(files: Files, path: string, done: Loaded<T>): void {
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
    silent: true,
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

/** So many files are asked for at once; late ones leave the line free. */
const AT_ONCE = 32;
const LATE_AT_ONCE = 4;
/** Pictures from other servers have a line of their own, for which nothing else waits, and one try of so many seconds. */
const OUTSIDE = { atOnce: 4, seconds: 15 };
/** Seconds until what did not come is asked for again. Only when the last try fails, too, the game hears of it. */
const PAUSES = [0, 0.3, 1];
/** The same for a late picture, which is asked for until it comes or the server says that it has none. */
const AGAIN = 5;

/** What the game cannot go on without, what it asks for now, and what comes later. */
const [FIRST, ASKED, LATE_PICTURES, LATE_SOUNDS] = [0, 1, 2, 3] as const;

export function pageFiles(): Files {
  const texts = new DownloadQueues(AT_ONCE);
  const outside = new DownloadQueues(OUTSIDE.atOnce);
  const line = new DownloadQueues(AT_ONCE, AT_ONCE, LATE_AT_ONCE, LATE_AT_ONCE);

  const late = new LateImages();
  /** Moves up those of them that have not begun. */
  const forward = (queue: number, which: (image: LateImage) => boolean) => {
    const paths = late.paths(which);
    line.add(queue, ...line.take(LATE_PICTURES, ({ path }) => paths.includes(path)));
  };

  /** `add` gets the job, and whether it has failed before. */
  const get = <T>(
    path: string,
    add: (job: Job, again: boolean) => void,
    decode: (content: Blob) => Promise<T>,
    done: Loaded<T>,
  ) => {
    let failures = 0;
    const run = () =>
      download(path, failures > 0, decode).then(
        (content) => done(null, content),
        (error: LoadError) => {
          const pause = PAUSES[failures++];
          if (pause === undefined) return done(error, null);
          setTimeout(() => add(job, true), pause * 1000);
        },
      );
    const job = { path, run };
    add(job, false);
  };

  return {
    read(path, done, isLate = false) {
      const decode = async (content: Blob) => new Uint8Array(await content.arrayBuffer());
      // what is asked for only now is wanted now
      const add = (job: Job, again: boolean) =>
        isLate ? line.add(again || late.wanted === 'second' ? ASKED : LATE_SOUNDS, job) : texts.add(0, job);
      get(path, add, decode, done);
    },
    picture(path, _size, done) {
      if (!/^https:/i.test(path)) return get(path, (job) => line.add(ASKED, job), decodeImage, pixelsOf(path, done));
      const run = () =>
        download(path, false, decodeImage, OUTSIDE.seconds).then(
          (image) => pixelsOf(path, done)(null, image),
          (error: LoadError) => done(error, null),
        );
      outside.add(0, { path, run });
    },

    want(part, unseen) {
      const order = late.unseen;
      line.sort(LATE_PICTURES, ({ path }) => order.findIndex((atlas) => isOf(atlas, path)));
      late.wanted = part;
      late.unseen = unseen;
      line.hold(part === 'rest' ? Number.POSITIVE_INFINITY : LATE_PICTURES);
      if (part === 'second') {
        forward(FIRST, (image) => image.part === part);
        line.add(LATE_SOUNDS, ...line.take(ASKED, ({ path }) => path.endsWith('.mp3')));
      }
      late.tell();
    },
    bringLate(image, come) {
      if (late.isNeeded(image)) return false;
      late.add(image);
      const { pixels } = image;
      const add = (job: Job, again: boolean) => line.add(again || late.isNeeded(image) ? ASKED : LATE_PICTURES, job);
      const ask = (): void =>
        get(pixels.path, add, decodeImage, (error, content) => {
          if (error?.final) return late.lose(image, { error, ask });
          if (error) return void setTimeout(ask, AGAIN * 1000);
          pixels.image = content;
          come();
          late.remove(image);
        });
      ask();
      return true;
    },
    hurry(asset, done) {
      if (late.wanted === 'first') return false;
      forward(ASKED, (image) => image.atlas === asset && late.isNeeded(image));
      line.add(ASKED, ...line.take(LATE_SOUNDS, ({ path }) => isOf(asset, path)));
      return late.await(asset, done);
    },
    lacks: (atlas) => late.lacks(atlas),
  };
}

const isOf = (asset: string, path: string) => path.startsWith(`resources/${asset}.`);
const decodeImage = (content: Blob) => createImageBitmap(content);
const pixelsOf =
  (path: string, done: Loaded<Pixels>): Loaded<ImageBitmap> =>
  (error, image) =>
    done(error, image && new Pixels(path, image.width, image.height, image));

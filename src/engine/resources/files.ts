/** Reads the game's files: from the web page's server, or in plain Node with a given function. */
import type { AtlasPart, Headless, LoadError, Loaded } from '../types';
import { Pixels } from './atlas';
import { type Content, download } from './download';
import { finalError, retryableError } from './errors';
import { type LateImage, LateImages } from './late';
import { DownloadQueues, type Job } from './line';

type Decode<T> = (bytes: Uint8Array<ArrayBuffer>) => T | Promise<T>;

export interface Files {
  readJson<T>(path: string, done: Loaded<T>): void;
  /** Reads a sound or a font; missing in plain Node, which needs neither. The file is downloaded again if `decode` fails:
   *  perhaps the server had only a part of it. `isLate`: the file may be downloaded after all others. */
  read?<T>(path: string, decode: Decode<T>, done: Loaded<T>, options?: { isLate?: boolean }): void;
  /** Sets which images are needed from now on: see `Loader.setNeededImages`. All others may be downloaded later.
   *  `unseen`: atlases that need no image until the home screen has opened, in the order to download them later. */
  setNeededImages?(part: AtlasPart, unseen: readonly string[]): void;
  /** Downloads an image that isn't needed yet, and then calls `onLoaded`. If it is needed now, only returns false. */
  downloadLater?(image: LateImage, onLoaded: () => void): boolean;
  /** Downloads the asset's needed files before late ones. If needed images are missing, returns true, and calls `done`
   *  when none is missing, or one has failed for good. Does nothing until the home screen has opened. */
  prioritize?(asset: string, done?: (error: LoadError | null) => void): boolean;
  /** True if a loaded atlas (this one, or any) still lacks an image. */
  hasMissingImages?(atlas?: string): boolean;
  /** `size`: the image's size in pixels, or `UNKNOWN_SIZE`. Only used in Node.js, where images aren't decoded. */
  readImage(path: string, size: { w: number; h: number }, done: Loaded<Pixels>): void;
}

const parseJson = <T>(bytes: Uint8Array): T => JSON.parse(new TextDecoder().decode(bytes));

export const UNKNOWN_SIZE = { w: 0, h: 0 };

export function headlessFiles(read: Headless['read']): Files {
  return {
    readJson<T>(path: string, done: Loaded<T>) {
      let bytes: Uint8Array | null;
      try {
        bytes = read(path);
      } catch (failure) {
        return done(retryableError(path, failure), null);
      }
      if (!bytes) return done(finalError(path, 'not found'), null);

      let content: T;
      try {
        content = parseJson(bytes);
      } catch (failure) {
        return done(finalError(path, failure), null);
      }
      done(null, content);
    },
    readImage: (path, { w, h }, done) => done(null, new Pixels(path, w, h)),
  };
}

/** Maximum number of parallel requests of a queue. Late files get fewer, so that they hardly slow down the others. */
const MAX_REQUESTS = 32;
const MAX_LATE_REQUESTS = 4;
/** Images from other servers have a queue of their own, so that no other file waits for them, and get no retries. */
const OTHER_SERVERS = { requests: 4, seconds: 15 };
/** Seconds before each retry of a failed download. If the last retry fails, too, the caller gets the error. */
const RETRY_PAUSES = [0, 0.3, 1];
/** Seconds from a late image's last failed retry until it is queued again, unless the load error is `final`. */
const LATE_RETRY_PAUSE = 5;

/** Indexes of the queues in `assetQueues`, the most urgent first. If one is paused, so are all after it. */
const [URGENT, REQUESTED, LATE_IMAGES, LATE_SOUNDS] = [0, 1, 2, 3] as const;
const NO_QUEUE = Number.POSITIVE_INFINITY;
const ONLY_QUEUE = 0;

export function pageFiles(): Files {
  const dataQueue = new DownloadQueues(MAX_REQUESTS);
  const otherServersQueue = new DownloadQueues(OTHER_SERVERS.requests);
  const assetQueues = new DownloadQueues(MAX_REQUESTS, MAX_REQUESTS, MAX_LATE_REQUESTS, MAX_LATE_REQUESTS);

  const late = new LateImages();
  /** Moves late images to an earlier queue, unless their download has already started. */
  const moveLateImages = (queue: number, isWanted: (image: LateImage) => boolean) => {
    const paths = late.missingPaths(isWanted);
    assetQueues.add(queue, ...assetQueues.removeJobs(LATE_IMAGES, ({ path }) => paths.includes(path)));
  };

  /** Downloads a file. `add` puts the job into a queue, at first and for each retry (`isRetry`). `done` gets an error
   *  only if the last retry has failed, too. */
  const downloadWithRetries = <T>(
    path: string,
    add: (job: Job, isRetry: boolean) => void,
    decode: (content: Content) => Promise<T>,
    done: Loaded<T>,
  ) => {
    let failures = 0;
    const run = () =>
      download(path, decode, { skipCache: failures > 0 }).then(
        (content) => done(null, content),
        (error: LoadError) => {
          const pause = RETRY_PAUSES[failures++];
          if (pause === undefined) return done(error, null);
          setTimeout(() => add(job, true), pause * 1000);
        },
      );
    const job = { path, run };
    add(job, false);
  };

  const read: NonNullable<Files['read']> = (path, decode, done, { isLate = false } = {}) => {
    // `second`: a new player's first stage is loading, and soon needs the sounds that are requested now
    const addLate = (job: Job, isRetry: boolean) => {
      const mayWait = !isRetry && late.wantedPart !== 'second';
      assetQueues.add(mayWait ? LATE_SOUNDS : REQUESTED, job);
    };
    const add = isLate ? addLate : (job: Job) => dataQueue.add(ONLY_QUEUE, job);
    downloadWithRetries(path, add, async ({ parts }) => decode(joinParts(parts)), done);
  };

  return {
    readJson: (path, done) => read(path, parseJson, done),
    read,
    readImage(path, _size, done) {
      const finish: Loaded<ImageBitmap> = (error, image) =>
        done(error, image && new Pixels(path, image.width, image.height, image));

      const isOwnFile = !/^https:/i.test(path);
      if (isOwnFile) {
        const add = (job: Job) => assetQueues.add(REQUESTED, job);
        return downloadWithRetries(path, add, decodeImage, finish);
      }

      const run = () =>
        download(path, decodeImage, { maxSeconds: OTHER_SERVERS.seconds }).then(
          (image) => finish(null, image),
          (error: LoadError) => finish(error, null),
        );
      otherServersQueue.add(ONLY_QUEUE, { path, run });
    },

    setNeededImages(part, unseenAtlases) {
      // Images that already wait load in the order of the last call's list, those whose atlas isn't in it (index -1)
      // first. The new list is for images that are put off from now on.
      const unseenUntilNow = late.unseen;
      assetQueues.sort(LATE_IMAGES, ({ path }) => unseenUntilNow.findIndex((atlas) => isFileOf(atlas, path)));

      late.wantedPart = part; // images of this part and of earlier parts are needed now
      late.unseen = unseenAtlases;

      const needsAllImages = part === 'rest';
      assetQueues.pauseQueuesFrom(needsAllImages ? NO_QUEUE : LATE_IMAGES);

      const isForFirstStage = part === 'second'; // the first stage of a new player
      if (isForFirstStage) {
        moveLateImages(URGENT, (image) => image.part === part);
        // sounds whose download has not started must wait now, unless `prioritize` is called for them
        assetQueues.add(LATE_SOUNDS, ...assetQueues.removeJobs(REQUESTED, ({ path }) => path.endsWith('.mp3')));
      }

      // some `load` calls may have waited for images that aren't needed any more
      late.finishWaitingLoads();
    },
    downloadLater(image, onLoaded) {
      if (late.isNeeded(image)) return false; // then the caller downloads it at once
      late.add(image);

      const { pixels } = image;
      const add = (job: Job, isRetry: boolean) => {
        const mayWait = !isRetry && !late.isNeeded(image); // a retry doesn't wait again behind all late images
        assetQueues.add(mayWait ? LATE_IMAGES : REQUESTED, job);
      };
      const startDownload = (): void =>
        downloadWithRetries(pixels.path, add, decodeImage, (error, content) => {
          // the next `load` of the atlas calls `retry`
          if (error?.final) return late.markFailed(image, { error, retry: startDownload });
          // `downloadWithRetries` has no retries left, so a new download must start
          if (error) return void setTimeout(startDownload, LATE_RETRY_PAUSE * 1000);

          pixels.image = content;
          onLoaded();
          // last, because it calls the functions that wait for the image
          late.markLoaded(image);
        });
      startDownload();
      return true;
    },
    prioritize(asset, done) {
      if (late.isHomeLoading) return false;
      moveLateImages(REQUESTED, (image) => image.atlas === asset && late.isNeeded(image));
      assetQueues.add(REQUESTED, ...assetQueues.removeJobs(LATE_SOUNDS, ({ path }) => isFileOf(asset, path)));
      return late.waitFor(asset, done);
    },
    hasMissingImages: (atlas) => late.hasMissing(atlas),
  };
}

const isFileOf = (asset: string, path: string) => path.startsWith(`resources/${asset}.`);
const decodeImage = ({ parts, type }: Content) => createImageBitmap(new Blob(parts, { type }));

/** Doesn't use a `Blob`: browsers keep its content in another process, so reading the content takes longer. */
function joinParts(parts: Content['parts']): Uint8Array<ArrayBuffer> {
  const bytes = new Uint8Array(parts.reduce((size, part) => size + part.length, 0));
  let end = 0;
  for (const part of parts) {
    bytes.set(part, end);
    end += part.length;
  }
  return bytes;
}

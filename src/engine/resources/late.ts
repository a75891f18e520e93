/** Late images: an atlas can count as loaded without the images that aren't needed yet.
 *
 *  When they are needed, the next `load` of that atlas waits for them. If the connection fails, an image is requested
 *  again until it comes. If the image is missing or broken on the server, the waiting `load` reports an error, and the
 *  next `load` requests the image again. */
import type { AtlasPart, LoadError } from '../types';
import { PARTS, type Pixels } from './atlas';

/** Why an image has failed for good, and a function that requests the image again. */
interface FinalFailure {
  error: LoadError;
  retry(): void;
}
/** An image that may not be needed yet when its atlas is loaded. */
export interface LateImage {
  atlas: string;
  part: AtlasPart;
  /** Whether this is the atlas's first image, in the order of `PARTS`. `isNeeded` has a special rule for it. */
  isFirstOfAtlas: boolean;
  pixels: Pixels;
  failure?: FinalFailure | undefined;
}
interface Waiting {
  atlas: string;
  done(error: LoadError | null): void;
}

/** For each `wantedPart`, the parts whose images are needed. */
const neededParts: Readonly<Record<AtlasPart, readonly AtlasPart[]>> = {
  first: ['first'],
  home: ['first', 'home'],
  second: ['first', 'second'],
  rest: PARTS,
};

export class LateImages {
  /** Decides which images are needed now: see `neededParts` and `isNeeded`. */
  wantedPart: AtlasPart = 'rest';
  /** Atlases that need no image until the home screen has opened, in the order in which to download them later. */
  unseen: readonly string[] = [];
  private missing: readonly LateImage[] = [];
  private waiting: readonly Waiting[] = [];

  /** Whether the game is still loading what its first home screen shows. */
  get isHomeLoading(): boolean {
    return this.wantedPart === 'first' || this.wantedPart === 'home';
  }
  isNeeded({ atlas, part, isFirstOfAtlas }: LateImage): boolean {
    if (isFirstOfAtlas) return !this.isHomeLoading || !this.unseen.includes(atlas);
    return neededParts[this.wantedPart].includes(part);
  }

  add(image: LateImage): void {
    this.missing = [...this.missing, image];
  }
  markLoaded(image: LateImage): void {
    this.missing = this.missing.filter((one) => one !== image);
    this.finishWaitingLoads();
  }
  markFailed(image: LateImage, failure: FinalFailure): void {
    image.failure = failure;
    this.finishWaitingLoads();
  }

  missingPaths(isWanted: (image: LateImage) => boolean): string[] {
    return this.missing.filter(isWanted).map(({ pixels }) => pixels.path);
  }
  hasMissing(atlas?: string): boolean {
    return this.missing.some((image) => atlas === undefined || image.atlas === atlas);
  }

  /** If needed images of the atlas are missing, returns true, requests the failed ones again, and calls `done`
   *  when none is missing any more, or one has failed for good. */
  waitFor(atlas: string, done?: Waiting['done']): boolean {
    const needed = this.missingNeededImages(atlas);
    if (needed.length > 0 && done) this.waiting = [...this.waiting, { atlas, done }];
    for (const image of needed) {
      const { failure } = image;
      image.failure = undefined;
      failure?.retry();
    }
    return needed.length > 0;
  }
  finishWaitingLoads(): void {
    const finished = this.waiting.flatMap((request) => {
      const needed = this.missingNeededImages(request.atlas);
      const error = needed.find(({ failure }) => failure)?.failure?.error ?? null;
      return error || needed.length === 0 ? [{ request, error }] : [];
    });
    this.waiting = this.waiting.filter((waiting) => !finished.some(({ request }) => request === waiting));
    for (const { request, error } of finished) request.done(error);
  }
  private missingNeededImages(atlas: string): LateImage[] {
    return this.missing.filter((image) => image.atlas === atlas && this.isNeeded(image));
  }
}

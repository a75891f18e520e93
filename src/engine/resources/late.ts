/** Images that are downloaded later than the rest of their atlas.
 *
 *  An atlas counts as loaded without the images that aren't needed yet. When they are needed, the next `load` of that
 *  atlas waits for them. If the connection fails, an image is requested again until it comes. If the server doesn't
 *  have the image, the waiting `load` reports an error, and the next `load` requests the image once more. */
import type { LoadError, Part } from '../types';
import { PARTS, type Pixels } from './atlas';

/** The error of an image that the server doesn't have, and a function that requests the image once more. */
interface Loss {
  error: LoadError;
  ask(): void;
}
/** An image that was not needed yet when its atlas was loaded. */
export interface LateImage {
  atlas: string;
  part: Part;
  /** Whether the atlas has no image of an earlier part: then it needs this one in any case. */
  leads: boolean;
  pixels: Pixels;
  loss?: Loss | undefined;
}
interface Waiting {
  atlas: string;
  done(error: LoadError | null): void;
}

export class LateImages {
  /** Images of this part and of earlier parts are needed now. */
  wanted: Part = 'rest';
  /** Atlases that need no images while `wanted` is `first`, in the order in which these are downloaded later. */
  unseen: readonly string[] = [];
  private missing: readonly LateImage[] = [];
  private waiting: readonly Waiting[] = [];

  isNeeded({ atlas, part, leads }: LateImage): boolean {
    if (leads) return this.wanted !== 'first' || !this.unseen.includes(atlas);
    return PARTS.indexOf(part) <= PARTS.indexOf(this.wanted);
  }

  add(image: LateImage): void {
    this.missing = [...this.missing, image];
  }
  remove(image: LateImage): void {
    this.missing = this.missing.filter((one) => one !== image);
    this.tell();
  }
  lose(image: LateImage, loss: Loss): void {
    image.loss = loss;
    this.tell();
  }

  /** Paths of the missing images for which `which` returns true. */
  paths(which: (image: LateImage) => boolean): string[] {
    return this.missing.filter(which).map(({ pixels }) => pixels.path);
  }
  /** Whether an image of this atlas, or of any, is still missing. */
  lacks(atlas?: string): boolean {
    return this.missing.some((image) => atlas === undefined || image.atlas === atlas);
  }

  /** If needed images of the atlas are missing, returns true, calls `done` when all have come or one has failed for
   *  good, and requests failed ones once more. */
  await(atlas: string, done?: Waiting['done']): boolean {
    const needed = this.neededOf(atlas);
    if (needed.length > 0 && done) this.waiting = [...this.waiting, { atlas, done }];
    for (const image of needed) {
      const { loss } = image;
      image.loss = undefined;
      loss?.ask();
    }
    return needed.length > 0;
  }
  tell(): void {
    const told = this.waiting.flatMap((one) => {
      const needed = this.neededOf(one.atlas);
      const error = needed.find(({ loss }) => loss)?.loss?.error ?? null;
      return error || needed.length === 0 ? [{ one, error }] : [];
    });
    this.waiting = this.waiting.filter((one) => !told.some((answer) => answer.one === one));
    for (const { one, error } of told) one.done(error);
  }
  private neededOf(atlas: string): LateImage[] {
    return this.missing.filter((image) => image.atlas === atlas && this.isNeeded(image));
  }
}

/** Images that have not come yet, and who waits for them.
 *
 *  What does `load` wait for? An atlas is handed out without the images that nobody sees so far. Once they are needed,
 *  the next `load` of that atlas waits for them.
 *  What happens to an image that fails? If it was lost on its way, it is asked for until it comes. If the server has
 *  none, whoever waits gets the error, and the next `load` asks once more. */
import type { LoadError, Part } from '../types';
import { PARTS, type Pixels } from './atlas';

/** What the server says of an image that it does not have, and how to ask once more. */
interface Loss {
  error: LoadError;
  ask(): void;
}
/** An image without which its atlas can do for a while. */
export interface LateImage {
  atlas: string;
  part: Part;
  /** The atlas has none that is needed earlier. */
  leads: boolean;
  pixels: Pixels;
  loss?: Loss | undefined;
}
interface Waiting {
  atlas: string;
  done(error: LoadError | null): void;
}

export class LateImages {
  /** How far the images of an atlas are needed by now. */
  wanted: Part = 'rest';
  /** Atlases of which nothing is needed, in the order in which they are wanted later. */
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

  /** Files of those that have not come. */
  paths(which: (image: LateImage) => boolean): string[] {
    return this.missing.filter(which).map(({ pixels }) => pixels.path);
  }
  /** Whether any image is missing. */
  lacks(atlas?: string): boolean {
    return this.missing.some((image) => atlas === undefined || image.atlas === atlas);
  }

  /** Calls back when all that is needed of the atlas by then has come, or one of it can't. What was lost before is asked
   *  for once more. False if all is there. */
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

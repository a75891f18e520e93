/** Images that have not come yet, and who waits for them. */
import type { Part } from '../types';
import { PARTS, type Pixels } from './atlas';

/** An image without which its atlas can do for a while. */
export interface LateImage {
  atlas: string;
  part: Part;
  /** The atlas has none that is needed earlier. */
  leads: boolean;
  pixels: Pixels;
}

export class LateImages {
  /** How far the images of an atlas are needed by now. */
  wanted: Part = 'rest';
  /** Atlases of which nothing is needed, in the order in which they are wanted later. */
  unseen: readonly string[] = [];
  private missing: readonly LateImage[] = [];
  private waiting: readonly { atlas: string; come: () => void }[] = [];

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

  /** Files of those that have not come. */
  paths(which: (image: LateImage) => boolean): string[] {
    return this.missing.filter(which).map(({ pixels }) => pixels.path);
  }
  /** Whether any image is missing. */
  lacks(atlas?: string): boolean {
    return this.missing.some((image) => atlas === undefined || image.atlas === atlas);
  }

  /** Calls back when all that is needed of the atlas by then has come. False if it is there. */
  await(atlas: string, come?: () => void): boolean {
    const isMissing = this.lacksNeeded(atlas);
    if (isMissing && come) this.waiting = [...this.waiting, { atlas, come }];
    return isMissing;
  }
  tell(): void {
    const told = this.waiting.filter(({ atlas }) => !this.lacksNeeded(atlas));
    this.waiting = this.waiting.filter((one) => !told.includes(one));
    for (const { come } of told) come();
  }
  private lacksNeeded(atlas: string): boolean {
    return this.missing.some((image) => image.atlas === atlas && this.isNeeded(image));
  }
}

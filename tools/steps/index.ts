import { art } from './art';
import { fonts } from './fonts';
import { icon } from './icon';
import { promotion } from './promotion';
import { animations } from './skeletons';
import { sounds } from './sounds';
import { tables } from './tables';

/** The steps of `npm run resources`; the slow ones first, since they run side by side. */
export interface Step {
  name: string;
  /** Files and folders, from the project's root; the step runs again when any of them changes. */
  sources: readonly string[];
  /** Done in a moment: it needs no process of its own, and the dev server lets it not wait for the others. */
  quick?: true;
  /** Writes its files below the given empty folder, under the paths they have in `resources/`. */
  run(folder: string): Promise<void>;
}

export const steps: readonly Step[] = [...art, ...sounds, animations, icon, promotion, fonts, tables];

import { art } from './art';
import { fonts } from './fonts';
import { icon } from './icon';
import { animations } from './skeletons';
import { sounds } from './sounds';
import { tables } from './tables';

/** One step of `npm run resources`. */
export interface Step {
  name: string;
  /** Paths of files and folders from the project's root. The step runs again if any of them has changed. */
  sources: readonly string[];
  /** For steps that take only a moment: they run without a child process, and the dev server builds them separately. */
  quick?: true;
  /** Writes the files into the given empty folder, with the same paths as later in `resources/`. */
  run(folder: string): Promise<void>;
}

/** Steps start in this order, several at once, so a slow one at the end of the list could delay the whole build. */
export const steps: readonly Step[] = [...art, ...sounds, animations, icon, fonts, tables];

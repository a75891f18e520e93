/** Opens anything by address: the first word that has a file in this folder decides, the rest are its options. Without
 *  one it lists all pages. On every page keys hold up time and look inside, see `shared/inspect.ts`. */
import { inspect } from './shared/inspect';

const pages = import.meta.glob<{ default: (options: URLSearchParams) => void }>(['./*.ts', '!./main.ts']);
const options = new URLSearchParams(location.search);
const page = [...options.keys()].map((word) => pages[`./${word}.ts`]).find((found) => found !== undefined);

if (page) {
  inspect(options);
  (await page()).default(options);
} else await (await import('./shared/list')).listPages();

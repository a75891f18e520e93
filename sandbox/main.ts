/** Opens anything by address: the first word that has a file in this folder decides, the rest are its options. Without
 *  one it lists all pages. On every page keys hold up time and look inside, see `shared/inspect.ts`. */
import { inspect } from './shared/inspect';

const pages = import.meta.glob<{ default: (options: URLSearchParams) => unknown }>(['./*.ts', '!./main.ts']);
const options = new URLSearchParams(location.search);
const page = [...options.keys()].map((word) => pages[`./${word}.ts`]).find((found) => found !== undefined);

if (page) {
  inspect(options);
  try {
    await (await page()).default(options);
  } catch (error) {
    // like a name that there is not
    Object.assign(document.body, { textContent: error, style: 'color: #fff6e4; font: 16px sans-serif; padding: 16px' });
    throw error;
  }
} else await (await import('./shared/list')).listPages();

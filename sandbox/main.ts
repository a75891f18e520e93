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
    // such as a name that does not exist; Vite's own message names the line of a fault in the code, so it stays above
    document.body.replaceChildren(`${error}`, ...document.querySelectorAll('vite-error-overlay'));
    document.body.style = 'color: #fff6e4; font: 16px sans-serif; padding: 16px';
    throw error;
  }
} else await (await import('./shared/list')).listPages();

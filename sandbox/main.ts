/** Opens a page of the sandbox by its address: `?stage=12&strong=1` opens `stage.ts` with the option `strong`. Without
 *  a page in the address, it lists all pages. `shared/inspect.ts` has keys and options for pages with the engine. */
import { startInspector } from './shared/inspect';

const pages = import.meta.glob<{ default: (options: URLSearchParams) => unknown }>(['./*.ts', '!./main.ts']);
const options = new URLSearchParams(location.search);
const page = [...options.keys()].map((word) => pages[`./${word}.ts`]).find((found) => found !== undefined);

if (page) {
  startInspector(options);
  try {
    await (await page()).default(options);
  } catch (error) {
    // shows the error on the page; Vite's own message stays there, since it names the line of a syntax error
    document.body.replaceChildren(`${error}`, ...document.querySelectorAll('vite-error-overlay'));
    document.body.style = 'color: #fff6e4; font: 16px sans-serif; padding: 16px';
    throw error;
  }
} else await (await import('./shared/list')).listPages();

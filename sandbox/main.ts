/** Opens anything by address: the first word that has a file in this folder decides, the rest are its options.
 *  `&boxes=1` draws the colliders over their pictures, on every page. */
import { overlay } from '../src/engine';

const pages = import.meta.glob<{ default: (options: URLSearchParams) => void }>(['./*.ts', '!./main.ts']);
const options = new URLSearchParams(location.search);
const page = [...options.keys()].map((word) => pages[`./${word}.ts`]).find((found) => found !== undefined);

overlay.colliders = options.has('boxes');
if (page) (await page()).default(options);
else {
  const words = Object.keys(pages).map((file) => file.slice(2, -3));
  document.body.innerHTML = `<p style="color: #fff6e4; font: 16px sans-serif; padding: 24px">Sandbox pages:
    ${words.map((word) => `<a style="color: #ffc83a" href="?${word}=">${word}</a>`).join(' · ')}</p>`;
}

/** Advertising for other games, with a simulated host. `?promotion=core` shows lists of games and logs; the other pages
 *  in the folder `promotion` show widgets. `shared/promotion.ts` explains options of these pages. */
const pages = import.meta.glob<{ default: (options: URLSearchParams) => void }>('./promotion/*.ts');

export default function open(options: URLSearchParams): void {
  const page = pages[`./promotion/${options.get('promotion') || 'core'}.ts`];
  if (!page) throw new Error(`pages: ${Object.keys(pages).join(' ')}`);
  void page().then((found) => found.default(options));
}

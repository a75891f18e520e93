/** `?promotion=core`: advertising for other games, against a host that stands in. Each page in the folder `promotion`
 *  shows a part of it; their common options are told in `shared/promotion.ts`. */
const pages = import.meta.glob<{ default: (options: URLSearchParams) => void }>('./promotion/*.ts');

export default function open(options: URLSearchParams): void {
  const page = pages[`./promotion/${options.get('promotion') || 'core'}.ts`];
  if (!page) throw new Error(`pages: ${Object.keys(pages).join(' ')}`);
  void page().then((found) => found.default(options));
}

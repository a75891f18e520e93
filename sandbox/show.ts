/** `?show=figures`: a page of the folder `sandbox/show`, here `figures.ts`. */
const pages = import.meta.glob<{ default: (options: URLSearchParams) => void }>('./show/*.ts');

export default function open(options: URLSearchParams): void {
  const page = pages[`./show/${options.get('show')}.ts`];
  if (page) void page().then((found) => found.default(options));
  else location.search = ''; // opens the list of all pages
}

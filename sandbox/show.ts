/** `?show=view`: one of the pages in the folder `show`, or a list of them. */
const pages = import.meta.glob<{ default: (options: URLSearchParams) => void }>('./show/*.ts');

export default function open(options: URLSearchParams): void {
  const page = pages[`./show/${options.get('show')}.ts`];
  if (page) {
    void page().then((found) => found.default(options));
    return;
  }
  const names = Object.keys(pages).map((file) => file.slice('./show/'.length, -3));
  document.body.innerHTML = `<p style="color: #fff6e4; font: 16px sans-serif; padding: 24px">
    ${names.map((name) => `<a style="color: #ffc83a" href="?show=${name}">${name}</a>`).join(' · ')}</p>`;
}

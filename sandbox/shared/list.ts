/** The list of all sandbox pages: each with a link, and the comment at the top of its file. */
const sources = {
  ...import.meta.glob<string>('./inspect.ts', { query: '?raw', import: 'default' }),
  ...import.meta.glob<string>(['../*.ts', '../show/*.ts', '!../main.ts', '!../show.ts'], {
    query: '?raw',
    import: 'default',
  }),
};

const escapeHtml = (text: string) => text.replaceAll('&', '&amp;').replaceAll('<', '&lt;');

/** Returns the comment at the top of a file, with each paragraph on one line. Indented lines stay as they are. */
const topCommentOf = (source: string): string =>
  (/^\/\*\*(.*?)\*\//s.exec(source)?.[1] ?? '')
    .replace(/^ \* {0,2}/gm, '')
    .replace(/(\S)\n(?=\S)/g, '$1 ')
    .trim();

const withLinks = (text: string) =>
  escapeHtml(text).replace(/`([^`]+)`/g, (_, code: string) =>
    code.startsWith('?') ? `<a href="${code}">${code}</a>` : `<code>${code}</code>`,
  );

async function listEntry(file: string): Promise<string> {
  const [folder, name] = /([^/]*)\/([^/]+)\.ts$/.exec(file)!.slice(1) as [string, string];
  const address = folder === '..' ? `?${name}=` : `?${folder}=${name}`;
  const title = folder === '.' ? 'On every page' : `<a href="${address}">${name}</a>`;
  return `<dt>${title}</dt><dd>${withLinks(topCommentOf(await sources[file]!()))}</dd>`;
}

export async function listPages(): Promise<void> {
  const entries = await Promise.all(Object.keys(sources).map(listEntry));
  document.documentElement.style.overflow = 'auto';
  document.body.style.cssText = 'overflow:auto;user-select:text;touch-action:auto';
  document.body.innerHTML = `<style>
      dl { color: #fff6e4; font: 14px/1.5 sans-serif; padding: 16px; margin: 0 auto; max-width: 860px }
      dt { font-size: 17px } dd { margin: 0 0 14px; white-space: pre-wrap } a { color: #ffc83a } code { color: #ffd9b8 }
    </style><dl>${entries.join('')}</dl>`;
}

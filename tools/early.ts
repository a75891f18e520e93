/** The page asks for all that the home screen shows at once, in place of one round after the other: drawing code, tables
 *  and pictures. Only the ground of the player's stage is not known yet. Its logo is there with the page itself. */
import { readdirSync, readFileSync } from 'node:fs';
import type { HtmlTagDescriptor, Plugin } from 'vite';

const atlases = [
  'loading/package_loading',
  'gameUI/package_gameui',
  'homeUI/package_homeui',
  'StageUI/package_stageui',
  'game/package_shadow',
  'game/package_game',
];

const link = (attrs: Record<string, string | boolean>): HtmlTagDescriptor => ({ tag: 'link', attrs, injectTo: 'head' });
const file = (href: string, more: Record<string, string> = {}) =>
  link({ rel: 'preload', as: 'fetch', crossorigin: true, href: `./resources/${href}`, ...more });

export const early = (): Plugin => ({
  name: 'early',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(_html, { filename, bundle = {} }) {
      if (!filename.endsWith('/index.html')) return [];
      const chunks = Object.values(bundle).flatMap((part) => (part.type === 'chunk' ? [part] : []));
      const canvas = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith('/view/pixi/canvas.ts'));
      const code = canvas ? [canvas.fileName, ...canvas.imports] : [];
      const logo = `data:image/webp;base64,${readFileSync('resources/logo.webp', 'base64')}`;
      return [
        { tag: 'img', attrs: { id: 'logo', alt: '', src: logo }, injectTo: 'body-prepend' },
        ...code.map((href) => link({ rel: 'modulepreload', crossorigin: true, href: `./${href}` })),
        ...readdirSync('resources/config').map((table) => file(`config/${table}`)),
        ...atlases.map((atlas) => file(`images/${atlas}.json`)),
        ...atlases.map((atlas) => file(`images/${atlas}.webp`, { fetchpriority: 'low' })),
      ];
    },
  },
});

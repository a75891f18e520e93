/** The page asks for all that a first home screen shows, in place of one round after the other: for code and tables at
 *  once, for pictures as soon as the code is nearly there, so that it can begin while they come. Its logo is there with
 *  the page itself. */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import type { HtmlTagDescriptor, Plugin } from 'vite';

const seen = [
  'loading/package_loading',
  'game/package_game',
  'game/package_shadow',
  'homeUI/package_homeui',
  'gameUI/package_gameui',
  'StageUI/package_stageui',
  'bg/shield',
].map((atlas) => `images/${atlas}`);
/** Their pictures come later. */
const unseen = [
  'game/package_enemy',
  'gameUI/package_over',
  'guideUI/package_guideui',
  'propertyUI/package_propertyui',
  'propertyUI/package_armsubui',
  'MainMapUI/package_mainmapui',
  'panel/modal/package_panel',
  'panel/modal/package_share',
].map((atlas) => `images/${atlas}`);
/** Tables that the start does not read. */
const laterTables = ['push.json', 'rescue.json', 'shop.json', 'showupspot.json'];
const others = ['fonts/widths', 'audio/lengths', 'animation/kfEffect', 'animation/die'];

const link = (attrs: Record<string, string | boolean>): HtmlTagDescriptor => ({ tag: 'link', attrs, injectTo: 'head' });
const file = (href: string) => link({ rel: 'preload', as: 'fetch', crossorigin: true, href: `./resources/${href}` });
const pictureOf = (atlas: string) =>
  [`${atlas}.first.webp`, `${atlas}.webp`].find((name) => existsSync(`resources/${name}`))!;

/** Only a first visit surely begins on this one. */
const firstGround = './resources/images/game/package_wall1';

/** Runs in the page. */
const preload = (files: string[], forFirstVisit: string) => {
  let isFirst = false;
  try {
    isFirst = localStorage.getItem('LastData') === null;
  } catch {
    // a page that may not store anything
  }
  for (const href of isFirst ? [...files, forFirstVisit] : files)
    document.head.append(
      Object.assign(document.createElement('link'), { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href }),
    );
};

export const early = (): Plugin => ({
  name: 'early',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(_html, { filename, bundle = {} }) {
      if (!filename.endsWith('/index.html')) return [];
      const chunks = Object.values(bundle).flatMap((part) => (part.type === 'chunk' ? [part] : []));
      const canvas = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith('/view/pixi/canvas.ts'));
      if (!canvas) return [];
      // the first tick waits for the letters
      const letters = readdirSync('resources/fonts').filter((name) => name.endsWith('.woff2'));
      const looks = [...letters.map((name) => `fonts/${name}`), ...seen.map(pictureOf)];
      const logo = `data:image/webp;base64,${readFileSync('resources/logo.webp', 'base64')}`;
      const tables = readdirSync('resources/config').flatMap((table) =>
        laterTables.includes(table) ? [] : `config/${table}`,
      );
      const lists = [...others, ...seen, ...unseen].map((name) => `${name}.json`);
      return [
        { tag: 'img', attrs: { id: 'logo', alt: '', src: logo }, injectTo: 'body-prepend' },
        {
          tag: 'script',
          children: `const preload = ${preload}; preload([], '${firstGround}.json')`,
          injectTo: 'head',
        },
        link({
          rel: 'modulepreload',
          crossorigin: true,
          href: `./${canvas.fileName}`,
          onload: `preload(${JSON.stringify(looks.map((name) => `./resources/${name}`))}, '${firstGround}.first.webp')`,
        }),
        ...canvas.imports.map((name) => link({ rel: 'modulepreload', crossorigin: true, href: `./${name}` })),
        ...[...tables, ...lists].map(file),
      ];
    },
  },
});

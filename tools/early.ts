/** The page asks for all that a first home screen shows, in place of one round after the other: for code and tables at
 *  once, for pictures as soon as the code is nearly there, so that it can begin while they come. When a new player has
 *  these, it asks for what the first stage shows. Its logo is there with the page itself, and a bar tells how much of the
 *  first screen has come. */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import type { HtmlTagDescriptor, Plugin } from 'vite';
import { builtAt, namesBelow } from './release.ts';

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

const list = JSON.stringify;
const link = (attrs: Record<string, string | boolean>): HtmlTagDescriptor => ({ tag: 'link', attrs, injectTo: 'head' });
const file = (path: string) => link({ rel: 'preload', as: 'fetch', crossorigin: true, href: builtAt(path) });
const pictureOf = (atlas: string) =>
  [`${atlas}.first.webp`, `${atlas}.webp`].find((name) => existsSync(`resources/${name}`))!;

/** Only a first visit surely begins on this one. */
const firstGround = 'images/game/package_wall1';
/** What the first stage needs, besides the second images of all atlases. */
const firstStage = [
  ...['die', 'revive'].map((act) => `images/skel/skel_player_${act}.json`),
  ...['guide_slide', 'pass_bomb'].map((name) => `images/skel/skel_${name}.json`),
  'skel/skel_levelguide/skel_levelguide.json',
  'skel/package_light.json',
  'skel/package_guide.json',
  'map/map_1.json',
];
const firstSounds = ['playerFly_1', 'playerFly', 'eDie', 'hurt', 'pick_knife', 'fly_gold'];

const packed = (content: string | Buffer) => gzipSync(content).length;

/** All three run in the page. The first fills the bar by what has come, and a little for what is on its way. Some browsers
 *  report a fault for the link of a program whose script is on its way already: either counts, but only once. */
const tell = (sizes: Record<string, number>) => {
  const all = Object.values(sizes).reduce((sum, size) => sum + size);
  let come = 0;
  document.addEventListener(
    'load',
    ({ target }) => {
      const file = (target as Element).getAttribute('href') ?? (target as Element).getAttribute('src') ?? '';
      come += sizes[file] ?? 0;
      delete sizes[file];
      document.getElementById('come')?.style.setProperty('--come', `${0.2 + (0.8 * come) / all}`);
    },
    true,
  );
};
const isFirstVisit = () => {
  try {
    return localStorage.getItem('LastData') === null;
  } catch {
    // a page that may not store anything
    return false;
  }
};
/** Each round begins when the one before has come. */
const preload = async (...rounds: string[][]) => {
  for (const files of rounds) {
    const links = files.map((href) => {
      const link = { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href };
      return Object.assign(document.createElement('link'), link);
    });
    document.head.append(...links);
    await Promise.all(links.map((link) => new Promise((come) => Object.assign(link, { onload: come, onerror: come }))));
  }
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
      const letters = readdirSync('resources/fonts').flatMap((name) =>
        name.endsWith('.woff2') ? `fonts/${name}` : [],
      );
      const looks = [...letters, ...seen.map(pictureOf)];
      // not those that are being drawn anew at this moment
      const seconds = namesBelow('resources').filter((name) => /^[^.].*\.second\.webp$/.test(name));
      const forNew = [
        [...looks, `${firstGround}.first.webp`],
        [...seconds, ...firstStage],
        firstSounds.map((clip) => `audio/${clip}.mp3`),
      ].map((files) => files.map(builtAt));
      const logo = `data:image/webp;base64,${readFileSync('resources/logo.webp', 'base64')}`;
      const tables = readdirSync('resources/config').flatMap((table) =>
        laterTables.includes(table) ? [] : `config/${table}`,
      );
      const lists = [...others, ...seen, ...unseen].map((name) => `${name}.json`);
      const code = chunks.filter(({ fileName }) => [canvas.fileName, ...canvas.imports].includes(fileName));
      const sizes = Object.fromEntries([
        ...code.map(({ fileName, code }) => [`./${fileName}`, packed(code)]),
        ...[...tables, ...lists, ...letters].map((path) => [builtAt(path), packed(readFileSync(`resources/${path}`))]),
      ]);
      return [
        { tag: 'div', attrs: { id: 'come' }, injectTo: 'body' },
        { tag: 'img', attrs: { id: 'logo', alt: '', src: logo }, injectTo: 'body-prepend' },
        {
          tag: 'script',
          children: `(${tell})(${list(sizes)}); const isNew = (${isFirstVisit})(); const preload = ${preload}; if (isNew) preload(['${builtAt(`${firstGround}.json`)}'])`,
          injectTo: 'head',
        },
        link({
          rel: 'modulepreload',
          crossorigin: true,
          href: `./${canvas.fileName}`,
          onload: `preload(...(isNew ? ${list(forNew)} : ${list([looks.map(builtAt)])}))`,
        }),
        ...canvas.imports.map((name) => link({ rel: 'modulepreload', crossorigin: true, href: `./${name}` })),
        ...[...tables, ...lists].map(file),
      ];
    },
  },
});

/** Adds preload links to the built page, so that files load side by side and not one after another: first the code,
 *  then tables and the home screen's images, and for new players also files for the first stage. Also adds what the
 *  page shows until the game is ready: ground, logo, hero and loading bar. */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import type { Plugin } from 'vite';
import type { EarlyPart } from '../src/engine/resources/atlas.ts';
import { builtAddressOf, relativePathsBelow } from './release.ts';

const homeAtlases = [
  'loading/package_loading',
  'game/package_game',
  'game/package_shadow',
  'homeUI/package_homeui',
  'gameUI/package_gameui',
  'StageUI/package_stageui',
  'bg/shield',
].map((atlas) => `images/${atlas}`);
/** Other atlases. Their JSON files are preloaded for everybody, but images at most for new players. */
const laterAtlases = [
  'game/package_enemy',
  'gameUI/package_over',
  'guideUI/package_guideui',
  'propertyUI/package_propertyui',
  'propertyUI/package_armsubui',
  'MainMapUI/package_mainmapui',
  'panel/modal/package_panel',
  'panel/modal/package_share',
].map((atlas) => `images/${atlas}`);
/** Tables that are not preloaded, since the game never reads them. */
const laterTables = ['push.json', 'rescue.json', 'shop.json', 'showupspot.json'];
const otherJsonFiles = ['fonts/widths', 'audio/lengths', 'animation/kfEffect', 'animation/die'];

const toJson = JSON.stringify;
const firstImageOf = (atlas: string) =>
  [`${atlas}.first.webp`, `${atlas}.webp`].find((name) => existsSync(`resources/${name}`))!;

/** The home screen shows the ground of the player's next stage: one of these. */
const grounds = [1, 2, 3, 4, 5, 6].map((id) => `images/game/package_wall${id}`);
const groundOfStageOne = grounds[0]!;
/** Some of the JSON files for the first stage. */
const filesOfStageOne = [
  ...['die', 'revive'].map((act) => `images/skel/skel_player_${act}.json`),
  ...['guide_slide', 'pass_bomb'].map((name) => `images/skel/skel_${name}.json`),
  'skel/skel_levelguide/skel_levelguide.json',
  'skel/package_light.json',
  'skel/package_guide.json',
  'map/map_1.json',
];
const soundsOfStageOne = ['playerFly_1', 'playerFly', 'eDie', 'hurt', 'pick_knife', 'fly_gold'];

const gzippedSize = (content: string | Buffer) => gzipSync(content).length;

/** This function and the next three are copied into the page as text. This one fills the loading bar while files load.
 *  If the page requests a file with a link and with a script element, only the first of them to load counts. */
const fillLoadingBar = (sizes: Record<string, number>) => {
  const all = Object.values(sizes).reduce((sum, size) => sum + size);
  let loaded = 0;
  document.addEventListener(
    'load',
    ({ target }) => {
      const file = (target as Element).getAttribute('href') ?? (target as Element).getAttribute('src') ?? '';
      loaded += sizes[file] ?? 0;
      delete sizes[file];
      // the bar slowly moves to 30 % while the first large script is loading
      document.getElementById('progress')?.style.setProperty('--progress', `${0.3 + (0.7 * loaded) / all}`);
    },
    true,
  );
};
const isFirstVisit = () => {
  try {
    return localStorage.getItem('LastData') === null;
  } catch {
    // the browser doesn't let this page store anything, so every visit begins in stage 1
    return true;
  }
};
/** Adds preload links for several rounds of files. Each round begins when the one before has loaded or failed. */
const preload = async (...rounds: string[][]) => {
  for (const files of rounds) {
    const links = files.map((href) => {
      const link = { rel: 'preload', as: 'fetch', crossOrigin: 'anonymous', href };
      return Object.assign(document.createElement('link'), link);
    });
    document.head.append(...links);
    await Promise.all(links.map((link) => new Promise((end) => Object.assign(link, { onload: end, onerror: end }))));
  }
};
/** Resolves when the first of these scripts has loaded: files that are requested earlier would delay the scripts. Never
 *  resolves in browsers that don't know `modulepreload`, because their links load no scripts. */
const waitForFirstOf = (scripts: string[]) =>
  new Promise<void>((resolve) => {
    const resolveIfScript = ({ target }: Event) => {
      if (scripts.includes((target as Element).getAttribute('href') ?? '')) resolve();
    };
    document.addEventListener('load', resolveIfScript, true);
  });

export const preloadLinksAndLogo = (): Plugin => ({
  name: 'early',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(_html, { filename, bundle = {} }) {
      if (!filename.endsWith('/index.html')) return [];
      const chunks = Object.values(bundle).flatMap((part) => (part.type === 'chunk' ? [part] : []));
      const canvas = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith('/view/pixi/canvas.ts'));
      if (!canvas) return [];

      // the game waits for its fonts before the first tick
      const fontFiles = readdirSync('resources/fonts').flatMap((name) =>
        name.endsWith('.woff2') ? `fonts/${name}` : [],
      );
      const tables = readdirSync('resources/config').flatMap((table) =>
        laterTables.includes(table) ? [] : `config/${table}`,
      );
      const jsonFiles = [...otherJsonFiles, ...homeAtlases, ...laterAtlases].map((name) => `${name}.json`);
      const filesOfGround = (ground: string) => [`${ground}.json`, firstImageOf(ground)];
      // without the temporary folders of tools/resources.ts: their names begin with a dot
      const resources = relativePathsBelow('resources').filter((name) => !name.startsWith('.'));
      const imagesOfPart = (part: EarlyPart) => resources.filter((name) => name.endsWith(`.${part}.webp`));
      const fontsAndImages = [...fontFiles, ...homeAtlases.map(firstImageOf)];
      const roundsForNewPlayer = [
        [...fontsAndImages, ...filesOfGround(groundOfStageOne)],
        [...imagesOfPart('second'), ...filesOfStageOne],
        soundsOfStageOne.map((clip) => `audio/${clip}.mp3`),
      ];
      const roundsForOthers = [[...fontsAndImages, ...imagesOfPart('home'), ...grounds.flatMap(filesOfGround)]];

      const code = chunks.filter(({ fileName }) => [canvas.fileName, ...canvas.imports].includes(fileName));
      const largeScripts = code.flatMap(({ fileName, code }) => (code.length > 100_000 ? `./${fileName}` : []));
      const sizes = Object.fromEntries([
        ...code.map(({ fileName, code }) => [`./${fileName}`, gzippedSize(code)]),
        ...[...tables, ...jsonFiles, ...fontFiles].map((path) => [
          builtAddressOf(path),
          gzippedSize(readFileSync(`resources/${path}`)),
        ]),
      ]);

      const dataAddressOf = (name: string) =>
        `data:image/webp;base64,${readFileSync(`resources/${name}.webp`, 'base64')}`;
      const listAddresses = (paths: string[]) => toJson(paths.map(builtAddressOf));
      const listRounds = (rounds: string[][]) => `[${rounds.map(listAddresses)}]`;
      const script = [
        `(${fillLoadingBar})(${toJson(sizes)})`,
        `const preload = ${preload}`,
        `const data = ${listAddresses([...tables, ...jsonFiles])}`,
        `const isNew = (${isFirstVisit})()`,
        `const [first, ...later] = isNew ? ${listRounds(roundsForNewPlayer)} : ${listRounds(roundsForOthers)}`,
        `(${waitForFirstOf})(${toJson(largeScripts)}).then(() => preload([...data, ...first], ...later))`,
        // these browsers report no loaded script, so they request the data at once
        `if (!document.createElement('link').relList.supports('modulepreload')) preload(data)`,
      ].join('; ');
      return [
        {
          tag: 'div',
          attrs: { id: 'progress' },
          children: [{ tag: 'img', attrs: { alt: '', src: dataAddressOf('hero') } }, { tag: 'div' }],
          injectTo: 'body',
        },
        { tag: 'img', attrs: { id: 'logo', alt: '', src: dataAddressOf('logo') }, injectTo: 'body-prepend' },
        {
          tag: 'style',
          children: `body:has(#logo) { background-image: url(${dataAddressOf('ground')}) }`,
          injectTo: 'head',
        },
        { tag: 'script', children: `{ ${script} }`, injectTo: 'head' },
        ...code.map(({ fileName }) => ({
          tag: 'link',
          attrs: { rel: 'modulepreload', crossorigin: true, href: `./${fileName}` },
          injectTo: 'head' as const,
        })),
      ];
    },
  },
});

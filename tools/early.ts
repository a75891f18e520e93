/** Adds preload links to the built page, so that files load side by side and not one after another: first the code,
 *  then tables and the home screen's images, and for new players also files for the first stage. Also adds what the
 *  page shows until the game is ready: ground, logo, hero and loading bar. */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { gzipSync } from 'node:zlib';
import type { HtmlTagDescriptor, Plugin } from 'vite';
import type { EarlyPart } from '../src/engine/resources/atlas.ts';
import { builtAddressOf, relativePathsBelow } from './release.ts';

const LOADING_ATLAS = 'images/loading/package_loading';
const homeAtlases = [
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
/** JSON files of popups that open by themselves on the home screen, but not for new players. */
const popupFiles = ['images/loginReward/package_loginreward.json', 'images/offline/package_offline.json'];
/** Tables that are not preloaded, since the game never reads them. */
const laterTables = ['push.json', 'rescue.json', 'shop.json', 'showupspot.json'];
const otherJsonFiles = ['audio/lengths', 'animation/kfEffect', 'animation/die'];

const toJson = JSON.stringify;
const firstImageOf = (atlas: string) =>
  [`${atlas}.first.webp`, `${atlas}.webp`].find((name) => existsSync(`resources/${name}`))!;

/** The home screen shows the ground of the player's next stage: one of these. */
const grounds = [1, 2, 3, 4, 5, 6].map((id) => `images/game/package_wall${id}`);
const groundOfStageOne = grounds[0]!;
/** Images for the first stage that load with the home screen, so that fewer are left to load when the stage begins. */
const earlyImagesOfStageOne = [groundOfStageOne, 'images/gameUI/package_gameui', 'images/guideUI/package_guideui'].map(
  (atlas) => `${atlas}.second.webp`,
);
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

/** This function and all up to `preloadInRounds` are copied into the page as text. This one fills the loading bar.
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
const addLink = (attributes: Partial<HTMLLinkElement>) =>
  document.head.append(Object.assign(document.createElement('link'), { crossOrigin: 'anonymous' }, attributes));
/** Preloads a script. Resolves when it has loaded, so never in browsers that don't know `modulepreload`. */
const preloadScript = (href: string) => new Promise((onload) => addLink({ rel: 'modulepreload', href, onload }));
/** Preloads files. Resolves when all of them have loaded or failed. */
const preload = (files: string[]) =>
  Promise.all(
    files.map(
      (href) => new Promise((end) => addLink({ rel: 'preload', as: 'fetch', href, onload: end, onerror: end })),
    ),
  );
/** Preloads files in rounds, because files that load at the same time slow each other down. The few `urgent` files begin
 *  after the first script, `home` and `early` after the last one, and the `later` rounds after `urgent` and `home`. If
 *  `later` also waited for `early`, the home screen might open first, and request the same files again. */
const preloadInRounds = async (
  scripts: Promise<unknown>[],
  urgent: string[],
  home: string[],
  early: string[],
  ...later: string[][]
) => {
  await Promise.race(scripts);
  const urgentFiles = preload(urgent);
  await Promise.all(scripts);
  const homeFiles = preload(home);
  preload(early);
  await Promise.all([urgentFiles, homeFiles]);
  for (const files of later) await preload(files);
};

export const preloadLinksAndLogo = (): Plugin => ({
  name: 'early',
  apply: 'build',
  transformIndexHtml: {
    order: 'post',
    handler(html, { filename, bundle = {} }) {
      if (!filename.endsWith('/index.html')) return [];
      const chunks = Object.values(bundle).flatMap((part) => (part.type === 'chunk' ? [part] : []));
      const canvas = chunks.find(({ facadeModuleId }) => facadeModuleId?.endsWith('/view/pixi/canvas.ts'));
      if (!canvas) return [];

      const fontFiles = readdirSync('resources/fonts').flatMap((name) =>
        name.endsWith('.woff2') ? `fonts/${name}` : [],
      );
      const tables = readdirSync('resources/config').flatMap((table) =>
        laterTables.includes(table) ? [] : `config/${table}`,
      );
      const gzippedSizeOf = (path: string) => gzippedSize(readFileSync(`resources/${path}`));
      // urgent: fonts, which the game needs before its first tick, and large tables, which would delay the home screen
      const largeTables = tables.filter((table) => gzippedSizeOf(table) > 10_000);
      const urgentFiles = [
        ...fontFiles,
        'fonts/widths.json',
        `${LOADING_ATLAS}.json`,
        `${LOADING_ATLAS}.webp`,
        ...largeTables,
      ];
      const jsonFiles = [...otherJsonFiles, ...homeAtlases, ...laterAtlases].map((name) => `${name}.json`);
      const data = [...tables.filter((table) => !largeTables.includes(table)), ...jsonFiles];

      const filesOfGround = (ground: string) => [`${ground}.json`, firstImageOf(ground)];
      // without the temporary folders of tools/resources.ts: their names begin with a dot
      const resources = relativePathsBelow('resources').filter((name) => !name.startsWith('.'));
      const imagesOfPart = (part: EarlyPart) => resources.filter((name) => name.endsWith(`.${part}.webp`));
      const homeImages = homeAtlases.map(firstImageOf);
      const laterImagesOfStageOne = imagesOfPart('second').filter((image) => !earlyImagesOfStageOne.includes(image));
      const roundsForNewPlayer = [
        [...homeImages, ...filesOfGround(groundOfStageOne)],
        earlyImagesOfStageOne,
        [...laterImagesOfStageOne, ...filesOfStageOne],
        soundsOfStageOne.map((clip) => `audio/${clip}.mp3`),
      ];
      const roundsForOthers = [
        [...homeImages, ...imagesOfPart('home'), ...grounds.flatMap(filesOfGround), ...popupFiles],
      ];

      const code = chunks.filter(({ fileName }) => [canvas.fileName, ...canvas.imports].includes(fileName));
      const largeScripts = code.flatMap(({ fileName, code }) => (code.length > 100_000 ? `./${fileName}` : []));
      const sizes = Object.fromEntries([
        ...code.map(({ fileName, code }) => [`./${fileName}`, gzippedSize(code)]),
        ...[...urgentFiles, ...data].map((path) => [builtAddressOf(path), gzippedSizeOf(path)]),
      ]);

      const dataAddressOf = (name: string) =>
        `data:image/webp;base64,${readFileSync(`resources/${name}.webp`, 'base64')}`;
      const listAddresses = (paths: string[]) => toJson(paths.map(builtAddressOf));
      const listRounds = (rounds: string[][]) => `[${rounds.map(listAddresses)}]`;
      const script = [
        `(${fillLoadingBar})(${toJson(sizes)})`,
        `const addLink = ${addLink}`,
        `const preload = ${preload}`,
        `const scripts = ${toJson(largeScripts)}.map(${preloadScript})`,
        `const urgent = ${listAddresses(urgentFiles)}`,
        `const data = ${listAddresses(data)}`,
        `const isNew = (${isFirstVisit})()`,
        `const [images, early = [], ...later] = isNew ? ${listRounds(roundsForNewPlayer)} : ${listRounds(roundsForOthers)}`,
        `(${preloadInRounds})(scripts, urgent, [...data, ...images], early, ...later)`,
        // these browsers preload no script, so they request the data at once
        `if (!document.createElement('link').relList.supports('modulepreload')) preload([...urgent, ...data])`,
      ].join('; ');
      const tags: HtmlTagDescriptor[] = [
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
      ];
      // before the program: Firefox reports an error for the preload link of a script that it has already requested
      const addScript = (program: string) => `<script>{ ${script} }</script>\n    ${program}`;
      return { html: html.replace('<script type="module"', addScript), tags };
    },
  },
});

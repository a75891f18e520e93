/** Gives each folder of `resources/` a name that changes with its content (except for mini-game hosts), so that no
 *  browser uses old files of it from its cache. Each large file gets a folder of its own, so that players download it
 *  again only if it has changed. The page lists the names, so the program doesn't change with them. */
import { createHash, type Hash } from 'node:crypto';
import { cpSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import type { Plugin } from 'vite';
import { encipher } from '../src/common/aes.ts';
import { addressOf, RELEASE, type Release } from '../src/engine/resources/release.ts';

/** Bytes above which a file counts as large. */
const MAX_SMALL_SIZE = 50_000;

const setting = (name: string) => process.env[`TOLVANE_${name}`] ?? '';
/** Mini-game hosts have no page that could list new folder names, so in builds for them folders keep their names. */
const hasPage = !/^(WeiXin|TouTiao|Tencent|QQ)$/.test(setting('CHANNEL'));
/** Images that Vite or early.ts adds to the build, so they are not copied. */
const imagesInPages = ['icon.png', 'logo.webp', 'ground.webp', 'hero.webp', 'sides.webp'];
/** Paths of all files and folders below a folder, with `/` on every system. */
export const relativePathsBelow = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((name) => name.replaceAll('\\', '/'));
/** Paths of the files to copy into the build: all but those whose name, or whose folder's name, begins with a dot. */
const filesToCopy = (resources: string) =>
  relativePathsBelow(resources)
    .filter((path) => !/(^|\/)\./.test(path) && !imagesInPages.includes(path))
    .filter((path) => statSync(`${resources}/${path}`).isFile())
    .sort();

const topFolderOf = (path: string) => path.split('/')[0]!;
/** Key and vector to encipher a file with; null if it stays readable. Only tables and maps can be enciphered. */
function secretOf(path: string): readonly [key: string, vector: string] | null {
  const folder = topFolderOf(path);
  return /^(config|map)$/.test(folder) && setting(`${folder.toUpperCase()}_CIPHER`) === '1'
    ? [setting('CIPHER_KEY'), setting('CIPHER_VECTOR')]
    : null;
}

/** Returns the new names of all folders. Keys: see `Release`. */
export function nameFolders(resources: string): Release['folders'] {
  const hashes: Record<string, Hash> = {};
  for (const path of filesToCopy(resources).filter((path) => path.includes('/'))) {
    const content = readFileSync(`${resources}/${path}`);
    const key = content.length > MAX_SMALL_SIZE ? path : topFolderOf(path);
    hashes[key] ??= createHash('sha256').update(secretOf(path)?.join() ?? '');
    hashes[key].update(path).update(content);
  }

  const nameOf = (key: string, hash: Hash) => `${topFolderOf(key)}-${hash.digest('hex').slice(0, 8)}`;
  return Object.fromEntries(Object.entries(hashes).map(([key, hash]) => [key, nameOf(key, hash)]));
}

let folders: Release['folders'] = {};
/** Address of a built file of `resources/`, relative to the page. */
export const builtAddressOf = (path: string): string => `./${addressOf(`resources/${path}`, folders)}`;

export const hashedResources = (): Plugin => ({
  name: 'release',
  apply: 'build',
  buildStart() {
    if (hasPage) folders = nameFolders('resources');
  },
  /** If the build has a page, leaves the tables out of the program: the hash in its name must not depend on them. */
  load: (id) => (hasPage && id.endsWith('/.embedded.json') ? '{}' : null),
  transformIndexHtml: {
    order: 'post',
    handler(_html, { chunk }) {
      if (!hasPage) return [];
      const release: Release = { program: chunk?.fileName ?? '', folders };
      const attrs = { type: 'application/json', id: RELEASE };
      return [{ tag: 'script', attrs, children: JSON.stringify(release), injectTo: 'head' }];
    },
  },
  writeBundle({ dir }) {
    for (const path of filesToCopy('resources')) {
      const builtFile = `${dir}/${builtAddressOf(path)}`;
      cpSync(`resources/${path}`, builtFile);

      // a JSON string: if only half of it is downloaded, the game notices that, as with all JSON files
      const secret = secretOf(path);
      if (secret) writeFileSync(builtFile, JSON.stringify(encipher(readFileSync(builtFile, 'utf8'), ...secret)));
    }
  },
});

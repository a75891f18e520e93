/** Gives each folder of `resources/` a name that changes with its content (except for mini-game hosts), so that no
 *  browser uses old files of it from its cache. The page lists the names, so the program doesn't change with them. */
import { createHash } from 'node:crypto';
import { cpSync, readdirSync, readFileSync, statSync, writeFileSync } from 'node:fs';
import type { Plugin } from 'vite';
import { encipher } from '../src/common/aes.ts';
import { addressOf, RELEASE, type Release } from '../src/engine/resources/release.ts';

const setting = (name: string) => process.env[`TOLVANE_${name}`] ?? '';
/** Mini-game hosts have no page that could list new folder names, so in builds for them folders keep their names. */
const hasPage = !/^(WeiXin|TouTiao|Tencent|QQ)$/.test(setting('CHANNEL'));
/** Whether the name of a file or folder begins with a dot. Such files are not copied into the build. */
const isDotFile = (path: string) => /(^|\/)\.[^/]*$/.test(path);
const isFolder = (path: string) => statSync(path).isDirectory();
/** Images that Vite or early.ts adds to the build, so they are not copied. */
const imagesInPages = ['icon.png', 'logo.webp', 'ground.webp', 'hero.webp', 'sides.webp'];
/** Paths of all files and folders below a folder, with `/` on every system. */
export const relativePathsBelow = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((name) => name.replaceAll('\\', '/'));
/** Files and folders of `resources/` to copy into the build. */
const namesToCopy = () => readdirSync('resources').filter((name) => !isDotFile(name) && !imagesInPages.includes(name));

type Secret = readonly [key: string, vector: string];
/** Key and vector to encipher a folder with; null if it stays readable. Only tables and maps can be enciphered. */
const secretOf = (folderName: string): Secret | null =>
  /^(config|map)$/.test(folderName) && setting(`${folderName.toUpperCase()}_CIPHER`) === '1'
    ? [setting('CIPHER_KEY'), setting('CIPHER_VECTOR')]
    : null;
/** Writes enciphered texts as JSON: the game notices if only half of a JSON file is downloaded. */
function encipherFiles(folder: string, secret: Secret): void {
  for (const name of readdirSync(folder)) {
    const file = `${folder}/${name}`;
    writeFileSync(file, JSON.stringify(encipher(readFileSync(file, 'utf8'), ...secret)));
  }
}

export function folderDigest(folder: string, secret = ''): string {
  const hash = createHash('sha256').update(secret);
  for (const path of relativePathsBelow(folder).sort())
    if (!isDotFile(path) && !isFolder(`${folder}/${path}`)) hash.update(path).update(readFileSync(`${folder}/${path}`));
  return hash.digest('hex').slice(0, 8);
}

let folders: Release['folders'] = {};
/** Address of a built file of `resources/`, relative to the page. */
export const builtAddressOf = (path: string): string => `./${addressOf(`resources/${path}`, folders)}`;

export const hashedResources = (): Plugin => ({
  name: 'release',
  apply: 'build',
  buildStart() {
    const names = namesToCopy().filter((name) => isFolder(`resources/${name}`));
    const hashOf = (name: string) => folderDigest(`resources/${name}`, secretOf(name)?.join());
    if (hasPage) folders = Object.fromEntries(names.map((name) => [name, `${name}-${hashOf(name)}`]));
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
    for (const name of namesToCopy()) {
      const folder = `${dir}/resources/${folders[name] ?? name}`;
      cpSync(`resources/${name}`, folder, { recursive: true, filter: (path) => !isDotFile(path) });
      const secret = secretOf(name);
      if (secret) encipherFiles(folder, secret);
    }
  },
});

/** Each folder of `resources/` is built under a name that changes with its content: what browsers keep of an older build
 *  never gets into a newer one. The pages tell the names, so that the program stays the same when only files change. */
import { createHash } from 'node:crypto';
import { cpSync, readdirSync, readFileSync, renameSync, statSync, writeFileSync } from 'node:fs';
import type { Plugin } from 'vite';
import { encipher } from '../src/common/aes.ts';
import { addressOf, RELEASE, type Release } from '../src/engine/resources/release.ts';

const setting = (name: string) => process.env[`TOLVANE_${name}`] ?? '';
/** The packages of mini-game hosts have no page that could tell other names. */
const hasPage = !/^(WeiXin|TouTiao|Tencent|QQ)$/.test(setting('CHANNEL'));
/** Other files are notes of the tools. */
const isShipped = (path: string) => !/(^|\/)\.[^/]*$/.test(path);
const isFolder = (path: string) => statSync(path).isDirectory();
/** The pages bring copies of their own along. */
const inPages = ['icon.png', 'logo.webp', 'sides.webp'];
/** All that lies below a folder, named alike on every system. */
export const namesBelow = (folder: string): string[] =>
  readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((name) => name.replaceAll('\\', '/'));
/** Only the sandbox shows made-up games. */
const shipped = (isGame: boolean) =>
  readdirSync('resources').filter(
    (name) => isShipped(name) && !inPages.includes(name) && !(isGame && name === 'promotion'),
  );

type Secret = readonly [key: string, vector: string];
/** What tables or stage maps are enciphered with. Their files are texts then. */
const secretOf = (folder: string): Secret | null =>
  /^(config|map)$/.test(folder) && setting(`${folder.toUpperCase()}_CIPHER`) === '1'
    ? [setting('CIPHER_KEY'), setting('CIPHER_VECTOR')]
    : null;
const asText = (file: string) => file.replace(/json$/, 'txt');
function encipherAll(folder: string, secret: Secret): void {
  for (const name of readdirSync(folder)) {
    const file = `${folder}/${name}`;
    writeFileSync(file, encipher(readFileSync(file, 'utf8'), ...secret));
    renameSync(file, asText(file));
  }
}

export function digest(folder: string, secret = ''): string {
  const hash = createHash('sha256').update(secret);
  for (const name of namesBelow(folder).filter(isShipped).sort())
    if (!isFolder(`${folder}/${name}`)) hash.update(name).update(readFileSync(`${folder}/${name}`));
  return hash.digest('hex').slice(0, 8);
}

let folders: Release['folders'] = {};
/** Where the page finds a file of `resources/`. */
export const builtAt = (path: string): string =>
  `./${addressOf(`resources/${secretOf(path.split('/')[0]!) ? asText(path) : path}`, folders)}`;

/** `isGame`: for players, without the pages of the tests. */
export const release = (isGame: boolean): Plugin => ({
  name: 'release',
  apply: 'build',
  buildStart() {
    const names = shipped(isGame).filter((name) => isFolder(`resources/${name}`));
    const mark = (name: string) => digest(`resources/${name}`, secretOf(name)?.join());
    if (hasPage) folders = Object.fromEntries(names.map((name) => [name, `${name}-${mark(name)}`]));
  },
  /** Only those hosts read the tables inside the program, which would change its name with every price. */
  load: (id) => (hasPage && id.endsWith('/.embedded.json') ? '{}' : null),
  transformIndexHtml: {
    order: 'post',
    handler(_html, { chunk }) {
      if (!hasPage) return [];
      const told: Release = { program: chunk?.fileName ?? '', folders };
      const attrs = { type: 'application/json', id: RELEASE };
      return [{ tag: 'script', attrs, children: JSON.stringify(told), injectTo: 'head' }];
    },
  },
  writeBundle({ dir }) {
    for (const name of shipped(isGame)) {
      const place = `${dir}/resources/${folders[name] ?? name}`;
      cpSync(`resources/${name}`, place, { recursive: true, filter: isShipped });
      const secret = secretOf(name);
      if (secret) encipherAll(place, secret);
    }
  },
});

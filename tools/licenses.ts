/** Writes `licenses.txt` into the built game: the licences of the packages that the game imports, and of its fonts. */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import type { Plugin } from 'vite';

/** Packages that the build contains as font files and as letters in images, though no module imports them. */
const fonts = ['@fontsource/baloo-2', '@fontsource/lilita-one'];

/** The package that a module belongs to, if any: `@a/b` for `node_modules/@a/b/c.js`. */
const packageOf = (module: string): string | undefined => /.*node_modules\/((?:@[^/]+\/)?[^/]+)/.exec(module)?.[1];

function licenseOf(name: string): string {
  const folder = `node_modules/${name}`;
  const { version, license } = JSON.parse(readFileSync(`${folder}/package.json`, 'utf8'));
  const file = readdirSync(folder).find((file) => /^licen[cs]e/i.test(file));
  const text = file ? readFileSync(`${folder}/${file}`, 'utf8').trim() : '';
  return `${name} ${version} (${license})\n\n${text}`;
}

export const licenses = (): Plugin => ({
  name: 'licenses',
  apply: 'build',
  generateBundle(_options, bundle) {
    const modules = Object.values(bundle).flatMap((part) => (part.type === 'chunk' ? Object.keys(part.modules) : []));
    const packages = new Set([...fonts, ...modules.flatMap((module) => packageOf(module) ?? [])]);
    const known = [...packages].sort().filter((name) => existsSync(`node_modules/${name}/package.json`));
    this.emitFile({ type: 'asset', fileName: 'licenses.txt', source: known.map(licenseOf).join('\n\n----\n\n') });
  },
});

/** Writes `licenses.txt` beside the game: the licences of all packages that are in the build. */
import { existsSync, readdirSync, readFileSync } from 'node:fs';
import type { Plugin } from 'vite';

/** Drawn into pictures and shipped as files; no module names them. */
const fonts = ['@fontsource/baloo-2', '@fontsource/lilita-one'];

/** `node_modules/@a/b/c.js` → `@a/b`, of the innermost package. */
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

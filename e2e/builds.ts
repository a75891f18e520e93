/** Folders of the builds that the browser tests open. `npm test` writes them; `dist/` stays as it is. */
export const builds = {
  /** The same files that `npm run build` writes for players. */
  game: 'node_modules/.builds/game',
  /** The build that also contains sandbox.html and shell.html. */
  sandbox: 'node_modules/.builds/sandbox',
};

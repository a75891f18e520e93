/** Which build of the game this page runs, and whether the server has a newer one. */

/** A page tells its build; none does under `npm start` or for a mini-game host. */
export interface Release {
  program: string;
  /** The folders of `resources/`, and the names under which they were built. */
  folders: Readonly<Record<string, string>>;
}
export const RELEASE = 'release';
/** When a page of this tab last made way for a newer one. */
const LEFT = 'leftAt';
/** Milliseconds until another may: the server could go on with the old page. */
const REST = 60_000;
/** Seconds for the answer: whoever misses a file waits for it. */
const PATIENCE = 15;

const read = (page: Document | undefined): string | null => page?.getElementById(RELEASE)?.textContent ?? null;
const own = read(globalThis.document);
const { folders }: Pick<Release, 'folders'> = own ? JSON.parse(own) : { folders: {} };

/** Where the server has a file of the game. */
export const addressOf = (path: string, names = folders): string =>
  path.replace(/^resources\/([^/]+)(?=\/)/, (plain, folder) => (names[folder] ? `resources/${names[folder]}` : plain));

let isOld = false;
export const isOutdated = (): boolean => isOld;

let looking: Promise<void> | null = null;
/** For when a file is missing. */
export const lookForNewer = (): Promise<void> => {
  looking ??= look().finally(() => {
    looking = null;
  });
  return looking;
};

/** Asks for the page past the browser's cache. If that is of another build, this one is outdated. */
async function look(): Promise<void> {
  if (!own) return;
  const line = new AbortController();
  setTimeout(() => line.abort(), PATIENCE * 1000);
  try {
    const answer = await fetch(location.href, { cache: 'reload', signal: line.signal });
    const newest = read(new DOMParser().parseFromString(await answer.text(), 'text/html'));
    const hasRested = Math.abs(Date.now() - Number(sessionStorage.getItem(LEFT))) > REST;
    isOld = newest !== null && newest !== own && hasRested;
  } catch {
    // the line is down, or the page may not store anything
    isOld = false;
  }
}

export function makeWay(): void {
  sessionStorage.setItem(LEFT, `${Date.now()}`);
  location.reload();
}

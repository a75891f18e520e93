/** Which build of the game this page runs, and whether the server has a newer one. */

/** A page tells its build; none does under `npm start` or for a mini-game host. */
export interface Release {
  program: string;
  /** The folders of `resources/`, and the names under which they were built. */
  folders: Readonly<Record<string, string>>;
}
export const RELEASE = 'release';
/** When pages of this tab made way for newer ones: the last one, and the one before it. */
const [LEFT, LEFT_BEFORE] = ['leftAt', 'leftBefore'];
/** Milliseconds in which no more than two may. The next release may come at once, or a server send the old page once
 *  more; but it could also go on with that. */
const REST = 60_000;
/** Seconds for the answer: whoever misses a file waits for it. */
const PATIENCE = 15;
/** Seconds until a server that did not have the page is asked for it again. */
const AGAIN = 3;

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

/** The page, past the browser's cache. */
function ask(): Promise<Response> {
  const line = new AbortController();
  setTimeout(() => line.abort(), PATIENCE * 1000);
  return fetch(location.href, { cache: 'reload', signal: line.signal });
}

/** If the server has the page of another build, this one is outdated. */
async function look(): Promise<void> {
  if (!own) return;
  try {
    const answer = await ask();
    const newest = read(new DOMParser().parseFromString(await answer.text(), 'text/html'));
    const hasRested = Math.abs(Date.now() - Number(sessionStorage.getItem(LEFT_BEFORE))) > REST;
    isOld = newest !== null && newest !== own && hasRested;
  } catch {
    // the line is down, or the page may not store anything
    isOld = false;
  }
}

export function makeWay(): void {
  sessionStorage.setItem(LEFT_BEFORE, sessionStorage.getItem(LEFT) ?? '');
  sessionStorage.setItem(LEFT, `${Date.now()}`);
  location.reload();
}

/** Whether the page can be loaded anew: otherwise an error page would come in its place, and stay. */
export const isPageThere = (): Promise<boolean> =>
  ask().then(
    ({ ok }) => ok,
    () => false,
  );

/** As soon as the server has the page. */
export async function reload(): Promise<void> {
  if (await isPageThere()) location.reload();
  else setTimeout(reload, AGAIN * 1000);
}

/** Which build of the game this page runs, and whether the server has a newer one. */

/** The build writes this into the page; it is missing under `npm start` and in mini-game hosts. */
export interface Release {
  program: string;
  /** The folders of `resources/`, with the names that the build has given them. */
  folders: Readonly<Record<string, string>>;
}
export const RELEASE = 'release';
/** Keys in `sessionStorage`: the times of this tab's last two reloads for a newer build, the latest first. */
const [LEFT, LEFT_BEFORE] = ['leftAt', 'leftBefore'];
/** Milliseconds in which a tab reloads at most twice for a newer build, even if the server keeps sending the old
 *  page. */
const REST = 60_000;
/** Seconds to wait for the server's response: the error of a missing file is reported only after it. */
const PATIENCE = 15;
/** Seconds until the page is requested again if the server didn't send it. */
const AGAIN = 3;

const read = (page: Document | undefined): string | null => page?.getElementById(RELEASE)?.textContent ?? null;
const own = read(globalThis.document);
const { folders }: Pick<Release, 'folders'> = own ? JSON.parse(own) : { folders: {} };

/** The address of a file of the game on the server, where the folders have other names. */
export const addressOf = (path: string, names = folders): string =>
  path.replace(/^resources\/([^/]+)(?=\/)/, (plain, folder) => (names[folder] ? `resources/${names[folder]}` : plain));

let isOld = false;
export const isOutdated = (): boolean => isOld;

let looking: Promise<void> | null = null;
/** Called when a file is missing, as the server may have a newer build by now. Sets what `isOutdated` returns. */
export const lookForNewer = (): Promise<void> => {
  looking ??= look().finally(() => {
    looking = null;
  });
  return looking;
};

/** Requests the page itself, without the browser's cache. */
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
    // the connection has failed, or the browser refuses access to `sessionStorage`
    isOld = false;
  }
}

export function makeWay(): void {
  sessionStorage.setItem(LEFT_BEFORE, sessionStorage.getItem(LEFT) ?? '');
  sessionStorage.setItem(LEFT, `${Date.now()}`);
  location.reload();
}

/** Whether the server sends the page. If not, a reload would replace the game by an error page. */
export const isPageThere = (): Promise<boolean> =>
  ask().then(
    ({ ok }) => ok,
    () => false,
  );

/** Reloads the page as soon as the server sends it. */
export async function reload(): Promise<void> {
  if (await isPageThere()) location.reload();
  else setTimeout(reload, AGAIN * 1000);
}

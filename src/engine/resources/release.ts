/** Which build of the game this page runs, and whether the server has a newer one. */

/** The build writes this into the page; it is missing under `npm start` and in mini-game hosts. */
export interface Release {
  program: string;
  /** New names that the build has given to the folders of `resources/`, by their old names, such as `images`. A large
   *  file has a folder of its own, which is listed by the file's path, such as `images/game/package_enemy.webp`. */
  folders: Readonly<Record<string, string>>;
}
export const RELEASE = 'release';
/** Keys in `sessionStorage`: the times of this tab's last two reloads for a newer build, the latest first. */
const [LAST_RELOAD, SECOND_LAST_RELOAD] = ['leftAt', 'leftBefore'];
/** Milliseconds in which a tab reloads at most twice for a newer build, even if the server still sends the old one. */
const TWO_RELOADS_MS = 60_000;
/** Seconds after which a request for the game's web page is given up. */
const RESPONSE_TIMEOUT = 15;
/** Seconds until `reloadWhenAvailable` requests the page again if the server didn't send it. */
const RETRY_PAUSE = 3;

const releaseTextOf = (page: Document | undefined): string | null => page?.getElementById(RELEASE)?.textContent ?? null;
const ownRelease = releaseTextOf(globalThis.document);
const { folders }: Pick<Release, 'folders'> = ownRelease ? JSON.parse(ownRelease) : { folders: {} };

/** Returns a game file's address on the server, where the build may have given its folder another name. */
export const addressOf = (path: string, names = folders): string =>
  path.replace(/^resources\/(([^/]+)\/.+)/, (plain, file: string, folder: string) => {
    const name = names[file] ?? names[folder];
    return name ? `resources/${name}${file.slice(folder.length)}` : plain;
  });

let isNewerKnown = false;
export const canReloadForNewerBuild = (): boolean => isNewerKnown;

let runningCheck: Promise<void> | null = null;
/** Checks whether the server has a newer build for which this tab may reload. The result: `canReloadForNewerBuild`. */
export const checkForNewerBuild = (): Promise<void> => {
  runningCheck ??= compareWithServer().finally(() => {
    runningCheck = null;
  });
  return runningCheck;
};

function requestPage(): Promise<Response> {
  const controller = new AbortController();
  setTimeout(() => controller.abort(), RESPONSE_TIMEOUT * 1000);
  return fetch(location.href, { cache: 'reload', signal: controller.signal });
}

async function compareWithServer(): Promise<void> {
  if (!ownRelease) return;
  try {
    const response = await requestPage();
    const newest = releaseTextOf(new DOMParser().parseFromString(await response.text(), 'text/html'));
    const mayReload = Math.abs(Date.now() - Number(sessionStorage.getItem(SECOND_LAST_RELOAD))) > TWO_RELOADS_MS;
    isNewerKnown = newest !== null && newest !== ownRelease && mayReload;
  } catch {
    // the connection has failed, or the browser refuses access to `sessionStorage`
    isNewerKnown = false;
  }
}

export function reloadForNewerBuild(): void {
  sessionStorage.setItem(SECOND_LAST_RELOAD, sessionStorage.getItem(LAST_RELOAD) ?? '');
  sessionStorage.setItem(LAST_RELOAD, `${Date.now()}`);
  location.reload();
}

/** Whether the server sends the page. If not, a reload would replace the game by an error page. */
export const isPageAvailable = (): Promise<boolean> =>
  requestPage().then(
    ({ ok }) => ok,
    () => false,
  );

export async function reloadWhenAvailable(): Promise<void> {
  if (await isPageAvailable()) location.reload();
  else setTimeout(reloadWhenAvailable, RETRY_PAUSE * 1000);
}

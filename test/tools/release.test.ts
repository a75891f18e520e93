/*
 * These tests follow resources from the build to the open page. The first ones build small folders
 * and compare the addresses that `nameFolders` and `addressOf` give before and after an update, so
 * that players download only what they must. Another runs the build plugin's hooks with two cipher
 * keys. The rest replace the browser's globals and load the page's modules afresh, to see when an
 * outdated page reloads. There the order matters: globals first, then the imports.
 */
import { mkdirSync, mkdtempSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { decipher } from '../../src/common/aes';
import { addressOf } from '../../src/engine/resources/release';
import { builtAddressOf, hashedResources, nameFolders } from '../../tools/release';

const [small, otherSmall, large] = ['images/a.json', 'images/game/b.json', 'images/game/c.webp'] as const;
/**
 * The large file is named by its own content, while the small ones share one name: changing any
 * small file moves them all, but leaves the large one where it is.
 */
const filesBefore = { [small]: '1', [otherSmall]: '2', [large]: 'a'.repeat(60_000) };

/** Returns a function that tells the address of a file in a build with these files. */
function findAddresses(files: Record<string, string | undefined>) {
  const folder = mkdtempSync(join(tmpdir(), 'tolvane-'));
  mkdirSync(join(folder, 'images/game'), { recursive: true });
  // An undefined text stands for a file that the update has deleted.
  for (const [path, text] of Object.entries(files)) if (text !== undefined) writeFileSync(join(folder, path), text);
  const folders = nameFolders(folder);
  // The names have been worked out by now, so the returned function no longer needs the folder.
  rmSync(folder, { recursive: true });
  return (path: string) => addressOf(`resources/${path}`, folders);
}

test.each<[string, Record<string, string | undefined>, string[]]>([
  ['a changed small file', { [small]: '3' }, [small, otherSmall]],
  ['a new small file', { 'images/new.json': '' }, [small, otherSmall]],
  ['a deleted file', { [otherSmall]: undefined }, [small, otherSmall]],
  ['a renamed file', { [otherSmall]: undefined, 'images/game/new.json': '2' }, [small, otherSmall]],
  ['a changed large file', { [large]: 'b'.repeat(60_000) }, [large]],
  ['a changed file that is not copied', { 'images/.built.json': 'notes' }, []],
])('after an update with %s, only files to download again have new addresses', (_what, changes, expected) => {
  const addressBefore = findAddresses(filesBefore);
  const address = findAddresses({ ...filesBefore, ...changes });
  // Only files from before the update are compared, in the order of `filesBefore`, which the
  // expected lists must follow. A deleted file still gets an address, since `addressOf` only maps
  // paths.
  expect(Object.keys(filesBefore).filter((path) => address(path) !== addressBefore(path))).toEqual(expected);
});

test('a build contains maps only enciphered, as JSON, in a folder whose name changes with the key', () => {
  // The hooks are called directly, without Vite, so the test itself must keep their order:
  // `buildStart` before `writeBundle`, and both after the environment is set.
  const { buildStart, writeBundle } = hashedResources() as unknown as Record<string, (to?: { dir: string }) => void>;
  const vector = '0123456789abcdef';
  vi.stubEnv('TOLVANE_MAP_CIPHER', '1');
  vi.stubEnv('TOLVANE_CIPHER_VECTOR', vector);

  const names = ['abcdefghijklmnop', 'ponmlkjihgfedcba'].map((key) => {
    vi.stubEnv('TOLVANE_CIPHER_KEY', key);
    const dir = mkdtempSync(join(tmpdir(), 'tolvane-'));
    buildStart!();
    writeBundle!({ dir });
    const map = builtAddressOf('map/map_1.json');
    // Deciphering must give back the source text exactly, and `JSON.parse` fails if the built file
    // isn't JSON.
    expect(decipher(JSON.parse(readFileSync(join(dir, map), 'utf8')), key, vector)).toBe(
      readFileSync('resources/map/map_1.json', 'utf8'),
    );
    // No second file, such as a readable copy under a similar name, may lie beside the enciphered
    // map.
    expect(readdirSync(join(dir, dirname(map))).filter((name) => name.startsWith('map_1.'))).toEqual(['map_1.json']);
    rmSync(dir, { recursive: true });
    return map;
  });
  vi.unstubAllEnvs();
  expect(names[0]).not.toBe(names[1]);
});

test.each([
  ['resources/images/game/a.webp', 'resources/images-12/game/a.webp'],
  ['resources/images/game/large.webp', 'resources/images-34/game/large.webp'],
  ['resources/share.png', 'resources/share.png'],
  ['resources/map/map_1.json', 'resources/map/map_1.json'],
  ['https://pictures.example/resources/images/a.png', 'https://pictures.example/resources/images/a.png'],
])('the address of %s is %s', (path, address) => {
  // An entry for a single file wins over the one for its folder. Paths without an entry stay as
  // they are, and so do addresses on another host, even if they contain `resources/images`.
  expect(addressOf(path, { images: 'images-12', 'images/game/large.webp': 'images-34' })).toBe(address);
});

/** Opens a page of the build "old". `requestBuild` returns the name of the server's build, or '' if it has none. */
async function openPage(requestBuild: (signal: AbortSignal) => Promise<string>, { hasFocus = true } = {}) {
  // Without this the second page in a test would get the modules of the first, along with their
  // state.
  vi.resetModules();
  /** A page that names its build; for '' an error page, which names none. */
  const page = (build: string) => ({
    // This serves both as the open document and as the result of `DOMParser`. The stubbed response
    // has the bare build name as its text, which `parseFromString` then receives as `build`.
    getElementById: () => (build ? { textContent: `{"folders":{},"program":"${build}"}` } : null),
  });

  const reload = vi.fn();
  const returnListeners: (() => void)[] = [];
  vi.stubGlobal('document', { ...page('old'), hasFocus: () => hasFocus });
  vi.stubGlobal('location', { href: 'https://game.example/', reload });
  vi.stubGlobal('addEventListener', (_event: string, listener: () => void) => returnListeners.push(listener));
  vi.stubGlobal(
    'DOMParser',
    class {
      parseFromString = page;
    },
  );
  // The signal is handed on so that a test can let a request hang until it is aborted.
  vi.stubGlobal('fetch', async (_page: string, { signal }: { signal: AbortSignal }) => {
    const build = await requestBuild(signal);
    return { ok: build !== '', text: async () => build };
  });

  const { checkForNewerBuild } = await import('../../src/engine/resources/release');
  const { App } = await import('../../src/engine/app');
  const app = new App(() => {});
  return { app, checkForNewerBuild, reload, returnToPage: () => returnListeners[0]!() };
}
describe('a page left open over an update', () => {
  beforeEach(() => {
    vi.useFakeTimers();
    // The map lives as long as the test, not the page, so what one page stores is still there for
    // the next, as after a real reload.
    const texts = new Map<string, string>();
    vi.stubGlobal('sessionStorage', {
      getItem: (key: string) => texts.get(key) ?? null,
      setItem: (key: string, text: string) => texts.set(key, text),
    });
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  test('the search for a newer build ends after 15 seconds if the server does not respond', async () => {
    // This request never succeeds; it only fails once the search aborts it.
    const { checkForNewerBuild } = await openPage(
      (signal) => new Promise((_, reject) => signal.addEventListener('abort', reject)),
    );
    const onEnd = vi.fn();
    // Awaiting the search here would block the test, because the faked clock moves only in the
    // next line. `onEnd` also shows that the search ends without an error.
    checkForNewerBuild().then(onEnd);
    await vi.advanceTimersByTimeAsync(15_000);
    expect(onEnd).toHaveBeenCalled();
  });

  test('an outdated page reloads at once, and again if the server still sends the old page, but only twice a minute', async () => {
    const reloads: number[] = [];
    // These are waits between pages, which open at 0, 5, 55, 61 and 63 s. At 55 s two reloads lie
    // within the last minute, so there is none. At 61 s the first is too old to count, and at 63 s
    // those of 5 and 61 s count.
    for (const seconds of [0, 5, 50, 6, 2]) {
      vi.advanceTimersByTime(seconds * 1000);
      const { app, checkForNewerBuild, reload } = await openPage(async () => 'new');
      await checkForNewerBuild();
      app.reloadIfOutdated();
      // the game rests while its page is about to reload
      expect(app.hidden).toBe(reload.mock.calls.length > 0);
      reloads.push(reload.mock.calls.length);
    }
    expect(reloads).toEqual([1, 1, 0, 1, 0]);
  });

  test('a page that must restart reloads when the player returns to it, as soon as the server has the page', async () => {
    // The stubbed server reads this variable at each request, so a later assignment changes its
    // answer.
    let buildOnServer = '';
    const { app, reload, returnToPage } = await openPage(async () => buildOnServer, { hasFocus: false });
    const reloads: number[] = [];
    const waitAndCount = async () => {
      await vi.advanceTimersByTimeAsync(3000);
      reloads.push(reload.mock.calls.length);
    };

    // The three counts stand for a page without focus, a page returned to while the server has no
    // page, and a server that has it again. The build is still `old`: a page that must restart
    // doesn't need a newer one.
    app.reloadPage();
    await waitAndCount();
    returnToPage();
    await waitAndCount();
    buildOnServer = 'old';
    await waitAndCount();
    expect([reloads, app.hidden]).toEqual([[0, 0, 1], true]);
  });
});

/** Loads assets, keeps them, and releases them.
 *
 *  `load` also loads the assets that an asset needs, such as a prefab's atlases. An atlas can count as loaded without
 *  the images that aren't needed yet (see `setNeededImages`): these follow later (late.ts). A failed download is
 *  repeated (files.ts) before `load` reports the error. The next `load` then tries again. */
import { logWarning } from '../log';
import { lifecycle, SHOWS_IMAGE } from '../node/life';
import type { Clock } from '../time/clock';
import type { AssetRef, AssetTypes, AtlasPart, LoadError, Loaded } from '../types';
import { Atlas, Frame, type Pixels } from './atlas';
import { finalError } from './errors';
import { type Files, UNKNOWN_SIZE } from './files';
import { kinds, type Need } from './kinds';

type Done = (error: LoadError | null) => void;

interface Entry extends AssetRef {
  asset: unknown;
  /** A sound that can be used, but is silent: its length is known, but its file hasn't come yet. Otherwise null. */
  silentSound: unknown;
  /** Why the asset is kept: the game has loaded it, or other assets need it. */
  keptBy: Set<Entry | 'game'>;
  needs: Entry[];
  callbacks: Done[];
  isLoading: boolean;
  unansweredLoads: number;
  failures: number;
  /** What `clock.elapsed()` returned at the start of the last attempt, or at `markUnusable`. */
  lastAttemptAt: number;
}

/** Minimum seconds between the starts of two attempts: 0 after the first failure, then 0.2, 0.4 … 5. */
const retryPause = (failures: number) => (failures < 2 ? 0 : Math.min(5, 0.2 * 2 ** (failures - 2)));

export class Loader {
  private readonly entries = new Map<string, Entry>();
  /** Whether a sound whose length is known counts as loaded, although it is silent until its file has come. */
  private acceptsSilentSounds = false;

  constructor(
    private readonly files: Files,
    private readonly clock: Clock,
  ) {}

  load<K extends keyof AssetTypes>(kind: K, path: string, done: Loaded<AssetTypes[K]>): void {
    const entry = this.getOrCreateEntry(kind, path);
    entry.keptBy.add('game');
    entry.unansweredLoads++;
    this.ensureLoaded(entry, (error) =>
      this.clock.after(0, () => {
        entry.unansweredLoads--;
        done(error, error ? null : ((entry.asset ?? entry.silentSound) as AssetTypes[K]));
      }),
    );
  }

  loadAll(refs: readonly AssetRef[], progress: (done: number, total: number) => void, done: Done): void {
    let unfinished = refs.length;
    let loadedCount = 0;
    let failure: LoadError | null = null;
    if (unfinished === 0) this.clock.after(0, () => done(null));
    for (const { kind, path } of refs)
      this.load(kind, path, (error) => {
        failure ??= error;
        unfinished--;
        if (!error) loadedCount++;
        progress(loadedCount, refs.length);
        if (unfinished === 0) done(failure);
      });
  }

  getLoaded<K extends keyof AssetTypes>(kind: K, path: string): AssetTypes[K] | null {
    return (this.entries.get(`${kind}:${path}`)?.asset as AssetTypes[K] | undefined) ?? null;
  }

  /** Releases an asset, unless another asset needs it, it is being loaded, or it is an atlas or image that a node of
   *  the scene uses. With `withNeeds`, then does the same with the assets that it needed. */
  release(kind: keyof AssetTypes, path: string, withNeeds = false): void {
    const entry = this.entries.get(`${kind}:${path}`);
    if (entry) this.releaseEntry(entry, 'game', withNeeds);
  }

  /** Frees the graphics memory of all assets that aren't `spared`. Images that are shown later are uploaded again. */
  freeGraphicsExcept(spared: ReadonlySet<unknown>): void {
    for (const { asset } of this.entries.values()) if (!spared.has(asset)) freeGraphics(asset);
  }

  /** Called if the game can't use an asset's content: it counts as failed, and the next `load` reads its file again. */
  markUnusable(kind: keyof AssetTypes, path: string): void {
    const entry = this.entries.get(`${kind}:${path}`);
    if (!entry?.asset) return;
    entry.asset = null;
    entry.failures++;
    entry.lastAttemptAt = this.clock.elapsed();
  }

  /** Sets which images an atlas needs to count as loaded: those of `part` and `first` (with 'rest': all), or at least
   *  its first one. With 'first' or 'home', atlases in `except` need none, and new downloads of sounds wait. With
   *  'second', `load` doesn't wait for a sound that is already loading, if its length is known. */
  setNeededImages(part: AtlasPart, { except = [] }: { except?: readonly string[] } = {}): void {
    this.acceptsSilentSounds = part === 'second';
    this.files.setNeededImages?.(part, except);
  }

  /** False if a loaded atlas (this one, or any) still lacks an image. True for an atlas that was never requested. */
  hasAllImages(atlas?: string): boolean {
    return !this.files.hasMissingImages?.(atlas);
  }

  private releaseEntry(entry: Entry, holder: Entry | 'game', withNeeds: boolean): void {
    if (entry.isLoading || entry.unansweredLoads > 0) return;
    entry.keptBy.delete(holder);
    if (entry.keptBy.size > 0 || isShownInScene(entry.asset)) return;

    this.entries.delete(`${entry.kind}:${entry.path}`);
    freeGraphics(entry.asset);
    for (const need of entry.needs) {
      need.keptBy.delete(entry);
      if (withNeeds) this.releaseEntry(need, 'game', withNeeds);
    }
  }

  /** Loads an image by its address: one that begins with "https://", or the path of one of the game's own files. */
  loadImage(url: string, done: Loaded<Frame>): void {
    const isHttps = /^https:\/\//i.test(url);
    if (!isHttps && !isPathOfOwnFile(url)) {
      logWarning(`images must be https addresses or the game's own files, not "${url.slice(0, 80)}"`);
      this.clock.after(0, () => done(finalError('image', 'address not allowed'), null));
      return;
    }

    this.files.readImage(url, UNKNOWN_SIZE, (error, pixels) =>
      this.clock.after(0, () => done(error, pixels && frameOfWholeImage(url, pixels))),
    );
  }

  private getOrCreateEntry(kind: keyof AssetTypes, path: string): Entry {
    const key = `${kind}:${path}`;
    let entry = this.entries.get(key);
    if (!entry) {
      entry = {
        kind,
        path,
        asset: null,
        silentSound: null,
        keptBy: new Set(),
        needs: [],
        callbacks: [],
        isLoading: false,
        unansweredLoads: 0,
        failures: 0,
        lastAttemptAt: 0,
      };
      this.entries.set(key, entry);
    }
    return entry;
  }

  private ensureLoaded(entry: Entry, done: Done): void {
    const { path } = entry;
    const isLoaded = entry.asset !== null;
    if (isLoaded) {
      // a loaded atlas may still lack images: then `prioritize` returns true, and calls `done` when they have come
      const callsDoneLater = this.files.prioritize?.(path, done);
      if (!callsDoneLater) done(null);
      return;
    }

    const isUsableSound = this.acceptsSilentSounds && entry.silentSound !== null;
    if (isUsableSound) {
      done(null);
      return;
    }

    entry.callbacks.push(done); // `finishAttempt` calls it, when the asset has loaded or failed
    if (entry.isLoading) {
      this.files.prioritize?.(path); // only moves the download forward
      return;
    }

    entry.isLoading = true;
    const isRetry = entry.failures > 0;
    const msUntilRetry = entry.lastAttemptAt + retryPause(entry.failures) * 1000 - this.clock.elapsed();
    if (isRetry && msUntilRetry > 0) this.clock.after(msUntilRetry, () => this.attemptToLoad(entry));
    else this.attemptToLoad(entry);
  }

  private attemptToLoad(entry: Entry): void {
    entry.lastAttemptAt = this.clock.elapsed();
    const { kind, path } = entry;
    const assetKind = kinds[kind];
    entry.needs = (assetKind.needs?.(path) ?? []).map((need) => this.getOrCreateEntry(need.kind, need.path));

    this.loadNeeds(entry, (failure) => {
      if (failure) return this.finishAttempt(entry, failure, null);

      const done: Loaded<unknown> = (error, asset) => this.finishAttempt(entry, error, asset);
      // a sound can be used before `done` is called: it is silent until its file has come
      const onUsable = (silentSound: unknown) => {
        entry.silentSound = silentSound;
      };
      const loadNeedFoundByRead = this.createNeedLoader(entry);
      assetKind.read(path, this.files, done, loadNeedFoundByRead, onUsable);
    });
  }

  private loadNeeds(entry: Entry, done: Done): void {
    // plus 1 for the call at the end of this function, so that `done` is also called for an asset without needs
    let unfinished = entry.needs.length + 1;
    let failure: LoadError | null = null;
    const onNeedLoaded = (error: LoadError | null) => {
      failure ??= error;
      unfinished--;
      if (unfinished === 0) done(failure);
    };
    for (const need of entry.needs) {
      need.keptBy.add(entry);
      this.ensureLoaded(need, onNeedLoaded);
    }
    onNeedLoaded(null);
  }

  private createNeedLoader(entry: Entry): Need {
    return (kind, path, done) => {
      const need = this.getOrCreateEntry(kind, path);
      if (!entry.needs.includes(need)) entry.needs.push(need);
      need.keptBy.add(entry);
      this.ensureLoaded(need, (error) => done(error, need.asset as AssetTypes[typeof kind] | null));
    };
  }

  private finishAttempt(entry: Entry, error: LoadError | null, asset: unknown): void {
    entry.isLoading = false;
    entry.asset = error ? null : asset;
    entry.silentSound = null;
    entry.failures = error ? entry.failures + 1 : 0;
    const { callbacks } = entry;
    entry.callbacks = [];
    for (const done of callbacks) done(error);
  }
}

function isPathOfOwnFile(address: string): boolean {
  // browsers ignore some control characters in an address, so all are removed before the check
  const visible = address.replace(/\p{Cc}/gu, '').trim();
  const namesServer = /^[a-z][a-z0-9+.-]*:|^[\\/]{2}/i.test(visible);
  const leavesFolder = visible.includes('..');
  return !namesServer && !leavesFolder;
}

const frameOfWholeImage = (name: string, pixels: Pixels) =>
  new Frame(name, pixels, { x: 0, y: 0, width: pixels.width, height: pixels.height }, 1);

const imagesOf = (asset: unknown): readonly Pixels[] =>
  asset instanceof Atlas ? asset.images : asset instanceof Frame ? [asset.pixels] : [];

function freeGraphics(asset: unknown): void {
  for (const pixels of imagesOf(asset)) pixels.releaseGraphics?.();
}

function isShownInScene(asset: unknown): boolean {
  const images = imagesOf(asset);
  let shown = false;
  if (images.length > 0)
    lifecycle.root?.forEachInSubtree((node) => {
      shown ||= node.components.some((component) => images.some((pixels) => component[SHOWS_IMAGE]?.(pixels) === true));
    });
  return shown;
}

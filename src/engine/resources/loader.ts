/** Loads assets, keeps them, and gives them back.
 *
 *  What does `load` wait for? For the assets that this one needs, like a prefab's atlases, and then for its own file.
 *  An atlas is there with those of its images that are needed by now, see `want`; the others follow by themselves
 *  (late.ts). The answer comes in the next tick.
 *  What comes first? See line.ts.
 *  What happens to a file that fails? It was asked for four times (files.ts) before `load` answers with the error. The
 *  next `load` begins anew, after a pause that grows with every failure. */
import { logMisuse } from '../log';
import { lifecycle, SHOWS_IMAGE } from '../node/life';
import type { Clock } from '../time/clock';
import type { AssetRef, AssetTypes, LoadError, Loaded, Part } from '../types';
import { Atlas, Frame, type Pixels } from './atlas';
import { useless } from './errors';
import type { Files } from './files';
import { kinds, type Need } from './kinds';

type Done = (error: LoadError | null) => void;

interface Entry extends AssetRef {
  asset: unknown;
  /** The same while the bulk of it is on its way. */
  begun: unknown;
  /** Who keeps it: the game, or the entries that need it. */
  holders: Set<Entry | 'game'>;
  needs: Entry[];
  waiting: Done[];
  busy: boolean;
  /** Answers that the game has not heard yet. */
  untold: number;
  failures: number;
  /** Clock time in ms of the last attempt. */
  triedAt: number;
}

/** Seconds between an attempt and the next, after so many failures: 0, 0.2, 0.4 … 5. */
const pause = (failures: number) => (failures < 2 ? 0 : Math.min(5, 0.2 * 2 ** (failures - 2)));

export class Loader {
  private readonly entries = new Map<string, Entry>();
  private wanted: Part = 'rest';

  constructor(
    private readonly files: Files,
    private readonly clock: Clock,
  ) {}

  load<K extends keyof AssetTypes>(kind: K, path: string, done: Loaded<AssetTypes[K]>): void {
    const entry = this.entry(kind, path);
    entry.holders.add('game');
    entry.untold++;
    this.obtain(entry, (error) =>
      this.clock.after(0, () => {
        entry.untold--;
        done(error, error ? null : ((entry.asset ?? entry.begun) as AssetTypes[K]));
      }),
    );
  }

  /** Loads all; `progress` counts those that are there. */
  loadAll(refs: readonly AssetRef[], progress: (done: number, total: number) => void, done: Done): void {
    let left = refs.length;
    let there = 0;
    let failure: LoadError | null = null;
    if (left === 0) this.clock.after(0, () => done(null));
    for (const { kind, path } of refs)
      this.load(kind, path, (error) => {
        failure ??= error;
        left--;
        if (!error) there++;
        progress(there, refs.length);
        if (left === 0) done(failure);
      });
  }

  loaded<K extends keyof AssetTypes>(kind: K, path: string): AssetTypes[K] | null {
    return (this.entries.get(`${kind}:${path}`)?.asset as AssetTypes[K] | undefined) ?? null;
  }

  /** Drops an asset that nothing else needs, loads or shows. */
  release(kind: keyof AssetTypes, path: string, withNeeds = false): void {
    const entry = this.entries.get(`${kind}:${path}`);
    if (entry) this.drop(entry, 'game', withNeeds);
  }

  /** Makes room on the graphics side: only these stay there, and of the others only what is shown from now on comes
   *  back. */
  clearGraphics(spared: ReadonlySet<unknown>): void {
    for (const { asset } of this.entries.values()) if (!spared.has(asset)) freeGraphics(asset);
  }

  /** What came is no use to the game: it counts as failed, and the next load fetches it anew. */
  refuse(kind: keyof AssetTypes, path: string): void {
    const entry = this.entries.get(`${kind}:${path}`);
    if (!entry?.asset) return;
    entry.asset = null;
    entry.failures++;
    entry.triedAt = this.clock.elapsed();
  }

  /** On a slow line a new player needs little at first. From now on an atlas is there with its `first` images (the
   *  `unseen` ones without any), and sounds wait; or with the `second` as well, and a sound at once, though it is heard
   *  only when it has come; or with all. What is loaded again comes next. */
  want(part: Part, unseen: readonly string[] = []): void {
    this.wanted = part;
    this.files.want?.(part, unseen);
  }

  /** Whether no late picture of this atlas, or of any, is still on its way. */
  isWhole(atlas?: string): boolean {
    return !this.files.lacks?.(atlas);
  }

  private drop(entry: Entry, holder: Entry | 'game', withNeeds: boolean): void {
    if (entry.busy || entry.untold > 0) return;
    entry.holders.delete(holder);
    if (entry.holders.size > 0 || isShown(entry.asset)) return;
    this.entries.delete(`${entry.kind}:${entry.path}`);
    freeGraphics(entry.asset);
    for (const need of entry.needs) {
      need.holders.delete(entry);
      if (withNeeds) this.drop(need, 'game', true);
    }
  }

  /** A picture by its address: https, or one of the game's own files. */
  picture(url: string, done: Loaded<Frame>): void {
    // browsers read over control characters in an address
    const read = url.replace(/\p{Cc}/gu, '').trim();
    const own = !/^[a-z][a-z0-9+.-]*:|^[\\/]{2}/i.test(read) && !read.includes('..');
    if (!own && !/^https:\/\//i.test(url)) {
      logMisuse(`pictures come from https or the game's own files, not from "${url.slice(0, 80)}"`);
      this.clock.after(0, () => done(useless('picture', 'address not allowed'), null));
      return;
    }
    this.files.picture(url, { w: 0, h: 0 }, (error, pixels) =>
      this.clock.after(0, () => done(error, pixels && wholePicture(url, pixels))),
    );
  }

  private entry(kind: keyof AssetTypes, path: string): Entry {
    const key = `${kind}:${path}`;
    let entry = this.entries.get(key);
    if (!entry) {
      entry = {
        kind,
        path,
        asset: null,
        begun: null,
        holders: new Set(),
        needs: [],
        waiting: [],
        busy: false,
        untold: 0,
        failures: 0,
        triedAt: 0,
      };
      this.entries.set(key, entry);
    }
    return entry;
  }

  private obtain(entry: Entry, done: Done): void {
    const { asset, path } = entry;
    if (asset !== null) {
      if (!this.files.hurry?.(path, done)) done(null);
      return;
    }
    if (this.wanted === 'second' && entry.begun !== null) {
      done(null);
      return;
    }
    if (entry.busy) {
      this.files.hurry?.(path);
      entry.waiting.push(done);
      return;
    }
    entry.waiting.push(done);
    entry.busy = true;
    const wait = entry.triedAt + pause(entry.failures) * 1000 - this.clock.elapsed();
    if (entry.failures === 0 || wait <= 0) this.attempt(entry);
    else this.clock.after(wait, () => this.attempt(entry));
  }

  private attempt(entry: Entry): void {
    entry.triedAt = this.clock.elapsed();
    const { kind, path } = entry;
    const how = kinds[kind];
    entry.needs = (how.needs?.(path) ?? []).map((need) => this.entry(need.kind, need.path));
    const begun = (asset: unknown) => {
      entry.begun = asset;
    };
    let left = entry.needs.length + 1;
    let failure: LoadError | null = null;
    const ready = (error: LoadError | null) => {
      failure ??= error;
      if (--left > 0) return;
      if (failure) this.finish(entry, failure, null);
      else how.read(path, this.files, (error, asset) => this.finish(entry, error, asset), this.needOf(entry), begun);
    };
    for (const need of entry.needs) {
      need.holders.add(entry);
      this.obtain(need, ready);
    }
    ready(null);
  }

  private needOf(entry: Entry): Need {
    return (kind, path, done) => {
      const need = this.entry(kind, path);
      if (!entry.needs.includes(need)) entry.needs.push(need);
      need.holders.add(entry);
      this.obtain(need, (error) => done(error, need.asset as AssetTypes[typeof kind] | null));
    };
  }

  private finish(entry: Entry, error: LoadError | null, asset: unknown): void {
    entry.busy = false;
    entry.asset = error ? null : asset;
    entry.begun = null;
    entry.failures = error ? entry.failures + 1 : 0;
    const waiting = entry.waiting;
    entry.waiting = [];
    for (const done of waiting) done(error);
  }
}

const wholePicture = (name: string, pixels: Pixels) =>
  new Frame(name, pixels, { x: 0, y: 0, width: pixels.width, height: pixels.height }, 1);

const imagesOf = (asset: unknown): readonly Pixels[] =>
  asset instanceof Atlas ? asset.images : asset instanceof Frame ? [asset.pixels] : [];

function freeGraphics(asset: unknown): void {
  for (const pixels of imagesOf(asset)) pixels.onFree?.();
}

/** Whether a node of the scene shows a picture of this asset. */
function isShown(asset: unknown): boolean {
  const images = imagesOf(asset);
  let shown = false;
  if (images.length > 0)
    lifecycle.root?.forEachInSubtree((node) => {
      shown ||= node.components.some((component) => images.some((pixels) => component[SHOWS_IMAGE]?.(pixels) === true));
    });
  return shown;
}

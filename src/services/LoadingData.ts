/** Loads a batch of files one after another, kind by kind. Each loader has five retries for its whole life.
 *  The loaded files are kept in `engine.assets`, but not a `webtexture`. */
import { type AssetTypes, engine, type LoadError } from '../engine';

/** Kinds of files, in the order in which they load. */
const kinds = ['pf', 'atlas', 'image', 'spine', 'webtexture', 'json'] as const;
type Kind = (typeof kinds)[number];
const assetKinds = { pf: 'prefab', atlas: 'atlas', image: 'frame', spine: 'skeleton', json: 'json' } as const;

const noFiles = (): Record<Kind, string[]> => ({ pf: [], atlas: [], image: [], spine: [], webtexture: [], json: [] });

export class LoadingData {
  /** If false, a file that fails to load is skipped. */
  private mustLoadAll = true;
  private queues = noFiles();
  /** Number of files that the batch loads from each queue. If it succeeds, files queued meanwhile are never loaded. */
  private lengthsAtStart = kinds.map(() => 0);
  private toRelease = noFiles();
  private onSuccess: (() => void) | undefined;
  private onProgress: (() => void) | undefined;
  private retriesLeft = 5;
  private load_number_cur = 0;

  setLoadForce(force: boolean) {
    this.mustLoadAll = force;
  }

  /** `release`: whether `releaseRes` releases the prefab. For other kinds of files it has no effect. */
  addListResPf(path: string, release = true) {
    this.addFile('pf', path, release);
  }
  addListResAtlas(path: string, release = true) {
    this.addFile('atlas', path, release);
  }
  addListResImage(path: string, release = true) {
    this.addFile('image', path, release);
  }
  addListResSpine(path: string, release = true) {
    this.addFile('spine', path, release);
  }
  addListResWebTexture(url: string, release = true) {
    this.addFile('webtexture', url, release);
  }
  addListResJson(path: string, release = true) {
    this.addFile('json', path, release);
  }
  private addFile(kind: Kind, path: string, release: boolean) {
    this.queues[kind].push(path);
    if (release) this.toRelease[kind].push(path);
  }

  /** Loads the queued files; one batch must end before the next. With nothing queued, `success` is called at once. */
  loadRes(success?: () => void, progress?: () => void) {
    this.onSuccess = success;
    this.onProgress = progress;
    this.lengthsAtStart = kinds.map((kind) => this.queues[kind].length);
    this.loadFrom(0, 0);
  }

  /** Loads this file, then all later ones, one after the other. */
  private loadFrom(kindIndex: number, fileIndex: number) {
    const kind = kinds[kindIndex];
    if (!kind) {
      this.loadResSuccess();
      return;
    }
    if (fileIndex >= this.lengthsAtStart[kindIndex]!) {
      this.loadFrom(kindIndex + 1, 0);
      return;
    }

    const path = this.queues[kind][fileIndex]!;
    const onLoaded = (error: LoadError | null, asset: AssetTypes[keyof AssetTypes] | null) => {
      if (error && this.mustLoadAll) return this.reloadResTip(kindIndex, fileIndex);

      if (!error && kind === 'atlas') this.set_success_resource(path, asset as AssetTypes['atlas']);
      this.load_number_cur++;
      this.onProgress?.();
      this.loadFrom(kindIndex, fileIndex + 1);
    };
    if (kind === 'webtexture') engine.assets.loadImage(path, onLoaded);
    else engine.assets.load(assetKinds[kind], path, onLoaded);
  }

  /** Loads a file once more, or ends the batch if the retries are used up. */
  private reloadResTip(kindIndex: number, fileIndex: number) {
    if (this.retriesLeft === 0) return this.showReloginUI();
    this.retriesLeft--;
    this.loadFrom(kindIndex, fileIndex);
  }

  private loadResSuccess() {
    this.onSuccess?.();
    this.queues = noFiles();
    this.lengthsAtStart = kinds.map(() => 0);
    this.load_number_cur = 0;
    this.onSuccess = undefined;
    this.onProgress = undefined;
  }

  /** Called for each queued atlas when it has loaded. */
  set_success_resource(_path: string, _atlas: AssetTypes['atlas']) {}
  /** Called if a file fails when no retry is left: the batch ends here, without a call of `success`. */
  showReloginUI() {}

  /** In percent, not rounded. */
  getProgress() {
    const total = this.getResNumTotal();
    return total > 0 ? (this.load_number_cur / total) * 100 : 0;
  }
  getResNumTotal() {
    return this.lengthsAtStart.reduce((sum, length) => sum + length, 0);
  }
  getResNumCur() {
    return this.load_number_cur;
  }

  releaseRes() {
    for (const path of this.toRelease.pf) engine.assets.release('prefab', path);
  }
}

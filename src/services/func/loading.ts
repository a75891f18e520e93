/** Loads prefabs, atlases and skeletons, and releases some of them after a stage. */
import { GValue } from '../../common/GValue';
import { KVTools } from '../../common/KVTools';
import { type AssetTypes, type Atlas, engine, type Node, Skeleton, type Sprite } from '../../engine';
import { reloadIfOutdated } from './renewal';

const makeLoader =
  <K extends keyof AssetTypes>(kind: K, failure: string) =>
  (path: string, loaded?: ((asset: AssetTypes[K]) => void) | null, failed?: (() => void) | null): void => {
    engine.assets.load(kind, path, (error, asset) => {
      if (asset) return loaded?.(asset);
      KVTools.error(`${failure}${error?.message}`, path);
      failed?.();
    });
  };
export const load_prefab = makeLoader('prefab', 'error during creating layer:');
export const load_atlas = makeLoader('atlas', 'load_atlas error');
export const load_skel = makeLoader('skeleton', 'load_skel error');

/** The atlases must be loaded, but may still lack images: calls `open` when the images needed now have come. */
export function whenImagesLoaded(atlases: readonly string[], open: () => void): void {
  const missing = atlases.filter((path) => !engine.assets.hasAllImages(path));
  let pending = missing.length;
  if (pending === 0) open();

  const onLoaded = () => {
    pending--;
    if (pending === 0) open();
  };
  for (const path of missing) load_atlas(path, onLoaded, reloadIfOutdated);
}

interface SkeletonOptions {
  loop?: boolean;
  skin?: string;
  onLoaded?: () => void;
}

/** Returns the component at once, so that listeners can be added. Its data is loaded later. `loop`, `skin` and
 *  `onLoaded` can be given in one object or as three arguments. */
export function create_skel(
  node: Node,
  name: string,
  animation: string,
  options: SkeletonOptions | boolean = {},
  skinArgument = '',
  onLoadedArgument?: () => void,
): Skeleton {
  const optionsObject = typeof options === 'object' ? options : { loop: options };
  const { loop = false, skin = skinArgument, onLoaded = onLoadedArgument } = optionsObject;
  const skeleton = node.getOrAdd(Skeleton);

  const request = (attempts: number): void =>
    engine.assets.load('skeleton', `skel/${name}/${name}`, (_error, data) => {
      if (!skeleton.isValid) return;
      if (!data) {
        if (attempts > 1) request(attempts - 1);
        return;
      }
      skeleton.data = data;
      if (skin !== '') skeleton.skin = skin;
      skeleton.play(animation, loop);
      onLoaded?.();
    });
  request(5);

  return skeleton;
}

export function play_skel(skeleton: Skeleton | null | undefined, animation: string, loop = false): void {
  if (skeleton?.data) skeleton.play(animation, loop);
}

export function loop_skel(skeleton: Skeleton | null | undefined, animation: string): void {
  play_skel(skeleton, animation, true);
}

/** Without an atlas the sprite keeps its image; if the atlas has no such frame, the sprite becomes empty. */
export function changeAtlasSprite(
  atlas: Atlas | null | undefined,
  sprite: Sprite | null | undefined,
  frame: string,
): void {
  if (atlas && sprite) sprite.frame = atlas.frame(frame);
}

export function releaseRes(path: string, kind: keyof AssetTypes, withNeeds = true): void {
  if (!engine.assets.getLoaded(kind, path)) return;
  engine.assets.release(kind, path, withNeeds);
  if (withNeeds) KVTools.log(`release:${path}`);
}

/** Releases skeletons and atlases of the last stage, for example those of its bosses. */
export function releaseBoss(): void {
  for (const name of GValue.SkelArr) releaseRes(`skel/${name}/${name}`, 'skeleton');
  for (const path of GValue.AtlasArr) releaseRes(path, 'atlas');

  GValue.SkelArr = [];
  GValue.AtlasArr = [];
  GValue.Atlas_Flower = null;
  GValue.Atlas_Boss = null;
  GValue.Atlas_Snake = null;
  GValue.Atlas_Octopus = null;
  GValue.Atlas_Siamese = null;
  GValue.Atlas_Test = null;
}

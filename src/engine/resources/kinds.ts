/** How each kind of asset is loaded. An asset's path leaves out the folder `resources` and the file's extension. */
import { soundKind } from '../audio/sound';
import { Changed, markChanged } from '../node/changes';
import { lifecycle, SHOWS_IMAGE } from '../node/life';
import { prefabKind } from '../node/prefabs';
import type { AssetRef, AssetTypes, AtlasPart, LoadError, Loaded } from '../types';
import { Clip, type ClipFile } from '../view/clip';
import type { SkeletonFile } from '../view/skeleton/format';
import { Rig } from '../view/skeleton/rig';
import { Atlas, type AtlasFile, type ImageFile, PARTS, Pixels } from './atlas';
import { finalError } from './errors';
import { type Files, UNKNOWN_SIZE } from './files';
import type { LateImage } from './late';

/** Loads another asset that this one needs, and keeps it at least as long as this one. */
export type Need = <K extends keyof AssetTypes>(kind: K, path: string, done: Loaded<AssetTypes[K]>) => void;

export interface Kind<T> {
  /** `onUsable` gets an asset that can be used before its file is loaded: a sound, which is silent until then. */
  read(path: string, files: Files, done: Loaded<T>, need: Need, onUsable: (asset: T) => void): void;
  /** Assets that are loaded before this one. */
  needs?(path: string): readonly AssetRef[];
}

const pathOfFile = (path: string, extension: string) => `resources/${path}.${extension}`;

/** Returns a `read` for assets in a JSON file that may name an atlas. If `make` throws, another try is useless. */
function fromJson<T, J extends { atlas?: string }>(
  make: (content: J, atlas: Atlas | null, path: string) => T,
): Kind<T>['read'] {
  return (path, files, done, need) =>
    files.readJson<J>(pathOfFile(path, 'json'), (error, content) => {
      if (!content) return done(error, null);
      const finish = (failure: LoadError | null, atlas: Atlas | null) => {
        if (failure) return done(failure, null);
        let asset: T;
        try {
          asset = make(content, atlas, path);
        } catch (fault) {
          return done(finalError(pathOfFile(path, 'json'), fault), null);
        }
        done(null, asset);
      };
      if (content.atlas) need('atlas', content.atlas, finish);
      else finish(null, null);
    });
}

function readAtlas(path: string, files: Files, done: Loaded<Atlas>): void {
  files.readJson<AtlasFile>(pathOfFile(path, 'json'), (error, sheet) => {
    if (!sheet) return done(error, null);
    const { frames, meta } = sheet;
    if (!frames || !meta?.image)
      return done(finalError(pathOfFile(path, 'json'), 'is not an atlas: "frames" or "meta.image" is missing'), null);

    const folder = path.replace(/[^/]*$/, '');
    // the image file of the part `rest` is described in `meta` itself
    const imageFiles = PARTS.flatMap((part): [AtlasPart, ImageFile][] => {
      const image = part === 'rest' ? meta : meta[part];
      return image ? [[part, image]] : [];
    });

    const images: Partial<Record<AtlasPart, Pixels>> = {};
    let unfinished = imageFiles.length;
    let failure: LoadError | null = null;
    const addImage = (part: AtlasPart, error: LoadError | null, pixels: Pixels | null) => {
      failure ??= error;
      if (pixels) images[part] = pixels;
      unfinished--;
      if (unfinished === 0) done(failure, failure ? null : new Atlas(sheet, images));
    };

    for (const [i, [part, { image, size = UNKNOWN_SIZE }]] of imageFiles.entries()) {
      const emptyPixels = new Pixels(`resources/${folder}${image}`, size.w, size.h);
      const isFirstOfAtlas = i === 0;
      const atlasImage = { atlas: path, part, isFirstOfAtlas, pixels: emptyPixels };
      readOrPostponeImage(files, atlasImage, size, (error, pixels) => addImage(part, error, pixels));
    }
  });
}

/** An image that isn't needed yet counts as loaded if its size is known: its empty `pixels` are filled later. */
function readOrPostponeImage(files: Files, image: LateImage, size: { w: number; h: number }, done: Loaded<Pixels>) {
  const { pixels } = image;
  const isPostponed = size !== UNKNOWN_SIZE && files.downloadLater?.(image, () => rerenderNodesShowing(pixels));
  if (isPostponed) done(null, pixels);
  else files.readImage(pixels.path, size, done);
}

/** Called when a late image has been downloaded: all nodes of the scene that show it are rendered again. */
const rerenderNodesShowing = (pixels: Pixels) =>
  lifecycle.root?.forEachInSubtree((node) => {
    if (node.components.some((component) => component[SHOWS_IMAGE]?.(pixels))) markChanged(node, Changed.Content);
  });

export const kinds: { readonly [K in keyof AssetTypes]: Kind<AssetTypes[K]> } = {
  json: { read: (path, files, done) => files.readJson(pathOfFile(path, 'json'), done) },
  atlas: { read: readAtlas },
  // A single image is stored as an atlas with one frame.
  frame: {
    read: (path, files, done) => readAtlas(path, files, (error, atlas) => done(error, atlas?.firstFrame ?? null)),
  },
  skeleton: {
    read: fromJson((file: SkeletonFile, atlas) => {
      if (!atlas) throw new Error('names no atlas');
      return new Rig(file, atlas);
    }),
  },
  clip: {
    read: fromJson((file: ClipFile, atlas, path) => new Clip(path.slice(path.lastIndexOf('/') + 1), file, atlas)),
  },
  sound: soundKind,
  prefab: prefabKind,
};

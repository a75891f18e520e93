/** How each kind of asset is made of files. Paths have no extension and count from the folder `resources`. */
import { soundKind } from '../audio/sound';
import { Changed, markChanged } from '../node/changes';
import { lifecycle, SHOWS_IMAGE } from '../node/life';
import { prefabKind } from '../node/prefabs';
import type { AssetRef, AssetTypes, LoadError, Loaded, Part } from '../types';
import { Clip, type ClipFile } from '../view/clip';
import type { SkeletonFile } from '../view/skeleton/format';
import { Rig } from '../view/skeleton/rig';
import { Atlas, type AtlasFile, type ImageFile, PARTS, Pixels } from './atlas';
import { useless } from './errors';
import { type Files, readJson, readText } from './files';

/** Loads an asset that another one's file names, and keeps it as long as that one. */
export type Need = <K extends keyof AssetTypes>(kind: K, path: string, done: Loaded<AssetTypes[K]>) => void;

export interface Kind<T> {
  /** `begun`: gets the asset as soon as it can be handed out, though it does not show or sound yet. */
  read(path: string, files: Files, done: Loaded<T>, need: Need, begun: (asset: T) => void): void;
  /** Assets that are loaded first. */
  needs?(path: string): readonly AssetRef[];
}

const file = (path: string, extension: string) => `resources/${path}.${extension}`;

/** A JSON file that may name the atlas of its pictures. What `make` throws is a final error. */
function fromJson<T, J extends { atlas?: string }>(
  make: (content: J, atlas: Atlas | null, path: string) => T,
): Kind<T>['read'] {
  return (path, files, done, need) =>
    readJson<J>(files, file(path, 'json'), (error, content) => {
      if (!content) return done(error, null);
      const finish = (failure: LoadError | null, atlas: Atlas | null) => {
        if (failure) return done(failure, null);
        let asset: T;
        try {
          asset = make(content, atlas, path);
        } catch (fault) {
          return done(useless(file(path, 'json'), fault), null);
        }
        done(null, asset);
      };
      if (content.atlas) need('atlas', content.atlas, finish);
      else finish(null, null);
    });
}

function readAtlas(path: string, files: Files, done: Loaded<Atlas>): void {
  readJson<AtlasFile>(files, file(path, 'json'), (error, sheet) => {
    if (!sheet) return done(error, null);
    const { frames, meta } = sheet;
    if (!frames || !meta?.image) return done(useless(file(path, 'json'), 'is no atlas'), null);
    const folder = path.replace(/[^/]*$/, '');
    const places = PARTS.flatMap((part): [Part, ImageFile][] => {
      const image = part === 'rest' ? meta : meta[part];
      return image ? [[part, image]] : [];
    });
    const images: Partial<Record<Part, Pixels>> = {};
    let open = places.length;
    let failure: LoadError | null = null;
    const come = (part: Part, error: LoadError | null, pixels: Pixels | null) => {
      failure ??= error;
      if (pixels) images[part] = pixels;
      if (--open === 0) done(failure, failure ? null : new Atlas(sheet, images));
    };
    for (const [i, [part, { image, size }]] of places.entries()) {
      const pixels = new Pixels(`resources/${folder}${image}`, size?.w ?? 0, size?.h ?? 0, null);
      const late = { atlas: path, part, leads: i === 0, pixels };
      if (size && files.bringLate?.(late, () => drawAnew(pixels))) come(part, null, pixels);
      else files.picture(pixels.path, size ?? { w: 0, h: 0 }, (error, pixels) => come(part, error, pixels));
    }
  });
}

/** Whoever shows a picture that has just come. */
const drawAnew = (pixels: Pixels) =>
  lifecycle.root?.forEachInSubtree((node) => {
    if (node.components.some((component) => component[SHOWS_IMAGE]?.(pixels))) markChanged(node, Changed.Content);
  });

export const kinds: { readonly [K in keyof AssetTypes]: Kind<AssetTypes[K]> } = {
  json: { read: (path, files, done) => readJson(files, file(path, 'json'), done) },
  text: { read: (path, files, done) => readText(files, file(path, 'txt'), done) },
  atlas: { read: readAtlas },
  // A single picture is an atlas with one frame.
  frame: { read: (path, files, done) => readAtlas(path, files, (error, atlas) => done(error, atlas?.first ?? null)) },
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

/** Asks for a file again and again until it comes; the loader spaces the repeats. Gives up only when it can never come. */
import { error } from '../../common/log';
import { type AssetTypes, engine } from '../../engine';

export function loadWithRetries<K extends keyof AssetTypes>(
  kind: K,
  path: string,
  done: (asset: AssetTypes[K]) => void,
  giveUp: () => void,
) {
  engine.assets.load(kind, path, (failure, asset) => {
    if (asset !== null) return done(asset);
    if (!failure?.final) return loadWithRetries(kind, path, done, giveUp);
    error(`cannot load ${kind} "${path}":`, failure.message);
    giveUp();
  });
}

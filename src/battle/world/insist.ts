/** Loads a file, with as many retries as needed. Gives up only after a `final` error, as for a broken file. */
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

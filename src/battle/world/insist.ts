/** Asks for a file again and again until it comes; the loader spaces the repeats. Gives up only when it can never come. */
import { error } from '../../common/log';
import { engine, type Kinds } from '../../engine';

export function insist<K extends keyof Kinds>(
  kind: K,
  path: string,
  done: (asset: Kinds[K]) => void,
  giveUp: () => void,
) {
  engine.assets.load(kind, path, (failure, asset) => {
    if (asset !== null) return done(asset);
    if (!failure?.final) return insist(kind, path, done, giveUp);
    error(`cannot load ${kind} "${path}":`, failure.message);
    giveUp();
  });
}

/** Loads tables and stage maps from their files, which contain JSON, enciphered or not. */
import { decode } from '../common/cipher';
import { error as logError } from '../common/log';
import { engine, type LoadError } from '../engine';
import { GConfig } from './GConfig';
import { type MapData, readMap } from './mapRecords';

/** Loads a JSON file and passes its content to `read`. If `read` fails, the next call loads the file again. */
export function loadJson<T>(
  path: string,
  { enciphered }: { enciphered: boolean },
  read: (content: unknown) => T,
  done: (error: LoadError | null, result: T | null) => void,
): void {
  engine.assets.load('json', path, (error, content) => {
    if (error) return done(error, null);

    let result: T;
    try {
      result = read(enciphered ? JSON.parse(decode(content as string)) : content);
    } catch (failure) {
      engine.assets.markUnusable('json', path);
      return done({ message: (failure as Error).message, final: true }, null);
    }
    done(null, result);
  });
}

/** Loads the map of a stage into `GConfig.MapDict`. It tries again after every error that isn't final. */
export function preLoadMap(level: number, loaded?: (map: MapData) => void, failed?: () => void): void {
  const path = `map/map_${level}`;
  loadJson(path, { enciphered: GConfig.MapEnCode }, readMap, (error, map) => {
    if (map) {
      GConfig.MapDict[level] = map;
      return loaded?.(map);
    }
    logError(`${path}:`, error?.message);
    if (error?.final) failed?.();
    else preLoadMap(level, loaded, failed);
  });
}

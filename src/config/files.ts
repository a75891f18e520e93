/** Reads tables and stage maps from their files, and files each map under its level. */
import { decode } from '../common/cipher';
import { error as logError } from '../common/log';
import { engine, type LoadError } from '../engine';
import { GConfig } from './GConfig';
import { type MapData, readMap } from './mapRecords';

/** Loads a JSON file; an enciphered one is a text. What does not decipher or parse is a final failure. */
export function loadJson(
  path: string,
  enciphered: boolean,
  done: (error: LoadError | null, content: unknown) => void,
): void {
  if (!enciphered) engine.assets.load('json', path, done);
  else
    engine.assets.load('text', path, (error, text) => {
      if (text === null) return done(error, null);
      let content: unknown;
      try {
        content = JSON.parse(decode(text));
      } catch (failure) {
        return done({ message: (failure as Error).message, final: true }, null);
      }
      done(null, content);
    });
}

/** Loads the map of a level; a lost connection is tried again. Each caller gets the record of its own load. */
export function preLoadMap(level: number, loaded?: (map: MapData) => void, failed?: () => void): void {
  const path = `map/map_${level}`;
  loadJson(path, GConfig.MapEnCode, (error, content) => {
    if (error) {
      logError(`${path}:`, error.message);
      return error.final ? failed?.() : preLoadMap(level, loaded, failed);
    }
    let map: MapData;
    try {
      map = readMap(content);
    } catch (failure) {
      logError(`${path}:`, (failure as Error).message);
      return failed?.();
    }
    GConfig.MapDict[level] = map;
    loaded?.(map);
  });
}

import { logFailure } from '../log';

/** For code without which the game can't start: if it doesn't load, the script in index.html reloads the page or tells
 *  the player, and the promise stays open. */
export async function loadCode<T extends object>(load: () => Promise<T>): Promise<T> {
  try {
    const part = await load();
    if (Object.keys(part ?? {}).length > 0) return part;
    throw new Error('the script came empty');
  } catch (error) {
    logFailure('loading code', error);
    return new Promise(() => dispatchEvent(new Event(error instanceof SyntaxError ? 'unreadable' : 'lost')));
  }
}

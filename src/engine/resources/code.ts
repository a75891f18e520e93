/** Parts of the program that load when they are needed. */
import { logFailure } from '../log';

/** For what the game cannot begin without. The page knows what to do about a script that was lost, or can't be read. */
export async function loadCode<T extends object>(load: () => Promise<T>): Promise<T> {
  try {
    const part = await load();
    if (Object.keys(part ?? {}).length > 0) return part;
    throw new Error('it came empty');
  } catch (error) {
    logFailure('loading code', error);
    return new Promise(() => dispatchEvent(new Event(error instanceof SyntaxError ? 'unreadable' : 'lost')));
  }
}

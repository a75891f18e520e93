/** Parts of the program that load when they are needed. */
import { failed } from '../log';

const AGAIN_MS = 2000;

/** Goes on until the part is there. Most browsers remember one that was lost on its way, so that only a new page asks for
 *  it again; the old one stays until the server answers. For what the game cannot begin without. */
export async function loadCode<T>(load: () => Promise<T>): Promise<T> {
  for (;;)
    try {
      return await load();
    } catch (error) {
      failed('loading code', error);
      // the page knows what to do about a script that can't be read
      if (error instanceof SyntaxError) return new Promise(() => dispatchEvent(new Event('unreadable')));
      await new Promise((passed) => setTimeout(passed, AGAIN_MS));
      const server = await fetch(location.href).catch(() => null);
      if (server?.ok) location.reload();
    }
}

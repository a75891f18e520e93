/** The line to the maker's server. A build without its address answers here: no request leaves the page. */
import { settings } from '../common/settings';
import { engine } from '../engine';

/** A server that does not answer within this time has failed. */
const TIMEOUT_MS = 5000;

const answersHere = {
  '/report': () => ({}),
  '/manager/getConfig': () => ({ curServerTime: engine.clock.now() }),
};

/** Answers once, in a later tick: with the text of a reply of status 200, or with null. */
export function post(path: keyof typeof answersHere, body: object, done: (text: string | null) => void): void {
  if (!settings.server) {
    engine.clock.after(0, () => done(JSON.stringify(answersHere[path]())));
    return;
  }
  engine.request(
    { method: 'POST', url: settings.server + path, body: JSON.stringify(body), timeoutMs: TIMEOUT_MS },
    (status, text) => done(status === 200 ? text : null),
    () => done(null),
  );
}

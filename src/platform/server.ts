/** Requests to the developer's server. If its address is not set, this file creates the responses. */
import { settings } from '../common/settings';
import { engine } from '../engine';

const TIMEOUT_MS = 5000;

const ownResponses = {
  '/report': () => ({}),
  '/manager/getConfig': () => ({ curServerTime: engine.clock.now() }),
};

/** Calls `done` once, but not before returning: with the response's text if its status is 200, else with null. */
export function post(path: keyof typeof ownResponses, body: object, done: (text: string | null) => void): void {
  if (!settings.server) {
    engine.clock.after(0, () => done(JSON.stringify(ownResponses[path]())));
    return;
  }

  engine.request(
    { method: 'POST', url: settings.server + path, body: JSON.stringify(body), timeoutMs: TIMEOUT_MS },
    (status, text) => done(status === 200 ? text : null),
    () => done(null),
  );
}

/** JSON to a server and back. */
import { engine } from '../engine';

const parse = (text: string): unknown => (text === '' ? null : JSON.parse(text));

export const QuilloNetWorkUtil = { requestNetWorkJson };

/** Resolves with the reply, null for an empty one. Rejects with the status: 0 when nothing came back or there is nobody
 *  to ask. */
export function requestNetWorkJson(method: string, address: string, body: object): Promise<unknown> {
  return new Promise((resolve, reject) => {
    if (!address) return reject(0);
    const headers = { 'content-type': 'application/json' };
    engine.request({ method, url: address, headers, body: JSON.stringify(body) }, (status, text) => {
      if (status < 200 || status > 399) return reject(status);
      try {
        resolve(parse(text));
      } catch {
        reject(status);
      }
    });
  });
}

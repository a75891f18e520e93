/** Sends JSON to a server, and reads the response. */
import { engine } from '../engine';

const parse = (text: string): unknown => (text === '' ? null : JSON.parse(text));

export const QuilloNetWorkUtil = { requestNetWorkJson };

/** Resolves with the parsed response, or null if it is empty. Rejects with the HTTP status, or 0 without a response. */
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

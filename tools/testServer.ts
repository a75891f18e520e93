/** A small server that takes the game's reports and sends remote parameters. To try it by hand:
 *
 *      npx tsx tools/testServer.ts 8090
 *      TOLVANE_SERVER=http://127.0.0.1:8090 npm start
 *
 *  It listens only on this machine and, when started by hand, prints the reports and requests for parameters. */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { pathToFileURL } from 'node:url';

const LARGEST_BODY = 64 * 1024;

/** What `failNext` can make the server do instead of a normal response. */
export type Fault = 'status 500' | 'a page' | 'no time' | 'silence' | 'a dropped line';

export interface Report {
  gameId: number;
  userId: string;
  registerTime: number;
  reportId: string;
  level: number;
  cid: string;
}
/** Names and types of a report's members, in the required order. */
const reportMembers = Object.entries({
  gameId: 'number',
  userId: 'string',
  registerTime: 'number',
  reportId: 'string',
  level: 'number',
  cid: 'string',
});

/** Why a text is not a valid report; null if it is valid. */
export function faultOfReport(text: string): string | null {
  let report: unknown;
  try {
    report = JSON.parse(text);
  } catch {
    return 'no JSON';
  }

  const names = Object.keys(report ?? {});
  const requiredNames = reportMembers.map(([name]) => name);
  if (names.join() !== requiredNames.join()) return 'other members or order';

  const members = report as Record<string, unknown>;
  const wrongMember = reportMembers.find(([name, type]) => typeof members[name] !== type);
  if (!wrongMember) return null;
  const [name, type] = wrongMember;
  return `${name} is no ${type}`;
}

export class TestServer {
  readonly reports: Report[] = [];
  /** Invalid reports and requests for parameters, with the reason. */
  readonly invalidRequests: { reason: string; text: string }[] = [];
  /** Rows to send as remote parameters, by the name of their table, like `{ global: [{ id: '8', ver: '20' }] }`. */
  rows: object | null = null;
  /** The server's time in ms, sent with the remote parameters. */
  time = () => Date.now();
  log: (line: string) => void = () => {};
  /** A function for each address. It gets the body of the request and returns the response: a text is sent as it is,
   *  anything else as JSON; null refuses the request with status 400. */
  readonly handlers: Record<string, (body: string) => unknown> = {
    '/report': (text) => this.takeReport(text),
    '/manager/getConfig': (text) => this.giveParameters(text),
  };
  private faults: Fault[] = [];
  private readonly server = createServer((request, response) => void this.respond(request, response));

  listen(port = 0): Promise<this> {
    return new Promise((resolve, reject) => {
      this.server.once('error', reject);
      this.server.listen(port, '127.0.0.1', () => resolve(this));
    });
  }
  get url(): string {
    return `http://127.0.0.1:${(this.server.address() as AddressInfo).port}`;
  }
  close(): Promise<void> {
    this.server.closeAllConnections();
    return new Promise((resolve) => this.server.close(() => resolve()));
  }

  failNext(fault: Fault, times = 1): void {
    this.faults.push(...Array<Fault>(times).fill(fault));
  }

  private async respond(request: IncomingMessage, response: ServerResponse): Promise<void> {
    const end = (status: number, text = '') => {
      response.writeHead(status, { 'Access-Control-Allow-Origin': '*' });
      response.end(text);
    };
    const handler = this.handlers[request.url ?? ''];
    if (request.method !== 'POST' || !handler) return end(404);

    const parts: Buffer[] = [];
    let size = 0;
    for await (const part of request as AsyncIterable<Buffer>) {
      size += part.length;
      if (size <= LARGEST_BODY) parts.push(part);
    }
    if (size > LARGEST_BODY) return end(413);

    const content = handler(Buffer.concat(parts).toString());
    const text = typeof content === 'string' ? content : JSON.stringify(content);

    const requestedFault = this.faults.shift();
    switch (requestedFault) {
      case 'status 500':
        return end(500, text);
      case 'a page':
        return end(200, '<!doctype html><title>Welcome</title>');
      case 'no time':
        return end(200, JSON.stringify({ ...JSON.parse(text), curServerTime: 'soon' }));
      case 'silence':
        return;
      case 'a dropped line':
        request.socket.destroy();
        return;
      default:
        return content === null ? end(400) : end(200, text);
    }
  }

  private takeReport(text: string): object {
    const reason = faultOfReport(text);
    if (reason) this.invalidRequests.push({ reason, text });
    else this.reports.push(JSON.parse(text));
    this.log(reason ? `refused (${reason}): ${text}` : `report ${text}`);
    return {};
  }

  private giveParameters(text: string): object | null {
    this.log(`parameters for ${text}`);
    if (text === '{"app":"tolvane"}') return { curServerTime: this.time(), ...(this.rows && { trade_: this.rows }) };
    this.invalidRequests.push({ reason: 'no parameter request', text });
    return null;
  }
}

if (import.meta.url === pathToFileURL(process.argv[1] ?? '').href) {
  const server = new TestServer();
  server.log = console.log;
  await server.listen(Number(process.argv[2] ?? 0));
  console.log(`The test server takes reports and sends parameters at ${server.url}  (Ctrl+C ends it)`);
}

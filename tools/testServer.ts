/** A small server for reports and remote parameters, and for whatever else a test answers. To try things by hand:
 *
 *      npx tsx tools/testServer.ts 8090
 *      TOLVANE_SERVER=http://127.0.0.1:8090 npm start
 *
 *  It listens on this machine only, prints what it gets, and misbehaves when told to. */
import { createServer, type IncomingMessage, type ServerResponse } from 'node:http';
import type { AddressInfo } from 'node:net';
import { pathToFileURL } from 'node:url';

const LARGEST_BODY = 64 * 1024;

/** What the next answers may be instead of good ones. */
export type Fault = 'status 500' | 'a page' | 'no time' | 'silence' | 'a dropped line';

export interface Report {
  gameId: number;
  userId: string;
  registerTime: number;
  reportId: string;
  level: number;
  cid: string;
}
/** Members of a report with their types, in their order. */
const form = Object.entries({
  gameId: 'number',
  userId: 'string',
  registerTime: 'number',
  reportId: 'string',
  level: 'number',
  cid: 'string',
});

/** Why a text is no report, or null. */
export function reportFault(text: string): string | null {
  let report: unknown;
  try {
    report = JSON.parse(text);
  } catch {
    return 'no JSON';
  }
  const members = Object.entries(report ?? {});
  if (members.map(([name]) => name).join() !== form.map(([name]) => name).join()) return 'other members or order';
  const wrong = form.find(([, type], i) => typeof members[i]![1] !== type);
  return wrong ? `${wrong[0]} is no ${wrong[1]}` : null;
}

export class TestServer {
  readonly reports: Report[] = [];
  /** What does not fit, with the reason. */
  readonly invalidRequests: { reason: string; text: string }[] = [];
  /** Number of parameter requests, and when each came, in ms. */
  readonly asked: number[] = [];
  /** Rows for the tables, sent under "trade_". */
  rows: object | null = null;
  /** Milliseconds that every answer reports as the server's time. */
  time = () => Date.now();
  log: (line: string) => void = () => {};
  /** What stands behind each path: it gets the body of the request. A text goes out as it is, all else as JSON; null
   *  refuses the request. */
  readonly handlers: Record<string, (body: string) => unknown> = {
    '/report': (text) => this.takeReport(text),
    '/manager/getConfig': (text) => this.giveParameters(text),
  };
  private faults: Fault[] = [];
  private readonly server = createServer((request, response) => void this.handle(request, response));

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

  private async handle(request: IncomingMessage, response: ServerResponse): Promise<void> {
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
    const answer = handler(Buffer.concat(parts).toString());
    const text = typeof answer === 'string' ? answer : JSON.stringify(answer);

    switch (this.faults.shift()) {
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
        return answer === null ? end(400) : end(200, text);
    }
  }

  private takeReport(text: string): object {
    const reason = reportFault(text);
    if (reason) this.invalidRequests.push({ reason, text });
    else this.reports.push(JSON.parse(text));
    this.log(reason ? `refused (${reason}): ${text}` : `report ${text}`);
    return {};
  }

  private giveParameters(text: string): object | null {
    this.asked.push(Date.now());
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
  console.log(`Reports and parameters: ${server.url}  (Ctrl+C ends it)`);
}

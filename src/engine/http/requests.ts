import type { Clock } from '../time/clock';
import type { Headless, HttpRequest } from '../types';

type Reply = (status: number, text: string) => void;
const NO_RESPONSE = 0;

async function sendToServer(request: HttpRequest, abortSignal: AbortSignal, reply: Reply): Promise<void> {
  try {
    const response = await fetch(request.url, {
      method: request.method,
      // Sent as bytes, because `fetch` adds a content type to texts.
      ...(request.body === undefined ? {} : { body: new TextEncoder().encode(request.body) }),
      headers: request.headers ?? {},
      credentials: 'omit',
      signal: abortSignal,
      // Lets a hidden page's request arrive even if the page is closed.
      keepalive: typeof document !== 'undefined' && document.hidden,
    });
    reply(response.status, await response.text());
  } catch {
    reply(NO_RESPONSE, '');
  }
}

export class Requests {
  constructor(
    private readonly clock: Clock,
    private readonly responder: Headless['answer'],
  ) {}

  /** Calls either `done` or `timedOut`, once and during a tick. Status 0: there was no complete response. Without
   *  `timedOut`, `done` gets status 0 after a time-out, too. */
  send(request: HttpRequest, done: Reply, timedOut: () => void = () => done(NO_RESPONSE, '')): void {
    const controller = new AbortController();
    let isPending = true;
    const finish = (callback: () => void) => {
      if (!isPending) return;
      isPending = false;
      timeout?.stop();
      callback();
    };
    const abort = () => {
      // after `finish`, `reply` ignores the status 0 of the aborted request
      finish(timedOut);
      controller.abort();
    };
    const timeout = request.timeoutMs ? this.clock.after(request.timeoutMs, abort) : undefined;

    const callDoneInTick = (status: number, text: string) => this.clock.after(0, () => done(status, text));
    const reply: Reply = (status, text) => finish(() => callDoneInTick(status, text));
    if (this.responder === 'network') void sendToServer(request, controller.signal, reply);
    else this.simulateResponse(this.responder, request, reply);
  }

  private simulateResponse(answer: Exclude<Headless['answer'], 'network'>, request: HttpRequest, reply: Reply): void {
    let response: ReturnType<typeof answer>;
    try {
      response = answer(request);
    } catch {
      reply(NO_RESPONSE, '');
      return;
    }
    const { status, text, afterMs = 0 } = response ?? { status: 404, text: '' };
    if (afterMs > 0) this.clock.after(afterMs, () => reply(status, text));
    else reply(status, text);
  }
}

import type { Clock } from '../time/clock';
import type { Headless, HttpRequest } from '../types';

type Reply = (status: number, text: string) => void;

async function send(request: HttpRequest, stopped: AbortSignal, reply: Reply): Promise<void> {
  try {
    const answer = await fetch(request.url, {
      method: request.method,
      // As bytes: a text would bring a content type of its own.
      ...(request.body === undefined ? {} : { body: new TextEncoder().encode(request.body) }),
      headers: request.headers ?? {},
      credentials: 'omit',
      signal: stopped,
      // A save that is sent while the page closes still arrives.
      keepalive: typeof document !== 'undefined' && document.hidden,
    });
    reply(answer.status, await answer.text());
  } catch {
    reply(0, '');
  }
}

export class Requests {
  constructor(
    private readonly clock: Clock,
    private readonly answer: Headless['answer'],
  ) {}

  /** Answers once, at the start of a tick. Status 0: no answer; so it is after a time-out, too, unless `timedOut` is
   *  there to hear of it. */
  send(request: HttpRequest, done: Reply, timedOut: () => void = () => done(0, '')): void {
    const abort = new AbortController();
    let open = true;
    const end = (tell: () => void) => {
      if (!open) return;
      open = false;
      timeout?.stop();
      tell();
    };
    const timeout = request.timeoutMs
      ? this.clock.after(request.timeoutMs, () => {
          end(timedOut);
          abort.abort();
        })
      : undefined;
    const reply: Reply = (status, text) => end(() => this.clock.after(0, () => done(status, text)));
    if (this.answer === 'network') void send(request, abort.signal, reply);
    else this.pretend(this.answer, request, reply);
  }

  private pretend(answer: Exclude<Headless['answer'], 'network'>, request: HttpRequest, reply: Reply): void {
    let given: ReturnType<typeof answer>;
    try {
      given = answer(request);
    } catch {
      reply(0, '');
      return;
    }
    const { status, text, afterMs = 0 } = given ?? { status: 404, text: '' };
    if (afterMs > 0) this.clock.after(afterMs, () => reply(status, text));
    else reply(status, text);
  }
}

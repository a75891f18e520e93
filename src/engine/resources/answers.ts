/** Answers from outside (files, HTTP): they wait here, so that the game hears them at the start of a tick. */
import { guard } from '../log';

export class Answers {
  private waiting: (() => void)[] = [];

  add(tell: () => void): void {
    this.waiting.push(tell);
  }

  /** What a callback asks for and gets at once is told in the next tick. */
  deliver(): void {
    const batch = this.waiting;
    this.waiting = [];
    for (const tell of batch) guard('answer callback', tell);
  }
}

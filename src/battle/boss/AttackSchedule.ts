/** A boss's attacks, over and over: it waits, attacks for a while, and waits for the next. */
import { exactNumbers } from '../../common/cells';
import { KVTools } from '../../common/KVTools';

/** Seconds before it, from the end of the one before, and seconds that it lasts. */
export interface Beat {
  readonly wait: number;
  readonly lasts: number;
}
export interface Attack extends Beat {
  /** Whatever the kind of boss calls it, and the text that goes with it. */
  readonly type: number;
  readonly params: string;
}

export class AttackSchedule<A extends Beat = Attack> {
  /** An attack runs. A boss may hold it longer. */
  attacking = false;
  private next = 0;
  /** Seconds waited so far; seconds that the last attack has run, and how many it has. */
  private waited = 0;
  private lasted = 0;
  private lasts = 0;

  /** `fire` runs as an attack begins. */
  constructor(
    private readonly attacks: readonly A[],
    private readonly fire: (attack: A) => void,
  ) {}

  step(dt: number): void {
    const attack = this.attacks[this.next];
    if (!attack) return;
    if (this.attacking) {
      this.lasted += dt;
      if (this.lasted >= this.lasts) this.attacking = false;
      return;
    }
    this.waited += dt;
    if (this.waited < attack.wait) return;
    this.attacking = true;
    this.waited = 0;
    this.lasted = 0;
    this.lasts = attack.lasts;
    this.next = (this.next + 1) % this.attacks.length;
    this.fire(attack);
  }
}

/** Entries are "wait*lasts*type=parameters". */
export const readAttacks = (entries: readonly string[]): Attack[] => entries.flatMap((entry) => read(entry) ?? []);

function read(entry: string): Attack | null {
  const [times = '', params, ...more] = entry.split('=');
  const numbers = exactNumbers(times, 3);
  if (numbers && params !== undefined && more.length === 0) {
    const [wait, lasts, type] = numbers;
    return { wait, lasts, type: Math.trunc(type), params };
  }
  if (entry !== '') KVTools.error('unreadable attack', entry);
  return null;
}

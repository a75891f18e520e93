/** Starts a boss's attacks in turn, again and again: each begins after a wait, and lasts for a while. */
import { exactNumbers } from '../../common/cells';
import { KVTools } from '../../common/KVTools';

/** Seconds that the boss waits before an attack, and seconds that the attack lasts. */
export interface Beat {
  readonly wait: number;
  readonly lasts: number;
}
export interface Attack extends Beat {
  /** Number of the attack, defined by each kind of boss, and the text that this attack reads. */
  readonly type: number;
  readonly params: string;
}

export class AttackSchedule<A extends Beat = Attack> {
  /** Whether an attack is running. A boss may set this to true to prolong its attack. */
  attacking = false;
  private next = 0;
  /** Seconds waited for the next attack; seconds that the current attack has run, and its full length. */
  private waited = 0;
  private lasted = 0;
  private lasts = 0;

  /** `fire` is called when an attack begins. */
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

/** Reads entries like "wait*lasts*type=parameters"; unreadable ones are left out. */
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

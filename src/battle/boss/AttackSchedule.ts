/** Starts a boss's attacks in turn, again and again: each begins after a wait, and lasts for a while. */
import { exactNumbers } from '../../common/cells';
import { KVTools } from '../../common/KVTools';

/** `wait`: seconds before the attack. `lasts`: least number of seconds from its start until the next wait begins. */
export interface AttackTimes {
  readonly wait: number;
  readonly lasts: number;
}
export interface Attack extends AttackTimes {
  /** Number of the attack in the boss's own list of attacks, such as `E_BossBirdAttack`. */
  readonly type: number;
  readonly params: string;
}

export class AttackSchedule<A extends AttackTimes = Attack> {
  /** To prolong an attack beyond its `lasts`, the boss sets this to true in each tick. */
  attacking = false;
  private nextIndex = 0;
  private secondsWaited = 0;
  private secondsAttacked = 0;
  private attackDuration = 0;

  constructor(
    private readonly attacks: readonly A[],
    private readonly startAttack: (attack: A) => void,
  ) {}

  step(dt: number): void {
    const nextAttack = this.attacks[this.nextIndex];
    if (!nextAttack) return;

    if (this.attacking) {
      this.secondsAttacked += dt;
      if (this.secondsAttacked >= this.attackDuration) this.attacking = false;
      return;
    }

    this.secondsWaited += dt;
    if (this.secondsWaited < nextAttack.wait) return;

    this.attacking = true;
    this.secondsWaited = 0;
    this.secondsAttacked = 0;
    this.attackDuration = nextAttack.lasts;
    this.nextIndex = (this.nextIndex + 1) % this.attacks.length;
    this.startAttack(nextAttack);
  }
}

/** Reads entries like "wait*lasts*type=parameters"; unreadable ones are left out. */
export const readAttacks = (entries: readonly string[]): Attack[] =>
  entries.flatMap((entry) => readAttack(entry) ?? []);

function readAttack(entry: string): Attack | null {
  const [times = '', params, ...more] = entry.split('=');
  const numbers = exactNumbers(times, 3);
  if (numbers && params !== undefined && more.length === 0) {
    const [wait, lasts, type] = numbers;
    return { wait, lasts, type: Math.trunc(type), params };
  }
  if (entry !== '') KVTools.error(`boss attack "${entry}" should look like "wait*lasts*type=parameters"`);
  return null;
}

/** What the giant's row says it does: charges with what follows each, and how its hands slam afterwards. */

export const FireAttack = { Enemy: 1, Fire: 2 } as const;

export interface Charge {
  /** Seconds since the charge before. */
  readonly time: number;
  /** That its mouth stays open. */
  readonly last: number;
  /** A `FireAttack`. */
  readonly type: number;
  /** Enemies: row, direction x and y, delay. Lines: angle, seconds that they burn on. */
  readonly items: readonly (readonly number[])[];
}
export interface Slam {
  readonly delay: number;
  readonly out: number;
  readonly hold: number;
  readonly back: number;
  readonly x: number;
  readonly y: number;
}

const numbers = (text: string) => text.split('*').map(Number.parseFloat);
const fields: Readonly<Record<number, number>> = { [FireAttack.Enemy]: 4, [FireAttack.Fire]: 2 };

/** "time=last=type=item&item"; what lacks a field is left out. */
export function readCharges(entries: readonly string[]): Charge[] {
  return entries.flatMap((entry) => {
    const parts = entry.split('=');
    if (parts.length !== 4) return [];
    const [time, last, kind, items] = parts as [string, string, string, string];
    const type = Number.parseInt(kind, 10);
    const whole = items.split('&').map(numbers);
    return {
      time: Number.parseFloat(time),
      last: Number.parseFloat(last),
      type,
      items: whole.filter((item) => item.length === fields[type]),
    };
  });
}

/** "delay*out*hold*back*x*y". */
export function readSlams(entries: readonly string[]): Slam[] {
  return entries.flatMap((entry) => {
    const parts = numbers(entry);
    if (parts.length !== 6) return [];
    const [delay, out, hold, back, x, y] = parts as [number, number, number, number, number, number];
    return { delay, out, hold, back, x, y };
  });
}

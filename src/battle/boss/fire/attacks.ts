/** What the giant's row says it does: charges with what follows each, and how its hands slam afterwards. */
import { exactNumbers } from '../../../common/cells';

const Enum_BFAttackType = { Enemy: 1, Fire: 2 } as const;

export interface Charge {
  /** Seconds since the charge before. */
  readonly time: number;
  /** Seconds that its mouth stays open. */
  readonly last: number;
  readonly enemies: readonly (readonly [id: number, x: number, y: number, delay: number])[];
  /** `burns`: seconds after the mouth has closed. */
  readonly lines: readonly (readonly [angle: number, burns: number])[];
}
export interface Slam {
  readonly delay: number;
  readonly out: number;
  readonly hold: number;
  readonly back: number;
  readonly x: number;
  readonly y: number;
}

/** "time=last=type=item&item"; what lacks a field is left out. */
export function readCharges(entries: readonly string[]): Charge[] {
  return entries.flatMap((entry) => {
    const parts = entry.split('=');
    if (parts.length !== 4) return [];
    const [time, last, type] = parts.map(Number.parseFloat) as [number, number, number];
    const items = parts[3]!.split('&');
    const read = <Count extends number>(kind: number, count: Count) =>
      type === kind ? items.map((item) => exactNumbers(item, count)).filter((item) => item !== null) : [];
    return { time, last, enemies: read(Enum_BFAttackType.Enemy, 4), lines: read(Enum_BFAttackType.Fire, 2) };
  });
}

/** "delay*out*hold*back*x*y". */
export function readSlams(entries: readonly string[]): Slam[] {
  return entries.flatMap((entry) => {
    const numbers = exactNumbers(entry, 6);
    if (!numbers) return [];
    const [delay, out, hold, back, x, y] = numbers;
    return { delay, out, hold, back, x, y };
  });
}

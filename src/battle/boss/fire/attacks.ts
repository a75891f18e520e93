/** Reads the fire giant's attacks from its table row: the head charges up and spits, then the hands slam. */
import { exactNumbers } from '../../../common/cells';

const Enum_BFAttackType = { Enemy: 1, Fire: 2 } as const;

export interface Charge {
  /** Seconds from the time when the previous attack was due until this one is due. */
  readonly wait: number;
  /** Seconds for which lines of fire shoot. In every attack, this time also delays the closing of the mouth. */
  readonly jetSeconds: number;
  /** `x` and `y`: the direction in which an enemy is spat. */
  readonly enemies: readonly (readonly [id: number, x: number, y: number, delay: number])[];
  /** Lines of fire. `burns`: seconds for which a line burns on the ground after it has shot. */
  readonly lines: readonly (readonly [angle: number, burns: number])[];
}
/** `delay`: in seconds. `x` and `y`: how far the hand reaches. */
export interface Slam {
  readonly delay: number;
  readonly reachSeconds: number;
  readonly holdSeconds: number;
  readonly returnSeconds: number;
  readonly x: number;
  readonly y: number;
}

/** Entries are "wait=jetSeconds=type=item&item…"; entries and items with a wrong number of fields are skipped. */
export function readCharges(entries: readonly string[]): Charge[] {
  return entries.flatMap((entry) => {
    const parts = entry.split('=');
    if (parts.length !== 4) return [];
    const [wait, jetSeconds, type] = parts.map(Number.parseFloat) as [number, number, number];

    const items = parts[3]!.split('&');
    const readItems = <Count extends number>(fieldCount: Count) =>
      items.map((item) => exactNumbers(item, fieldCount)).filter((item) => item !== null);
    const enemies = type === Enum_BFAttackType.Enemy ? readItems(4) : [];
    const lines = type === Enum_BFAttackType.Fire ? readItems(2) : [];
    return { wait, jetSeconds, enemies, lines };
  });
}

/** Entries are "delay*reachSeconds*holdSeconds*returnSeconds*x*y". */
export function readSlams(entries: readonly string[]): Slam[] {
  return entries.flatMap((entry) => {
    const numbers = exactNumbers(entry, 6);
    if (!numbers) return [];
    const [delay, reachSeconds, holdSeconds, returnSeconds, x, y] = numbers;
    return { delay, reachSeconds, holdSeconds, returnSeconds, x, y };
  });
}

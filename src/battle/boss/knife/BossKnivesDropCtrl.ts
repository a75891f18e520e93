/** Lets the knife bearer lose knives when its blood falls to certain shares of its first value. */
import { KVTools } from '../../../common/KVTools';
import { EntityTag } from '../../../common/Types';
import type { ConfigKnifeBossData } from '../../../config/records/bosses';
import type { Node } from '../../../engine';
import { CEntityKnife } from '../../knife/CEntityKnife';
import type { KnifeEvents } from '../../knife/events';

interface Loss {
  /** Share of the bearer's first blood at which it loses the knives. */
  share: number;
  /** Number of knives that become blades of the hero, and of knives that just disappear. */
  thrown: number;
  discarded: number;
}

const groups = (text: string): number[][] =>
  text === '' ? [] : text.split('#').map((group) => KVTools.stringToNumber(group, '*'));

/** Reads losses like "percent*all*thrown", separated by "#". */
export const readLosses = (text: string): Loss[] =>
  groups(text).map(([percent = 0, all = 0, thrown = 0]) => ({ share: percent / 100, thrown, discarded: all - thrown }));

/** Reads groups like "from*to*count*thrown": `count` losses of one knife each, spread evenly between two percentages of
 *  blood. `thrown` of them, picked at random, become blades of the hero. */
export function drawLosses(text: string): Loss[] {
  return groups(text).flatMap(([from = 0, to = 0, count = 0, thrown = 0]) => {
    const left = Array.from({ length: count }, (_, i) => i);
    const drawn = new Set<number>();
    while (drawn.size < Math.min(thrown, count)) drawn.add(left.splice(KVTools.random_int(0, left.length - 1), 1)[0]!);
    const step = (from - to) / (count + 1);
    return Array.from({ length: count }, (_, i) => ({
      share: (from - step * (i + 1) + KVTools.random_int(-2, 2)) / 100,
      thrown: drawn.has(i) ? 1 : 0,
      discarded: drawn.has(i) ? 0 : 1,
    }));
  });
}

export class BossKnivesDropCtrl {
  private readonly steady: Loss[];
  private readonly drawn: Loss[];
  private share = 1;

  /** `knives`: the list of the knife ring itself, not a copy, so that it shrinks with each lost knife. */
  constructor(
    private readonly knives: readonly Node[],
    private readonly initBlood: number,
    { dropParam1, dropParam2 }: ConfigKnifeBossData,
  ) {
    this.steady = readLosses(dropParam1);
    this.drawn = drawLosses(dropParam2);
  }

  /** Even a hard hit causes only the next loss of each list. Healing causes none. */
  bloodChange(blood: number): void {
    const share = blood / this.initBlood;
    const isHealed = share > this.share;
    this.share = share;
    if (isHealed) return;
    if (this.steady[0] && share <= this.steady[0].share) this.lose(this.steady.shift()!);
    if (this.drawn[0] && share < this.drawn[0].share) this.lose(this.drawn.shift()!);
  }

  private lose({ thrown, discarded }: Loss): void {
    this.shed(thrown, false);
    this.shed(discarded, true);
  }

  /** Takes `count` random knives off the ring, or all if there are fewer. */
  private shed(count: number, discarded: boolean): void {
    const { knives } = this;
    for (let i = 0; i < count && knives.length > 0; i++) {
      const node = knives[KVTools.random_int(0, knives.length - 1)]!;
      const tail = node.child('tail');
      if (tail) tail.opacity = 0;
      if (discarded) node.get(CEntityKnife)!.bossDiscarded = true;
      // removes the knife from `knives` at once
      node.events<KnifeEvents>().emit('throwKnife', -EntityTag.Enemy);
    }
  }
}

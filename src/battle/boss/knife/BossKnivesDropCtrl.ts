/** Lets the knife bearer lose its knives, at shares of the blood with which it came. */
import { KVTools } from '../../../common/KVTools';
import { EntityTag } from '../../../common/Types';
import type { ConfigKnifeBossData } from '../../../config/records/bosses';
import type { Node } from '../../../engine';
import { CEntityKnife } from '../../knife/CEntityKnife';
import type { KnifeEvents } from '../../knife/events';

interface Loss {
  /** Of its blood, at which it happens. */
  share: number;
  /** Knives that become blades of the hero, and knives that leave nothing. */
  thrown: number;
  discarded: number;
}

const groups = (text: string): number[][] =>
  text === '' ? [] : text.split('#').map((group) => KVTools.stringToNumber(group, '*'));

/** "percent*all*thrown" each. */
export const readLosses = (text: string): Loss[] =>
  groups(text).map(([percent = 0, all = 0, thrown = 0]) => ({ share: percent / 100, thrown, discarded: all - thrown }));

/** "from*to*count*thrown" each: single knives, spread evenly between two percentages; chance draws which are thrown. */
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

  /** `knives`: the ring's own list. */
  constructor(
    private readonly knives: readonly Node[],
    private readonly initBlood: number,
    { dropParam1, dropParam2 }: ConfigKnifeBossData,
  ) {
    this.steady = readLosses(dropParam1);
    this.drawn = drawLosses(dropParam2);
  }

  /** However hard the hit, at most the next loss of each kind follows; none when it is healed. */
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

  /** Knives drawn by chance, as many as there are. */
  private shed(count: number, discarded: boolean): void {
    const { knives } = this;
    for (let i = 0; i < count && knives.length > 0; i++) {
      const node = knives[KVTools.random_int(0, knives.length - 1)]!;
      const tail = node.child('tail');
      if (tail) tail.opacity = 0;
      if (discarded) node.get(CEntityKnife)!.bossDiscarded = true;
      // it leaves the list at once
      node.events<KnifeEvents>().emit('throwKnife', -EntityTag.Enemy);
    }
  }
}

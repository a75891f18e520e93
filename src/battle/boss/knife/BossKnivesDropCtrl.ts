/** Lets the knife boss lose knives as its blood falls. */
import { KVTools } from '../../../common/KVTools';
import { EntityTag } from '../../../common/Types';
import type { ConfigKnifeBossData } from '../../../config/records/bosses';
import type { Node } from '../../../engine';
import { CEntityKnife } from '../../knife/CEntityKnife';
import type { KnifeEvents } from '../../knife/events';

interface Loss {
  /** The boss keeps these knives while more than this share (0 to 1) of its blood is left. */
  share: number;
  /** How many knives the boss loses: `asBlades` may become blades of the hero, `discarded` are gone for good. */
  asBlades: number;
  discarded: number;
}

const readNumberGroups = (text: string): number[][] =>
  text === '' ? [] : text.split('#').map((group) => KVTools.stringToNumber(group, '*'));

/** Reads "percent*count*asBlades#…": the boss loses `count` knives only if at most `percent` of its blood is left. */
export const readLosses = (text: string): Loss[] =>
  readNumberGroups(text).map(([percent = 0, count = 0, asBlades = 0]) => ({
    share: percent / 100,
    asBlades,
    discarded: count - asBlades,
  }));

/** Reads groups like "from*to*count*bladeCount": `count` losses of one knife each, spread over about this range
 *  of blood percentages. Of these knives, `bladeCount` random ones may become blades of the hero. */
export function makeRandomLosses(text: string): Loss[] {
  return readNumberGroups(text).flatMap(([from = 0, to = 0, count = 0, bladeCount = 0]) => {
    const indicesLeft = Array.from({ length: count }, (_, i) => i);
    const indicesOfBlades = new Set<number>();
    while (indicesOfBlades.size < Math.min(bladeCount, count)) {
      const [picked] = indicesLeft.splice(KVTools.random_int(0, indicesLeft.length - 1), 1);
      indicesOfBlades.add(picked!);
    }

    const percentBetweenLosses = (from - to) / (count + 1);
    return Array.from({ length: count }, (_, i) => {
      const randomShift = KVTools.random_int(-2, 2);
      const percent = from - percentBetweenLosses * (i + 1) + randomShift;
      const isBlade = indicesOfBlades.has(i);
      return { share: percent / 100, asBlades: isBlade ? 1 : 0, discarded: isBlade ? 0 : 1 };
    });
  });
}

export class BossKnivesDropCtrl {
  private readonly fixedLosses: Loss[];
  private readonly randomLosses: Loss[];
  private share = 1;

  /** `knives`: the list of the knife ring itself, not a copy, so that it shrinks with each lost knife. */
  constructor(
    private readonly knives: readonly Node[],
    private readonly initBlood: number,
    { dropParam1, dropParam2 }: ConfigKnifeBossData,
  ) {
    this.fixedLosses = readLosses(dropParam1);
    this.randomLosses = makeRandomLosses(dropParam2);
  }

  /** Even a hard hit triggers at most one of the `fixedLosses` and one of the `randomLosses`. Healing triggers none. */
  bloodChange(blood: number): void {
    const share = blood / this.initBlood;
    const isHealed = share > this.share;
    this.share = share;
    if (isHealed) return;

    const [nextFixedLoss] = this.fixedLosses;
    if (nextFixedLoss && share <= nextFixedLoss.share) this.loseKnives(this.fixedLosses.shift()!);
    const [nextRandomLoss] = this.randomLosses;
    if (nextRandomLoss && share < nextRandomLoss.share) this.loseKnives(this.randomLosses.shift()!);
  }

  private loseKnives({ asBlades, discarded }: Loss): void {
    this.dropRandomKnives(asBlades, { becomeBlades: true });
    this.dropRandomKnives(discarded, { becomeBlades: false });
  }

  /** Takes `count` random knives off the ring, or all if there are fewer. */
  private dropRandomKnives(count: number, { becomeBlades }: { becomeBlades: boolean }): void {
    const { knives } = this;
    for (let i = 0; i < count && knives.length > 0; i++) {
      const knife = knives[KVTools.random_int(0, knives.length - 1)]!;
      const tail = knife.child('tail');
      if (tail) tail.opacity = 0;
      if (!becomeBlades) knife.get(CEntityKnife)!.bossDiscarded = true;
      // removes the knife from `knives` at once
      knife.events<KnifeEvents>().emit('throwKnife', -EntityTag.Enemy);
    }
  }
}

/** Counts the damage to enemies (not to most bosses), and how much of it knives do. Wraps methods of `EntityEnemy`. */
import { EntityEnemy } from '../../src/battle/enemy/EntityEnemy';
import { HitKind } from '../../src/battle/enemy/events';

const knifeHits: readonly number[] = [HitKind.main, HitKind.edge, HitKind.side];

export const damage = { all: 0, knives: 0 };

const { hurt, buffHurt } = EntityEnemy.prototype;
let isCut = false;
EntityEnemy.prototype.hurt = function (kind, hit) {
  isCut = knifeHits.includes(kind);
  hurt.call(this, kind, hit);
  isCut = false;
};
EntityEnemy.prototype.buffHurt = function (blood) {
  const lost = Math.min(blood, this.getHp());
  damage.all += lost;
  if (isCut) damage.knives += lost;
  buffHurt.call(this, blood);
};

/** Checks the rows of snakes: their segments and their entrance. */
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';

export const snakeRules: Rules = {
  *'a snake has blood, gold and times for each segment'(): Generator<Fault> {
    for (const row of Object.values(GConfig.MapBossSnakeDict)) {
      const { list_hp, list_gold, list_follow_min, list_follow_max, list_unfollow_min, list_unfollow_max } = row;
      // The length of `list_hp` sets the number of segments, and each other list must match it
      // exactly; longer lists are reported as well as shorter ones.
      const lists = [list_gold, list_follow_min, list_follow_max, list_unfollow_min, list_unfollow_max];
      if (lists.some(({ length }) => length !== list_hp.length))
        yield `boss_snake ${row.id}, gd, fl and ufl: there must be ${list_hp.length} values, as many as in hp`;
    }
  },

  *'a snake that comes first has an entrance if the boss card is shown, and no entrance otherwise'(): Generator<Fault> {
    for (const { id, type, bId, pause } of Object.values(GConfig.MapBossDict)) {
      // Only the first boss of the row matters. For another kind of boss, this id belongs to a
      // different table and may match a snake by chance, so the result counts only together with
      // the test of `type[0]` below.
      const hasEntrance = !!GConfig.MapBossSnakeDict[bId[0]!]?.isIn;
      // An entrance and `pause` must be both set or both unset, so equal values pass.
      if (type[0] !== BossType.Snake || hasEntrance === pause) continue;
      yield hasEntrance
        ? `boss ${id}, st: must be 1, because the first snake (bId) waits for the boss card`
        : `boss ${id}, st: must be 0, because the first snake (bId) has no entrance`;
    }
  },
};

/** Checks the rows of Circle, the last boss. */
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';

export const circleRules: Rules = {
  *'Circle has enemies, their angles are from 0 to 360, and its radius changes in steps of some seconds'(): Generator<Fault> {
    for (const { id, list_enemy, list_angle, list_time } of Object.values(GConfig.MapBossCircleDict)) {
      if (list_enemy.length === 0) yield `boss_circle ${id}, en: there must be at least one enemy`;
      // Both 0 and 360 are allowed. The negated condition also reports NaN, which `angle < 0 ||
      // angle > 360` would let through.
      for (const angle of list_angle)
        if (!(angle >= 0 && angle <= 360)) yield `boss_circle ${id}, en: the angle ${angle} must be from 0 to 360`;
      // Zero is a fault too, and so is NaN; an empty list passes.
      for (const seconds of list_time)
        if (!(seconds > 0)) yield `boss_circle ${id}, tr: ${seconds} seconds must be more than 0`;
    }
  },
};

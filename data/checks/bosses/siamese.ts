/** Checks the rows of siamese bosses: which bosses they send before themselves. */
import { BossType } from '../../../src/common/Types';
import { GConfig } from '../../../src/config/GConfig';
import type { Fault, Rules } from '../index';
import { bossTableNames, forerunnerWaves, readNumbers } from '../references';
import { type AttackForms, oneItemCheck, rowsWithBaseColumns } from './common';

export const siameseAttacks: AttackForms = {
  1: { check: oneItemCheck(1) },
  2: { check: oneItemCheck(3) },
};

/** Kinds of bosses that a siamese boss can send before itself. */
const forerunnerKinds: readonly number[] = [BossType.Spider, BossType.Snake, BossType.Electr, BossType.Scorpion];

export const siameseRules: Rules = {
  *'a siamese boss sends at least two other bosses before itself, and at least two enemies at a time'(): Generator<Fault> {
    for (const { id, preBoss, monster } of Object.values(GConfig.MapBossSiameseDict)) {
      const forerunners = forerunnerWaves(preBoss).flat();
      const kinds = forerunners.map(([kind]) => kind);
      if (kinds.length < 2 || kinds.some((kind) => !forerunnerKinds.includes(kind)))
        yield `boss_siamese ${id}, pb: there must be two or more bosses of the kinds ${forerunnerKinds}, not ${kinds}`;
      if ((readNumbers(monster)[1] ?? 0) < 2) yield `boss_siamese ${id}, ms: the second number must be at least 2`;

      // when these bosses are dead, players can't steer the hero for a while: enemies that came out could kill it
      for (const [kind, row] of forerunners) {
        const { die_boss = '', die_enemys = '' } =
          rowsWithBaseColumns().find((other) => other.type === kind && other.id === row) ?? {};
        if (die_boss || die_enemys)
          yield `boss_siamese ${id}, pb: enemies come out of ${bossTableNames[kind]} ${row}; take a boss without dboss and denemys`;
      }
    }
  },
};

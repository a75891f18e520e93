/** The classes of the bosses. Other properties of each kind of boss are in kinds.ts. */
import { BossType } from '../../common/Types';
import type { Class } from '../../engine';
import { CEntityBossBird } from './bird/CEntityBossBird';
import { CEntityBossCircle } from './circle/CEntityBossCircle';
import { CEntityBossElectr } from './electric/CEntityBossElectr';
import { CEntityBossFire } from './fire/CEntityBossFire';
import { CEntityBossFlower } from './flower/CEntityBossFlower';
import { CEntityBossIce } from './ice/CEntityBossIce';
import type { BossComponent } from './kinds';
import { CEntityBossOctopus } from './octopus/CEntityBossOctopus';
import { CEntityBossScorpion } from './scorpion/CEntityBossScorpion';
import { CEntityBossSiamese } from './siamese/CEntityBossSiamese';
import { CEntitySnake } from './snake/CEntitySnake';
import { CEntityBossSpider } from './spider/CEntityBossSpider';

/** The knife boss has no class here, because it is an enemy (`knife/knifeBearer.ts`). */
export const bosses: Record<Exclude<BossType, typeof BossType.Knife>, Class<BossComponent>> = {
  [BossType.Snake]: CEntitySnake,
  [BossType.Circle]: CEntityBossCircle,
  [BossType.Fire]: CEntityBossFire,
  [BossType.Electr]: CEntityBossElectr,
  [BossType.Ice]: CEntityBossIce,
  [BossType.Siamese]: CEntityBossSiamese,
  [BossType.Scorpion]: CEntityBossScorpion,
  [BossType.Bird]: CEntityBossBird,
  [BossType.Octopus]: CEntityBossOctopus,
  [BossType.Flower]: CEntityBossFlower,
  [BossType.Spider]: CEntityBossSpider,
};

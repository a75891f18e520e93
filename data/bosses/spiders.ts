/** Spiders: one body that bounces about, and young that it sets free when it dies. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';

const spider = { tpe: BossType.Spider, hpd: 0, tp: '0*260', ip: '0*900', it: 2, mt: 2, sr: 0, kil: 0 };

export const boss_spider = [
  // The first boss of the game: 130 hits, then six small ones.
  row({ id: 1, ...spider, hp: 1040, gold: 300, sh: 1, scale: 1, sm: 200, md: '0.6*-0.8', denemys: '10503*6' }),
];

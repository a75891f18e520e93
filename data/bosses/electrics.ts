/** Electric bosses: discs with arms, which shoot lines or fire small enemies. The lines turn with the arms, but never
 *  as far as the next arm: behind a line that has just passed, the hero is safe. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { blood, common, gold, item, list, servant } from './parts';

/** Every arm shoots a line, which turns with the arm for `busy` seconds. */
const lines = (wait: number, busy: number) => item(wait, busy);
/** Every arm fires all of these enemies. */
const gun = (wait: number, busy: number, ...enemies: string[]) => `${item(wait, busy)}=${enemies.join('&')}`;
/** Arms at equal distances around the disc; `first` is the angle of the first one. */
const arms = (count: number, hp: number, first = 0) =>
  list(...Array.from({ length: count }, (_arm, i) => item(first + Math.round((360 / count) * i), hp)));

const electric = { tpe: BossType.Electr, ...common, tp: '0*200', ip: '0*900', it: 1.6 };

export const boss_electr = [
  row({
    id: 1,
    ...electric,
    hp: blood(60),
    gold: gold(60),
    sh: 1,
    mt: 2,
    sm: 190,
    md: '0.7*-0.7',
    sr: 56,
    enemys: arms(5, blood(60, 0.515), 36),
    attack: list(
      lines(0.5, 0.8),
      lines(0.3, 0.8),
      gun(0.3, 0.5, item(servant(60, 'bouncer'), 0), item(servant(60, 'bouncer'), 0.6)),
      lines(0.9, 0.8),
    ),
  }),
  // This boss moves faster than the first one, and turns the other way.
  row({
    id: 2,
    ...electric,
    hp: blood(70),
    gold: gold(70),
    sh: 2,
    mt: 2,
    sm: 290,
    md: '0.9*-0.4',
    sr: -61,
    enemys: arms(5, blood(70, 0.368), 36),
    attack: list(
      lines(0.7, 0.8),
      lines(0.3, 0.8),
      gun(0.7, 0.4, item(servant(70, 'bouncer'), 0)),
      lines(0.4, 0.8),
      gun(0.7, 0.4, item(servant(70, 'sprinter'), 0)),
    ),
  }),
  row({
    id: 3,
    ...electric,
    hp: blood(80),
    gold: gold(80),
    sh: 3,
    mt: 2,
    sm: 210,
    md: '0.8*-0.6',
    sr: 46,
    enemys: arms(6, blood(80, 0.609)),
    attack: list(
      lines(0.8, 0.8),
      gun(0.6, 0.4, item(servant(80, 'runner'), 0)),
      lines(0.8, 0.8),
      gun(0.5, 0.4, item(servant(80, 'bouncer'), 0.2)),
    ),
  }),
  row({
    id: 4,
    ...electric,
    hp: blood(160),
    gold: gold(160),
    sh: 4,
    mt: 2,
    sm: 200,
    md: '0.6*-0.8',
    sr: -55,
    enemys: arms(4, blood(160, 0.612)),
    attack: list(
      lines(0.5, 0.8),
      gun(0.5, 0.3, item(servant(160, 'bouncer'), 0), item(servant(160, 'thorn'), 0.5)),
      lines(0.5, 0.8),
      lines(0.4, 0.8),
    ),
  }),
  // It comes before the siamese boss of stage 340.
  row({
    id: 10,
    ...electric,
    hp: blood(340, 0.1584),
    gold: gold(340, 0.1),
    sh: 5,
    mt: 4,
    sm: 80,
    floatX: 100,
    sr: 80,
    enemys: arms(3, blood(340, 0.0375)),
    attack: list(lines(1.4, 0.6), lines(1.1, 0.6)),
  }),
];

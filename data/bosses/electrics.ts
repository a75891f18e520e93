/** Electric bosses: discs with arms, which shoot deadly beams or small enemies. The beams turn with the arms, but never
 *  as far as the next arm, so behind a beam that has just passed, no other beam follows.
 *
 *  Long fights have acts. In the first act players learn the boss's attacks. The next acts combine these attacks in new
 *  ways, with shorter pauses, and begin with a longer pause. After the last act the first one comes again. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { bloodFor, bounce, defaultCells, goldFor, item, list, servantId, skin, swing } from './parts';

/** Every living arm shoots a beam, which turns with the arm for `lasts` seconds. */
const shootLines = (wait: number, lasts: number) => item(wait, lasts);
/** Every living arm fires all enemies in the list `enemies`. */
const fireEnemies = (wait: number, lasts: number, ...enemies: string[]) => `${item(wait, lasts)}=${enemies.join('&')}`;
/** The boss's arms, at equal distances around it; `first` is the angle of the first arm. */
const arms = (count: number, hp: number, first = 0) =>
  list(...Array.from({ length: count }, (_arm, i) => item(first + Math.round((360 / count) * i), hp)));
const turnArms = (degreesPerSecond: number) => ({ sr: degreesPerSecond });

const electric = { tpe: BossType.Electr, ...defaultCells, tp: '0*200', ip: '0*900', it: 1.6 };

export const boss_electr = [
  row({
    id: 1,
    ...electric,
    hp: bloodFor(60),
    gold: goldFor(60),
    ...skin(1),
    ...bounce(190, '0.7*-0.7'),
    ...turnArms(56),
    enemys: arms(5, bloodFor(60, 0.515), 36),
    attack: list(
      shootLines(0.5, 0.8),
      shootLines(0.3, 0.8),
      fireEnemies(0.3, 0.5, item(servantId(60, 'bouncer'), 0), item(servantId(60, 'bouncer'), 0.6)),
      shootLines(0.9, 0.8),

      // second act: two short beams in quick succession, and then a long one
      shootLines(0.7, 0.3),
      shootLines(0, 0.3),
      shootLines(0, 0.85),
      fireEnemies(0.2, 0.3, item(servantId(60, 'bouncer'), 0), item(servantId(60, 'bouncer'), 0.6)),

      // third act: enemies fly about while beams shoot
      shootLines(0.8, 0.3),
      fireEnemies(0, 0.2, item(servantId(60, 'bouncer'), 0)),
      shootLines(0, 0.8),
      fireEnemies(0, 0.2, item(servantId(60, 'bouncer'), 0)),
      shootLines(0, 0.3),
      shootLines(0, 0.3),
      shootLines(0, 0.85),
    ),
  }),
  row({
    id: 2,
    ...electric,
    hp: bloodFor(70),
    gold: goldFor(70),
    ...skin(2),
    ...bounce(210, '0.9*-0.4'),
    ...turnArms(-58),
    enemys: arms(5, bloodFor(70, 0.368), 36),
    attack: list(
      shootLines(0.7, 0.8),
      shootLines(0.3, 0.8),
      fireEnemies(0.7, 0.4, item(servantId(70, 'bouncer'), 0)),
      shootLines(0.4, 0.8),
      fireEnemies(0.7, 0.4, item(servantId(70, 'sprinter'), 0)),
    ),
  }),
  row({
    id: 3,
    ...electric,
    hp: bloodFor(80),
    gold: goldFor(80),
    ...skin(3),
    ...bounce(210, '0.8*-0.6'),
    ...turnArms(58),
    enemys: arms(5, bloodFor(80, 0.609), 36),
    attack: list(
      shootLines(0.5, 0.8),
      fireEnemies(0.6, 0.4, item(servantId(80, 'runner'), 0), item(servantId(80, 'runner'), 0.5)),
      shootLines(0.5, 0.8),
      fireEnemies(0.5, 0.4, item(servantId(80, 'bouncer'), 0.2), item(servantId(80, 'runner'), 0.6)),

      // second act: two kinds of enemies at once, then short beams in quick succession
      fireEnemies(0.8, 0.4, item(servantId(80, 'runner'), 0), item(servantId(80, 'bouncer'), 0.3)),
      shootLines(0.2, 0.3),
      shootLines(0, 0.3),
      shootLines(0, 0.8),

      // third act: enemies fly about while beams shoot
      fireEnemies(0.8, 0.2, item(servantId(80, 'bouncer'), 0)),
      shootLines(0, 0.8),
      fireEnemies(0, 0.2, item(servantId(80, 'runner'), 0)),
      shootLines(0, 0.3),
      shootLines(0, 0.85),
    ),
  }),
  row({
    id: 4,
    ...electric,
    hp: bloodFor(160),
    gold: goldFor(160),
    ...skin(4),
    ...bounce(230, '0.6*-0.8'),
    ...turnArms(-55),
    enemys: arms(5, bloodFor(160, 0.49), 36),
    attack: list(
      shootLines(0.3, 0.8),
      fireEnemies(0.3, 0.3, item(servantId(160, 'bouncer'), 0), item(servantId(160, 'thorn'), 0.5)),
      shootLines(0.3, 0.8),
      fireEnemies(0.3, 0.3, item(servantId(160, 'thorn'), 0), item(servantId(160, 'bouncer'), 0.5)),
      shootLines(0.2, 0.8),
    ),
  }),
  // This boss comes before the siamese boss of stage 340.
  row({
    id: 10,
    ...electric,
    hp: bloodFor(340, 0.106),
    gold: goldFor(340, 0.1),
    ...skin(5),
    ...swing(80, 100),
    ...turnArms(60),
    enemys: arms(3, bloodFor(340, 0.0399)),
    attack: list(shootLines(1.9, 0.6), shootLines(1.6, 0.6)),
  }),
];

/** Siamese bosses: other bosses come first and leave eggs. Small heads hatch and merge into a big one, which splits. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { bloodFor, defaultCells, goldFor, item, list, servantId } from './parts';

const { Spider, Snake, Electr, Scorpion } = BossType;
const wave = (...bosses: readonly (readonly [kind: number, id: number])[]) =>
  bosses.map((boss) => boss.join()).join('*');

const [SNAP, SPIN] = [1, 2];
/** The texts of this boss's attacks begin with "kind*lasts*wait", those of most others with "wait*lasts*kind". */
const snapClaws = (wait: number, seconds: number) => `${item(SNAP, seconds + 0.6, wait)}=${seconds}`;
const spinClaws = (wait: number, turns: number, secondsPerTurn: number, reach: number) => {
  const lasts = Math.round(10 * (turns * secondsPerTurn + 1.4)) / 10;
  return `${item(SPIN, lasts, wait)}=${item(turns, secondsPerTurn, reach)}`;
};

const tip = 'Only the big head can be hurt. Strike before it splits!';
const siamese = { tpe: BossType.Siamese, ...defaultCells, tp: '0*290', ttd: 1, pl: 2, pt: 4, tip };

export const boss_siamese = [
  row({
    id: 1,
    ...siamese,
    hp: bloodFor(300, 0.2),
    gold: goldFor(300, 0.5),
    sh: 1,
    sm: 300,
    sr: 85,
    pb: list(wave([Spider, 20], [Spider, 21]), wave([Snake, 8], [Snake, 9])),
    me: 9,
    sl: 300,
    al: 460,
    il: 190,
    mti: 3,
    bm: 75,
    ms: item(servantId(300, 'zapper'), 3, 6),
    attack: list(snapClaws(0.4, 1.4), spinClaws(0.4, 2, 0.8, 260)),
  }),
  row({
    id: 2,
    ...siamese,
    hp: bloodFor(320, 0.128),
    gold: goldFor(320, 0.5),
    sh: 2,
    sm: 310,
    sr: 90,
    pb: list(wave([Spider, 22], [Scorpion, 20]), wave([Snake, 10])),
    me: 8,
    sl: 320,
    al: 480,
    il: 200,
    mti: 2.9,
    bm: 85,
    ms: item(servantId(320, 'zapper'), 4, 6),
    attack: list(spinClaws(0.3, 2, 1, 190), snapClaws(0.3, 1.4)),
  }),
  row({
    id: 3,
    ...siamese,
    hp: bloodFor(340, 0.085),
    gold: goldFor(340, 0.5),
    sh: 3,
    sm: 330,
    sr: 105,
    pb: list(wave([Electr, 10], [Snake, 11]), wave([Snake, 12], [Snake, 13])),
    me: 7,
    sl: 340,
    al: 500,
    il: 210,
    mti: 2.7,
    bm: 85,
    ms: item(servantId(340, 'sprinter'), 3, 7),
    attack: list(snapClaws(0.4, 1.3), spinClaws(0.4, 3, 0.8, 270)),
  }),
];

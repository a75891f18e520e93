/** Rings: small enemies joined by lines, that breathe, spin and bounce about. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { gold, item, list, servant } from './parts';

/** Six members, with a line on either side of each. */
const angles = [0, 60, 120, 180, 240, 300];

export const boss_circle = [
  row({
    id: 1,
    tpe: BossType.Circle,
    ms: 140,
    rs: 40,
    sr: 150,
    sp: '0*820',
    sd: '0.6*-0.8',
    tt: 1.6,
    tp: '0*-560',
    tr: list(item(2, 230), item(2, 150)),
    en: list(
      ...angles.map((angle, i) =>
        item(servant(40, i % 2 ? 'bouncer' : 'runner'), angle, `${i + 1}-${((i + 5) % 6) + 1}`),
      ),
    ),
    dl: list(...angles.map((angle, i) => item(i + 1, angle + 30))),
    li: 1,
    isIn: 1,
    rv: '-2*-1',
    as: list(item(3, 20), item(3, -20)),
    ar: list(item(2, 15), item(2, -15)),
    gold: gold(40),
    kil: 1,
  }),
];

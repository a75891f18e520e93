/** Rings: small enemies joined by lines, that breathe, spin and bounce about. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { gold, item, list, MEMBER } from './parts';

/** Eight members, with a line on either side of each: at a radius of 150 nobody slips through between them. */
const angles = Array.from({ length: 8 }, (_, i) => 45 * i);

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
    en: list(...angles.map((angle, i) => item(MEMBER, angle, `${i + 1}-${((i + 7) % 8) + 1}`))),
    dl: list(...angles.map((angle, i) => item(i + 1, angle + 22.5))),
    li: 1,
    isIn: 1,
    rv: '-2*-1',
    as: list(item(3, 20), item(3, -20)),
    ar: list(item(2, 15), item(2, -15)),
    gold: gold(40),
    kil: 1,
  }),
];

/** Spider bosses: they only move about, but smaller spiders or enemies may come out when a spider dies. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { bloodFor, bounce, defaultCells, goldFor, item, list, servantId, skin } from './parts';

/** `phases`: in "1*2#0*0.6" the spider turns to the hero for 2 seconds, and then goes straight on for 0.6. */
const chase = (speed: number, turn: number, phases: string) => ({ mt: 1, sm: speed, sr: turn, fl: phases });

const spider = { tpe: BossType.Spider, ...defaultCells, tp: '0*260', ip: '0*900', it: 2, kil: 0 };
const child = (id: number) => item(BossType.Spider, id);

export const boss_spider = [
  row({
    id: 1,
    ...spider,
    hp: bloodFor(5),
    gold: 300,
    ...skin(1),
    ...chase(210, 130, '1*2#0*0.6'),
    denemys: '10503*8',
  }),

  // When the first spider dies, two others come out of it. When those die, small enemies come out.
  ...[
    {
      id: 2,
      hp: bloodFor(120, 0.504),
      gold: goldFor(120, 0.3),
      ...skin(2),
      ...chase(200, 145, '1*2#0*0.8'),
      dboss: list(child(3), child(4)),
    },
    {
      id: 3,
      hp: bloodFor(120, 0.248),
      scale: 0.75,
      ...skin(2),
      ...chase(195, 130, '1*1.6#0*0.8'),
      denemys: item(servantId(120, 'bouncer'), 4),
    },
    {
      id: 4,
      hp: bloodFor(120, 0.248),
      scale: 0.75,
      ...skin(3),
      ...chase(200, 130, '1*2#0*0.8'),
      denemys: item(servantId(120, 'bouncer'), 4),
    },
  ].map((cells) => row({ ...spider, gold: goldFor(120, 0.2), ...cells })),

  // When the first spider dies, two others come out of it, and then two out of each of those.
  ...[
    {
      id: 9,
      hp: bloodFor(210, 0.323),
      ...skin(1),
      ...chase(155, 140, '1*1.7#0*1.2'),
      dboss: list(child(10), child(11)),
    },
    {
      id: 10,
      hp: bloodFor(210, 0.162),
      scale: 0.85,
      ...skin(2),
      ...chase(165, 150, '1*1.5#0*1.2'),
      dboss: list(child(12), child(13)),
    },
    {
      id: 11,
      hp: bloodFor(210, 0.162),
      scale: 0.85,
      ...skin(3),
      ...chase(160, 145, '1*1.5#0*1.2'),
      dboss: list(child(14), child(15)),
    },
    ...[12, 13, 14, 15].map((id) => ({
      id,
      hp: bloodFor(210, 0.0883),
      scale: 0.65,
      ...skin(1 + (id % 3)),
      ...(id % 2 ? bounce(185, '0.6*-0.8') : chase(160, 145, '1*1.5#0*1.2')),
      denemys: item(servantId(210, 'bouncer'), 2),
    })),
  ].map((cells) => row({ ...spider, gold: goldFor(210, 0.1), ...cells })),

  // These spiders come before siamese bosses. When such a spider dies, it leaves an egg, and no enemies come out.
  ...[
    {
      hp: bloodFor(300, 0.138),
      gold: goldFor(300, 0.08),
      id: 20,
      tp: '-140*260',
      ...skin(1),
      ...chase(195, 140, '1*2#0*0.9'),
    },
    {
      hp: bloodFor(300, 0.138),
      gold: goldFor(300, 0.08),
      id: 21,
      tp: '140*260',
      ...skin(2),
      ...chase(200, 145, '1*1.6#0*0.9'),
    },
    {
      hp: bloodFor(320, 0.138),
      gold: goldFor(320, 0.08),
      id: 22,
      tp: '-140*260',
      ...skin(3),
      ...chase(225, 130, '1*2.2#0*0.7'),
    },
  ].map((cells) => row({ ...spider, ...cells })),
];

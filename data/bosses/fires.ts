/** Fire giants: they spit small enemies or lines of fire, and slam their hands after each attack.
 *
 *  Long fights have acts. In the first act players learn the giant's attacks. The next acts combine these attacks in new
 *  ways. After the last act the first one comes again. The hands make fire that follows fire hard to escape, so enemies
 *  come between most attacks with fire. */
import { BossType } from '../../src/common/Types';
import { row } from '../rows';
import { bloodFor, goldFor, item, list, servantId, twice } from './parts';

const [ENEMIES, FIRE] = [1, 2];
/** The head spits enemies, then the hands slam. `wait`: seconds since the previous attack began. */
const spitEnemies = (wait: number, ...enemies: string[]) => [wait, 0.4, ENEMIES, enemies.join('&')].join('=');
/** The head spits lines of fire, which burn on the ground for `burnSeconds` (angle 0: straight down, 90: to the left).
 *  Two more lines always run towards the upper corners, where the hero would otherwise be safe from the fire. */
const spitFire = (wait: number, burnSeconds: number, ...angles: number[]) => {
  const lines = [...angles, -134, 134].map((angle) => item(angle, burnSeconds));
  return [wait, 0.6, FIRE, lines.join('&')].join('=');
};
/** Small enemies that fly out in a fan, one by one. They appear below the head, where the hero may stand, so a jet of
 *  fire warns of them, 0.6 seconds before the first one. */
const fanOfEnemies = (id: number, count: number, width = 1.6) =>
  Array.from({ length: count }, (_enemy, i) => {
    const x = count === 1 ? 0 : -width / 2 + (width * i) / (count - 1);
    const delay = 0.6 + i * 0.2;
    return item(id, Math.round(100 * x) / 100, -1, Math.round(10 * delay) / 10);
  });
/** Strikes of one hand, `wait` seconds after the mouth has closed: the hand draws back as a warning, and then reaches
 *  out so slowly that the hero can get away. */
const strikesOfHand = (wait: number, x: number, y: number) => {
  const warning = item(wait, 0.35, 0.1, 0.15, -0.3 * x, 50);
  const strike = item(wait + 0.6, 0.9, 0.4, 0.5, x, y);
  return list(warning, strike);
};

const fire = { tpe: BossType.Fire, il: 0, ir: 0.4, ih: 1, ep: '0*430', kil: 1 };
const skins = ({ giant, fire }: { giant: number; fire: number }) => ({ sh: giant, fid: fire });

export const boss_fire = [
  row({
    id: 1,
    ...fire,
    hp: bloodFor(30),
    enemys: list(
      spitEnemies(4.2, ...fanOfEnemies(servantId(30, 'runner'), 7, 1.3)),
      spitFire(4.1, 0.6, -27, 0, 27),
      spitEnemies(4.3, ...fanOfEnemies(servantId(30, 'bouncer'), 7, 1.3)),
      spitFire(4.1, 0.6, -40, -13, 13, 40),

      // second act: enemies of both kinds come together, and fire comes to the left and right of the middle
      spitEnemies(
        4.3,
        ...fanOfEnemies(servantId(30, 'bouncer'), 4, 0.6),
        ...fanOfEnemies(servantId(30, 'runner'), 3, -1.3),
      ),
      spitFire(4.1, 0.6, -27, 27),
      spitEnemies(4.1, ...fanOfEnemies(servantId(30, 'runner'), 7, -1.3)),
      spitFire(4.1, 0.6, -27, 0, 27),

      // third act: a line of fire parts the view, and enemies come on both sides of it
      spitEnemies(4.4, ...fanOfEnemies(servantId(30, 'bouncer'), 7, -1.3)),
      spitFire(4, 0.6, 0),
      spitEnemies(4, ...fanOfEnemies(servantId(30, 'runner'), 7, 0.8)),
      spitFire(4, 0.6, -40, -13, 13, 40),
    ),
    lh: strikesOfHand(0.1, 235, -180),
    rh: strikesOfHand(1.1, -235, -180),
    gold: goldFor(30),
    ...skins({ giant: 1, fire: 1 }),
  }),
  // The last lines of fire run through gaps that the lines before them left.
  row({
    id: 2,
    ...fire,
    hp: bloodFor(40),
    enemys: list(
      ...twice(
        spitFire(4.2, 0.5, -36, 36),
        spitFire(4.05, 0.6, -40, -13, 13, 40),
        spitEnemies(4.3, ...fanOfEnemies(servantId(40, 'runner'), 4, 1)),
        spitFire(4.05, 0.6, -27, 0, 27),
        spitEnemies(4.3, ...fanOfEnemies(servantId(40, 'bouncer'), 4, 1)),
      ),

      // second act: fire comes on one side, and then on the other
      spitFire(4.4, 0.6, -40, -13),
      spitEnemies(4.2, ...fanOfEnemies(servantId(40, 'runner'), 4, -1)),
      spitFire(4.05, 0.6, 13, 40),
      spitEnemies(
        4.2,
        ...fanOfEnemies(servantId(40, 'runner'), 2, 1),
        ...fanOfEnemies(servantId(40, 'bouncer'), 2, -0.6),
      ),

      // third act: a line of fire parts the view, and then fire comes on both sides
      spitFire(4.4, 0.6, 0),
      spitFire(4.05, 0.6, -36, 36),
      spitEnemies(4.1, ...fanOfEnemies(servantId(40, 'bouncer'), 4, -1)),
    ),
    lh: strikesOfHand(0.1, 170, -175),
    rh: strikesOfHand(1.1, -170, -175),
    gold: goldFor(40),
    ...skins({ giant: 2, fire: 1 }),
  }),
  // This giant's lines of fire burn for longer than those of the others.
  row({
    id: 3,
    ...fire,
    hp: bloodFor(50),
    enemys: list(
      spitFire(4.5, 1.5, -40, -13, 13, 40),
      spitEnemies(4.7, ...fanOfEnemies(servantId(50, 'runner'), 5, 1)),
      spitFire(4.7, 1.5, -27, 0, 27),
      spitEnemies(4.7, ...fanOfEnemies(servantId(50, 'sprinter'), 2, 0.6)),
      spitFire(4.3, 1.5, -40, -13, 13, 40),

      // second act: one line of fire parts the view, and enemies come on both sides of it
      spitEnemies(4.7, ...fanOfEnemies(servantId(50, 'runner'), 5, -1)),
      spitFire(4.5, 1.5, 0),
      spitEnemies(4.5, ...fanOfEnemies(servantId(50, 'sprinter'), 2, -0.6)),
      spitFire(4.5, 1.5, -40, -13, 13, 40),

      // third act: short fires, with shorter pauses
      spitEnemies(4.7, ...fanOfEnemies(servantId(50, 'runner'), 4, 1)),
      spitFire(4.2, 0.5, -27, 0, 27),
      spitEnemies(4.2, ...fanOfEnemies(servantId(50, 'runner'), 4, -1)),
      spitFire(4.2, 0.5, -20, 20),
      spitEnemies(4.2, ...fanOfEnemies(servantId(50, 'sprinter'), 2, 0.6)),
    ),
    lh: strikesOfHand(0.1, 212, -175),
    rh: strikesOfHand(1.1, -212, -175),
    gold: goldFor(50),
    ...skins({ giant: 3, fire: 2 }),
  }),
  row({
    id: 4,
    ...fire,
    hp: bloodFor(140),
    enemys: list(
      spitFire(4.8, 0.8, -40, -13, 13, 40),
      spitFire(4.8, 0.8, -27, 0, 27),
      spitEnemies(5, ...fanOfEnemies(servantId(140, 'runner'), 4), ...fanOfEnemies(servantId(140, 'sprinter'), 2, 0.5)),
      spitFire(5, 1, -27, 27),
      spitEnemies(4.8, ...fanOfEnemies(servantId(140, 'sprinter'), 2, 1)),
    ),
    lh: strikesOfHand(0.1, 212, -175),
    rh: strikesOfHand(1.1, -212, -175),
    gold: goldFor(140),
    ...skins({ giant: 4, fire: 2 }),
  }),
];

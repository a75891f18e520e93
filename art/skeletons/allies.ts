/** Effects of allies: the sign on an ally before it throws, the hit of the bat's moon, and three allies that merge into
 *  one. */
import { allyColor } from '../battle/allies';
import { palette } from '../kit/palette';
import { flash, flung, glows, light, pale, ray, spread } from './effects';
import { type Figure, hidden, many, type Part, type Poses } from './figure';
import { arch, at, into, out, shown, smooth, wave, way, within } from './motion';

/** Seconds that a sign lasts: an ally may throw again after half a second. */
const SHOWN = 0.5;
/** When the shot leaves the ally, as a share of the sign's time. */
const PEAK = 0.37 / SHOWN;

const sign = (parts: Record<string, Part>, poses: (t: number) => Poses): Figure => ({
  atlas: light,
  parts,
  animations: { hide: hidden, show: { seconds: SHOWN, poses } },
});
/** Progress from 0 to 1: until the shot leaves, and after it has left. */
const gathers = (t: number) => within(t, 0, PEAK);
const leaves = (t: number) => within(t, PEAK, 1);

const { gold, sky } = palette;
const violet = allyColor(2);
const lime = allyColor(3);

/** The bat's eyes open and flash; three little moons rise over its head. */
const bat = sign(
  {
    left: glows('ball', gold),
    right: glows('ball', gold),
    ...many(3, 'moon', () => ({ frame: 'slash', color: '#d9ceff' })),
    halo: glows('ring', violet),
  },
  (t) => {
    const eye = { y: -4, scale: [0.14, 0.2 * out(gathers(t))] as const, opacity: 1 - leaves(t) };
    return {
      left: { ...eye, x: -7.5 },
      right: { ...eye, x: 7.5 },
      ...many(3, 'moon', (i) => {
        const rise = out(within(gathers(t), 0.15 * i, 0.7 + 0.15 * i));
        return {
          x: (i - 1) * 26,
          y: way(rise, 16, i === 1 ? 50 : 42) + 16 * into(leaves(t)),
          scale: way(rise, 0.04, 0.13),
          opacity: rise * (1 - leaves(t)),
        };
      }),
      halo: { scale: 0.2 + 0.25 * out(leaves(t)), opacity: 0.8 * arch(leaves(t)) },
    };
  },
);

/** The beetle's wing cases snap open, and light gathers between them. */
const beetle = sign(
  {
    light: glows('glow', lime),
    core: glows('star', '#eaffd0'),
    left: { frame: 'drop', color: lime },
    right: { frame: 'drop', color: lime },
  },
  (t) => {
    const open = out(within(t, 0, 0.3)) * (1 - smooth(leaves(t)));
    const wing = (side: 1 | -1) => ({
      x: side * way(open, 14, 36),
      y: way(open, 14, 24),
      turn: side * way(open, 10, 62),
      scale: 0.3 + 0.5 * open,
      opacity: open,
    });
    return {
      light: { y: 26, scale: 0.15 + 0.5 * gathers(t), opacity: gathers(t) * (1 - leaves(t)) },
      core: { y: 26, turn: 140 * t, scale: 0.1 + 0.35 * into(gathers(t)), opacity: 1 - leaves(t) },
      left: wing(-1),
      right: wing(1),
    };
  },
);

const PETALS = 6;
/** The sunflower's petals are pulled in, then thrown out. */
const sunflower = sign(
  { light: glows('ring', gold), ...many(PETALS, 'petal', () => ({ frame: 'drop', color: gold })) },
  (t) => ({
    light: { scale: way(gathers(t), 0.55, 0.3) + 0.7 * out(leaves(t)), opacity: 0.7 * gathers(t) * (1 - leaves(t)) },
    ...many(PETALS, 'petal', (i) => ({
      ...at(way(smooth(gathers(t)), 52, 34) + 76 * into(leaves(t)), (360 / PETALS) * i),
      turn: (360 / PETALS) * i,
      scale: 0.5 + 0.35 * arch(t),
      opacity: within(t, 0, 0.15) * (1 - within(t, 0.85, 1)),
    })),
  }),
);

/** The hit of a moon: a ring and five stars. Its middle is empty, so the number on the enemy stays readable. */
const hit: Figure = {
  atlas: light,
  parts: { ring: glows('line', '#cfc2ff'), ...many(5, 'star', () => ({ frame: 'spark', color: '#e9e1ff' })) },
  animations: {
    show: {
      seconds: 0.35,
      poses: (t) => ({
        ring: { scale: way(out(t), 0.22, 0.48), opacity: 1 - into(t) },
        ...many(5, 'star', (i) => flung(t, i, 5, 52, { from: 26, size: 0.75 })),
      }),
    },
  },
};

/** A spark flies left from a merging ally and draws a line of light, 280 long. The game turns it to the meeting point. */
const mergeLine: Figure = {
  atlas: light,
  parts: {
    line: glows('pillar', '#8fe0ff'),
    core: glows('edge', pale),
    head: glows('glow', pale),
    star: { frame: 'star', color: pale },
  },
  animations: {
    idle: {
      seconds: 0.5,
      poses: (t) => {
        const [head, tail] = [280 * out(within(t, 0, 0.75)), 280 * smooth(within(t, 0.45, 1))];
        const [x, long] = [-(head + tail) / 2, head - tail];
        return {
          line: { x, turn: 90, scale: [0.42, long / 120], opacity: 0.85 },
          core: { x, scale: [long / 64, 0.9] },
          head: { x: -head, scale: 0.8 + 0.2 * wave(3 * t), opacity: shown(t, 0.1, 0.2) },
          star: { x: -head, turn: 240 * t, scale: 0.7, opacity: shown(t, 0.1, 0.2) },
        };
      },
    },
  },
};
const merged: Figure = {
  atlas: light,
  parts: {
    ring: glows('ring', sky),
    ring2: glows('line', pale),
    ...many(10, 'streak', () => glows('streak', '#bfeaff')),
    ...many(10, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? gold : pale })),
    flash: glows('ball', pale),
  },
  animations: {
    idle: {
      seconds: 0.8,
      poses: (t) => ({
        ring: spread(t, 0.2, 2.1),
        ring2: spread(within(t, 0.15, 1), 0.1, 1.5),
        ...many(10, 'streak', (i) => ray(within(t, 0, 0.8), i, 10, 40, 230, 1.1)),
        ...many(10, 'spark', (i) => flung(t, i, 10, 220, { from: 30, size: 1.3 })),
        flash: flash(within(t, 0, 0.7), 2.8),
      }),
    },
  },
};

export const allies: Record<string, Figure> = {
  skel_friend2_charge: bat,
  skel_friend3_charge: beetle,
  skel_friend4_charge: sunflower,
  skel_friend2_hit: hit,
  skel_friend_mergeline: mergeLine,
  skel_friend_mergeffect: merged,
};

/** Effects of allies: the charge before they shoot, the hit of ally 2's shot, and the merging of three allies. */
import { allyColor } from '../battle/allies';
import { palette } from '../kit/palette';
import {
  flashPose,
  flyingOffPose,
  flyingStreakPose,
  glowingPart,
  growingRingPose,
  lightAtlas,
  warmWhite,
} from './effects';
import { type Figure, hidden, numbered, type Part, type Poses } from './figure';
import { easeIn, easeInOut, easeOut, fadeInOut, lerp, polarPoint, progress, upAndDown, wave } from './motion';

/** Seconds of the animation with which an ally charges. Ally 2 may charge again after half a second. */
const CHARGE_SECONDS = 0.5;
/** Time at which the shot leaves the ally, as a share of the charging animation. */
const SHOT_TIME = 0.37 / CHARGE_SECONDS;

const chargeFigure = (parts: Record<string, Part>, poses: (t: number) => Poses): Figure => ({
  atlas: lightAtlas,
  parts,
  animations: { hide: hidden, show: { seconds: CHARGE_SECONDS, poses } },
});
/** Progress from 0 to 1 until the shot leaves the ally; `afterShot` is the progress from then on. */
const untilShot = (t: number) => progress(t, 0, SHOT_TIME);
const afterShot = (t: number) => progress(t, SHOT_TIME, 1);

const { gold, sky } = palette;
const violet = allyColor(2);
const lime = allyColor(3);

/** Ally 2, a bat: its eyes open and flash, and three little moons rise over its head. */
const bat = chargeFigure(
  {
    left: glowingPart('ball', gold),
    right: glowingPart('ball', gold),
    ...numbered(3, 'moon', () => ({ frame: 'slash', color: '#d9ceff' })),
    halo: glowingPart('ring', violet),
  },
  (t) => {
    const eye = { y: -4, scale: [0.14, 0.2 * easeOut(untilShot(t))] as const, opacity: 1 - afterShot(t) };
    return {
      left: { ...eye, x: -7.5 },
      right: { ...eye, x: 7.5 },
      ...numbered(3, 'moon', (i) => {
        const rise = easeOut(progress(untilShot(t), 0.15 * i, 0.7 + 0.15 * i));
        return {
          x: (i - 1) * 26,
          y: lerp(16, i === 1 ? 50 : 42, rise) + 16 * easeIn(afterShot(t)),
          scale: lerp(0.04, 0.13, rise),
          opacity: rise * (1 - afterShot(t)),
        };
      }),
      halo: { scale: 0.2 + 0.25 * easeOut(afterShot(t)), opacity: 0.8 * upAndDown(afterShot(t)) },
    };
  },
);

/** Ally 3, a beetle: its wing cases snap open, and light gathers between them. */
const beetle = chargeFigure(
  {
    light: glowingPart('glow', lime),
    core: glowingPart('star', '#eaffd0'),
    left: { frame: 'drop', color: lime },
    right: { frame: 'drop', color: lime },
  },
  (t) => {
    const open = easeOut(progress(t, 0, 0.3)) * (1 - easeInOut(afterShot(t)));
    const wing = (side: 1 | -1) => ({
      x: side * lerp(14, 36, open),
      y: lerp(14, 24, open),
      turn: side * lerp(10, 62, open),
      scale: 0.3 + 0.5 * open,
      opacity: open,
    });

    return {
      light: { y: 26, scale: 0.15 + 0.5 * untilShot(t), opacity: untilShot(t) * (1 - afterShot(t)) },
      core: { y: 26, turn: 140 * t, scale: 0.1 + 0.35 * easeIn(untilShot(t)), opacity: 1 - afterShot(t) },
      left: wing(-1),
      right: wing(1),
    };
  },
);

const PETALS = 6;
/** Ally 4, a sunflower: its petals are pulled in, then thrown out. */
const sunflower = chargeFigure(
  { light: glowingPart('ring', gold), ...numbered(PETALS, 'petal', () => ({ frame: 'drop', color: gold })) },
  (t) => ({
    light: {
      scale: lerp(0.55, 0.3, untilShot(t)) + 0.7 * easeOut(afterShot(t)),
      opacity: 0.7 * untilShot(t) * (1 - afterShot(t)),
    },
    ...numbered(PETALS, 'petal', (i) => ({
      ...polarPoint(lerp(52, 34, easeInOut(untilShot(t))) + 76 * easeIn(afterShot(t)), (360 / PETALS) * i),
      turn: (360 / PETALS) * i,
      scale: 0.5 + 0.35 * upAndDown(t),
      opacity: progress(t, 0, 0.15) * (1 - progress(t, 0.85, 1)),
    })),
  }),
);

/** Where ally 2's shot hits: a ring and five stars. The middle is empty, so the enemy's blood number stays readable. */
const moonHit: Figure = {
  atlas: lightAtlas,
  parts: { ring: glowingPart('line', '#cfc2ff'), ...numbered(5, 'star', () => ({ frame: 'spark', color: '#e9e1ff' })) },
  animations: {
    show: {
      seconds: 0.35,
      poses: (t) => ({
        ring: { scale: lerp(0.22, 0.48, easeOut(t)), opacity: 1 - easeIn(t) },
        ...numbered(5, 'star', (i) => flyingOffPose(t, i, 5, 52, { from: 26, size: 0.75 })),
      }),
    },
  },
};

/** When three allies merge, a spark with a trail of light flies 280 units from each to where the new ally appears. */
const mergeLine: Figure = {
  atlas: lightAtlas,
  parts: {
    line: glowingPart('pillar', '#8fe0ff'),
    core: glowingPart('edge', warmWhite),
    head: glowingPart('glow', warmWhite),
    star: { frame: 'star', color: warmWhite },
  },
  animations: {
    idle: {
      seconds: 0.5,
      poses: (t) => {
        const [head, tail] = [280 * easeOut(progress(t, 0, 0.75)), 280 * easeInOut(progress(t, 0.45, 1))];
        const [x, length] = [-(head + tail) / 2, head - tail];
        return {
          line: { x, turn: 90, scale: [0.42, length / 120], opacity: 0.85 },
          core: { x, scale: [length / 64, 0.9] },
          head: { x: -head, scale: 0.8 + 0.2 * wave(3 * t), opacity: fadeInOut(t, 0.1, 0.2) },
          star: { x: -head, turn: 240 * t, scale: 0.7, opacity: fadeInOut(t, 0.1, 0.2) },
        };
      },
    },
  },
};
const mergeFlash: Figure = {
  atlas: lightAtlas,
  parts: {
    ring: glowingPart('ring', sky),
    ring2: glowingPart('line', warmWhite),
    ...numbered(10, 'streak', () => glowingPart('streak', '#bfeaff')),
    ...numbered(10, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? gold : warmWhite })),
    flash: glowingPart('ball', warmWhite),
  },
  animations: {
    idle: {
      seconds: 0.8,
      poses: (t) => ({
        ring: growingRingPose(t, 0.2, 2.1),
        ring2: growingRingPose(progress(t, 0.15, 1), 0.1, 1.5),
        ...numbered(10, 'streak', (i) => flyingStreakPose(progress(t, 0, 0.8), i, 10, 40, 230, 1.1)),
        ...numbered(10, 'spark', (i) => flyingOffPose(t, i, 10, 220, { from: 30, size: 1.3 })),
        flash: flashPose(progress(t, 0, 0.7), 2.8),
      }),
    },
  },
};

export const allies: Record<string, Figure> = {
  skel_friend2_charge: bat,
  skel_friend3_charge: beetle,
  skel_friend4_charge: sunflower,
  skel_friend2_hit: moonHit,
  skel_friend_mergeline: mergeLine,
  skel_friend_mergeffect: mergeFlash,
};

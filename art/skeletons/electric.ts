/** Effects of the electric boss: its lightning, its line and its death, in violet and pale yellow light. */
import { flash, flung, glows, light, mixed, ray, rising, spread } from './effects';
import { type Figure, hidden, many, type Pose } from './figure';
import { FAN } from './light';
import { arch, at, into, out, shown, wave, way, within } from './motion';

const violet = '#c56bff';
const pale = '#fff3c9';

/** Name of a lightning image for part `i`; it changes at random, `times` times during the animation. */
const crackle = (t: number, i: number, times: number) => `bolt${Math.floor(3 * mixed(Math.floor(t * times), i))}`;

/** How far sparks fly down from the ball, to show where the line will be. */
const REACH = 400;
const SPARKS = 9;
const ball = (t: number, size: number, times: number) => ({
  glow: { scale: size * (1 + 0.12 * wave(3 * t)), opacity: 0.8 },
  core: { scale: size * (0.5 + 0.05 * wave(5 * t, 0.3)) },
  ...many(4, 'arc', (i): Pose => {
    const turn = 90 * i + 360 * mixed(Math.floor(t * times), i + 7);
    return { turn, frame: crackle(t, i, times), scale: [0.55 * size, 0.7 * size], opacity: 0.95 };
  }),
});

/** Distance from the ball to the middle of the disc, around which the line will turn. */
const PIVOT = 135;
/** Distances of the three arrows from the middle of the disc. */
const ARROWS = [240, 345, 460] as const;
const turning = (t: number, opacity: number) => ({
  fan: { y: PIVOT, opacity: 0.85 * opacity },
  ...many(ARROWS.length, 'arrow', (i): Pose => {
    const angle = 180 + way(t, 3, FAN.degrees - 4);
    const { x, y } = at(ARROWS[i]!, angle);
    return { x, y: y + PIVOT, turn: angle + 90, scale: 1 + 0.2 * i, opacity: opacity * shown(t, 0.15, 0.25) };
  }),
});

const LINE = 220;
const PIECES = 4;

export const electric: Record<string, Figure> = {
  // Light around the number that shows the boss's blood, not over it.
  skel_electr_shine: {
    atlas: light,
    parts: { star: glows('star', pale), ...many(4, 'spark', () => glows('spark', violet)) },
    animations: {
      hide: hidden,
      show: {
        seconds: 0.6,
        poses: (t) => ({
          star: { x: -26, y: 28, scale: 0.5 * arch(t), turn: 90 * t, opacity: arch(t) },
          ...many(4, 'spark', (i) => flung(t, i, 4, 72, { from: 36, size: 0.7 })),
        }),
      },
    },
  },
  skel_electr_ball: {
    atlas: light,
    parts: {
      fan: { ...glows('fan', violet), y: -FAN.reach / 2, x: -FAN.width / 2 },
      way: glows('streak', violet),
      ...many(SPARKS, 'spark', (i) => glows(i % 2 ? 'spark' : 'dot', i % 2 ? pale : violet)),
      glow: glows('glow', violet),
      ...many(4, 'arc', (i) => glows('bolt0', i % 2 ? pale : violet)),
      core: glows('ball', pale),
      ...many(ARROWS.length, 'arrow', () => ({ frame: 'chevron', color: pale })),
    },
    animations: {
      hide: hidden,
      // Shown once, at the end of the boss's entry.
      shine: {
        seconds: 0.45,
        poses: (t) => ({ ...ball(t, 0.7 * arch(t), 4) }),
      },
      show: {
        seconds: 0.3,
        poses: (t) => ({ ...ball(t, 0.35 + 0.55 * out(t), 3), ...turning(0.25 + 0.75 * t, out(t)) }),
      },
      idle: {
        seconds: 0.4,
        poses: (t) => ({
          ...ball(t, 0.9, 4),
          ...turning(t, 1),
          way: { y: -REACH / 2, turn: 90, scale: [REACH / 170, 0.7 + 0.3 * wave(2 * t)], opacity: 0.7 },
          ...many(SPARKS, 'spark', (i): Pose => {
            const own = (t + i / SPARKS) % 1;
            return {
              x: 14 * wave(own * 1.5, mixed(i)) * (0.4 + own),
              y: -20 - (REACH - 20) * own,
              turn: 200 * own,
              scale: (i % 2 ? 1 : 0.7) * (1.1 - 0.5 * own),
              opacity: shown(own, 0.1, 0.3),
            };
          }),
        }),
      },
    },
  },
  // The game stretches the line to ten times its length, so the zigzags of its lightning are squeezed here.
  skel_electr_line: {
    atlas: light,
    parts: {
      glow: glows('pillar', violet),
      beam: glows('pillar', '#f2b8ff'),
      ...many(2 * PIECES, 'piece', (i) => glows('bolt0', i < PIECES ? violet : '#ffffff')),
    },
    animations: {
      hide: hidden,
      show: {
        seconds: 0.4,
        poses: (t) => ({
          glow: { y: -LINE / 2, scale: [0.5 + 0.06 * wave(2 * t), LINE / 120], opacity: 0.75 },
          beam: { y: -LINE / 2, scale: [0.2, LINE / 120] },
          ...many(2 * PIECES, 'piece', (i): Pose => {
            const step = Math.floor(t * 6);
            const side = mixed(step, i) > 0.5 ? 1 : -1;
            return {
              y: (-LINE / PIECES) * ((i % PIECES) + 0.5),
              turn: 90,
              frame: crackle(t, i, 6),
              scale: [LINE / PIECES / 152, side * (i < PIECES ? 0.75 : 0.5)],
            };
          }),
        }),
      },
    },
  },
  skel_electr_eye_shine: {
    atlas: light,
    parts: { glow: glows('glow', '#ff8bd0'), star: glows('star', pale) },
    animations: {
      show: {
        seconds: 0.7,
        poses: (t) => ({
          glow: { scale: [0.75 * arch(t), 0.4 * arch(t)], opacity: arch(t) },
          star: { scale: [1.2 * arch(t), 0.5 * arch(t)], opacity: arch(t) },
        }),
      },
    },
  },
  // Light breaks out of the swelling disc, which then bursts into a ring of sparks.
  skel_electr_die: {
    atlas: light,
    parts: {
      glow: glows('glow', violet),
      ...many(9, 'ray', (i) => glows('streak', i % 2 ? pale : violet)),
      ...many(5, 'arc', (i) => glows('bolt0', i % 2 ? violet : '#ffffff')),
      ring: glows('ring', pale),
      ...many(16, 'spark', (i) => glows('spark', i % 2 ? pale : violet)),
      ...many(7, 'chunk', (i) => ({ frame: `chunk${i % 3}`, color: i % 2 ? '#f0b23a' : '#7d5aa8' })),
      flash: glows('ball', pale),
    },
    animations: {
      hide: hidden,
      // The disc bursts after 1.5 seconds (45 animation frames).
      show: {
        seconds: 2.2,
        poses: (t) => {
          const grows = within(t, 0, 0.68);
          const bursts = within(t, 0.68, 1);
          const still = bursts > 0 ? 0 : 1;
          return {
            glow: { scale: way(into(grows), 0.8, 3.4), opacity: still * 0.8 },
            ...many(9, 'ray', (i): Pose => {
              const own = within(grows, 0.08 * i, 0.08 * i + 0.2);
              const angle = 40 * i + 60 * t;
              return { ...at(60 + 90 * own, angle), turn: angle + 90, scale: [1.3 * own, 1.4], opacity: still * own };
            }),
            ...many(5, 'arc', (i): Pose => {
              const step = Math.floor(t * 24);
              const angle = 360 * mixed(step, i);
              return {
                ...at(75, angle),
                turn: angle + 60,
                frame: crackle(t, i, 24),
                opacity: still * within(grows, 0.1, 0.3),
              };
            }),
            ring: spread(bursts, 0.5, 3),
            ...many(16, 'spark', (i) => ray(bursts, i, 16, 60, 330, 2)),
            ...many(7, 'chunk', (i) => flung(bursts, i, 7, 300, { from: 50, size: 0.8 })),
            flash: flash(bursts, 6),
          };
        },
      },
    },
  },
  // The smoke drifts outwards, where the boss's head does not hide it.
  skel_electr_die_smoke: {
    atlas: light,
    parts: many(5, 'puff', (i) => ({ frame: 'puff', color: i % 2 ? '#4b3a63' : '#6b5786' })),
    animations: {
      show: {
        seconds: 1.2,
        poses: (t) => many(5, 'puff', (i) => rising((t + i / 5) % 1, 0, 16 * wave(i / 5), 10, -85, 0.75)),
      },
    },
  },
};

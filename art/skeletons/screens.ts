/** Animations on buttons, popups and the home screen. */
import { palette } from '../kit/palette';
import { flung, glows, light, mixed, pale, rising, spread, twinkle } from './effects';
import { type Figure, hidden, many, type Pose } from './figure';
import { arch, at, into, out, shown, smooth, spring, wave, way, within } from './motion';

const figures = 'skel/package_figures';
const { gold, lemon, leaf } = palette;

// --- While something loads: the hopping hero, and a ring of dots

/** Height of a hop from 0 to 1, and scale of the body, which is squashed before and after the hop. */
const hop = (t: number) => {
  const up = arch(within(t, 0.18, 0.82));
  const squash = arch(within(t, 0, 0.18) * 0.5 + within(t, 0.82, 1) * 0.5 + (t > 0.82 ? 0.5 : 0));
  return { up, scale: [1 + 0.16 * squash - 0.07 * up, 1 - 0.2 * squash + 0.09 * up] as const };
};
const hopping: Figure = {
  atlas: 'images/loading/package_loading',
  parts: { shadow: { frame: 'shadow' }, hero: { frame: 'hero', y: 34 } },
  animations: {
    idle2: {
      seconds: 0.7,
      poses: (t) => {
        const { up, scale } = hop(t);
        return {
          shadow: { scale: 1 - 0.4 * up, opacity: 1 - 0.45 * up },
          hero: { y: 62 * up, turn: 5 * Math.sin(2 * Math.PI * t), scale },
        };
      },
    },
  },
};
const DOTS = 8;
const waiting: Figure = {
  atlas: light,
  parts: many(DOTS, 'dot', (i) => ({ frame: 'dot', color: i % 2 ? gold : palette.cream })),
  animations: {
    play: {
      seconds: 0.8,
      poses: (t) =>
        many(DOTS, 'dot', (i) => {
          const age = (1 + t - i / DOTS) % 1;
          return { ...at(52, (360 * i) / DOTS), scale: 1.5 - 0.9 * age, opacity: 1 - 0.75 * age };
        }),
    },
  },
};

// --- On buttons: light, sparks and the word NEW

/** Light that runs across a button of 282 x 132. */
const buttonShine: Figure = {
  atlas: light,
  parts: { glare: glows('glare', '#ffffff'), star: glows('star', pale) },
  animations: {
    play: {
      seconds: 0.6,
      poses: (t) => ({
        glare: {
          // The slanted ends of the light stay within the button's round corners.
          x: way(smooth(within(t, 0, 0.75)), -88, 74),
          y: 5,
          scale: [1, 0.82],
          opacity: 0.5 * shown(within(t, 0, 0.75), 0.2),
        },
        star: { x: 112, y: 40, turn: 120 * t, scale: 0.75 * arch(within(t, 0.55, 1)), opacity: within(t, 0.55, 0.6) },
      }),
    },
  },
};
/** A ring and sparks around the calendar button, which is 96 wide. */
const calendarButton: Figure = {
  atlas: light,
  parts: { ring: glows('ring', lemon), ...many(4, 'spark', () => ({ frame: 'spark', color: pale })) },
  animations: {
    play: {
      seconds: 2,
      poses: (t) => ({
        ring: { scale: way(out(within(t, 0, 0.5)), 0.36, 0.56), opacity: 0.9 * (1 - within(t, 0.1, 0.5)) },
        ...many(4, 'spark', (i) => twinkle(2 * t, i, [-36, 38, 30, -32][i]!, [28, 34, -30, -34][i]!, 0.8)),
      }),
    },
  },
};
const isNew: Figure = {
  atlas: figures,
  parts: { word: { frame: 'new' } },
  animations: {
    play: {
      seconds: 1.2,
      poses: (t) => {
        const jump = arch(within(t, 0, 0.3)) + 0.4 * arch(within(t, 0.3, 0.48));
        return { word: { y: 9 * jump, turn: -8 + 3 * wave(t), scale: [1 + 0.06 * jump, 1 + 0.12 * jump] } };
      },
    },
  },
};

// --- Confetti on the result screen

const paper = [palette.coral, gold, leaf, palette.sky, palette.violet, palette.pink];
const SCRAPS = 44;
/** Scraps of coloured paper fly up on both sides and float down. */
const confetti: Figure = {
  atlas: light,
  parts: {
    flash: glows('glow', lemon),
    ...many(SCRAPS, 'scrap', (i) => ({ frame: i % 3 ? 'edge' : 'dot', color: paper[i % paper.length]! })),
  },
  animations: {
    play: {
      seconds: 1.8,
      poses: (t) => ({
        flash: { scale: [5 * out(t * 4), 1.6], opacity: 0.8 * (1 - within(t, 0, 0.2)) },
        ...many(SCRAPS, 'scrap', (i): Pose => {
          const side = i % 2 ? 1 : -1;
          const [up, aside] = [420 + 560 * mixed(i), 560 * mixed(i, 1) - 60];
          const flown = out(within(t, 0, 0.4));
          return {
            x: side * (300 - aside * flown) + 18 * wave(2 * t, mixed(i, 2)),
            y: up * flown - 1000 * into(within(t, 0.12, 1.1)) - 20,
            turn: 360 * (mixed(i, 3) - 0.5) * 5 * t,
            scale: i % 3 ? [0.55, 2 * (0.25 + 0.75 * Math.abs(wave(3 * t, mixed(i, 4))))] : 1,
            opacity: 1 - within(t, 0.75, 1),
          };
        }),
      }),
    },
  },
};

// --- After an upgrade: light around the hero, on each knife, and around the second weapon

/** A circle of light under the hero. */
const levelCircle: Figure = {
  atlas: light,
  parts: {
    disc: glows('glow', gold),
    ring: glows('ring', gold),
    ring2: { frame: 'line', color: pale },
    ...many(8, 'ray', () => glows('ray', lemon)),
    ...many(8, 'spark', () => ({ frame: 'spark', color: pale })),
  },
  animations: {
    play: {
      seconds: 0.7,
      poses: (t) => ({
        disc: { scale: 2.4 * out(t), opacity: 0.7 * (1 - smooth(t)) },
        ring: spread(t, 0.3, 1.9),
        ring2: spread(within(t, 0.12, 1), 0.2, 1.35),
        ...many(8, 'ray', (i) => ({
          ...at(way(out(t), 70, 125), 45 * i + 20 * t),
          turn: 45 * i + 20 * t,
          scale: [0.6, 0.75 * out(t)],
          opacity: 0.75 * shown(t, 0.2, 0.6),
        })),
        ...many(8, 'spark', (i) => flung(t, i, 8, 190, { from: 50, size: 1.1 })),
      }),
    },
  },
};
/** A glint that runs along a knife of 65 x 31. */
const knifeShine: Figure = {
  atlas: light,
  parts: { glow: glows('glow', lemon), star: glows('star', pale) },
  animations: {
    play: {
      seconds: 0.4,
      poses: (t) => ({
        glow: { scale: [0.62 * arch(t), 0.36 * arch(t)], opacity: 0.9 },
        star: { x: way(t, -18, 26), turn: 100 * t, scale: 0.62 * arch(t) },
      }),
    },
  },
};
const weaponLevel: Figure = {
  atlas: light,
  parts: {
    glow: glows('glow', palette.violet),
    ring: glows('ring', '#c9a8ff'),
    ...many(5, 'arrow', () => ({ frame: 'chevron', color: leaf })),
    ...many(10, 'spark', (i) => ({ frame: 'spark', color: i % 2 ? '#e4d4ff' : pale })),
  },
  animations: {
    show: {
      seconds: 0.8,
      poses: (t) => ({
        glow: { scale: 2.2 * out(t), opacity: 0.8 * (1 - smooth(t)) },
        ring: spread(t, 0.3, 1.3),
        ...many(5, 'arrow', (i) => {
          const own = within(t, 0.08 * ((i * 2) % 5), 0.68 + 0.08 * ((i * 2) % 5));
          return {
            x: -92 + 46 * i,
            y: way(out(own), -50, 70 + 25 * mixed(i)),
            scale: 0.9,
            opacity: shown(own, 0.2, 0.35),
          };
        }),
        ...many(10, 'spark', (i) => flung(t, i, 10, 170, { from: 60 })),
      }),
    },
  },
};

// --- The lock in the tree of second weapons, over an icon of 97 x 97

/** Poses of the lock. It is small and low, so the icon behind it stays visible. */
const lock = (t: number, open = 0, more: Pose = {}) => ({
  hook: { y: -26, scale: 0.62 },
  shackle: {
    x: 13 * open + (more.x ?? 0),
    y: 17 + 9 * open + (more.y ?? 0),
    turn: 28 * open + (more.turn ?? 0),
    opacity: more.opacity ?? 1,
  },
  lock: { y: -8, ...more, turn: (more.turn ?? 0) + 3 * wave(t) * open, ...(more.y !== undefined && { y: more.y - 8 }) },
});
const treeLock: Figure = {
  atlas: light,
  parts: {
    glow: glows('ring', lemon),
    hook: {},
    shackle: { frame: 'shackle', color: palette.steel, on: 'hook' },
    lock: { frame: 'lock', color: gold, on: 'hook' },
    veil: { frame: 'ball', color: '#ffffff' },
    ...many(8, 'spark', () => ({ frame: 'spark', color: pale })),
  },
  animations: {
    lock: { seconds: 1, poses: () => lock(0) },
    hide: hidden,
    white: {
      seconds: 0.4,
      poses: (t) => ({
        veil: { scale: 1.15 + 0.3 * t, opacity: shown(t, 0.3, 0.5) },
        ...many(8, 'spark', (i) => flung(within(t, 0.3, 1), i, 8, 90, { from: 35 })),
      }),
    },
    // The lock rattles, springs open and falls.
    unlock: {
      seconds: 0.8,
      poses: (t) => {
        const fall = into(within(t, 0.5, 1));
        const rattle = t < 0.3 ? 9 * wave(10 * t) : 0;
        return {
          ...lock(t, spring(within(t, 0.3, 0.5)), {
            x: 0,
            y: -75 * fall,
            turn: rattle + 30 * fall,
            opacity: 1 - within(t, 0.75, 1),
          }),
          glow: spread(within(t, 0.3, 0.8), 0.2, 0.6),
          ...many(8, 'spark', (i) => flung(within(t, 0.3, 1), i, 8, 95, { from: 20 })),
        };
      },
    },
    shine: {
      seconds: 1.4,
      poses: (t) => ({
        glow: { scale: 0.46 + 0.03 * wave(t), opacity: 0.65 + 0.35 * wave(t) },
        ...many(8, 'spark', (i) => twinkle(t, i, at(50, 45 * i).x, at(50, 45 * i).y, 0.7)),
      }),
    },
  },
};

// --- Coins, allies on the home screen, and presents of the calendar

const COINS = 14;
/** Coins spring out and rain down. */
const gift: Figure = {
  atlas: figures,
  parts: many(COINS, 'coin', () => ({ frame: 'coin' })),
  animations: {
    idle: {
      seconds: 0.9,
      poses: (t) =>
        many(COINS, 'coin', (i) => {
          const own = within(t, 0.1 * mixed(i), 1);
          const aside = (mixed(i, 1) - 0.5) * 340;
          return {
            x: aside * own,
            y: 210 * (0.7 + 0.6 * mixed(i, 2)) * arch(own * 0.8) * 1.15 - 60 * into(own),
            scale: [1.5 * Math.max(0.2, Math.abs(wave(2 * own, mixed(i, 3)))), 1.5],
            opacity: shown(own, 0.08, 0.2),
          };
        }),
    },
  },
};

/** Wing beats: a wave from -1 to 1 that rises faster than it falls. */
const beat = (t: number) => Math.sin(2 * Math.PI * t + 0.6 * Math.sin(2 * Math.PI * t));
/** An ally that flies on the home screen; `idle` shows it flying straight up. */
const companion = (frame: string): Figure => ({
  atlas: figures,
  parts: { ally: {}, wings: { frame: `${frame}Wings`, on: 'ally' }, body: { frame, on: 'ally' } },
  animations: {
    fly: {
      seconds: 1.6,
      poses: (t) => ({
        ally: { y: 7 * wave(t), turn: 4 * wave(t, 0.25) },
        wings: { y: 1.5 * beat(5 * t), scale: [0.92 + 0.14 * beat(5 * t), 0.98 - 0.1 * beat(5 * t)] },
        body: { scale: [1 + 0.02 * beat(5 * t), 1 - 0.02 * beat(5 * t)] },
      }),
    },
    idle: {
      seconds: 0.3,
      poses: (t) => ({
        ally: { y: 2 * wave(t) },
        wings: { y: -5, scale: [0.78 + 0.06 * beat(2 * t), 1.1] },
        body: { scale: [0.95, 1.07] },
      }),
    },
  },
});

interface Ring {
  frame: string;
  radius: number;
  count: number;
  /** Turns per loop; below 0 counter-clockwise. */
  turns: number;
}
/** A present of the calendar, about 220 wide. It moves (`play`) until the player takes it, then rests (`idle`). */
const present = (frame: string, size: number, rings: readonly Ring[] = []): Figure => {
  const flies = frame.startsWith('ally');
  const knives = (t: number) =>
    Object.assign(
      {},
      ...rings.map(({ radius, count, turns }, ring) =>
        many(count, `knife${ring}-`, (i) => {
          const angle = 360 * (i / count + turns * t);
          return { ...at(radius, angle), turn: angle + (turns < 0 ? 180 : 0), scale: 0.82 };
        }),
      ),
    );
  const stands = (t: number, life: number) => ({
    shadow: { x: 8, y: -44 * size, scale: size * (1 - 0.1 * life * arch(t)), opacity: 0.9 },
    ...knives(life ? t : 0),
    ...(flies && {
      wings: { y: 8 * life * arch((2 * t) % 1), scale: [size * (1 + 0.1 * life * beat(6 * t)), size] as const },
    }),
    body: {
      y: 8 * life * arch((2 * t) % 1),
      turn: 2 * life * wave(t),
      scale: [size * (1 + 0.02 * life * wave(2 * t)), size * (1 - 0.02 * life * wave(2 * t))] as const,
    },
  });
  return {
    atlas: figures,
    parts: {
      shadow: { frame: 'shadow' },
      ...Object.assign(
        {},
        ...rings.map(({ frame: knife, count }, ring) => many(count, `knife${ring}-`, () => ({ frame: knife }))),
      ),
      ...(flies && { wings: { frame: `${frame}Wings` } }),
      body: { frame },
    },
    animations: { play: { seconds: 2.4, poses: (t) => stands(t, 1) }, idle: { seconds: 1, poses: () => stands(0, 0) } },
  };
};
const inner: Ring = { frame: 'knife', radius: 72, count: 6, turns: 1 };
const outer: Ring = { frame: 'knife2', radius: 104, count: 9, turns: -1 };

export const screens: Record<string, Figure> = {
  skel_loading: hopping,
  skel_loading2: waiting,
  skel_btn_shine: buttonShine,
  'images/loginReward/skel_btn_checkin': calendarButton,
  skel_newhero: isNew,
  'images/skel/skel_colorbar': confetti,
  skel_main_lvup_circle: levelCircle,
  skel_main_lvup_shine: knifeShine,
  skel_sub_lvup: weaponLevel,
  skel_sub_lock: treeLock,
  skel_gift_gold: gift,
  skel_gold_up: {
    atlas: figures,
    parts: many(9, 'coin', () => ({ frame: 'coin' })),
    animations: {
      idle: hidden,
      play: {
        seconds: 1.6,
        poses: (t) =>
          many(9, 'coin', (i) => ({ ...rising(t, i, -130 + 32.5 * i, -110, 240, 1.1), scale: 0.9 + 0.3 * mixed(i) })),
      },
    },
  },
  skel_gold_lvup: {
    atlas: figures,
    parts: {
      line: glows('line', gold),
      ...many(12, 'coin', () => ({ frame: 'coin' })),
    },
    animations: {
      play: {
        seconds: 0.7,
        poses: (t) => ({
          line: { ...spread(t, 0.2, 1.3), y: 20 },
          ...many(12, 'coin', (i) => flung(t, i, 12, 170, { from: 20, size: 1.1 })),
        }),
      },
    },
  },
  skel_gift_shine: {
    atlas: light,
    parts: {
      ...many(8, 'ray', () => glows('ray', gold)),
      glow: glows('glow', lemon),
    },
    animations: {
      idle: {
        seconds: 6,
        poses: (t) => ({
          ...many(8, 'ray', (i) => ({ ...at(44, 45 * i + 45 * t), turn: 45 * i + 45 * t, scale: 0.4, opacity: 0.5 })),
          glow: { scale: 0.95 + 0.06 * wave(4 * t), opacity: 0.6 },
        }),
      },
    },
  },
  skel_friend2_icon: companion('ally2'),
  skel_friend3_icon: companion('ally3'),
  'images/loginReward/skel_knife': present('hero', 1.1, [inner, outer]),
  'images/loginReward/skel_knife_three': present('hero', 0.85, [
    { ...inner, radius: 56, count: 5 },
    { ...outer, radius: 82, count: 8 },
    { frame: 'knife3', radius: 108, count: 11, turns: 1 },
  ]),
  'images/loginReward/skel_friend': present('ally2', 2.2),
  'images/loginReward/skel_friend_three': present('ally3', 2.2),
  'images/loginReward/skel_character': present('mecha', 1.9),
};
